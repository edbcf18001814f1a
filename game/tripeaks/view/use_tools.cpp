// What tools and boosters do is seen here.

#include "game/data/comm_helper.h"
#include "game/data/records/reward_type.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// ---- the wild card

void TriPeaksGame::UseWildCard(int cost) {
    WildCardToolTip(false);
    Show(_Table->UseWild(cost));
}

// From its button in a high bow onto the waste.
void TriPeaksGame::ShowChange(const WildPlayed& change) {
    constexpr float flight = 0.7f;
    CardItem& card = GenerateCard(change.Card, *wasteContainer);
    PutOnWaste(card);
    Node& node = card.GetNode();
    node.SetWorldPosition(wildTool->GetNode().WorldPosition());
    node.SetLocalScale(0.5f);
    Tweens::Scale(node, 1, 0.6f).SetDelay(0.1f).SetEase(Ease::InQuad);
    Tweens::Spin(node, {0, 0, 360}, flight).SetEase(Ease::Linear);
    Tweens::JumpLocal(node, {}, 500, 1, flight).SetEase(Ease::Linear).OnComplete([this, &card] {
        LandOnWaste(card);
    });
    card.Lift(flight);
    ExpectLanding(flight);
}

// ---- the fan that takes open cards along

void TriPeaksGame::ShowChange(const RemoveCardsUsed& change) {
    AfterUseTool(RewardType::RemoveCards, 0);
    CardItem& card = ViewOf(change.Card);
    Tweens::Kill(card.GetNode());
    ReturnCard(card);
    StartInLevel(UseRemoveCardsToolAnim());
}

// It opens where the card lay, rises over the board, and sweeps to the right. Nobody plays meanwhile.
Routine TriPeaksGame::UseRemoveCardsToolAnim() {
    constexpr float rise = 1.5f, sweep = 2;
    SetUIsInteratable(false);
    ExpectLanding(rise + sweep);
    Node& fan = *removeCardsPtcl;
    Tweens::Kill(fan);
    fan.SetWorldPosition(wasteContainer->WorldPosition());
    fan.SetLocalScale(0.6f);
    fan.SetActive(true);
    fan.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    removeCardsFigure->speed = removeCardsFigure->Find("open")->duration / rise * 2;
    removeCardsFigure->Play("open");
    removeCardsWind->Play();
    Tweens::Scale(fan, 1.5f, rise);
    co_await Tweens::MoveBy(fan, {-150, 500}, rise).SetEase(Ease::Linear);
    removeCardsFigure->speed = 1;
    removeCardsFigure->Play("wave", FigureMode::Loop);
    CommHelper::PlayAudio(ResPath::UseRemoveCards);
    co_await Tweens::MoveBy(fan, {1100, 0}, sweep).SetEase(Ease::InSine);
    removeCardsWind->Stop();
    fan.SetActive(false);
    SetUIsInteratable(true);
    NextGuide();
}

}  // namespace Game
