/*
 * Ends running tweens before it resets place, scale, rotation and alpha, so that no old tween can
 * overwrite the rest pose.
 */
#include "game/tripeaks/cards/card_property_base.h"

#include "engine/motion/tween.h"

namespace Game {

COMPONENT(CardPropertyBase)

void CardPropertyBase::Initial() {
    GetNode().Visit(true, [](Node& part) { Tweens::Kill(part); });
    GetNode().SetLocalPosition({});
    GetNode().SetLocalScale(1);
    GetNode().SetLocalEuler({});
    CanvasGroup().alpha = 1;
}

}  // namespace Game
