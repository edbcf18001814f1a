// The way back of everything that a move has changed.

#include "game/data/res_path.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

void TriPeaksGame::UseBackTool() {
    if (!_Table->CanUndo()) return;
    const TakenBack answer = _Table->Undo();
    for (const TakenBack::Way& way : answer.Moved) ShowWayBack(way);
    for (CardItem* card : Views(answer.Turned)) TurnOver(*card);
    for (CardItem* card : Views(answer.Changed)) {
        card->RenewUI();
        card->ShowCount(true);
    }
    SetComboNum(_Table->Combo());
    streakProgressWidget->Back(_Table->CurrentStreak());
    if (_CloudLock) _CloudLock->SetCollected(_Table->CloudCollected());
    UpdateStockCardsPosition(0.2f);
    RefreshTable();
}

void TriPeaksGame::ShowWayBack(const TakenBack::Way& way) {
    if (way.To == CardCategory::Desk) return BackToDesk(way.From ? ViewOf(way.Card) : AddToDesk(way.Card));
    if (way.To == CardCategory::Stock) return BackToStock(way.From ? ViewOf(way.Card) : AddToStock(way.Card));
    CardItem& card = ViewOf(way.Card);
    if (const auto flight = _Flights.find(&card); flight != _Flights.end()) {
        flight->second.Stop();
        _Flights.erase(flight);
    }
    Tweens::Kill(card.GetNode());
    Tweens::Fade(card.GetNode(), 0, 0.3f).OnComplete([this, &card] { ReturnCard(card); });
}

void TriPeaksGame::BackToDesk(CardItem& card) {
    constexpr float flight = 0.7f;
    Node& node = card.GetNode();
    const Vec3 from = node.WorldPosition();
    Tweens::Kill(node);
    node.SetParent(*boardContent);
    node.SetActive(true);
    card.UpdateUI();
    const Vec3 place = node.LocalPosition(), scale = node.LocalScale();
    node.SetWorldPosition(from);
    node.SetLocalScale(1);
    card.SetClick([this](CardItem& clicked) { ClickDeskCard(clicked); });
    node.sortOrder = 2 * card.Data->SiblingIndex;
    Tweens::Scale(node, scale, flight);
    Tweens::JumpLocal(node, place, 50 + std::abs(place.y - node.LocalPosition().y) / 2, 1, flight)
        .SetEase(Ease::OutSine);
    card.Lift(flight);
}

void TriPeaksGame::BackToStock(CardItem& card) {
    Node& node = card.GetNode();
    Tweens::Kill(node);
    node.SetActive(true);
    node.SetParent(*stockContainer, Node::Keep::World);
    card.SetClick([this](CardItem&) { ClickStockCard(); });
    card.SetInteractable(true);
    TurnOver(card);
}

}  // namespace Game
