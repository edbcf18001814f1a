/*
 * Shows the wanted suits as half-transparent icons in their sockets and makes each one opaque,
 * with a short pop, once it is collected. SetSuits has to come before SetCollected, because it
 * sizes the list of states that SetCollected compares with.
 */
#include "game/tripeaks/cards/card_property_cloud_lock.h"

#include "game/cards/comm_sprite.h"

namespace Game {

COMPONENT(CardPropertyCloudLock)

namespace {

constexpr Vec2 LockTopPlace{0, 165};
constexpr float WantedAlpha = 0.5f;

}  // namespace

void CardPropertyCloudLock::Initial() {
    CardPropertyBase::Initial();
    lockTop->SetLocalPosition(LockTopPlace);
    SetSuits({});
}

void CardPropertyCloudLock::SetSuits(const std::vector<CardSuit>& suits) {
    shown.assign(suits.size(), false);
    for (size_t i = 0; i < sockets.size(); ++i) {
        sockets[i]->GetNode().SetActive(i < suits.size());
        if (i >= suits.size()) continue;
        sockets[i]->SetSprite(CommSprite::CardSuitImage(suits[i]));
        sockets[i]->SetColor({1, 1, 1, WantedAlpha});
    }
}

void CardPropertyCloudLock::SetCollected(const std::vector<bool>& collected) {
    // `collected` may not be longer than the suits last set, as it indexes both lists unchecked.
    for (size_t i = 0; i < collected.size(); ++i) {
        // An unchanged suit doesn't pop again, so the whole list can be passed each time.
        if (shown[i] == collected[i]) continue;
        shown[i] = collected[i];
        sockets[i]->SetColor({1, 1, 1, shown[i] ? 1 : WantedAlpha});
        Node& socket = sockets[i]->GetNode();
        const Vec3 rest = socket.LocalScale();
        socket.SetLocalScale(rest * 1.8f);
        Tweens::Scale(socket, rest, 0.4f).SetEase(Ease::OutBack);
    }
}

}  // namespace Game
