#pragma once

#include "engine/scene/graphic.h"

namespace Engine {

// Something that passes over the graphic on its node: at factor 0 it has not begun, at 1 it is over.
class GraphicEffect : public Component, public MeshModifier {
public:
    float duration = 1;
    bool loop = false;
    float pause = 0;  // between the rounds of a loop

    void Play();  // from its start
    void Stop() { playing = false; }
    bool IsPlaying() const { return playing; }
    float Factor() const { return factor; }
    void SetFactor(float value);

protected:
    void OnActivate() override;
    void OnFrame() override;

private:
    bool autoPlay = false;
    bool playing = false;
    float time = 0, factor = 0;
    TEMPLATE_FIELDS(GraphicEffect, Component, duration, loop, pause, autoPlay)
};

// A band of light sweeps across.
class Shine final : public GraphicEffect {
protected:
    void ModifyMeshes(GraphicMeshes& meshes) override;

private:
    float band = 120;
    Color light{1, 1, 1, 0.8f};
    TEMPLATE_FIELDS(Shine, GraphicEffect, band, light)
};

// It goes away in patches.
class DissolveAway final : public GraphicEffect {
protected:
    void ModifyMeshes(GraphicMeshes& meshes) override;
    TEMPLATE_FIELDS(DissolveAway, GraphicEffect)
};

// Turns its node for ever.
class Spinner final : public Component {
public:
    float turnsPerMinute = 4;

protected:
    void OnFrame() override;
    TEMPLATE_FIELDS(Spinner, Component, turnsPerMinute)
};

}  // namespace Engine
