// Cards that become free turn up, and what their kinds do then.

#include "engine/scene/game_time.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/cards/card_property_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

void TriPeaksGame::ShowChange(const Freed& change) {
    CardItem& card = ViewOf(change.Card);
    DealConnectedCard(card);
    if (!change.Turns) return card.RenewUI();
    CommHelper::PlayAudio(ResPath::FlipupCard);
    TurnOver(card);
}

void TriPeaksGame::TurnOver(CardItem& card) {
    constexpr float halfTurn = 0.175f;
    Node& node = card.GetNode();
    // Not the present one: it may be turning already.
    const Vec3 scale = card.Data->Category == CardCategory::Desk ? ExtensionHelper::ToVector(card.Data->Scale)
                                                                 : Vec3{1, 1, 1};
    card.TurnedAt = GameTime::Now() + halfTurn;
    TweenSequence turn = Tweens::Sequence(node);
    turn.Append(Tweens::Scale(node, {0, scale.y * 1.06f, 1}, halfTurn).SetEase(Ease::Linear));
    turn.AppendCallback([&card] { card.RenewUI(); });
    turn.Append(Tweens::Scale(node, scale, halfTurn).SetEase(Ease::Linear));
}

void TriPeaksGame::ShowChange(const Decided& change) {
    const CardData& data = *change.Card;
    Log::Info(LogTag(), "随机牌[{0}]变为{1}牌,数字:{2},参数:{3}", data.SerialNo, data.CardType, data.Number,
              data.Param());
    CardItem& card = ViewOf(change.Card);
    card.SetProperty(GenerateCardProperty(data.CardType));
    TurnOver(card);
}

void TriPeaksGame::ShowChange(const Unlocked& change) {
    constexpr float openingTime = 0.7f;
    CardItem &key = ViewOf(change.Key), &lock = ViewOf(change.Lock);
    Log::Info(LogTag(), "移除钥匙及锁牌[{0}]", lock.Data->SerialNo);
    ExpectLanding(openingTime);
    // What they covered can be played while they open.
    for (CardItem* card : {&key, &lock}) card->CG().blocksRaycasts = false;
    lock.Property<CardPropertyLock>()->Open(key.GetNode(), lock.GetNode(), [this, &key, &lock] {
        ReturnCard(lock);
        ReturnCard(key);
    });
}

// ---- tied pairs

CardItem* TriPeaksGame::GetConnectedCard(const CardItem& card) const {
    if (card.Data->CardType != CardType::Connected) return nullptr;
    const CardDataPtr* partner = Rules::Find(_Table->Desk(), card.Data->Param());
    return partner ? &ViewOf(*partner) : nullptr;
}

// Of a pair that is free only on one side, that side is dimmed: it can't be played yet.
void TriPeaksGame::DealConnectedCard(CardItem& card) {
    CardItem* partner = GetConnectedCard(card);
    if (!partner) return;
    const bool isFree = card.IsAvailable(), isPartnerFree = partner->IsAvailable();
    card.ShowTied(isFree && !isPartnerFree);
    partner->ShowTied(isPartnerFree && !isFree);
}

}  // namespace Game
