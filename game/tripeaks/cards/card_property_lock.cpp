/*
 * Brings a key from the key card to the lock, turns it and fades the cards out. The steps are
 * chained by completion: once the key has faded in, Turn moves and rotates it, then comes the
 * sound, the lock card's fade and at last `opened`.
 */
#include "game/tripeaks/cards/card_property_lock.h"

#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(CardPropertyLock)

void CardPropertyLock::Initial() {
    CardPropertyBase::Initial();
    Node& key = keyIcon->GetNode();
    key.SetActive(false);
    key.SetLocalEuler({});
    key.SetLocalScale(1);
    keyIcon->SetColor({1, 1, 1, 0});
}

void CardPropertyLock::Open(Node& keyCard, Node& lockCard, std::function<void()> opened) {
    Node& key = keyIcon->GetNode();
    // 1 if the key card lies to the right of the lock, else -1. It mirrors the key, its way and
    // both rotations.
    const float side = keyCard.WorldPosition().x > GetNode().WorldPosition().x ? 1 : -1;
    key.SetWorldPosition(keyCard.WorldPosition());
    key.SetLocalScale({side, 1, 1});
    key.SetActive(true);
    Tweens::Fade(keyCard, 0, 0.2f);
    // The lock card is held by address, so it must stay alive until the whole chain has run.
    Tweens::FadeGraphic(key, 1, 0.1f).OnComplete([=, this, lock = &lockCard] { Turn(*lock, side, opened); });
}

void CardPropertyLock::Turn(Node& lockCard, float side, std::function<void()> opened) {
    Node& key = keyIcon->GetNode();
    Tweens::Rotate(lockCard, {0, -40 * side, 0}, 0.15f).SetDelay(0.1f).SetEase(Ease::Linear);
    Tweens::MoveLocal(key, {77 * side, -20}, 0.3f).SetEase(Ease::OutSine);
    // The move takes the same 0.3 seconds, so the key is in place when the sound plays.
    Tweens::Rotate(key, {0, 0, -90 * side}, 0.3f).SetEase(Ease::Linear).OnComplete([=, lock = &lockCard] {
        CommHelper::PlayAudio(ResPath::ClockUnlock);
        Tweens::Fade(*lock, 0, 0.3f).OnComplete(opened);
    });
}

}  // namespace Game
