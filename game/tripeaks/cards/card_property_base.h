#pragma once

#include "engine/motion/tween.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/common.h"

namespace Game {

// What a special kind of card wears over its face. It comes from a pool, so each card begins with Initial.
class CardPropertyBase : public UIBaseBehaviour {
public:
    virtual void Initial();
    TEMPLATE_FIELDS(CardPropertyBase, UIBaseBehaviour)
};

}  // namespace Game
