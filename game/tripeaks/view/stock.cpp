// The stock lies as a fan; its top card is drawn onto the waste.

#include "framework/core/log.h"
#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/data/user_info.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr int FirstLevelWithBottomButtons = 3;

}  // namespace

// A wild card has to be played on first.
bool TriPeaksGame::CanDraw() const {
    return !_StockNodes.empty() &&
           (_WasteNodes.empty() || !GameEx::IsWildCard(_WasteNodes.back()->Data->CardType));
}

// Whichever card of the fan is touched, the top one is drawn.
void TriPeaksGame::ClickStockCard() {
    if (!IsPlaying() || _StockNodes.empty()) return;
    if (!CanDraw()) {
        CommHelper::PlayAudio(ResPath::ClickWrong);
        return _WasteNodes.back()->Shake();
    }
    if (_StockNodes.back()->Data->CardType != CardType::RemoveCards) {
        if (streakProgressWidget->Current() > 0) streakProgressWidget->AnimStreakShake();
        SetComboNum(0);
        streakProgressWidget->Clear();
    }
    CommHelper::PlayAudio(ResPath::FlipupCard);
    UseStockCard();
}

void TriPeaksGame::UseStockCard() {
    CardItem& card = *_StockNodes.back();
    _StockNodes.pop_back();
    UpdateStockCardsPosition(0.2f);
    Pile missed;
    for (CardItem* active : GetActiveCards())
        if (CanEliminate(*active)) missed.push_back(active);
    AddToWastePile(card);
    StockAddToWastePileAnim(card, 0.4f);
    if (!missed.empty()) MissEliminateCards(missed);
    AddStep(nullptr);
    AfterMove();
}

// Shows what could have been played instead.
void TriPeaksGame::MissEliminateCards(const Pile& missed) {
    CommHelper::PlayAudio(ResPath::MissEliminateCard);
    for (CardItem* card : missed) card->Shake();
}

// ---- the fan

float TriPeaksGame::CalculateStockCardPosX(int index) const {
    return Rules::CalculateStockCardPosX(index, static_cast<int>(_StockNodes.size()), firstStockCardXPos,
                                         stockCardPadding);
}

void TriPeaksGame::UpdateStockCardsPosition(float animTime) {
    for (int i = 0; i < static_cast<int>(_StockNodes.size()); ++i) {
        CardItem& card = *_StockNodes[i];
        Node& node = card.GetNode();
        const Vec3 place{CalculateStockCardPosX(i), 0};
        card.Data->Position = {place.x, 0, 0};
        node.SetSiblingIndex(i);
        if (node.LocalPosition() == place) continue;
        Tweens::Kill(node);
        node.SetLocalEuler({});
        Tweens::MoveLocal(node, place, animTime);
    }
}

void TriPeaksGame::AddToStock(CardItem& card, int position) {
    card.Data->IsShow = !GameEx::IsNumberCard(*card.Data);
    card.Data->Category = CardCategory::Stock;
    card.SetClick([this](CardItem&) { ClickStockCard(); });
    card.SetInteractable(true);
    card.GetNode().SetParent(*stockContainer, Node::Keep::World);
    _StockNodes.insert(_StockNodes.begin() + position, &card);
    card.RenewUI();
    UpdateStockCardsPosition(0.3f);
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

// ---- when it is used up

void TriPeaksGame::ShowBottomButtons() {
    if (_DeskNodes.empty() || !_StockNodes.empty() || _StockCardsInFlight > 0) return;
    if (UserInfo::Instance().Level() < FirstLevelWithBottomButtons || endLevel->ActiviSelf()) return;
    Node& node = endLevel->GetNode();
    Tweens::Kill(node);
    endLevel->CG().alpha = 0;
    node.SetActive(true);
    node.SetAnchoredPosition({0, -60});
    Tweens::Fade(node, 1, 0.6f).SetDelay(1);
    Tweens::MoveAnchored(node, {}, 0.6f).SetDelay(1).SetEase(Ease::OutSine);
}

void TriPeaksGame::HideBottomButtons() {
    endLevel->GetNode().SetActive(false);
}

}  // namespace Game
