// The tools at work.

#include "engine/basics/random.h"
#include "engine/motion/tween.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/klondike/view/klondike_game.h"

namespace Game {

namespace {

constexpr int AboveAll = 300;

}  // namespace

// ---- magic

Routine KlondikeGame::UseMagicTool() {
    // The table has made the move before the wand sets out; the waits below only time the sound
    // and the check to what is seen.
    const MoveData move = table.UseMagic();
    if (!move) {
        Log::Error(LogTag(), "没有可移动卡牌");
        co_return;
    }
    constexpr float untilKnock = 0.6f, flight = 0.3f;
    CommHelper::PlayAudio(ResPath::KlondikeMagicTool);
    MagicToolAnim(*cards[move.Cards.front().Card]);
    // The wand takes 0.3 + 0.2 + 0.1 = 0.6 s to reach the card, swing and swing back, so the card
    // leaves just as the knock ends.
    ShowMove(move, {.seconds = flight, .delay = untilKnock});
    co_await Seconds(untilKnock);
    PlayMoveSound(move);
    co_await Seconds(flight);
    CheckIsOver();
}

// The wand flies to the card, and knocks. Until it is back, there is no other one.
void KlondikeGame::MagicToolAnim(const NormalCardItem& card) {
    constexpr float flight = 0.3f;
    magicTool->SetInteractable(false);
    Node& wand = *magicTool->AnimIcon;
    Node& home = *wand.Parent();
    wand.SetParent(*flightContainer, Node::Keep::World);
    wand.SetActive(true);
    wand.SetLocalEuler({0, 0, 20});
    wand.SetLocalScale(0);
    wand.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    const Vec3 beside{wand.Size().x * 0.6f, 0};
    TweenSequence knock = Tweens::Sequence(wand);
    knock.Append(
        Tweens::MoveWorld(wand, card.GetNode().WorldPosition() + beside, flight).SetEase(Ease::OutSine));
    knock.Join(Tweens::Scale(wand, 1, flight));
    knock.Append(Tweens::Rotate(wand, {0, 0, 35}, 0.2f));
    knock.Append(Tweens::Rotate(wand, {0, 0, 20}, 0.1f));
    knock.Append(Tweens::Fade(wand, 0, 0.2f));
    knock.AppendCallback([this, &wand, &home] {
        wand.SetActive(false);
        wand.SetParent(home);
        wand.SetLocalPosition({});
        magicTool->SetInteractable(true);
    });
}

// ---- shuffle

Routine KlondikeGame::UseShuffleTool() {
    constexpr float interval = 0.01f, flight = 0.3f;
    // Touches stay off to the end, since for a while the records are not what the table says.
    SetUIsInteratable(false);
    if (const MoveData recycled = table.Shuffle(Dice())) {
        ShowMove(recycled, {flight, interval});
        co_await Seconds(interval * static_cast<float>(recycled.Cards.size()) + flight);
    }
    // ShowMove has done this if cards were recycled; if none were, the views still have to follow
    // the table.
    FollowTable();
    co_await ShuffleToolAnim();
    SetUIsInteratable(true);
}

// All columns go to the stock, are riffled with it, and come back.
Routine KlondikeGame::ShuffleToolAnim() {
    constexpr float interval = 0.03f, turn = 0.1f;
    const Cards shuffled = CardsOf(KlondikeTable::FirstColumn, KlondikeTable::FirstWaste);
    const Vec3 stock = stockPileContainerLeft->WorldPosition();
    int order = AboveAll;
    for (NormalCardItem* card : shuffled) {
        Node& node = card->GetNode();
        card->Settle();
        node.sortOrder = order++;
        CommHelper::PlayAudio(ResPath::Put);
        if (card->Data->IsShow) {
            // The record is turned only for show, so that the flip brings up the back. FollowTable
            // restores it from the table, and CardMoveAnim then finds that the card has to turn
            // and opens it on its way home.
            card->Data->IsShow = false;
            FlipAnim(*card, turn);
        }
        Tweens::MoveWorld(node, stock, 0.2f);
        co_await Seconds(interval);
    }
    co_await Seconds(0.2f);
    // The top card swings against the third from the top: of 10 cards, those at 9 and 7. With
    // fewer than three the unsigned index would wrap around.
    if (shuffled.size() > 2)
        co_await Riffle(&shuffled.back()->GetNode(), &shuffled[shuffled.size() - 3]->GetNode());
    FollowTable();
    for (NormalCardItem* card : shuffled) {
        CommHelper::PlayAudio(ResPath::Put);
        // The count goes on, so a card that returns lies above those still at the stock: with 10
        // cards they have 300 to 309, and the first to leave gets 310.
        CardMoveAnim(*card, order++, 0.3f);
        co_await Seconds(interval);
    }
    co_await Seconds(0.3f);
}

Routine KlondikeGame::Riffle(Node* upper, Node* lower) {
    constexpr float swing = 0.1f;
    constexpr int times = 3;
    CommHelper::PlayAudio(ResPath::KlondikeShuffleTool);
    const float way = upper->Size().x * 0.3f;
    const std::pair<Node*, float> swings[] = {{upper, way}, {lower, -way}};
    // Each loop ends where it began: with a way of 30 the upper card goes +30, -60, +30. That
    // takes 0.1 + 0.2 + 0.1 = 0.4 s, and three loops take the 1.2 s waited for below.
    for (const auto& [node, side] : swings) {
        TweenSequence riffle = Tweens::Sequence(*node);
        riffle.Append(Tweens::MoveBy(*node, {side, 0}, swing).SetEase(Ease::Linear));
        riffle.Append(Tweens::MoveBy(*node, {-2 * side, 0}, 2 * swing).SetEase(Ease::Linear));
        riffle.Append(Tweens::MoveBy(*node, {side, 0}, swing).SetEase(Ease::Linear));
        riffle.SetLoops(times);
    }
    co_await Seconds(4 * swing * times);
}

// ---- hint

void KlondikeGame::UseHintTool() {
    if (!TakesTouches()) return;
    Log::Info(LogTag(), "使用提示道具");
    const KlondikeTable::Hint hint = table.FindHint();
    if (!hint.Cards.empty()) {
        hintAnim = StartInLevel(HintToolAnim(hint));
        return;
    }
    // No move was found. While ExplicitStock has a card, the recycle button shakes along with the
    // two tools; otherwise these are masked, until FollowTable clears the mask.
    if (table.Pile(KlondikeTable::ExplicitStock).Top())
        ShakeContainer(recycleButton->GetNode());
    else
        SetToolButtonMask({&*magicTool, &*shuffleTool});
    ShakeContainer(magicTool->GetNode());
    ShakeContainer(shuffleTool->GetNode());
}

// Ghosts of the cards show the way. They can't be touched, and the table knows nothing of them.
Routine KlondikeGame::HintToolAnim(KlondikeTable::Hint hint) {
    constexpr float flight = 0.5f, rest = 0.6f, fade = 0.2f;
    hintTool->SetInteractable(false);
    Node& holder = Holder(hint.Destion);
    const KlondikeCard* top = table.Pile(hint.Destion).Top();
    const bool isColumn = KlondikeTable::CategoryOf(hint.Destion) == CardCategory::Desk;
    const Vec3 step{0, -static_cast<float>(PaddingOf(hint.Destion))};
    // One step below the top card of a column, otherwise at the holder's origin. With a padding of
    // 45 and the top card at -90, the ghosts go to -135, -180 and so on.
    Vec3 place = isColumn && top ? cards[top->Id]->Place() + step : Vec3{};
    Cards ghosts;
    for (const int card : hint.Cards) {
        NormalCardItem& ghost = _GhostPool->GetObject<NormalCardItem>(holder);
        Node& node = ghost.GetNode();
        // Init settles the ghost, which resets touch, border, place and order, so these are set
        // after it.
        ghost.Init(cards[card]->Data);
        ghost.CG().blocksRaycasts = false;
        ghost.SetBorder(true);
        node.SetWorldPosition(cards[card]->GetNode().WorldPosition());
        node.sortOrder = AboveAll + static_cast<int>(ghosts.size());
        Tweens::MoveLocal(node, place, flight).SetEase(Ease::InOutSine);
        place = place + step;
        ghosts.push_back(&ghost);
    }
    co_await Seconds(flight + rest);
    for (NormalCardItem* ghost : ghosts) Tweens::Fade(ghost->GetNode(), 0, fade).SetEase(Ease::InSine);
    co_await Seconds(fade);
    EndHint();
}

// Also when a move has made it old: then the next one may be asked for at once.
void KlondikeGame::EndHint() {
    // HintToolAnim ends with this call and so stops itself; nothing may follow it there.
    hintAnim.Stop();
    // Otherwise they could go on moving a ghost that the pool has handed out again.
    for (Node* ghost : _GhostPool->GetUsingObjects()) Tweens::Kill(*ghost);
    _GhostPool->BackToPool();
    hintTool->SetInteractable(true);
}

}  // namespace Game
