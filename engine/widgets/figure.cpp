/*
 * Plays the animations of a shared FigureData and draws its parts. Play, Queue and Clear all lead
 * to Start, which swaps the present animation and remembers the old pose; OnFrame advances the
 * clock and starts what is queued. Poses works out each part from rest, animation and fade, and
 * Build hangs the parts on each other and emits their pictures. BindFields has to come first,
 * since it alone loads the data.
 */
#include "engine/widgets/figure.h"

#include "engine/basics/console.h"
#include "engine/graphics/image_mesh.h"
#include "engine/scene/game_time.h"

namespace Engine {

COMPONENT(Figure)

namespace {

// Where a part is within the figure: its axes, its origin, and what tints it.
struct Place {
    Vec2 right{1, 0}, up{0, 1}, origin;
    Color tint;

    Vec2 Turn(Vec2 v) const { return right * v.x + up * v.y; }
};

// The offset is measured along the parent's axes, which carry its scale, so children move and grow
// with it. At a turn of 90 the ray is (0, 1) and the second axis (-1, 0).
Place Hang(const Place& parent, const FigurePose& pose) {
    const Vec2 ray = Ray(pose.turn);
    return {parent.Turn(ray) * pose.scale.x, parent.Turn({-ray.y, ray.x}) * pose.scale.y,
            parent.origin + parent.Turn(pose.position), parent.tint * pose.tint};
}

}  // namespace

void Figure::BindFields(FieldBinder& binder) {
    Graphic::BindFields(binder);
    std::string figure, animation;
    binder.All("figure, animation, speed, mix", figure, animation, speed, mix);
    data = FigureData::Load(figure);
    if (animation.empty()) return;
    // A wrong name in a template throws, while one given to Play or Queue is only logged.
    if (!Find(animation))
        throw FigureError("figures/" + figure + ": there is no animation \"" + animation + "\"");
    Play(animation, FigureMode::Loop);
}

const FigureAnimation* Figure::Find(const std::string& name) const {
    const auto found = std::ranges::find(data->animations, name, &FigureAnimation::name);
    return found == data->animations.end() ? nullptr : &*found;
}

// ---- playing

Figure::Playing Figure::Known(const std::string& name, FigureMode mode, float delay) const {
    const FigureAnimation* animation = Find(name);
    if (!animation) Console::Error(GetNode().Path() + ": the figure has no animation \"" + name + "\"");
    // An unknown animation becomes one without motion and of duration 0: the figure goes to rest
    // and the queue still moves on.
    return {animation, mode, delay, animation ? animation->duration : 0};
}

void Figure::Play(const std::string& name, FigureMode mode) {
    queue.clear();
    Start(Known(name, mode, 0), mix);
}

void Figure::Queue(const std::string& name, FigureMode mode, float delay) {
    queue.push_back(Known(name, mode, delay));
    // Only the first in line has a start time; Start sets it for the next one. In a 2 second loop
    // at time 4.5 the round ends at 6, so a delay of 0.5 gives 6.5.
    if (queue.size() == 1) nextAt = RoundEnd() + delay;
}

void Figure::Clear(float fade) {
    queue.clear();
    // The fade doubles as the duration, so End waits until rest is reached.
    Start({nullptr, FigureMode::Once, 0, fade}, fade);
}

void Figure::Start(const Playing& next, float fade) {
    // Has to come before the fields below change, as Poses reads them; an unfinished fade is thus
    // caught midway. The very first start has nothing to fade from.
    before = started > 0 ? Poses() : std::vector<FigurePose>{};
    fading = before.empty() ? 0 : fade;
    playing = next;
    time = 0;
    ++started;
    if (!queue.empty()) nextAt = RoundEnd() + queue.front().delay;
    MarkChanged();
}

float Figure::RoundEnd() const {
    if (playing.mode != FigureMode::Loop || playing.duration <= 0) return playing.duration;
    return (std::floor(time / playing.duration) + 1) * playing.duration;
}

Wait Figure::End() const {
    // Number and end are fixed at the time of the call: a later Start ends the wait through the
    // number, and a loop's next round does not prolong it.
    return Wait([figure = Handle<const Figure>(this), number = started, end = RoundEnd()] {
        return !figure || !figure->IsActive() || figure->started != number || figure->time >= end;
    });
}

void Figure::OnFrame() {
    if (frozen) return;
    const bool moves = playing.mode == FigureMode::Loop || time < playing.duration || time < fading;
    if (!moves && queue.empty()) return;
    time += GameTime::Frame() * speed;
    MarkChanged();
    while (!queue.empty() && time >= nextAt) {
        // The overshoot is carried over so that no time is lost: due at 2 and reached at 2.03, the
        // next one begins at 0.03. Several short ones may pass within one frame.
        const float late = time - nextAt;
        const Playing next = queue.front();
        queue.pop_front();
        Start(next, mix);
        time = late;
    }
}

// ---- drawing

std::vector<FigurePose> Figure::Poses() const {
    std::vector<FigurePose> poses = data->rest;
    if (playing.animation) {
        const float length = playing.duration, passed = std::min(time, length);
        playing.animation->Apply(playing.mode == FigureMode::Loop        ? std::fmod(time, length)
                                 : playing.mode == FigureMode::Backwards ? length - passed
                                                                         : passed,
                                 poses);
    }
    // Start sets fading to 0 when there is no earlier pose, so before has an entry for each part
    // here.
    if (time < fading)
        for (size_t i = 0; i < poses.size(); ++i)
            poses[i] = FigurePose::Between(before[i], poses[i], time / fading);
    return poses;
}

void Figure::Build(GraphicMeshes& meshes, const Rect&) {
    const std::vector<FigurePose> poses = Poses();
    Place figure;
    figure.tint = color;
    std::vector<Place> places;
    for (size_t i = 0; i < poses.size(); ++i) {
        const int parent = data->parts[i].parent;
        // A parent stands earlier in the list than its children, so its place is already known.
        places.push_back(Hang(parent < 0 ? figure : places[parent], poses[i]));
    }
    for (const size_t i : data->drawing) {
        const Sprite* sprite = poses[i].sprite;
        const Place& place = places[i];
        // A part without a picture is skipped only now, as its children needed its place.
        if (!sprite || place.tint.a <= 0) continue;
        // From the pivot to the picture's middle: pivot (0.5, 0) and size (100, 200) give (0,
        // 100).
        const Vec2 middle = place.Turn((Vec2{0.5f, 0.5f} - data->parts[i].pivot) * sprite->size);
        AddPicture(meshes.face, *sprite, place.origin + middle, place.right * (sprite->size.x / 2),
                   place.up * (sprite->size.y / 2), place.tint, data->parts[i].additive);
    }
}

}  // namespace Engine
