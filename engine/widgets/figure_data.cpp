/*
 * Reads figures from JSON and works out how their parts stand at a given time. Load keeps one
 * shared result for each name. Behind it a Reader first merges a file with the figure it uses,
 * then reads the parts, and only then the animations, whose tracks look their part up by name.
 * What the Reader enforces, such as keys in order and no empty tracks, is what Apply relies on
 * without checking.
 */
#include "engine/widgets/figure_data.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>

#include "engine/basics/fmt.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"

namespace Engine {

// ---- motion

FigurePose FigurePose::Between(const FigurePose& a, const FigurePose& b, float t) {
    // The picture switches at once, since it cannot be blended. Turns are blended as plain
    // numbers: from 350 to 10 goes back through 180, not over 360.
    return {Lerp(a.position, b.position, t), Lerp(a.scale, b.scale, t), std::lerp(a.turn, b.turn, t),
            Lerp(a.tint, b.tint, t), b.sprite};
}

// Numbers for position and turn add to the pose and scales multiply it, so applying twice to the
// same poses would count them double.
void FigureAnimation::Apply(float time, std::vector<FigurePose>& poses) const {
    for (const Track& track : tracks) {
        // The first key strictly later than the time. Where two keys share a time, the second
        // counts from that moment on, which makes a jump.
        const auto next = std::ranges::find_if(track.keys, [&](const Key& key) { return key.time > time; });
        // Before the first key and after the last one, both ends are the same key and its value
        // holds. A track without keys would break this.
        const Key& from = next == track.keys.begin() ? *next : next[-1];
        const Key& to = next == track.keys.end() ? from : *next;
        // With keys at 0.5 and 1.5, time 0.75 is 0.25 of the way.
        const float way = to.time > from.time ? (time - from.time) / (to.time - from.time) : 0;
        const Color value = Lerp(from.value, to.value, Eased(to.ease, way));
        FigurePose& pose = poses[track.part];
        switch (track.property) {
            case FigureProperty::x:
                pose.position.x += value.r;
                break;
            case FigureProperty::y:
                pose.position.y += value.r;
                break;
            case FigureProperty::turn:
                pose.turn += value.r;
                break;
            case FigureProperty::scale:
                pose.scale = pose.scale * value.r;
                break;
            case FigureProperty::scaleX:
                pose.scale.x *= value.r;
                break;
            case FigureProperty::scaleY:
                pose.scale.y *= value.r;
                break;
            case FigureProperty::alpha:
                // Alpha and tint replace the value at rest instead of building on it.
                pose.tint.a = value.r;
                break;
            case FigureProperty::tint:
                // Keeps the alpha, so a tint track and an alpha track on one part work in either
                // order.
                pose.tint = value.WithAlpha(pose.tint.a);
                break;
            case FigureProperty::sprite:
                // The earlier key's picture stays until the next key is reached.
                pose.sprite = from.sprite;
                break;
        }
    }
}

// ---- reading

namespace {

using Json = nlohmann::ordered_json;

const Json& Member(const Json& source, const char* name) {
    // A null value has no items, so callers can loop over a missing member without asking first.
    // The result refers into the source, which has to outlive it.
    static const Json nothing;
    const auto found = source.find(name);
    return found == source.end() ? nothing : *found;
}

// Good for one figure: data fills up as it reads. JSON errors surface as exceptions and Read turns
// them into a FigureError that names the spot held in `at`.
class Reader {
public:
    explicit Reader(std::string name) : name(std::move(name)) {}

    // With what it takes from another figure.
    Json ReadSource() {
        const auto file = Paths::Resources() / "figures" / (name + ".json");
        std::ifstream in(file);
        if (!in) Fail("", "there is no such figure");
        // The last argument lets the file contain comments.
        Json own = Json::parse(in, nullptr, true, true);
        if (!own.contains("use")) return own;
        // The used figure may itself use another; each level returns its source fully merged.
        Json source = Reader(own["use"].get<std::string>()).ReadSource();
        for (const auto& [target, value] : Member(own, "set").items()) {
            // "arm/turn" splits into the part "arm" and its field "turn". Without a slash the
            // position becomes the length of the text, which is refused below.
            const auto slash = std::min(target.find('/'), target.size());
            Json* part = FindPart(source["parts"], target.substr(0, slash));
            if (!part || slash == target.size()) Fail(target, "there is no such part to set");
            (*part)[target.substr(slash + 1)] = value;
        }
        // Own parts are added at the top level, after the inherited ones. Animations of the same
        // name are merged track by track: a track given here replaces the inherited one with all
        // its keys, and the others stay.
        for (const Json& part : Member(own, "parts")) source["parts"].push_back(part);
        for (const auto& [key, animation] : Member(own, "animations").items())
            source["animations"][key].update(animation);
        return source;
    }

    std::shared_ptr<const FigureData> Read() {
        try {
            const Json source = ReadSource();
            ReadParts(source.at("parts"), -1);
            data->drawing.resize(data->parts.size());
            std::iota(data->drawing.begin(), data->drawing.end(), size_t{0});
            // Stable, so parts of equal order keep their place in the list and a child lies in
            // front of its parent. Orders 0, 5, 0 draw parts 0, 2, 1.
            std::ranges::stable_sort(data->drawing, {}, [&](size_t part) { return data->parts[part].order; });
            const Json animations = Member(source, "animations");
            for (const auto& [key, animation] : animations.items()) {
                at = key;
                // Begins with the tracks of the animation named by "use" and lays the own ones
                // over them. Only one step is followed: a "use" within that animation is dropped.
                Json complete = animation.contains("use") ? animations.at(animation["use"]) : Json::object();
                complete.update(animation);
                complete.erase("use");
                ReadAnimation(key, complete);
            }
        } catch (const Json::exception& error) {
            Fail(at, error.what());
        }
        return data;
    }

private:
    [[noreturn]] void Fail(const std::string& where, const std::string& what) const {
        throw FigureError(Fmt("figures/{0}: {1}{2}", name, where.empty() ? "" : where + ": ", what));
    }

    // Looks through a part's children before its next sibling and returns the first match. The
    // pointer leads into the tree itself, so setting a field through it changes the source.
    static Json* FindPart(Json& parts, const std::string& wanted) {
        for (Json& part : parts) {
            if (part["name"] == wanted) return &part;
            if (!part.contains("parts")) continue;
            if (Json* found = FindPart(part["parts"], wanted)) return found;
        }
        return nullptr;
    }

    void ReadParts(const Json& parts, int parent) {
        for (const Json& source : parts) {
            FigureData::Part part;
            FigurePose pose;
            part.parent = parent;
            at = part.name = source.at("name");
            for (const auto& [key, value] : source.items()) {
                if (key == "name" || key == "parts")
                    continue;
                else if (key == "sprite")
                    pose.sprite = ReadSprite(value);
                else if (key == "at")
                    pose.position = ReadPair(value);
                else if (key == "pivot")
                    part.pivot = ReadPair(value);
                else if (key == "scale")
                    pose.scale = value.is_number() ? Vec2{value, value} : ReadPair(value);
                else if (key == "turn")
                    pose.turn = value;
                else if (key == "alpha")
                    pose.tint.a = value;
                else if (key == "tint")
                    pose.tint = ReadColor(value).WithAlpha(pose.tint.a);
                else if (key == "order")
                    part.order = value;
                else if (key == "additive")
                    part.additive = value;
                else
                    Fail(at, "a part knows nothing of \"" + key + "\"");
            }
            // Both lists grow together, so one index serves part and pose. Adding the part before
            // its children gives it the lower index, which drawing depends on.
            data->parts.push_back(part);
            data->rest.push_back(pose);
            if (source.contains("parts"))
                ReadParts(source["parts"], static_cast<int>(data->parts.size()) - 1);
        }
    }

    void ReadAnimation(const std::string& key, const Json& source) {
        FigureAnimation animation;
        animation.name = key;
        for (const auto& [target, keys] : source.items()) {
            at = key + ": " + target;
            if (target != "duration") animation.tracks.push_back(ReadTrack(target, keys));
        }
        for (const auto& track : animation.tracks)
            animation.duration = std::max(animation.duration, track.keys.back().time);
        // Without a duration of its own an animation lasts until its latest key. A longer one
        // holds the end, a shorter one cuts it off.
        animation.duration = source.value("duration", animation.duration);
        // A looping figure takes the remainder by the duration, which 0 would turn into NaN.
        if (animation.duration <= 0) Fail(key, "an animation has to last");
        data->animations.push_back(std::move(animation));
    }

    FigureAnimation::Track ReadTrack(const std::string& target, const Json& keys) {
        const auto slash = std::min(target.find('/'), target.size());
        // Among parts of the same name the first one gets the track.
        const auto part = std::ranges::find(data->parts, target.substr(0, slash), &FigureData::Part::name);
        if (part == data->parts.end()) Fail(at, "there is no such part");
        // The limit keeps substr from throwing when the target has no slash.
        const auto property = ParseEnum<FigureProperty>(target.substr(std::min(slash + 1, target.size())));
        if (!property) Fail(at, "a part has no such property");
        FigureAnimation::Track track{static_cast<size_t>(part - data->parts.begin()), *property, {}};
        for (const Json& source : keys) {
            // A key is a list of time, value and, if wanted, an ease; InOutSine applies without
            // one.
            FigureAnimation::Key key{source.at(0), {}, nullptr, Ease::InOutSine};
            const Json& value = source.at(1);
            if (*property == FigureProperty::sprite)
                key.sprite = ReadSprite(value);
            else if (*property == FigureProperty::tint)
                key.value = ReadColor(value);
            else
                key.value = {value, value, value, value};
            if (source.size() > 2) {
                const auto ease = ParseEnum<Ease>(source[2].get<std::string>());
                if (!ease) Fail(at, "there is no ease " + source[2].dump());
                key.ease = *ease;
            }
            // Equal times are allowed, they make a jump; going back would break the search in
            // Apply.
            if (!track.keys.empty() && key.time < track.keys.back().time)
                Fail(at, "its keys go back in time");
            track.keys.push_back(key);
        }
        if (track.keys.empty()) Fail(at, "it has no keys");
        return track;
    }

    // An empty path means no picture on purpose, and the part is then not drawn. A path that finds
    // nothing is an error.
    const Sprite* ReadSprite(const Json& value) const {
        const std::string path = value;
        const Sprite* sprite = path.empty() ? nullptr : Pictures::Find(path);
        if (!sprite && !path.empty()) Fail(at, "there is no picture \"" + path + "\"");
        return sprite;
    }

    // A list that is too short throws a JSON exception, which Read reports.
    static Vec2 ReadPair(const Json& value) { return {value.at(0), value.at(1)}; }

    Color ReadColor(const Json& value) const {
        const std::string text = value;
        const auto color = ParseColor(text);
        if (!color) Fail(at, "\"" + text + "\" is no colour, write #RRGGBB");
        return *color;
    }

    const std::string name;
    std::string at;  // what is being read, for errors
    std::shared_ptr<FigureData> data = std::make_shared<FigureData>();
};

}  // namespace

std::shared_ptr<const FigureData> FigureData::Load(const std::string& name) {
    static std::map<std::string, std::shared_ptr<const FigureData>> loaded;
    auto& figure = loaded[name];
    // If reading throws, the entry stays empty and the next call tries again.
    if (!figure) figure = Reader(name).Read();
    return figure;
}

}  // namespace Engine
