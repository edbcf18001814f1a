/*
 * Shows a card as its record says and plays its small motions. Init and Settle bring place, side,
 * shadow and touch in line at once. RenewUI renews the side and touch alone, so a flip can call it
 * halfway without moving the card.
 */
#include "game/klondike/view/normal_card_item.h"

#include "engine/motion/tween.h"
#include "game/cards/card_manager.h"

namespace Game {

COMPONENT(NormalCardItem)
COMPONENT(StockPlace)

void NormalCardItem::Init(CardDataPtr data) {
    Bind(std::move(data));
    SetBorder(false);
    Settle();
}

void NormalCardItem::SetClick(std::function<void(NormalCardItem&)> click) {
    RemoveAllListeners();
    if (click) AddListener([this, click] { click(*this); });
}

void NormalCardItem::RenewUI() {
    ShowSide();
    SetInteractable(IsAvailable());
}

void NormalCardItem::Settle() {
    // Tweens go first, or they would overwrite what is set below.
    Tweens::Kill(GetNode());
    Tweens::Kill(*shadow);
    shadow->SetLocalScale(1);
    GetNode().sortOrder.reset();
    CG().alpha = 1;
    CG().interactable = CG().blocksRaycasts = true;
    UpdatePosition();
    RenewUI();
}

void NormalCardItem::Hold() {
    Tweens::Kill(*shadow);
    Tweens::Scale(*shadow, 1.15f, 0.1f);
}

void NormalCardItem::Shake() {
    constexpr float way = 12, swing = 0.05f;
    // A shake would pull a card that is under way to Place(), so that card is left alone.
    if (Tweens::Any(GetNode())) return;
    TweenSequence shake = Tweens::Sequence(GetNode());
    for (const float x : {way, -way, way, -way, 0.f})
        shake.Append(Tweens::MoveLocal(GetNode(), Place() + Vec3{x, 0}, swing));
}

const CardSprites& NormalCardItem::BackSkin() const {
    return CardManager::Instance().DefaultCardSprites();
}

const CardSprites& NormalCardItem::FrontSkin() const {
    return CardManager::Instance().DefaultCardSprites();
}

}  // namespace Game
