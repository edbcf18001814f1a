#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/shell/start_game/booster_tool.h"

namespace Game {

// Sells uses of a booster, and leads back to the level that is offered. Opened with nothing, it goes on where
// it was.
class BuyBoosterToolPopup final : public PopupWith<std::optional<BoosterOffer>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<BoosterOffer>& newOffer) override;
    void CloseButtonClick() override;

private:
    void Step(int by);
    void Refresh();
    void Purchase();
    void BackToLevel(bool bought);

    Handle<YQText> titleText, remarkText, numberText, coinText;
    Handle<Image> toolIcon;
    Handle<YQButton> purchaseButton, decreaseButton, increaseButton;
    BoosterOffer offer;
    TEMPLATE_FIELDS(BuyBoosterToolPopup, Popup, titleText, remarkText, numberText, coinText, toolIcon,
                    purchaseButton, decreaseButton, increaseButton)
};

}  // namespace Game
