#pragma once

#include "framework/ui/yq_button.h"
#include "game/cards/card_manager.h"

namespace Game {

// What BuyCardSkinlPopup is opened with.
struct CardSkinOffer {
    CardSprites Skin;
    bool IsFront = false;
};

// A card back or face to choose.
class CardSkinItem final : public YQButton {
public:
    std::string Id;
    bool IsFront = false, IsSelected = false;

    void Initial(const std::string& id, bool isFront, const Sprite* sprite,
                 std::function<void(CardSkinItem&)> click);
    void SetSelected(bool isSelected);
    void UpdateUI();
    bool IsLock() const;

private:
    Handle<Node> selectedFalg, lockObj;
    TEMPLATE_FIELDS(CardSkinItem, YQButton, selectedFalg, lockObj)
};

}  // namespace Game
