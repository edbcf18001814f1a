#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

struct KlondikeToolOffer {
    std::string ToolType;
    int Cost = 0;  // of one use
};

// Sells three uses of a tool, or gives one for an ad. Opened without an offer it shows the last one again.
// Cancelled when the player has gone for more coins.
class GetKlondikeToolPopup final : public PopupWith<std::optional<KlondikeToolOffer>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<KlondikeToolOffer>& newOffer) override;

private:
    static constexpr int UsesInPack = 3;
    int Price() const { return UsesInPack * offer.Cost; }
    void Purchase();
    void LackOfCoins();
    void WatchAd();

    Handle<YQText> titleText, remark, packSize;
    Handle<Image> largeIcon, smallIconLeft, smallIconRight;
    Handle<YQButton> purchase, watchAd;
    KlondikeToolOffer offer;
    TEMPLATE_FIELDS(GetKlondikeToolPopup, Popup, titleText, remark, packSize, largeIcon, smallIconLeft,
                    smallIconRight, purchase, watchAd)
};

}  // namespace Game
