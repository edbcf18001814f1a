/*
 * Rolls between two boxes: one is in view while the other waits one box height away. `shown` tells
 * which is in view. SetNum rewrites that box in place, while Roll swaps the index, fills the other
 * box and slides both.
 */
#include "game/tripeaks/cards/card_property_increase_reduce.h"

#include "game/cards/card_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(CardPropertyIncreaseReduce)

namespace {

constexpr float BoxHeight = 268, RollTime = 0.3f;

}  // namespace

void CardPropertyIncreaseReduce::Box::Show(int cardNum) const {
    const CardManager& cards = CardManager::Instance();
    number->SetSprite(cards.GetCardNumberSprite(cardNum));
    suit->SetSprite(cards.GetCardSuitSprite(cardNum));
    centre->SetSprite(cards.GetCardCentreSprite(cardNum));
}

void CardPropertyIncreaseReduce::Initial() {
    CardPropertyBase::Initial();
    gear->SetLocalEuler({});
    shown = 0;
    boxes[0].container->SetLocalPosition({});
    boxes[1].container->SetLocalPosition({0, BoxHeight});
}

void CardPropertyIncreaseReduce::SetNum(int cardNum) {
    boxes[shown].Show(cardNum);
}

void CardPropertyIncreaseReduce::TurnSigns(float degrees) {
    // Both boxes are turned, so the signs keep their angle when a roll brings the other box into
    // view.
    for (const Box& box : boxes)
        for (const auto& sign : {box.number, box.suit, box.centre})
            sign->GetNode().SetLocalEuler({0, 0, degrees});
}

void CardPropertyIncreaseReduce::Roll(int cardNum, bool up) {
    const float way = up ? BoxHeight : -BoxHeight;
    Node& old = *boxes[shown].container;
    // Flips between 0 and 1, so `boxes` needs at least two entries.
    shown = 1 - shown;
    Node& next = *boxes[shown].container;
    // A roll that is still under way ends here, so that the boxes never drift apart.
    for (Node* box : {&old, &next}) Tweens::Kill(*box);
    // Going up, `way` is 268: the old box runs from 0 to 268 and the new one from -268 to 0. Going
    // down, the signs are reversed.
    old.SetLocalPosition({});
    next.SetLocalPosition({0, -way});
    boxes[shown].Show(cardNum);
    Tweens::MoveLocal(old, {0, way}, RollTime);
    Tweens::MoveLocal(next, {}, RollTime);
    Tweens::Spin(*gear, {0, 0, up ? 180.0f : -180.0f}, RollTime).SetEase(Ease::Linear);
    CommHelper::PlayAudio(ResPath::IncreaseOrDecrease);
}

}  // namespace Game
