#pragma once

#include "framework/core/behaviour/singleton_component.h"

namespace Pellam {

// Measures the frame rate, which goes with every analytics event.
class FPSScript final : public SingletonComponent<FPSScript> {
public:
    float UpdateInterval = 1;
    float FPS = 0;

protected:
    void OnFrame() override;

private:
    int frames = 0;
    float time = 0;
    TEMPLATE_FIELDS(FPSScript, BaseBehaviour)
};

}  // namespace Pellam
