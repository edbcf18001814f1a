#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// Sells three uses of a tool, or gives one for an ad. Opened with the tool and the price of one use; without
// them it shows what it showed last. Cancelled when the player has gone for more coins.
class GetKlondikeToolPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& data) override;

private:
    void Purchase();
    void LackOfCoins();
    void WatchAd();

    Handle<YQText> titleText, remark;
    Handle<Image> largeIcon, smallIconLeft, smallIconRight;
    Handle<YQButton> purchase, watchAd;
    std::string toolType;
    int price = 0;
    TEMPLATE_FIELDS(GetKlondikeToolPopup, Popup, titleText, remark, largeIcon, smallIconLeft, smallIconRight,
                    purchase, watchAd)
};

}  // namespace Game
