// What the player's finger does: taps, draws and drags.

#include <algorithm>
#include <utility>

#include "engine/motion/tween.h"
#include "engine/scene/game_time.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/klondike/view/klondike_game.h"

namespace Game {

namespace {

constexpr int HeldOrder = 200;        // above whatever flies
constexpr float Unmoved = 36;         // a drag that never leads further was meant as a tap
constexpr float DropMargin = 30;      // above and below a pile
constexpr float LeastCover = 0.2f;    // of a card, for it to lie on a pile
constexpr double DoubleClick = 0.38;  // a slow one; sooner nobody has read the card that it uncovers

Rect Between(Vec2 min, Vec2 max) {
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace

void KlondikeGame::Click(NormalCardItem& card) {
    if (!TakesTouches() || !_CurrentCards.empty()) return;
    const int pile = table.PileOf(card.Id());
    if (IsSecondOfTwo(pile)) return;
    if (pile == KlondikeTable::Stock) LandStock();
    const MoveData move = table.Click(card.Id());
    if (!move) return Refuse(RunFrom(card));
    _ClickedPile = pile == KlondikeTable::Stock ? -1 : pile;
    _ClickTime = GameTime::Now();
    _ClickPosition = Pointer::Instance().Position();
    PlayMoveSound(move);
    ShowMove(move, {.seconds = move.Cards.front().Source == KlondikeTable::Stock ? 0.2f : 0.3f});
    CheckIsOver();
}

// The second click of two was meant for the card that has just gone, not for the one it uncovered. Whoever
// means that one sees it, and aims at its own middle.
bool KlondikeGame::IsSecondOfTwo(int pile) const {
    return pile == _ClickedPile && GameTime::Now() - _ClickTime < DoubleClick &&
           (Pointer::Instance().Position() - _ClickPosition).Length() < Unmoved;
}

// What moves together when that card is touched. Outside the columns the top card is meant.
std::vector<int> KlondikeGame::RunFrom(const NormalCardItem& card) const {
    const CardQueue& pile = table.Pile(table.PileOf(card.Id()));
    return card.Data->Category == CardCategory::Desk ? pile.TopN(card.Id()) : std::vector{pile.Top()->Id};
}

void KlondikeGame::Refuse(const std::vector<int>& run) {
    CommHelper::PlayAudio(ResPath::ClickWrong);
    for (const int card : run) cards[card]->Shake();
}

// ---- the stock

// The button lies free while cards are still on their way to the stock: then the tap draws.
void KlondikeGame::ClickStockLeft() {
    constexpr float flight = 0.3f, interval = 0.03f;
    if (!TakesTouches()) return;
    if (const KlondikeCard* next = table.Pile(KlondikeTable::Stock).Top()) return Click(*cards[next->Id]);
    const MoveData move = table.Recycle();
    if (!move) return;
    ShowMove(move, {flight, interval});
    CommHelper::LoopPlayAudio(ResPath::FlipupCard, interval, static_cast<int>(move.Cards.size()));
}

void KlondikeGame::LandStock() {
    for (NormalCardItem* card : CardsOf(KlondikeTable::Stock, KlondikeTable::Stock + 1))
        if (Tweens::Any(card->GetNode())) Land(*card);
}

// ---- dragging

void KlondikeGame::OnBeginDrag(NormalCardItem& card, const PointerEvent& event) {
    // A thumb that slides over the stock draws as well.
    if (card.Data->Category == CardCategory::Stock) return Click(card);
    if (!TakesTouches() || !card.Data->IsShow || !_CurrentCards.empty()) return;
    _CurrentCards = RunFrom(card);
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
    _IsTap = true;
    OnDrag(event);
}

void KlondikeGame::OnDrag(const PointerEvent& event) {
    if (_CurrentCards.empty()) return;
    if ((event.position - event.pressPosition).Length() >= Unmoved) _IsTap = false;
    Vec2 place =
        cards[_CurrentCards.front()]->GetNode().Parent()->WorldToLocal(event.position) + _DragCardPosBia;
    const auto padding = static_cast<float>(PaddingOf(table.PileOf(_CurrentCards.front())));
    for (const int id : _CurrentCards) {
        cards[id]->GetNode().SetLocalPosition(place);
        place.y -= padding;
    }
}

void KlondikeGame::OnEndDrag(NormalCardItem& card) {
    if (_CurrentCards.empty()) return;
    const int pile = _IsTap ? -1 : FindDropPile();
    const std::vector<int> run = std::exchange(_CurrentCards, {});
    if (const MoveData move = pile < 0 ? MoveData() : table.PutDown(run.front(), pile)) {
        PlayMoveSound(move);
        ShowMove(move, {.seconds = 0.15f});
        return CheckIsOver();
    }
    int order = HeldOrder;
    for (const int id : run) CardMoveAnim(*cards[id], order++, 0.3f);
    if (_IsTap)
        Click(card);
    else
        CommHelper::PlayAudio(ResPath::ClickWrong);
    CheckIsOver();  // magic may have opened the table while the cards were held
}

// On the screen, from its first to its last card.
Rect KlondikeGame::AreaOf(int pile) const {
    const Node& holder = Holder(pile);
    const Vec2 half = cards.front()->GetNode().Size() * 0.5f + Vec2{0, DropMargin};
    const KlondikeCard* top = table.Pile(pile).Top();
    const Vec2 last = top ? cards[top->Id]->Place().Flat() : Vec2{};
    return Between(holder.LocalToWorld(last - half), holder.LocalToWorld(half));
}

// The one that the run covers most, whether or not it takes it: a card that is put back stays there. -1 when
// it lies on none.
int KlondikeGame::FindDropPile() const {
    const Node& lowest = cards[_CurrentCards.front()]->GetNode();
    const Rect held =
        Between(lowest.LocalToWorld(lowest.Size() * -0.5f), lowest.LocalToWorld(lowest.Size() * 0.5f));
    int best = -1;
    float most = held.width * held.height * LeastCover;
    for (int pile = 0; pile < KlondikeTable::PileCount; ++pile) {
        const float overlap = Overlap(held, AreaOf(pile));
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
