/*
 * Draws one card from a skin's sprites, either its back or the face of a given card number.
 */
#include "game/shell/pause/skin_card.h"

namespace Game {

COMPONENT(SkinCard)

void SkinCard::ShowBack(const CardSprites& skin) {
    plate->SetSprite(skin.Bkg);
    // Rank, suit and centre keep their old sprites; ShowFace sets all three anew.
    face->SetActive(false);
}

void SkinCard::ShowFace(const CardSprites& skin, int number) {
    plate->SetSprite(skin.Front);
    // The same card may have shown a back before.
    face->SetActive(true);
    rank->SetSprite(CardManager::GetCardNumberSprite(skin, number));
    suit->SetSprite(CardManager::GetCardSuitSprite(skin, number));
    centre->SetSprite(CardManager::GetCardCentreSprite(skin, number));
}

}  // namespace Game
