#pragma once

#include "framework/core/behaviour/spawn_object.h"

namespace Pellam {

NAMED_ENUM(DropType, Static, Drop)

// A drop on a window pane: one that stops somewhere and dries, or one that runs on down.
class RainDropSlow final : public SpawnObject {
public:
    void Spawned() override;

protected:
    void Init() override;

private:
    static Routine Drop(RainDropSlow* drop);
    void SlideTo(float y, float seconds);
    void ShrinkAndSlideTo(float y, float seconds);

    DropType dropType = DropType::Static;
    float minScale = 0.3f, maxScale = 1;
    float minDuration = 1, maxDuration = 2;
    float rainDropStayDuration = 1, rainDropFadeDuration = 1;  // seconds
    float rainDropScaleDown = 0.5f;
    float alpha = 1;
    RoutineHandle falling;
    TEMPLATE_FIELDS(RainDropSlow, SpawnObject, dropType, minScale, maxScale, minDuration, maxDuration,
                    rainDropStayDuration, rainDropFadeDuration, rainDropScaleDown)
};

// One that falls straight from edge to edge.
class RainDropFast final : public SpawnObject {
public:
    void Spawned() override;

private:
    float minDuration = 0.5f, maxDuration = 1;
    float minScale = 0.3f, maxScale = 1;
    TEMPLATE_FIELDS(RainDropFast, SpawnObject, minDuration, maxDuration, minScale, maxScale)
};

}  // namespace Pellam
