// New cards for the stock, from cards of the desk.

#include "engine/basics/random.h"
#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr float FirstCard = 0.5f, NextCard = 0.4f;  // seconds

}  // namespace

CardDataPtr TriPeaksGame::GenerateStockCardData(CardType cardType) {
    auto data = std::make_shared<CardData>();
    data->CardType = cardType;
    data->Category = CardCategory::Stock;
    DealNumber(*data);
    return data;
}

void TriPeaksGame::FlipUpAddCard(CardItem& item) {
    const std::vector<int> freed = item.Data->BottomNodes;
    AfterEliminateDeskCard(item);
    item.SetInteractable(false);
    item.SetClick(nullptr);
    HideBottomButtons();
    std::vector<CardDataPtr> cards;
    for (int i = 0; i < item.Data->Param(); ++i) cards.push_back(GenerateStockCardData(CardType::Common));
    _StockCardsInFlight += item.Data->Param();
    addFlight = StartInLevel(DeskAddCardToStockPileAnim(&item, std::move(cards), addFlight));
    CheckCardsStatus(freed);
    AfterMove();
}

// One card after the other jumps out of the Add card and slips under the stock. Several Add cards take turns.
Routine TriPeaksGame::DeskAddCardToStockPileAnim(CardItem* addCard, std::vector<CardDataPtr> cards,
                                                 RoutineHandle before) {
    Node& from = addCard->GetNode();
    from.SetParent(*flightContainer, Node::Keep::World);
    from.sortOrder.reset();
    const Vec3 scale = from.LocalScale();
    if (!before.Ended()) co_await before;
    co_await Seconds(FirstCard);
    for (const CardDataPtr& data : cards) {
        CardItem& card = GenerateCard(data, *stockContainer);
        Node& node = card.GetNode();
        node.SetSiblingIndex(0);
        node.SetWorldPosition(from.WorldPosition());
        node.SetLocalScale(0);
        const float x = CalculateStockCardPosX(-1);
        const float height = std::abs(node.LocalPosition().y) / 2 + 20;
        CommHelper::PlayAudio(ResPath::AddCard);
        Tweens::Scale(node, 1, 0.2f);
        Tweens::Spin(node, {0, 0, x < node.LocalPosition().x ? 360.0f : -360.0f}, 0.7f);
        Tweens::JumpLocal(node, {x, 0}, height, 1, cardJumpTime)
            .SetEase(Ease::OutSine)
            .OnComplete([this, &card] {
                --_StockCardsInFlight;
                AddToStock(card, 0);
            });
        --addCard->Data->NodeParams.front();
        addCard->RenewUI();
        from.SetLocalScale(scale * 1.1f);
        Tweens::Scale(from, scale, 0.3f);
        co_await Seconds(NextCard);
    }
    Tweens::Fade(from, 0, 0.4f);
    co_await Tweens::Scale(from, 0, 0.4f).SetEase(Ease::InBack);
    ReturnCard(*addCard);
}

}  // namespace Game
