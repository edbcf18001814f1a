#pragma once

#include "framework/ui/pages/popup.h"
#include "game/shell/pause/card_skin_item.h"
#include "game/shell/pause/skin_card.h"

namespace Game {

// Sells a card back or face, and leads back to the menu of the level. Opened with nothing, it offers the same
// one again.
class BuyCardSkinlPopup final : public PopupWith<std::optional<CardSkinOffer>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<CardSkinOffer>& newOffer) override;
    void CloseButtonClick() override;

private:
    void Purchase();

    Handle<YQButton> purchaseButton;
    std::vector<Handle<SkinCard>> cards;
    CardSkinOffer offer;
    TEMPLATE_FIELDS(BuyCardSkinlPopup, Popup, purchaseButton, cards)
};

}  // namespace Game
