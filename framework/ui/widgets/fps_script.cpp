/*
 * Averages the frame rate over each UpdateInterval from a count of frames and the sum of their
 * real durations.
 */
#include "framework/ui/widgets/fps_script.h"

#include "engine/scene/game_time.h"

namespace Pellam {

COMPONENT(FPSScript)

void FPSScript::OnFrame() {
    const float frame = GameTime::RealFrame();
    ++frames;
    time += frame;
    if (time >= UpdateInterval) {
        FPS = static_cast<float>(frames) / time;
        frames = 0;
        time = 0;
    } else if (FPS <= 0.01f && frame > 0) {
        // Gives an estimate before the first interval is full: a frame of 0.02 seconds gives 50.
        FPS = 1 / frame;
    }
}

}  // namespace Pellam
