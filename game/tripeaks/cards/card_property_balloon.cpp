/*
 * Puts a balloon of random colour on a card and plays its end: scissors come in and close, the
 * balloon rises and fades, and the overlay returns itself to the pool. Initial has to undo what
 * Cut leaves behind, as the same object is used again.
 */
#include "game/tripeaks/cards/card_property_balloon.h"

#include "engine/basics/random.h"
#include "framework/core/behaviour/obj_pool.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(CardPropertyBalloon)

namespace {

constexpr float OpenAngle = 0, ClosedAngle = -34;

}  // namespace

void CardPropertyBalloon::Initial() {
    CardPropertyBase::Initial();
    scissorsContainer->SetActive(false);
    // The last cut left it 300 higher.
    balloon->GetNode().SetLocalPosition({});
    balloon->SetColor({});
    const auto colours = CommSprite::GetCardPropertyImage(CardType::Balloon);
    balloon->SetSprite(Dice().Pick(colours));
}

void CardPropertyBalloon::Cut() {
    Node& scissors = *scissorsContainer;
    scissors.SetActive(true);
    scissors.SetLocalPosition({30, -20});
    // The last cut faded the scissors to 0.
    scissors.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    scissorsLeft->SetLocalEuler({0, 0, OpenAngle});

    TweenSequence cut = Tweens::Sequence(GetNode());
    cut.Append(Tweens::MoveLocal(scissors, {}, 0.3f));
    cut.AppendCallback([] { CommHelper::PlayAudio(ResPath::CutObstacle); });
    cut.Append(Tweens::Rotate(*scissorsLeft, {0, 0, ClosedAngle}, 0.2f));
    cut.Append(Tweens::Fade(scissors, 0, 0.2f));
    // Starts with the scissors' fade. The balloon's own fade waits 0.2 and lasts 0.3 seconds, so
    // it ends together with the rise.
    cut.Join(Tweens::MoveBy(balloon->GetNode(), {0, 300}, 0.5f));
    cut.Join(Tweens::FadeGraphic(balloon->GetNode(), 0, 0.3f).SetDelay(0.2f));
    // Has to be last: from here on the object may serve another card.
    cut.AppendCallback([this] { ObjPool::BackToPool(GetNode()); });
}

}  // namespace Game
