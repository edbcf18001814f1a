/*
 * A button for one card skin, with a mark for the selected one and a lock for one the player does
 * not own.
 */
#include "game/shell/pause/card_skin_item.h"

namespace Game {

COMPONENT(CardSkinItem)

void CardSkinItem::Initial(const std::string& id, bool isFront, const Sprite* sprite,
                           std::function<void(CardSkinItem&)> click) {
    Id = GetNode().name = id;
    IsFront = isFront;
    Bkg()->SetSprite(sprite);
    SetSelected(false);
    // Setting an item up again would otherwise add a second click action to the first.
    RemoveAllListeners();
    AddListener([this, click] { click(*this); });
}

void CardSkinItem::SetSelected(bool isSelected) {
    IsSelected = isSelected;
    UpdateUI();
}

void CardSkinItem::UpdateUI() {
    selectedFalg->SetActive(IsSelected);
    lockObj->SetActive(IsLock());
}

bool CardSkinItem::IsLock() const {
    const CardContext& context = CardManager::Instance().Context;
    // Looked up at each call, so a skin bought meanwhile loses its lock at the next UpdateUI.
    return !(IsFront ? context.UnlockCardFronts : context.UnlockCardBacks).contains(Id);
}

}  // namespace Game
