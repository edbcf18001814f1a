// Hits that take an obstacle off a card, the cloud that lifts, and bombs.

#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// The waste's top card is thrown at the card and used up.
void TriPeaksGame::ShowChange(const Hit& change) {
    constexpr float flight = 0.4f;
    CardItem &card = ViewOf(change.Card), &thrown = ViewOf(change.Thrown);
    TidyWaste();
    Node& node = thrown.GetNode();
    // A tween still running on the card would pull against the new path.
    Tweens::Kill(node);
    node.SetActive(true);
    node.SetParent(*flightContainer, Node::Keep::World);
    // The path needs its goal in the container's own coordinates. So the node is put on the target
    // for a moment, its local position is read, and it goes back to where it was.
    const Vec3 from = node.LocalPosition();
    node.SetWorldPosition(card.GetNode().WorldPosition());
    const Vec3 goal = node.LocalPosition();
    node.SetLocalPosition(from);
    // 1 when the target lies to the right, otherwise -1. The spin and the rebound both follow it.
    const float side = goal.x > from.x ? 1 : -1;
    node.SetLocalEuler({60, 0, 0});
    Tweens::Turn(node, {60, 0, -360 * side}, flight);
    // Called for each point of the path: 0 is the hit, 1 the end of the rebound, where the thrown
    // view is given back. The change is captured by copy because the flight outlasts this call.
    const auto reached = [this, &card, &thrown, change](int point) {
        if (point > 0) return ReturnCard(thrown);
        CommHelper::PlayAudio(ResPath::CutObstacle);
        if (change.Was == CardType::Obstacle) PlayParticles(change.Was, card.GetNode());
        // Was is the type before the hit. Only if the card is a common one by now is the stone
        // gone, and the second sound is added.
        if (change.Was == CardType::Obstacle && change.Card->CardType == CardType::Common)
            CommHelper::PlayAudio(ResPath::StoneExplode);
        card.RenewUI();
        card.Shake();
    };
    Tweens::PathLocal(node, {goal, goal + Vec3{50 * side, 25}}, flight, reached).SetEase(Ease::InSine);
    ExpectLanding(flight);
}

void TriPeaksGame::ShowChange(const CloudLifted& change) {
    // Cleared at once, so that the field doesn't point to a leaving cloud during the animation.
    _CloudLock = nullptr;
    StartInLevel(EliminateCloudAnim(&ViewOf(change.Card)));
}

Routine TriPeaksGame::EliminateCloudAnim(CardItem* cloudCard) {
    auto& lock = *cloudCard->Property<CardPropertyCloudLock>();
    Node& lockNode = lock.GetNode();
    constexpr float leaving = 0.8f;
    Node& cloud = cloudCard->GetNode();
    cloudCard->CG().blocksRaycasts = false;  // what it covered can be played at once
    // 0.3 s for the lock and 0.8 s for the cloud: a level won by this move waits 1.1 s before its
    // stock is counted.
    ExpectLanding(0.3f + leaving);
    CommHelper::LoopPlayAudio(ResPath::AddCard, 0.1f, 3);
    Tweens::Scale(lockNode, 1.2f, 0.3f).SetEase(Ease::OutBack, 2);
    co_await Tweens::MoveBy(lock.LockTop(), {0, 20}, 0.3f);
    CommHelper::PlayAudio(ResPath::CloudWindAudio);
    Tweens::Scale(cloud, cloud.LocalScale() * 1.5f, leaving).SetEase(Ease::Linear);
    Tweens::MoveBy(cloud, {-300, 0}, leaving).SetEase(Ease::Linear);
    co_await Tweens::Fade(cloud, 0, leaving).SetEase(Ease::Linear);
    // Only after the fade, since the view may be used for another card from here on.
    ReturnCard(*cloudCard);
}

// A bomb takes cards from the far end of the stock.
void TriPeaksGame::ShowChange(const Exploded& change) {
    CardItem& bomb = ViewOf(change.Card);
    Log::Info(LogTag(), "炸弹牌[{0}]爆炸", change.Card->SerialNo);
    CommHelper::PlayAudio(ResPath::Bomb);
    PlayParticles(CardType::StepBomb, bomb.GetNode());
    bomb.RenewUI();
    bomb.Shake();
    // One burst in the middle stands for all: of 5 lost cards it is at Lost[2]. A bomb that finds
    // no cards has no middle to index.
    if (!change.Lost.empty())
        PlayParticles(CardType::StepBomb, ViewOf(change.Lost[change.Lost.size() / 2]).GetNode());
    for (CardItem* card : Views(change.Lost)) {
        _Flights.erase(card);
        card->CG().blocksRaycasts = false;
        Node& node = card->GetNode();
        Tweens::Kill(node);  // it may not even have landed
        // Gone from sight after 0.9 s, just before the fall ends at 1 s and the view is given
        // back.
        Tweens::Fade(node, 0, 0.3f).SetDelay(0.6f);
        Tweens::Spin(node, {0, 0, Dice().Float(-120, 120)}, 1);
        Tweens::MoveBy(node, {Dice().Float(-80, 80), -300}, 1).SetEase(Ease::InBack).OnComplete([this, card] {
            ReturnCard(*card);
        });
    }
    UpdateStockCardsPosition(0.2f);
}

// What time does to the cards, while the level is played.
Routine TriPeaksGame::CountSeconds() {
    while (IsPlaying()) {
        co_await Seconds(1);
        // The level may have ended during the wait.
        if (!IsPlaying()) co_return;
        // Such a second is dropped, not made up for later, so the table's time stands still behind
        // a guide or popup.
        if (IsGuiding() || PopupManager::Instance().HasActivePopup()) continue;
        if (const Changes changes = _Table->PassSecond(); !changes.empty()) Show(changes);
    }
}

}  // namespace Game
