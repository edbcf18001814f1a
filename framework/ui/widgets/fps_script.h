#pragma once

#include "engine/scene/game_time.h"
#include "framework/core/singleton_component.h"

namespace Pellam {

// Measures the frame rate, which goes with every analytics event.
class FPSScript final : public SingletonComponent<FPSScript> {
public:
    float UpdateInterval = 1;
    float FPS = 0;

protected:
    void OnFrame() override {
        const float frame = GameTime::RealFrame();
        ++frames;
        time += frame;
        if (time >= UpdateInterval) {
            FPS = static_cast<float>(frames) / time;
            frames = 0;
            time = 0;
        } else if (FPS <= 0.01f && frame > 0) {
            FPS = 1 / frame;
        }
    }

private:
    int frames = 0;
    float time = 0;
    TEMPLATE_FIELDS(FPSScript, BaseBehaviour)
};

}  // namespace Pellam
