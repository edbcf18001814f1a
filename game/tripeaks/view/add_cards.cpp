// New cards on their way into the stock.

#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr float FirstCard = 0.5f, NextCard = 0.4f;  // seconds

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
            CardItem& card = AddToStock(data);
            card.CG().alpha = 0;
            card.SetWaits(true);
            any = true;
        }
    if (any) UpdateStockCardsPosition(0.2f);
}

void TriPeaksGame::ShowChange(const TurnedIntoStock& change) {
    CardItem& item = ViewOf(change.Card);
    item.SetInteractable(false);
    item.SetClick(nullptr);
    HideBottomButtons();
    addFlight = StartInLevel(DeskAddCardToStockPileAnim(&item, Views(change.New), addFlight));
    for (CardItem* card : Views(change.New)) _Flights[card] = addFlight;
}

// One card after the other jumps out of the Add card and slips under the stock. Several Add cards take turns.
Routine TriPeaksGame::DeskAddCardToStockPileAnim(CardItem* addCard, Pile cards, RoutineHandle before) {
    Node& from = addCard->GetNode();
    from.SetParent(*flightContainer, Node::Keep::World);
    from.sortOrder.reset();
    const Vec3 scale = from.LocalScale();
    if (!before.Ended()) co_await before;
    co_await Seconds(FirstCard);
    int left = static_cast<int>(cards.size());
    for (CardItem* card : cards) {
        Node& node = card->GetNode();
        card->CG().alpha = 1;
        node.SetSiblingIndex(0);
        node.SetWorldPosition(from.WorldPosition());
        node.SetLocalScale(0);
        const float x = card->Data->Position[0];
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
    co_await Tweens::Scale(from, 0, 0.4f).SetEase(Ease::InBack);
    ReturnCard(*addCard);
}

void TriPeaksGame::ShowChange(const StockAdded& change) {
    HideBottomButtons();
    for (CardItem* card : Views(change.New)) {
        Tweens::Fade(card->GetNode(), 1, 0.3f);
        LandInStock(*card);
    }
}

}  // namespace Game
