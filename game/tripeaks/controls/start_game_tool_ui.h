#pragma once

#include "engine/widgets/effects.h"
#include "framework/ui/yq_text.h"
#include "game/common.h"

namespace Game {

// How many of a booster came along into the level.
class StartGameToolUI final : public UIBaseBehaviour {
public:
    std::string ToolType;
    int Number = 0;

    void SetActive(bool active) { GetNode().SetActive(active); }
    void DealNumTxt(int num);
    void ShineUI(bool show);
    // The count goes away in patches, or comes back.
    void DissolveUI(bool play, bool anim);
    Routine AnimNum(int num, float delayTime);

private:
    Handle<YQText> numberText;
    Handle<Shine> toolShiny;
    Handle<DissolveAway> numContainerDissolve, numTxtDissolve;
    TEMPLATE_FIELDS(StartGameToolUI, UIBaseBehaviour, ToolType, numberText, toolShiny, numContainerDissolve,
                    numTxtDissolve)
};

}  // namespace Game
