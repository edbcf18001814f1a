// The deal: the desk cards drop in from above, stock and waste come up from below.

#include <algorithm>

#include "engine/scene/game_time.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "game/data/comm_helper.h"
#include "game/data/hurry.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

// Cards start 0.05 s apart and each takes 1.2 s to land, so up to 24 desk cards are in the air at
// once.
constexpr float NextCard = 0.05f, DropTime = 1.2f;  // seconds

}  // namespace

// Stock and desk are dealt by two routines side by side, and awaiting one after the other ends
// with the slower. Only then are faces turned and the waste cards moved, so that no card is turned
// while it still flies in. Input goes off first and comes back last, after the boosters.
Routine TriPeaksGame::GameStartAnim() {
    SetUIsInteratable(false);
    CanvasGroup().interactable = false;
    Tweens::Kill(GetNode());
    CanvasGroup().alpha = 1;
    const RoutineHandle hurry = StartInLevel(HurryOnTouch());
    // The cards already lie in their places. They stay invisible until their turn in the deal
    // gives them a start position and an alpha of 1.
    for (const auto& [data, card] : _Views) card->CG().alpha = 0;
    FadeControls(0, 0);

    const RoutineHandle stock = StartInLevel(BeginGameAddCardToStockPileAnim());
    const bool scrolls = CurrentLevel().LevelData.IsScrollLevel;
    const RoutineHandle desk =
        StartInLevel(scrolls ? ScrollAnimBeginGame() : BeginGameAddCardToDeskPileAnim());
    co_await desk;
    co_await stock;
    TurnDealtCards();
    for (CardItem* card : WasteNodes()) StockAddToWastePileAnim(*card, 0.4f);
    // As long as the flight to the waste takes, so the controls fade in once it is over.
    co_await Seconds(0.4f);
    FadeControls(1, 0.5f);
    hurry.Stop();
    GameTime::SetScale(1);
    co_await CheckParamsTools();
    // The level may have ended while the boosters had their turn. Then CountSeconds must not start
    // and input stays off.
    if (!IsPlaying()) co_return;
    GameTime::SetScale(1);
    StartInLevel(CountSeconds());
    SetUIsInteratable(true);
    CheckGuid();
}

// Zero seconds sets the alpha at once, which hides the controls before the deal. A fade still
// running is killed first, or it would go on changing the alpha.
void TriPeaksGame::FadeControls(float alpha, float seconds) {
    for (Node* part : {&*topContainer, &*toolButtonsContainer, &*gemContainer, &*ropeContainer,
                       &starProgressWidget->GetNode()}) {
        Tweens::Kill(*part);
        if (seconds > 0)
            Tweens::Fade(*part, alpha, seconds);
        else
            part->GetOrAdd<Engine::CanvasGroup>().alpha = alpha;
    }
}

Routine TriPeaksGame::BeginGameAddCardToStockPileAnim() {
    constexpr float flight = 1, power = 225;
    constexpr Vec2 start{50, -300};
    co_await Seconds(0.6f);
    const auto fly = [&](CardItem& card, Vec2 from, Vec2 to) {
        Node& node = card.GetNode();
        card.ShowBack();
        card.CG().alpha = 1;
        node.SetLocalPosition(from);
        node.SetLocalEuler({-60, 0, -60});
        node.SetLocalScale({1.4f, 1.6f, 1});
        Tweens::Scale(node, 1, flight);
        Tweens::JumpLocal(node, to, power, 1, flight);
        Tweens::Rotate(node, {}, flight);
    };
    for (CardItem* card : StockNodes()) {
        fly(*card, start, {card->Data->Position[0], 0});
        co_await Seconds(NextCard);
    }
    // Waste cards move in the waste's own coordinates, so the way to the stock is divided by its
    // scale: 300 units at a scale of 0.75 become 400. They land at the fan first, and
    // GameStartAnim then turns them over onto the waste.
    const Vec2 stock = (stockContainer->LocalPosition() - wasteContainer->LocalPosition()).Flat() *
                       (1 / wasteContainer->LocalScale().x);
    for (CardItem* card : WasteNodes()) {
        fly(*card, start + stock, Vec2{firstStockCardXPos, 0} + stock);
        co_await Seconds(NextCard);
    }
    co_await Seconds(flight);
    for (CardItem* card : StockNodes()) card->UpdateUI();
}

Routine TriPeaksGame::BeginGameAddCardToDeskPileAnim() {
    co_await Seconds(0.2f);
    int number = 0;
    for (CardItem* card : DeskNodes()) {
        DropCard(*card, number++, 0);
        co_await Seconds(NextCard);
    }
    co_await Seconds(DropTime);
}

// From above the screen to its place. One sound serves several cards, so that it lasts as long as the deal.
void TriPeaksGame::DropCard(CardItem& card, int number, float fromX) {
    // Cards 0, 10, 20 and so on play the sound, about one every half second at the pace of the
    // deal.
    constexpr int cardsPerSound = 10;
    if (number % cardsPerSound == 0) CommHelper::PlayAudio(ResPath::DeskCardsDown);
    const float top = GameContext::GameAreaHeight / 2 + 150;
    Node& node = card.GetNode();
    // Place, size and angles must be read before the start values overwrite them, since the tweens
    // lead back to them.
    const Vec3 place = node.LocalPosition(), scale = node.LocalScale(), angles = node.LocalEuler();
    const float tilt = place.x > fromX ? 75 : -75;
    card.ShowBack();
    card.CG().alpha = 1;
    node.SetLocalPosition({fromX, top});
    node.SetLocalEuler({tilt, tilt, 0});
    node.SetLocalScale(scale * 1.5f);
    Tweens::Scale(node, scale, 0.7f).SetEase(Ease::Linear);
    Tweens::JumpLocal(node, place, std::abs(place.y - top) / 2, 1, DropTime).SetEase(Ease::OutQuart);
    Tweens::Rotate(node, angles, DropTime).SetEase(Ease::Linear);
}

// The board slides past from its far end to where the level begins, and the cards drop onto it on the way.
Routine TriPeaksGame::ScrollAnimBeginGame() {
    Pile cards = DeskNodes();
    // Rightmost first, in the order in which the board passes. Cards with the same x keep their
    // order on the desk.
    std::stable_sort(cards.begin(), cards.end(), [](const CardItem* a, const CardItem* b) {
        return a->Data->Position[0] > b->Data->Position[0];
    });
    // The board already lies where the level begins, so this is read before it is moved to its far
    // end.
    const Vec3 begin = boardContent->LocalPosition();
    // With 40 cards the slide takes 40 × 0.05 + 0.6 = 2.6 seconds. It ends 0.6 seconds after the
    // last step of the loop, so the wait for the last card covers it too.
    const float slide = static_cast<float>(cards.size()) * NextCard + DropTime / 2;
    // The middle of a view whose right edge lies ScrollMargin beyond the rightmost card. It needs
    // at least one card on the desk. The board moves against the view, hence the minus sign below.
    const float farthest = cards.front()->Data->Position[0] + Rules::ScrollMargin - Rules::ViewWidth / 2;
    boardContent->SetLocalPosition({-farthest * boardContent->LocalScale().x, begin.y});
    co_await Seconds(0.2f);
    Tweens::MoveLocal(*boardContent, begin, slide).SetEase(Ease::InOutSine);
    ShowScrollArrow(true);
    ScrollAnimArrow(false, 0.5f);
    int number = 0;
    for (CardItem* card : cards) {
        DropCard(*card, number++, card->Data->Position[0] - 300);
        co_await Seconds(NextCard);
    }
    co_await Seconds(DropTime);
}

void TriPeaksGame::TurnDealtCards() {
    CommHelper::PlayAudio(ResPath::FlipupCard);
    for (CardItem* card : DeskNodes()) {
        if (card->Data->CardType == CardType::Connected) DealConnectedCardRope(*card);
        if (!card->Data->IsShow) {
            card->RenewUI();  // balloons and ropes are seen on backs as well
            continue;
        }
        TurnOver(*card);
        DealConnectedCard(*card);
    }
    // Comes last because it decides from the finished table which cards may be touched, and
    // whether the scroll arrow stays.
    RefreshTable();
}

// A pair is tied once, from the card that lies higher. The rope lies over both, under whatever covers them.
void TriPeaksGame::DealConnectedCardRope(CardItem& card) {
    CardItem* partner = GetConnectedCard(card);
    if (!partner || partner->Data->SiblingIndex > card.Data->SiblingIndex) return;
    const int order = std::max(*card.GetNode().sortOrder, *partner->GetNode().sortOrder) + 1;
    // If the card has order 7 and its partner 3, the rope gets 8 and the lift is 5, so a card at 4
    // on top of the partner goes to 9, above the rope. Nothing is lifted when the higher card
    // itself covers the partner.
    const int lift = order - *partner->GetNode().sortOrder;
    const Cards above = Rules::FindUpCards(_Table->Desk(), partner->Data);
    if (std::find(above.begin(), above.end(), card.Data) == above.end())
        for (const CardDataPtr& data : above)
            if (data != partner->Data) *ViewOf(data).GetNode().sortOrder += lift;
    Rope& rope = _RopePool->GetObject<Rope>(*ropeContainer);
    rope.GetNode().SetLocalPosition({});
    rope.GetNode().sortOrder = order;
    rope.GetNode().GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    rope.from = card.Buckle();
    rope.to = partner->Buckle();
    // Both cards hold the same rope, so it can be reached from either.
    card.BindRope = partner->BindRope = rope;
}

}  // namespace Game
