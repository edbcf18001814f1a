// The way back of everything that a move has changed.

#include <algorithm>

#include "engine/scene/game_time.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/records/reward_type.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Not before the last move has been seen, and one at a time: each costs more than the last.
bool TriPeaksGame::CanTakeBack() const {
    // The wait runs from the last undo, so at 0.4 seconds a second tap too close to the first does
    // nothing.
    constexpr double doubleTap = 0.4;
    if (GameTime::Now() - _TakenBackAt < doubleTap) return false;
    const auto isUnderWay = [](const auto& view) {
        const CardData& card = *view.first;
        // Cards in the stock never hold an undo back, not even a fan that still lies there unused.
        if (card.Category == CardCategory::Stock) return false;
        return view.second->Waits() || card.CardType == CardType::RemoveCards;  // the fan has yet to open
    };
    return _Table->CanUndo() && batchFlight.Ended() && std::none_of(_Views.begin(), _Views.end(), isUnderWay);
}

// The table takes the move back first, and the answer tells which cards moved, turned or changed.
// The views then follow data that is already the old state again, so code from here on may read
// the stock, the desk and the counters as they were before the move.
void TriPeaksGame::UseBackTool() {
    const TakenBack answer = _Table->Undo();
    _TakenBackAt = GameTime::Now();
    GiveBackTools(answer);
    const bool addReturns = std::any_of(answer.Moved.begin(), answer.Moved.end(), [](const auto& way) {
        return way.Card->CardType == CardType::Add && way.To == CardCategory::Desk;
    });
    // Where cards go that came from nowhere: to their tool, or to the sign of the full row.
    Node* const home = answer.Operation == CardOperatorType::UseWild ? &wildTool->GetNode()
                       : addReturns                                  ? nullptr
                                    : &streakProgressWidget->FirstRewardIcon();
    // The cards of a tied pair return one after the other: the first starts at 0, the second at
    // 0.5 seconds. Cards on other ways leave the delay as it is.
    float delay = 0;
    for (const TakenBack::Way& way : answer.Moved) {
        ShowWayBack(way, home, delay);
        if (way.From == CardCategory::Waste && way.To == CardCategory::Desk) delay += 0.5f;  // a tied pair
    }
    // A random card loses the property it had shown before it is turned.
    for (CardItem* card : Views(answer.Turned)) {
        if (card->Data->CardType == CardType::Random) card->SetProperty(nullptr);
        TurnOver(*card);
    }
    for (CardItem* card : Views(answer.Changed)) {
        if (GameEx::IsNumberChangableCard(*card->Data)) card->ShowCount(true);
    }
    // These values are read from the table instead of being counted back here, so the display
    // can't drift away from the rules.
    SetComboNum(_Table->Combo());
    streakProgressWidget->Back(_Table->CurrentStreak());
    if (_CloudLock) _CloudLock->SetCollected(_Table->CloudCollected());
    UpdateStockCardsPosition(0.2f);
    TidyWaste();
    RefreshTable();
    for (CardItem* card : DeskNodes()) {
        DealConnectedCard(*card);
        if (!GameEx::IsNumberChangableCard(*card->Data)) card->RenewUI();  // bombs have their time again
    }
}

// Takes one off the counts that the move had raised. A wild card is known by the operation, a fan
// by a card that comes back from nowhere.
void TriPeaksGame::GiveBackTools(const TakenBack& answer) {
    UserInfo& user = UserInfo::Instance();
    if (answer.Operation == CardOperatorType::UseWild) {
        Log::Info(LogTag(), "回退万能牌");
        user.AddTimes(RewardType::WildCard, -1);
        wildTool->TakeBack(answer.Cost);
        // The last save may have been made without it.
        SaveManager::Instance().SaveInBackground();
    }
    for (const TakenBack::Way& way : answer.Moved)
        if (!way.From && way.Card->CardType == CardType::RemoveCards)
            user.AddTimes(RewardType::RemoveCards, -1);
}

// An empty To means that the card leaves the game, an empty From that it had left before and needs
// a view again. Only a card with both still has its view and just flies.
void TriPeaksGame::ShowWayBack(const TakenBack::Way& way, const Node* home, float delay) {
    if (!way.To) return LeaveTable(ViewOf(way.Card), home);
    // Whatever had left the game may still be on its way out.
    if (const auto leaving = _Views.find(way.Card.get()); !way.From && leaving != _Views.end()) {
        // The old view has to go before a new one is made, or the card would have two.
        StopFlight(*leaving->second);
        ReturnCard(*leaving->second);
    }
    if (way.To == CardCategory::Stock) {
        if (way.From) return BackToStock(ViewOf(way.Card));
        CardItem& card = AddToStock(way.Card);
        if (way.Card->CardType != CardType::RemoveCards) return;
        // The fan had opened at the waste, so its new view starts from there. Other cards that
        // return to the stock appear in their place without a flight.
        card.GetNode().SetWorldPosition(wasteContainer->WorldPosition());
        return BackToStock(card);
    }
    if (way.From) return BackToDesk(ViewOf(way.Card), delay);
    SlideIn(AddToDesk(way.Card));
}

// ---- onto the desk

// In a bow, with one turn in the direction of its flight.
void TriPeaksGame::BackToDesk(CardItem& card, float delay) {
    constexpr float flight = 0.7f;
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetActive(true);
    // Keeping the world position lets the flight start where the card is seen now, though the
    // parent changes.
    node.SetParent(*flightContainer, Node::Keep::World);
    node.SetLocalEuler({});
    card.SetClick([this](CardItem& clicked) { ClickDeskCard(clicked); });
    card.RenewUI();
    card.RenewPropertyStatus(false);

    const CardData& data = *card.Data;
    // The card flies outside the board, so its place there is converted by hand. With the board at
    // (0, 50) and a scale of 0.8, a card at (100, 200) aims for (80, 210).
    const float boardScale = boardContent->LocalScale().x;
    const Vec3 board{BoardX(), boardContent->LocalPosition().y};
    const Vec3 place = board + ExtensionHelper::ToVector(data.Position) * boardScale;
    const Vec3 way = place - node.LocalPosition();
    // A mostly upright way gets a lower share of its height: (300, 200) gives 50 + 200 = 250,
    // while (100, 400) gives 50 + 300 = 350.
    const float height = 50 + std::abs(way.y) * (std::abs(way.y) < std::abs(way.x) ? 1 : 0.75f);
    // The full turn is added to the card's own angle, so it ends as it should lie: at 15 degrees
    // it turns to 375 when flying left and to -345 otherwise.
    const float angle = ExtensionHelper::ToQuaternion(data.Rotation).ToEuler().z;
    Tweens::Turn(node, {0, 0, angle + (way.x < 0 ? 360.0f : -360.0f)}, flight).SetDelay(delay);
    Tweens::Scale(node, data.Scale[0] * boardScale, flight).SetDelay(delay);
    Tweens::JumpLocal(node, place, height, 1, flight)
        .SetDelay(delay)
        .SetEase(Ease::OutSine)
        .OnComplete([this, &card] { LandOnDesk(card); });
    card.Lift(flight);
    // The delay counts too: the second card of a pair lands after 0.5 + 0.7 = 1.2 seconds.
    ExpectLanding(delay + flight);
}

void TriPeaksGame::LandOnDesk(CardItem& card) {
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetParent(*boardContent);
    // The card must lie over every card of its BottomNodes that is still on the desk. With index 5
    // it starts at 10, but over a card lifted to 11 it gets 12.
    int order = 2 * card.Data->SiblingIndex;
    for (const int serial : card.Data->BottomNodes)  // ropes may have lifted them
        if (const CardDataPtr* under = Rules::Find(_Table->Desk(), serial))
            order = std::max(order, ViewOf(*under).GetNode().sortOrder.value_or(0) + 1);
    node.sortOrder = order;
    card.UpdateUI();
    ShowArrow(card);
    CardItem* partner = GetConnectedCard(card);
    // A partner still in flight hangs in the flight container. The first of a pair to land
    // therefore stops here, and the second ties the ropes for both.
    if (!partner || partner->GetNode().Parent() != &*boardContent) return;
    DealConnectedCardRope(card);
    DealConnectedCardRope(*partner);
    DealConnectedCard(card);
}

void TriPeaksGame::SlideIn(CardItem& card) {
    Node& node = card.GetNode();
    const Vec3 place = node.LocalPosition();
    // The card starts 100 to the right and transparent, then moves to the place it was given.
    node.SetLocalPosition(place + Vec3{100, 0});
    card.CG().alpha = 0;
    Tweens::Fade(node, 1, 0.4f);
    Tweens::MoveLocal(node, place, 0.5f).SetEase(Ease::Linear);
}

// ---- into the stock

// In a flat bow, turning its face down on the way.
void TriPeaksGame::BackToStock(CardItem& card) {
    constexpr float flight = 0.4f;
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetActive(true);
    node.SetParent(*stockContainer, Node::Keep::World);
    node.sortOrder = 1;  // over the waste
    card.SetClick([this](CardItem&) { ClickStockCard(); });
    card.SetInteractable(true);
    // The table has the card back already, so its place is the last index: 4 in a stock of five.
    const float x = StockX(static_cast<int>(_Table->Stock().size()) - 1);
    card.Data->Position = {x, 0, 0};
    card.Slide = Tweens::JumpLocal(node, {x, 0}, 30, 1, flight);
    // The raised order serves the flight only; left in place, it would keep the card above its
    // neighbours.
    card.Slide.SetEase(Ease::Linear).OnComplete([&node] { node.sortOrder.reset(); });
    TurnOver(card);
    card.Lift(flight);
}

// ---- out of the game

void TriPeaksGame::LeaveTable(CardItem& card, const Node* home) {
    constexpr float flight = 0.5f;
    // Whatever still moves the card is ended first, so that no earlier landing puts it back on the
    // table.
    StopFlight(card);
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetParent(*flightContainer, Node::Keep::World);
    card.SetClick(nullptr);
    if (home) {
        Tweens::Scale(node, 0.35f, flight);
        Tweens::Rotate(node, {}, flight);
        Tweens::MoveWorld(node, home->WorldPosition(), flight).SetEase(Ease::OutSine);
    }
    // With a home the fade runs from 0.4 to 0.6 seconds and outlasts the flight of 0.5, so the
    // view is given back only after arriving. Without one the card fades at once where it lies.
    Tweens::Fade(node, 0, 0.2f).SetDelay(home ? flight - 0.1f : 0).OnComplete([this, &card] {
        ReturnCard(card);
    });
}

}  // namespace Game
