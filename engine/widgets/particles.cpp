/*
 * Lets small pictures be born, fly and die, and draws those that live. Play resets the emission
 * and fires the burst; from then on OnFrame moves the old ones, emits new ones and marks the
 * graphic changed, and Build makes a quad of each. Positions and velocities are in the node's
 * coordinates, or in the world's if `world` is set, and Emit, Fly and Build must agree on which.
 */
#include "engine/widgets/particles.h"

#include "engine/basics/random.h"
#include "engine/graphics/image_mesh.h"
#include "engine/scene/game_time.h"

namespace Engine {

COMPONENT(Particles)

namespace {

// At 0..1 along values that are spread evenly.
float Along(const std::vector<float>& values, float t) {
    if (values.empty()) return 1;
    // For the values 0, 1, 0 and t = 0.25 this is 0.5, halfway from the first to the second, so
    // the result is 0.5. At t = 1 both indices are held at the last value. An empty list gives 1,
    // which leaves a size or an alpha as it is.
    const float at = t * static_cast<float>(values.size() - 1);
    const size_t index = std::min(static_cast<size_t>(at), values.size() - 1);
    return std::lerp(values[index], values[std::min(index + 1, values.size() - 1)],
                     at - static_cast<float>(index));
}

// Effects have a source of their own: however many there are, the game's dice fall the same.
Random& Chance() {
    static Random chance(1);
    return chance;
}

float Pick(const Range& range) {
    return Chance().Float(range.from, range.to);
}

}  // namespace

void Particles::Play() {
    emitting = rate > 0;
    played = due = 0;
    // Taken anew, so that the first trail does not reach back to where the node was when it last
    // played.
    lastPlace = GetNode().WorldPosition().Flat();
    for (int i = 0; i < burst; ++i) Emit({});
}

void Particles::Restart() {
    Clear();
    Play();
}

void Particles::Clear() {
    living.clear();
    emitting = false;
    MarkChanged();
}

void Particles::OnActivate() {
    if (autoPlay) Play();
}

void Particles::Emit(Vec2 offset) {
    if (sprites.empty()) return;
    const Rect area = GetNode().LocalRect();
    Particle one;
    one.sprite = Chance().Pick(sprites);
    one.color = colors.empty() ? Color{} : Chance().Pick(colors);
    one.position = area.Min() + area.Size() * Vec2{Chance().Float(), Chance().Float()};
    one.velocity = Ray(direction + Chance().Float(-spread / 2, spread / 2)) * Pick(speed);
    one.angle = Pick(angle);
    one.spin = Pick(spin);
    one.tumble = Pick(tumble);
    // Without tumble the phase stays 0, where the cosine in Build is 1 and the picture has its
    // full height.
    one.phase = one.tumble != 0 ? Chance().Float() : 0;
    one.size = Pick(pictureSize);
    // Never 0, as Build divides the age by it.
    one.life = std::max(0.01f, Pick(life));
    one.age = 0;
    if (world) {
        // The velocity is carried over as the difference of two points, so the node's turn and
        // scale act on it but its place does not. The offset is added only after that, or it would
        // change the speed.
        const Vec2 ahead = GetNode().LocalToWorld(one.position + one.velocity);
        one.position = GetNode().LocalToWorld(one.position);
        one.velocity = ahead - one.position;
        one.position += offset;
    }
    living.push_back(one);
}

// Spread over the way the node has come since the last frame, so that a fast one draws an even trail.
void Particles::EmitOverTime(float seconds) {
    const Vec2 place = GetNode().WorldPosition().Flat(), way = lastPlace - place;
    lastPlace = place;
    if (!emitting) return;
    played += seconds;
    // The fraction is kept for the next frame: 50 a second over 0.03 seconds makes 1.5, so one is
    // emitted and 0.5 stays due.
    due += rate * seconds;
    const int count = static_cast<int>(due);
    due -= static_cast<float>(count);
    // Four particles over a way of 8 start 0, 2, 4 and 6 back from the present place. Emit uses
    // the offset only for particles in the world.
    for (int i = 0; i < count; ++i) Emit(way * (static_cast<float>(i) / static_cast<float>(count)));
    if (duration > 0 && played >= duration) emitting = false;
}

void Particles::Fly(float seconds) {
    // An exponential, so that two short frames slow a particle as much as one long frame of the
    // same total.
    const float left = std::exp(-drag * seconds);
    for (Particle& one : living) {
        one.age += seconds;
        one.velocity.y -= gravity * seconds;
        one.velocity = one.velocity * left;
        one.position += one.velocity * seconds;
        one.angle += one.spin * seconds;
        one.phase += one.tumble * seconds;
    }
    // Done after ageing, so that Build meets only ages below the particle's life.
    std::erase_if(living, [](const Particle& one) { return one.age >= one.life; });
}

void Particles::OnFrame() {
    if (!emitting && living.empty()) return;
    const float seconds = GameTime::Frame();
    // Old ones fly first; those born in this frame are drawn where they start. The frame in which
    // the last one dies still marks the change, which takes it off the screen.
    Fly(seconds);
    EmitOverTime(seconds);
    MarkChanged();
}

void Particles::Build(GraphicMeshes& meshes, const Rect&) {
    for (const Particle& one : living) {
        if (!one.sprite) continue;
        const float t = one.age / one.life;
        const Vec2 half = one.sprite->size * (one.size * Along(sizeOverLife, t) / 2);
        const float turn =
            pointsAhead ? std::atan2(one.velocity.y, one.velocity.x) / DegreesToRadians : one.angle;
        const Vec2 right = Ray(turn), up{-right.y, right.x};
        // The phase counts turns: at 0.25 the picture is seen edge-on with no height, at 0.5 it is
        // upside down.
        const float seen = std::cos(one.phase * 360 * DegreesToRadians);
        Color tint = color * one.color;
        tint.a *= Along(alphaOverLife, t);
        const Vec2 middle = world ? GetNode().WorldToLocal(one.position) : one.position;
        AddPicture(meshes.face, *one.sprite, middle, right * half.x, up * (half.y * seen), tint, additive);
    }
}

}  // namespace Engine
