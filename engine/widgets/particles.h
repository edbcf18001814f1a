#pragma once

#include <vector>

#include "engine/scene/graphic.h"

namespace Engine {

struct Range {
    float from = 0, to = 0;
    void BindFields(FieldBinder& binder) { binder.All("0, 1", from, to); }
};

// Many small pictures that are born in the node's rectangle, fly and fade.
class Particles final : public Graphic {
public:
    // A burst at once, then `rate` a second. Those that fly already fly on.
    void Play();
    void Stop() { emitting = false; }  // no new ones
    void Restart();
    void Clear();
    size_t Count() const { return living.size(); }

    bool Meets(Vec2) const override { return false; }

protected:
    void OnActivate() override;
    void OnDeactivate() override { Clear(); }
    void OnFrame() override;
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    struct Particle {
        const Sprite* sprite;
        Vec2 position, velocity;
        float angle, spin, phase, tumble, size, life, age;
        Color color;
    };
    void Emit(Vec2 offset);
    void EmitOverTime(float seconds);
    void Fly(float seconds);

    bool autoPlay = true;  // when its node is shown
    int burst = 0;
    float rate = 0;      // a second
    float duration = 0;  // of the emission; 0: until it is stopped

    // Of each particle. Angles are in degrees, 90 being up.
    std::vector<const Sprite*> sprites;
    std::vector<Color> colors;  // it takes one of them; none: white
    Range life{1, 1};
    Range speed;
    float direction = 90, spread = 360;
    float gravity = 0;  // downwards, in units a second, each second
    float drag = 0;     // how much of its speed the air takes each second
    Range angle, spin;
    Range tumble;  // like a leaf of paper, in turns a second
    Range pictureSize{1, 1};
    bool pointsAhead = false;  // turned the way it flies

    // Values spread evenly over its life.
    std::vector<float> sizeOverLife{1}, alphaOverLife{1, 0};

    bool world = false;  // they stay behind when the node moves on
    bool additive = false;

    std::vector<Particle> living;
    bool emitting = false;
    float played = 0, due = 0;
    Vec2 lastPlace;
    TEMPLATE_FIELDS(Particles, Graphic, autoPlay, burst, rate, duration, sprites, colors, life, speed,
                    direction, spread, gravity, drag, angle, spin, tumble, pictureSize, pointsAhead,
                    sizeOverLife, alphaOverLife, world, additive)
};

}  // namespace Engine
