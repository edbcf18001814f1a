// What the player's finger does: taps, draws and drags.

#include <algorithm>
#include <utility>

#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/klondike/view/klondike_game.h"

namespace Game {

namespace {

constexpr int HeldOrder = 200;    // above whatever flies
constexpr float Unmoved = 36;     // a drag that ends this near was meant as a tap
constexpr float DropMargin = 30;  // a pile takes cards that come this near

Rect Between(Vec2 min, Vec2 max) {
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace

void KlondikeGame::Click(NormalCardItem& card) {
    if (!TakesTouches() || !_CurrentCards.empty()) return;
    const MoveData move = table.Click(card.Id());
    if (!move) return Refuse(table.Pile(table.PileOf(card.Id())).TopN(card.Id()));
    PlayMoveSound(move);
    ShowMove(move, {.seconds = move.Cards.front().Source == KlondikeTable::Stock ? 0.2f : 0.3f});
    CheckIsOver();
}

void KlondikeGame::Refuse(const std::vector<int>& run) {
    CommHelper::PlayAudio(ResPath::ClickWrong);
    for (const int card : run) cards[card]->Shake();
}

// ---- the stock

void KlondikeGame::ClickStockLeft() {
    if (!TakesTouches()) return;
    if (MoveData move = table.Recycle()) StartInLevel(RecycleAnim(std::move(move)));
}

Routine KlondikeGame::RecycleAnim(MoveData move) {
    constexpr float flight = 0.3f, interval = 0.03f;
    SetUIsInteratable(false);
    const int count = static_cast<int>(move.Cards.size());
    ShowMove(move, {flight, interval});
    CommHelper::LoopPlayAudio(ResPath::FlipupCard, interval, count);
    co_await Seconds(interval * static_cast<float>(count) + flight);
    SetUIsInteratable(true);
    CheckIsOver();
}

// ---- dragging

void KlondikeGame::OnBeginDrag(NormalCardItem& card, const PointerEvent& event) {
    // A thumb that slides over the stock draws as well.
    if (card.Data->Category == CardCategory::Stock) return Click(card);
    if (!TakesTouches() || !card.Data->IsShow || !_CurrentCards.empty()) return;
    const CardQueue& pile = table.Pile(table.PileOf(card.Id()));
    _CurrentCards = pile.TopN(card.Id());
    if (card.Data->Category != CardCategory::Desk) _CurrentCards = {pile.Top()->Id};
    NormalCardItem& lowest = *cards[_CurrentCards.front()];
    _DragCardPosBia = lowest.GetNode().LocalPosition().Flat() -
                      lowest.GetNode().Parent()->WorldToLocal(event.pressPosition);
    int order = HeldOrder;
    for (const int id : _CurrentCards) {
        cards[id]->Settle();
        cards[id]->Hold();
        cards[id]->GetNode().sortOrder = order++;
    }
    CommHelper::PlayAudio(ResPath::Put);
    OnDrag(event);
}

void KlondikeGame::OnDrag(const PointerEvent& event) {
    if (_CurrentCards.empty()) return;
    Vec2 place =
        cards[_CurrentCards.front()]->GetNode().Parent()->WorldToLocal(event.position) + _DragCardPosBia;
    const auto padding = static_cast<float>(PaddingOf(table.PileOf(_CurrentCards.front())));
    for (const int id : _CurrentCards) {
        cards[id]->GetNode().SetLocalPosition(place);
        place.y -= padding;
    }
}

void KlondikeGame::OnEndDrag(NormalCardItem& card, const PointerEvent& event) {
    if (_CurrentCards.empty()) return;
    const bool isTap = (event.position - event.pressPosition).Length() < Unmoved;
    const int pile = isTap ? -1 : FindDropPile();
    const std::vector<int> run = std::exchange(_CurrentCards, {});
    if (pile >= 0) {
        const MoveData move = table.PutDown(run.front(), pile);
        PlayMoveSound(move);
        ShowMove(move, {.seconds = 0.15f});
        return CheckIsOver();
    }
    int order = HeldOrder;
    for (const int id : run) CardMoveAnim(*cards[id], order++, 0.3f);
    if (isTap) return Click(card);
    CommHelper::PlayAudio(ResPath::ClickWrong);
}

// On the screen, from its first to its last card.
Rect KlondikeGame::AreaOf(int pile) const {
    const Node& holder = Holder(pile);
    const Vec2 half = cards.front()->GetNode().Size() * 0.5f + Vec2{DropMargin, DropMargin};
    const KlondikeCard* top = table.Pile(pile).Top();
    const Vec2 last = top ? cards[top->Id]->Place().Flat() : Vec2{};
    return Between(holder.LocalToWorld(last - half), holder.LocalToWorld(half));
}

// Of the piles that take the run, the one it covers most; -1 when it is near none.
int KlondikeGame::FindDropPile() const {
    const Node& lowest = cards[_CurrentCards.front()]->GetNode();
    const Rect held =
        Between(lowest.LocalToWorld(lowest.Size() * -0.5f), lowest.LocalToWorld(lowest.Size() * 0.5f));
    int best = -1;
    float most = 0;
    for (int pile = KlondikeTable::FirstColumn; pile < KlondikeTable::PileCount; ++pile) {
        const float overlap =
            table.EnablePutDown(_CurrentCards.front(), pile) ? Overlap(held, AreaOf(pile)) : 0;
        if (overlap <= most) continue;
        most = overlap;
        best = pile;
    }
    return best;
}

void KlondikeGame::UseReverseTool() {
    if (!TakesTouches()) return;
    const MoveData move = table.Undo();
    if (!move) return Log::Info(LogTag(), "没有可撤销的操作");
    PlayMoveSound(move);
    ShowMove(move, {});
}

}  // namespace Game
