// The stock lies as a fan; its top card is drawn onto the waste.

#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Whichever card of the fan is touched, the top one is drawn.
void TriPeaksGame::ClickStockCard() {
    if (!IsPlaying() || _Table->Stock().empty()) return;
    if (IsWasteAwaited()) return void(_NextTap = [this] { ClickStockCard(); });
    if (!_Table->CanDraw()) {
        CommHelper::PlayAudio(ResPath::ClickWrong);
        return ViewOf(_Table->Waste().back()).Shake();
    }
    const bool keepsCombo = _Table->Stock().back()->CardType == CardType::RemoveCards;
    if (!keepsCombo && streakProgressWidget->Current() > 0) streakProgressWidget->AnimStreakShake();
    Cards missed = _Table->PlayableCards();
    std::erase_if(missed, [this](const CardDataPtr& card) { return ViewOf(card).Waits(); });
    const Changes changes = _Table->Draw();
    if (!keepsCombo) SetComboNum(0);
    if (!keepsCombo) streakProgressWidget->Clear();
    if (!missed.empty()) MissEliminateCards(missed);
    Show(changes);
    if (!missed.empty()) UseBackToolGuide();
}

void TriPeaksGame::ShowChange(const Drawn& change) {
    CommHelper::PlayAudio(ResPath::FlipupCard);
    CardItem& card = ViewOf(change.Card);
    _Flights.erase(&card);  // it may not even have landed
    card.SetWaits(false);
    PutOnWaste(card);
    StockAddToWastePileAnim(card, 0.4f);
    UpdateStockCardsPosition(0.2f);
}

// Shows what could have been played instead, and how to go back to it.
void TriPeaksGame::MissEliminateCards(const Cards& missed) {
    CommHelper::PlayAudio(ResPath::MissEliminateCard);
    for (CardItem* card : Views(missed)) card->Shake();
    if (backTool->ActiviSelf()) ShakeContainer(backTool->GetNode());
}

// ---- the fan

float TriPeaksGame::StockX(int index) const {
    return Rules::CalculateStockCardPosX(index, static_cast<int>(_Table->Stock().size()), firstStockCardXPos,
                                         stockCardPadding);
}

void TriPeaksGame::UpdateStockCardsPosition(float animTime) {
    int index = 0;
    for (CardItem* card : StockNodes()) {
        const Vec3 place{StockX(index), 0};
        Node& node = card->GetNode();
        const bool isOnItsWay = card->Data->Position[0] == place.x && card->Slide.Running();
        card->Data->Position = {place.x, 0, 0};
        if (!card->Waits()) {
            node.SetSiblingIndex(index);
            if (!isOnItsWay && (card->Slide.Running() || node.LocalPosition() != place)) {
                Tweens::Kill(node);
                node.SetLocalEuler({});
                node.SetLocalScale(1);
                node.sortOrder.reset();
                card->RenewUI();
                card->Slide = Tweens::MoveLocal(node, place, animTime);
            }
        }
        ++index;
    }
}

// A card that flew here takes its place in the fan.
void TriPeaksGame::LandInStock(CardItem& card) {
    _Flights.erase(&card);
    card.SetWaits(false);
    card.CG().alpha = 1;
    Tweens::Kill(card.GetNode());
    card.GetNode().SetParent(*stockContainer, Node::Keep::World);
    card.RenewUI();
    UpdateStockCardsPosition(0.3f);
    RefreshTable();
}

// In a flat bow, turning its face up on the way.
void TriPeaksGame::StockAddToWastePileAnim(CardItem& card, float animTime) {
    Node& node = card.GetNode();
    Tweens::Kill(node);
    Tweens::JumpLocal(node, {}, 30, 1, animTime).SetEase(Ease::InOutSine);
    TweenSequence turn = Tweens::Sequence(node);
    turn.Append(Tweens::Scale(node, {0, 1.08f, 1}, animTime / 2).SetEase(Ease::Linear));
    turn.AppendCallback([&card] { card.RenewUI(); });
    turn.Append(Tweens::Scale(node, 1, animTime / 2).SetEase(Ease::Linear));
    turn.AppendCallback([this, &card] { LandOnWaste(card); });
    card.Lift(animTime);
    ExpectLanding(animTime);
}

}  // namespace Game
