// Shows what the table has answered: cards fly and turn, coins are counted.

#include <cmath>
#include <numbers>

#include "engine/motion/tween.h"
#include "engine/scene/game_time.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/hurry.h"
#include "game/data/tables/res_path.h"
#include "game/klondike/view/klondike_game.h"

namespace Game {

namespace {

constexpr float TurnTime = 0.3f, CloseUpTime = 0.1f;
constexpr int FlightOrder = 100;
constexpr size_t SeenInPile = 3;  // where cards lie one on the other
const Vec2 StripAway{0, 200}, ToolsAway{0, -300};

// When a flight of that length has only a last bit to go, as a part of its time; it slows down like a sine.
float ArrivalOf(float way) {
    constexpr float rest = 20;
    return way <= rest ? 0 : std::asin(1 - rest / way) * 2 / std::numbers::pi_v<float>;
}

}  // namespace

// The cards' records, parents and order become what the table says. Where they are seen is left to motion.
void KlondikeGame::FollowTable() {
    ClearToolButtonMask();
    EndHint();
    for (int pile = 0; pile < KlondikeTable::PileCount; ++pile) {
        const CardCategory category = KlondikeTable::CategoryOf(pile);
        Node& holder = Holder(pile);
        const int padding = PaddingOf(pile);
        int y = 0, index = 0;
        for (const KlondikeCard& card : table.Pile(pile).Items) {
            NormalCardItem& view = *cards[card.Id];
            Node& node = view.GetNode();
            view.Data->Number = card.Number;
            view.Data->IsShow = card.IsShow;
            view.Data->Category = category;
            view.Data->Position = {0, static_cast<float>(y), 0};
            if (category == CardCategory::Desk) y -= card.IsShow ? padding : padding / 2;
            if (node.Parent() != &holder) {
                const Vec3 place = node.WorldPosition();
                node.SetParent(holder);
                node.SetWorldPosition(place);
            }
            node.SetSiblingIndex(index++);
            view.SetInteractable(view.IsAvailable());
        }
    }
}

void KlondikeGame::ShowMove(const MoveData& move, Flight flight) {
    FollowTable();
    float delay = flight.delay;
    int order = FlightOrder;
    for (const auto& [card, source, destion] : move.Cards) {
        CardMoveAnim(*cards[card], order++, flight.seconds, delay);
        if (KlondikeTable::CategoryOf(destion) == CardCategory::Waste)
            ShowCardBkgPtcl(destion, delay + flight.seconds * 2 / 3);
        delay += flight.interval;
        TidyPile(source);
    }
    CloseUpColumns();
    for (const int card : move.Turned) FlipAnim(*cards[card], TurnTime);
    if (move.Coins == 0) return;
    AnimScoreTxt(move.Coins);
    RenewCoins();
    if (!IsPlaying()) return;
    Earn(table.CurrentCoins());
    if (!table.IsOpen()) SaveManager::Instance().SaveInBackground();  // else with the victory
}

// Cards that fly land in their new places by themselves; the others leave whatever they were doing.
void KlondikeGame::CloseUpColumns() {
    for (NormalCardItem* card : CardsOf(KlondikeTable::FirstColumn, KlondikeTable::FirstWaste)) {
        Node& node = card->GetNode();
        const Vec3 place = node.LocalPosition();
        if (node.sortOrder || place == card->Place()) continue;
        if (Tweens::Any(node)) card->Settle();
        node.SetLocalPosition(place);
        Tweens::MoveLocal(node, card->Place(), CloseUpTime).SetEase(Ease::Linear);
    }
}

// To its place on the table, turning over on the way when it has to.
void KlondikeGame::CardMoveAnim(NormalCardItem& card, int order, float seconds, float delay) {
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetActive(true);
    node.SetLocalScale(1);
    // Of cards that wait for each other, the first to go lies on top.
    node.sortOrder = delay > 0 ? 2 * FlightOrder - order : order;
    Tweens::MoveLocal(node, card.Place(), seconds)
        .SetDelay(delay)
        .SetEase(Ease::OutSine)
        .OnStart([&card, order] {
            card.GetNode().sortOrder = order;
            card.CG().blocksRaycasts = false;
        })
        .OnComplete([this, &card] { Land(card); });
    // An open card that waits can't be played from where it lies. Once it flies, and until it is there for
    // the eye, a touch means what lies beneath.
    card.CG().interactable = false;
    card.CG().blocksRaycasts = delay > 0 && card.Face().ActiveSelf();
    const float way = (node.LocalPosition() - card.Place()).Flat().Length();
    Tweens::Call(node, delay + seconds * ArrivalOf(way),
                 [&card] { card.CG().interactable = card.CG().blocksRaycasts = true; });
    if (card.HasToTurn()) FlipAnim(card, seconds, delay);
    if (delay == 0) card.Lift(seconds);
}

void KlondikeGame::Land(NormalCardItem& card) {
    card.Settle();
    TidyPile(table.PileOf(card.Id()));
}

// What lies far below can't be seen, except in a column.
void KlondikeGame::TidyPile(int pile) {
    const bool isColumn = KlondikeTable::CategoryOf(pile) == CardCategory::Desk;
    const auto& items = table.Pile(pile).Items;
    for (size_t i = 0; i < items.size(); ++i) {
        Node& node = cards[items[i].Id]->GetNode();
        node.SetActive(isColumn || i + SeenInPile >= items.size() || Tweens::Any(node));
    }
}

void KlondikeGame::FlipAnim(NormalCardItem& card, float seconds, float delay) {
    Node& node = card.GetNode();
    TweenSequence turn = Tweens::Sequence(node);
    turn.SetDelay(delay);
    turn.Append(Tweens::Scale(node, {0, 1, 1}, seconds / 2).SetEase(Ease::Linear));
    turn.AppendCallback([&card] { card.RenewUI(); });
    turn.Append(Tweens::Scale(node, 1, seconds / 2).SetEase(Ease::Linear));
}

void KlondikeGame::PlayMoveSound(const MoveData& move) {
    const CardCategory destion = KlondikeTable::CategoryOf(move.Cards.front().Destion);
    CommHelper::PlayAudio(destion == CardCategory::Waste ? ResPath::Down : ResPath::FlipupCard);
}

// ---- coins

void KlondikeGame::RenewCoins() {
    coinAnim.Stop();
    coinAnim = StartInLevel(
        ExtensionMethod::DisplayToolNumAnim(currentCoinText, -1, table.CurrentCoins(), 0.3f, 0.2f));
}

// Beside the counter, where it hides no card. What follows at once is added up.
void KlondikeGame::AnimScoreTxt(int coins) {
    constexpr float beside = 235, stay = 0.8f, fade = 0.3f;
    const Color gain{1, 0.89f, 0.48f}, loss{1, 0.62f, 0.55f};
    Node& node = scoreLabel->GetNode();
    const bool isNew = !Tweens::Any(node) || (coins > 0) != (scoreShown > 0);
    scoreShown = isNew ? coins : scoreShown + coins;
    Tweens::Kill(node);
    scoreLabel->SetText(Fmt(coins > 0 ? "+ {0}" : "- {0}", LocalizedNumber(std::abs(scoreShown))));
    scoreLabel->TextUI()->SetColor(coins > 0 ? gain : loss);
    scoreLabel->CanvasGroup().alpha = 1;
    node.SetWorldPosition(currentCoinText->GetNode().WorldPosition() + Vec3{beside, 0});
    node.SetLocalScale(0.7f);
    Tweens::Scale(node, 0.85f, 0.15f).SetEase(Ease::OutBack);
    Tweens::Fade(node, 0, fade).SetDelay(stay);
}

void KlondikeGame::ShowCardBkgPtcl(int pile, float delay) {
    constexpr float longest = 1;
    Node& place = Holder(pile);
    Tweens::Call(place, delay, [this, &place] {
        Node& node = _CardPtclPool->GetObject(*flightContainer);
        node.SetWorldPosition(place.WorldPosition());
        Tweens::Call(node, longest, [&node] { ObjPool::BackToPool(node); });
    });
}

// ---- the deal

void KlondikeGame::SlideControls(bool show, float seconds) {
    const std::pair<Node&, Vec2> parts[] = {{*assistantContainer, StripAway},
                                            {*toolButtonsContainer, ToolsAway}};
    for (const auto& [part, away] : parts) {
        Tweens::Kill(part);
        part.SetAnchoredPosition(show ? away : Vec2{});
        Tweens::MoveAnchored(part, show ? Vec2{} : away, seconds).SetEase(Ease::OutSine);
    }
}

Routine KlondikeGame::GameStartAnim() {
    constexpr float flight = 0.3f, interval = 0.05f;
    SetUIsInteratable(false);
    const RoutineHandle hurry = StartInLevel(HurryOnTouch());
    assistantContainer->SetAnchoredPosition(StripAway);
    toolButtonsContainer->SetAnchoredPosition(ToolsAway);
    const Cards dealt = CardsOf(KlondikeTable::FirstColumn, KlondikeTable::FirstWaste);
    for (NormalCardItem* card : dealt) {
        card->CG().alpha = 0;
        card->Back().SetActive(true);
        card->Face().SetActive(false);
        card->GetNode().SetWorldPosition(stockPileContainerLeft->WorldPosition());
    }
    co_await Seconds(0.3f);
    int order = FlightOrder;
    for (NormalCardItem* card : dealt) {
        Node& node = card->GetNode();
        CommHelper::PlayAudio(ResPath::Put);
        card->CG().alpha = 1;
        node.sortOrder = order--;  // the next comes from below it
        card->Lift(flight);
        Tweens::MoveLocal(node, card->Place(), flight).SetEase(Ease::OutSine).OnComplete([&node] {
            node.sortOrder.reset();
        });
        co_await Seconds(interval);
    }
    co_await Seconds(0.5f);
    CommHelper::PlayAudio(ResPath::FlipupCard);
    for (NormalCardItem* card : dealt)
        if (card->Data->IsShow) FlipAnim(*card, TurnTime);
    SlideControls(true, 0.3f);
    co_await Seconds(0.3f);
    hurry.Stop();
    GameTime::SetScale(1);
    SetUIsInteratable(true);
}

}  // namespace Game
