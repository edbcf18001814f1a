#include "game/tripeaks/cards/card_property_cloud_lock.h"

#include <algorithm>

#include "game/cards/card_numbers.h"
#include "game/cards/comm_sprite.h"

namespace Game {

COMPONENT(CardPropertyCloudLock)

namespace {

constexpr Vec2 LockTopPlace{0, 165};
constexpr float WantedAlpha = 0.35f;

}  // namespace

void CardPropertyCloudLock::Initial() {
    CardPropertyBase::Initial();
    lockTop->SetLocalPosition(LockTopPlace);
    SetSuits({});
}

void CardPropertyCloudLock::SetSuits(const std::vector<CardSuit>& suits) {
    _Suits = suits;
    collected.assign(suits.size(), false);
    for (size_t i = 0; i < sockets.size(); ++i) {
        sockets[i]->GetNode().SetActive(i < suits.size());
        if (i >= suits.size()) continue;
        sockets[i]->SetSprite(CommSprite::CardSuitImage(suits[i]));
        sockets[i]->SetColor({1, 1, 1, WantedAlpha});
    }
}

bool CardPropertyCloudLock::Eliminate(int number) {
    const CardSuit suit = CardNumbers::GetCardSuit(number);
    for (size_t i = 0; i < _Suits.size(); ++i) {
        if (collected[i] || _Suits[i] != suit) continue;
        collected[i] = true;
        sockets[i]->SetColor({});
        Node& socket = sockets[i]->GetNode();
        const Vec3 rest = socket.LocalScale();
        socket.SetLocalScale(rest * 1.8f);
        Tweens::Scale(socket, rest, 0.4f).SetEase(Ease::OutBack);
        break;
    }
    return !_Suits.empty() && std::find(collected.begin(), collected.end(), false) == collected.end();
}

}  // namespace Game
