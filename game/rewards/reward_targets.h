#pragma once

#include "framework/ui/yq_text.h"
#include "game/common.h"

namespace Game {

// Where flying rewards land on the home screen, which fills this in.
struct RewardTargets {
    inline static Handle<Node> HomePlayBtnRect, HomeGemIconRect;
    inline static Handle<YQText> HomeGemText;

    // Coins and gems as the player has them now, without animation.
    static void RenewCounters();
};

}  // namespace Game
