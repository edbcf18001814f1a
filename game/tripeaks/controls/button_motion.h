#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"

// How the buttons around the cards come and go. One that is there already doesn't move.
namespace Game {

void ButtonAnimZoom(YQButton& button, bool show);
void ButtonAnimFade(YQButton& button, bool show, float animTime, float delay);
void AddCardBtnAnim(YQButton& button, bool show, float animTime);
// Calls for attention.
void ButtonAnimHop(YQButton& button);

}  // namespace Game
