/*
 * Draws one card from its shared record and turns it over. Bind sets Data, which the flips and the
 * drawing need, so it comes first. The flips change Data->IsShow, set whether the card takes
 * touches and redraw through UpdateUI when the side has changed.
 */
#include "game/cards/card_base_item.h"

#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "game/cards/card_manager.h"

namespace Game {

COMPONENT(CardBaseItem)

void CardBaseItem::Bind(CardDataPtr data) {
    // The card takes no touches until FlipUp allows them.
    SetInteractable(false);
    Data = std::move(data);
    UpdateUI();
}

bool CardBaseItem::FlipUp() {
    const bool turns = !Data->IsShow;
    Data->IsShow = true;
    // Asked after IsShow is set, because the base IsAvailable reads it, and also for a card that
    // is already up, whose availability may have changed.
    SetInteractable(IsAvailable());
    if (turns) UpdateUI();
    return turns;
}

void CardBaseItem::FlipDown() {
    SetInteractable(false);
    if (!Data->IsShow) return;
    Data->IsShow = false;
    UpdateUI();
}

void CardBaseItem::UpdatePosition() {
    GetNode().SetLocalScale(ExtensionHelper::ToVector(Data->Scale));
    GetNode().SetLocalRotation(ExtensionHelper::ToQuaternion(Data->Rotation));
    GetNode().SetLocalPosition(ExtensionHelper::ToVector(Data->Position));
}

void CardBaseItem::UpdateUI() {
    UpdatePosition();
    ShowSide();
}

void CardBaseItem::ShowSide() {
    Back().SetActive(!Data->IsShow);
    Face().SetActive(Data->IsShow);
    // Drawn for both sides, so the back has its skin before the card is turned down.
    DrawBack();
    if (Data->IsShow) DrawFace();
}

void CardBaseItem::DrawBack() {
    bkg->SetSprite(BackSkin().Bkg);
}

const CardSprites& CardBaseItem::BackSkin() const {
    return CardManager::Instance().UsedBack();
}

const CardSprites& CardBaseItem::FrontSkin() const {
    return CardManager::Instance().UsedFront();
}

void CardBaseItem::Lift(float seconds) {
    // Stops a flight still running, so two don't pull at one scale.
    Tweens::Kill(*shadow);
    TweenSequence flight = Tweens::Sequence(*shadow);
    // For a flight of 0.4 s the shadow grows for 0.2 s and shrinks for 0.2 s.
    flight.Append(Tweens::Scale(*shadow, 1.18f, seconds / 2).SetEase(Ease::OutSine));
    flight.Append(Tweens::Scale(*shadow, 1, seconds / 2).SetEase(Ease::InSine));
}

void CardBaseItem::DrawNormalNumber() {
    const CardSprites& skin = FrontSkin();
    front->SetSprite(skin.Front);
    normalCardContainer->SetActive(true);
    upNumber->SetSprite(CardManager::GetCardNumberSprite(skin, Data->Number));
    upSuit->SetSprite(CardManager::GetCardSuitSprite(skin, Data->Number));
    centre->SetSprite(CardManager::GetCardCentreSprite(skin, Data->Number));
}

}  // namespace Game
