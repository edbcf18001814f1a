// New cards on their way into the stock.

#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/records/reward_type.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr float FirstCard = 0.5f, NextCard = 0.4f;  // seconds

// The check runs at compile time for each kind of change: one with a member `New` hands out its
// cards, the others give an empty list. A kind added later is picked up the same way, so its `New`
// has to hold stock cards.
Cards NewStockCards(const Change& change) {
    return std::visit(
        [](const auto& one) -> Cards {
            if constexpr (requires { one.New; }) return one.New;
            return {};
        },
        change);
}

}  // namespace

// They are in the stock already, but nobody sees them there before they have come.
void TriPeaksGame::AnnounceStockCards(const Changes& changes) {
    bool any = false;
    for (const Change& change : changes)
        for (const CardDataPtr& data : NewStockCards(change)) {
            // AddToStock makes the view that the ShowChange methods look up later through Views.
            CardItem& card = AddToStock(data);
            card.CG().alpha = 0;
            card.SetWaits(true);
            any = true;
        }
    // One call after the loop shifts the fan for all new cards together; without new cards it
    // stays as it is.
    if (any) UpdateStockCardsPosition(0.2f);
}

void TriPeaksGame::ShowChange(const TurnedIntoStock& change) {
    CardItem& item = ViewOf(change.Card);
    item.SetInteractable(false);
    item.SetClick(nullptr);
    HideBottomButtons();
    // The old handle goes in as `before` and the new one then takes its place. So a second Add
    // card waits for the first, and a third for the second.
    addFlight = StartInLevel(DeskAddCardToStockPileAnim(&item, Views(change.New), addFlight));
    _Flights[&item] = addFlight;
    // The cards share one handle but have an entry each, so one can be dropped without stopping
    // the others. The routine waits FirstCard seconds before it looks here, so the entries are set
    // in time.
    for (CardItem* card : Views(change.New)) _Flights[card] = addFlight;
}

// One card after the other jumps out of the Add card and slips under the stock. Several Add cards take turns.
Routine TriPeaksGame::DeskAddCardToStockPileAnim(CardItem* addCard, Pile cards, RoutineHandle before) {
    Node& from = addCard->GetNode();
    // Keeping the world position stops the card from jumping as it leaves the board. The sort
    // order it got in AddToDesk goes, too.
    from.SetParent(*flightContainer, Node::Keep::World);
    from.sortOrder.reset();
    // Read after the change of parent, since the pulse below has to come back to the scale that
    // holds in the new container.
    const Vec3 scale = from.LocalScale();
    if (!before.Ended()) co_await before;
    co_await Seconds(FirstCard);
    int left = static_cast<int>(cards.size());
    for (CardItem* card : cards) {
        if (!_Flights.contains(card)) continue;  // a bomb has taken it
        Node& node = card->GetNode();
        card->CG().alpha = 1;
        node.SetSiblingIndex(0);
        node.SetWorldPosition(from.WorldPosition());
        node.SetLocalScale(0);
        // The place in the fan. A card that has to go left turns by +360 degrees, otherwise by
        // -360, so it rolls in the direction of its flight.
        const float x = card->Data->Position[0];
        // Half the vertical way plus 20: from 400 above the stock the arc is 220 high.
        const float height = std::abs(node.LocalPosition().y) / 2 + 20;
        CommHelper::PlayAudio(ResPath::AddCard);
        Tweens::Scale(node, 1, 0.2f);
        Tweens::Spin(node, {0, 0, x < node.LocalPosition().x ? 360.0f : -360.0f}, 0.7f);
        Tweens::JumpLocal(node, {x, 0}, height, 1, cardJumpTime)
            .SetEase(Ease::OutSine)
            .OnComplete([this, card] { LandInStock(*card); });
        addCard->ShowAddsLeft(--left);
        from.SetLocalScale(scale * 1.1f);
        Tweens::Scale(from, scale, 0.3f);
        co_await Seconds(NextCard);
    }
    Tweens::Fade(from, 0, 0.4f);
    // Fade and shrinking both take 0.4 seconds, so waiting for one covers both before the card is
    // returned.
    co_await Tweens::Scale(from, 0, 0.4f).SetEase(Ease::InBack);
    ReturnCard(*addCard);
}

// ---- cards that were bought or given

void TriPeaksGame::ShowChange(const StockAdded& change) {
    HideBottomButtons();
    batchFlight = StartInLevel(AddCardToStockPileAnim(Views(change.New)));
    for (CardItem* card : Views(change.New)) _Flights[card] = batchFlight;
}

// A card that stands for all of them shows up, and deals them into the fan of the stock.
Routine TriPeaksGame::AddCardToStockPileAnim(Pile cards) {
    constexpr float appear = 0.3f, next = 0.15f, flight = 0.5f;
    auto data = std::make_shared<CardData>();
    data->CardType = CardType::Add;
    data->Category = CardCategory::Stock;
    data->IsShow = true;
    data->NodeParams = {static_cast<int>(cards.size())};
    CardItem& dealer = GenerateCard(data, *addStockCardAnimContainer);
    Node& from = dealer.GetNode();
    from.SetLocalScale(0);
    // Five cards give 0.6 + 0.75 + 0.5 = 1.85 seconds. The last one leaves after 0.3 + 0.3 + 0.1 +
    // 4 * 0.15 = 1.3 and lands at 1.8, just within that.
    ExpectLanding(2 * appear + static_cast<float>(cards.size()) * next + flight);
    co_await Seconds(appear);
    co_await Tweens::Scale(from, 1, appear).SetEase(Ease::OutBack);
    co_await Seconds(0.1f);

    CommHelper::PlayAudio(ResPath::UseAddFiveCardsAudio);
    int left = static_cast<int>(cards.size());
    for (CardItem* card : cards) {
        dealer.ShowAddsLeft(--left);
        // The move of the round before lasts as long as the wait, so it is ended before the dealer
        // is lifted again.
        Tweens::Kill(from);
        from.SetLocalPosition({0, 30});
        Tweens::MoveLocal(from, {}, next);
        // A card without an entry is left out, but the count and the rhythm go on.
        if (_Flights.contains(card)) DealIntoStock(*card, from, flight);
        co_await Seconds(next);
    }
    Tweens::Scale(from, 0, appear).SetEase(Ease::InBack);
    // Longer than the dealer needs to shrink and than the last card still flies, so nothing is
    // under way when the dealer is returned.
    co_await Seconds(flight);
    ReturnCard(dealer);
}

void TriPeaksGame::DealIntoStock(CardItem& card, const Node& from, float flight) {
    Node& node = card.GetNode();
    card.CG().alpha = 1;
    node.SetWorldPosition(from.WorldPosition());
    // Starts upside down, and the half turn below brings it upright as it lands.
    node.SetLocalEuler({0, 0, 180});
    Tweens::Spin(node, {0, 0, -180}, flight).SetEase(Ease::OutSine);
    Tweens::JumpLocal(node, {card.Data->Position[0], 0}, 35, 1, flight)
        .SetEase(Ease::OutSine)
        .OnComplete([this, &card] { LandInStock(card); });
}

// ---- three cards for an ad

void TriPeaksGame::AddThreeCards() {
    // The answer comes after the ad. Without a reward, with a captured level that tests false or
    // outside of play, nothing is counted, reported or dealt.
    const auto closed = [this, level = _Level](const std::optional<RewardInfo>& reward) {
        if (!reward || !level || !IsPlaying()) return;
        ++CurrentLevel().SaveData->WatchAdTimes;
        ExtensionMethod::ReportRewardEvent(LogTag(), {{reward->RewardType, reward->RewardQuantity}},
                                           reward->RewardType, "免费三张牌");
        // The ad was the price, so the cost is 0. The number of cards comes from the reward, not
        // from the 3 that was asked for.
        AfterUseTool(RewardType::ThreeCards, 0);
        Show(_Table->AddStockCards(reward->RewardQuantity));
    };
    CommHelper::WatchRewardAd(PageId::GamePage, RewardType::ThreeCards, 3, closed);
}

}  // namespace Game
