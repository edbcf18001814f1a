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

// Whichever card of the fan is touched, the top one is drawn.
void TriPeaksGame::ClickStockCard() {
    if (!IsPlaying() || _Table->Stock().empty() || ViewOf(_Table->Stock().back()).Waits()) return;
    if (!_Table->CanDraw()) {
        CommHelper::PlayAudio(ResPath::ClickWrong);
        return ViewOf(_Table->Waste().back()).Shake();
    }
    if (streakProgressWidget->Current() > 0) streakProgressWidget->AnimStreakShake();
    const Cards missed = _Table->PlayableCards();
    const Changes changes = _Table->Draw();
    SetComboNum(_Table->Combo());
    if (_Table->CurrentStreak().Numbers.empty()) streakProgressWidget->Clear();
    if (!missed.empty()) MissEliminateCards(missed);
    Show(changes);
}

void TriPeaksGame::ShowChange(const Drawn& change) {
    CommHelper::PlayAudio(ResPath::FlipupCard);
    CardItem& card = ViewOf(change.Card);
    PutOnWaste(card);
    StockAddToWastePileAnim(card, 0.4f);
    UpdateStockCardsPosition(0.2f);
}

// Shows what could have been played instead.
void TriPeaksGame::MissEliminateCards(const Cards& missed) {
    CommHelper::PlayAudio(ResPath::MissEliminateCard);
    for (CardItem* card : Views(missed)) card->Shake();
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
        card->Data->Position = {place.x, 0, 0};
        Node& node = card->GetNode();
        if (!card->Waits()) {
            node.SetSiblingIndex(index);
            if (node.LocalPosition() != place) {
                Tweens::Kill(node);
                node.SetLocalEuler({});
                Tweens::MoveLocal(node, place, animTime);
            }
        }
        ++index;
    }
}

// A card that flew here takes its place in the fan.
void TriPeaksGame::LandInStock(CardItem& card) {
    _Flights.erase(&card);
    card.SetWaits(false);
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

// ---- when it is used up

void TriPeaksGame::ShowBottomButtons() {
    if (_Table->IsWon() || !_Table->Stock().empty()) return HideBottomButtons();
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
