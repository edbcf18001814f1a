// Cards that become free turn up, and what their kinds do then.

#include "framework/core/log.h"
#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

void TriPeaksGame::CheckCardsStatus(const std::vector<int>& serials) {
    for (const CardDataPtr& data : Rules::FreedCards(Desk(), serials))
        if (CardItem* card = ViewOf(data)) FlipUp(*card);
}

void TriPeaksGame::FlipUp(CardItem& card) {
    const CardType type = card.Data->CardType;
    const bool wasShown = std::exchange(card.Data->IsShow, true);
    if (wasShown || !GameEx::IsNumberCard(*card.Data)) {
        card.FlipUp();  // takes touches from now on
    } else {
        CommHelper::PlayAudio(ResPath::FlipupCard);
        TurnOver(card);
    }
    switch (type) {
        case CardType::Add:
            return FlipUpAddCard(card);
        case CardType::Key:
        case CardType::Lock:
            return PairKeyAndLock(card);
        case CardType::Random:
            return DecideRandomCard(card);
        case CardType::Connected:
            return DealConnectedCard(card);
        default:
            return;
    }
}

// It can be played as soon as its face is seen.
void TriPeaksGame::TurnOver(CardItem& card) {
    constexpr float halfTurn = 0.175f;
    Node& node = card.GetNode();
    const Vec3 scale = node.LocalScale();
    TweenSequence turn = Tweens::Sequence(node);
    turn.Append(Tweens::Scale(node, {0, scale.y * 1.06f, 1}, halfTurn).SetEase(Ease::Linear));
    turn.AppendCallback([&card] { card.FlipUp(); });
    turn.Append(Tweens::Scale(node, scale, halfTurn).SetEase(Ease::Linear));
}

// ---- random cards

void TriPeaksGame::DecideRandomCard(CardItem& card) {
    CardData& data = *card.Data;
    Rules::DecideRandomCard(data, Dice(), [this] { return GetANumber(); });
    Log::Info(LogTag(), "随机牌[{0}]变为{1}牌,数字:{2},参数:{3}", data.SerialNo, data.CardType, data.Number,
              data.Param());
    card.SetProperty(GenerateCardProperty(data.CardType));
    TurnOver(card);
}

// ---- keys and locks

void TriPeaksGame::PairKeyAndLock(CardItem& item) {
    constexpr float openingTime = 1.6f;
    const CardDataPtr partnerData = Rules::FindKeyPartner(Desk(), *item.Data);
    if (!partnerData) return;
    CardItem& partner = *ViewOf(partnerData);
    const bool isKey = item.Data->CardType == CardType::Key;
    CardItem &key = isKey ? item : partner, &lock = isKey ? partner : item;
    Log::Info(LogTag(), "移除钥匙及锁牌[{0}]", lock.Data->SerialNo);
    // Off the desk at once, so that nothing pairs them again while the lock opens.
    for (CardItem* card : {&lock, &key}) AfterEliminateDeskCard(*card);
    ExpectLanding(openingTime);
    lock.Property<CardPropertyLock>()->Open(key.GetNode(), lock.GetNode(), [this, &key, &lock] {
        for (CardItem* card : {&lock, &key}) {
            const std::vector<int> freed = card->Data->BottomNodes;
            ReturnCard(*card);
            CheckCardsStatus(freed);
        }
        AfterMove();
    });
}

// ---- tied pairs

CardItem* TriPeaksGame::GetConnectedCard(const CardItem& card) const {
    return card.Data->CardType == CardType::Connected ? DeskCard(card.Data->Param()) : nullptr;
}

// Of a pair that is free only on one side, that side is dimmed: it can't be played yet.
void TriPeaksGame::DealConnectedCard(CardItem& card) {
    CardItem* partner = GetConnectedCard(card);
    if (!partner) return;
    const bool isFree = card.IsAvailable(), isPartnerFree = partner->IsAvailable();
    const auto dim = [](CardItem& one, bool waits) {
        Tweens::Fade(one.GetNode(), waits ? CardItem::TranslucentAlpha : 1, 0.2f);
    };
    dim(card, isFree && !isPartnerFree);
    dim(*partner, isPartnerFree && !isFree);
}

}  // namespace Game
