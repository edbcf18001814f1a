/*
 * Shows the count of a booster, with a shine on the tool and a dissolve on the count. AnimNum
 * waits, sets the number and then lets it reappear.
 */
#include "game/tripeaks/controls/start_game_tool_ui.h"

#include "engine/motion/tween.h"
#include "game/data/records/reward_type.h"

namespace Game {

COMPONENT(StartGameToolUI)

void StartGameToolUI::DealNumTxt(int num) {
    // FlipUp shows one at most: 3 becomes 1, in Number as well as in the text. ToolType must be
    // set before.
    Number = ToolType == RewardType::FlipUp ? std::min(1, num) : num;
    numberText->SetText(std::to_string(Number));
}

void StartGameToolUI::ShineUI(bool show) {
    toolShiny->Stop();
    toolShiny->SetFactor(0);
    if (show) toolShiny->Play();
}

void StartGameToolUI::DissolveUI(bool play, bool anim) {
    constexpr float time = 0.5f;
    for (const auto& effect : {numContainerDissolve, numTxtDissolve}) {
        // Stopped first, so that a running effect doesn't work against the new factor. With `play`
        // set, `anim` has no effect.
        effect->Stop();
        if (play)
            effect->Play();
        else if (anim)
            Tweens::Float(
                effect->GetNode(), [effect] { return effect->Factor(); },
                [effect](float factor) { effect->SetFactor(factor); }, 0, time);
        else
            effect->SetFactor(0);
    }
}

Routine StartGameToolUI::AnimNum(int num, float delayTime) {
    // With nothing to show, the count is left as it is.
    if (num < 1) co_return;
    co_await Seconds(delayTime);
    DealNumTxt(num);
    DissolveUI(false, true);
}

}  // namespace Game
