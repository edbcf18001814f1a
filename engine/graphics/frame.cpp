/*
 * Finds the pixels in which two frames differ, and regroups the runs of a frame so that it takes
 * fewer driver calls. ChangedPart walks the runs of both frames side by side and gathers the
 * vertices of those that differ into one box. InFewCalls takes a rectangle, drops the runs that
 * don't reach into it and groups the rest by texture without changing what covers what. Both read
 * a run's vertices through VerticesOf and keep nothing from one call to the next.
 */
#include "engine/graphics/frame.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>

#include "engine/graphics/texture.h"

namespace Engine {
namespace {

// Starts inside out, so that the first vertex sets all four sides. Boxes that only share an edge
// don't meet.
struct Box {
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;

    void Add(std::span<const SDL_Vertex> vertices) {
        for (const SDL_Vertex& vertex : vertices) {
            left = std::min(left, vertex.position.x);
            top = std::min(top, vertex.position.y);
            right = std::max(right, vertex.position.x);
            bottom = std::max(bottom, vertex.position.y);
        }
    }
    bool Meets(const Box& other) const {
        return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
};

// A run stores only its end, so it begins where the one before it ends.
std::span<const SDL_Vertex> VerticesOf(const Frame& frame, size_t run) {
    const size_t first = run > 0 ? frame.runs[run - 1].end : 0;
    return {frame.vertices.data() + first, frame.runs[run].end - first};
}

// Equal vertices are not enough, as the texture may have new pixels. The comparison is by bytes: 0
// and -0 count as different, which costs a redraw but hides no change. The texture must not be
// null.
bool IsSame(const Frame& before, size_t a, const Frame& now, size_t b) {
    const Texture* texture = now.runs[b].texture;
    if (before.runs[a].texture != texture || texture->ChangedSinceDrawn()) return false;
    const auto old = VerticesOf(before, a), current = VerticesOf(now, b);
    return old.size() == current.size() && std::memcmp(old.data(), current.data(), old.size_bytes()) == 0;
}

}  // namespace

// Runs that both frames have, in the same order, leave their pixels as they are.
SDL_Rect ChangedPart(const Frame& before, const Frame& now) {
    const SDL_Rect all{0, 0, now.width, now.height};
    if (before.width != now.width || before.height != now.height || before.background != now.background)
        return all;

    Box changed;
    const size_t oldEnd = before.runs.size(), end = now.runs.size();
    size_t old = 0, next = 0;
    while (old < oldEnd || next < end) {
        // Example: A B C before, A C now. After A, two runs are left against one; skipping the
        // surplus one finds C in both, so only B is added.
        const size_t oldLeft = oldEnd - old, left = end - next;
        if (oldLeft > 0 && left > 0 && IsSame(before, old, now, next)) {
            ++old, ++next;
        } else if (oldLeft > left && (left == 0 || IsSame(before, old + oldLeft - left, now, next))) {
            for (; oldEnd - old > left; ++old) changed.Add(VerticesOf(before, old));  // these are gone
        } else if (left > oldLeft && (oldLeft == 0 || IsSame(before, old, now, next + left - oldLeft))) {
            for (; end - next > oldLeft; ++next) changed.Add(VerticesOf(now, next));  // and these are new
        } else {
            // Both frames still have runs here, but no shift lines them up: the pair counts as
            // replaced, so its old and its new place are both added.
            changed.Add(VerticesOf(before, old++));
            changed.Add(VerticesOf(now, next++));
        }
    }
    if (changed.left > changed.right) return {};
    const SDL_FPoint from{std::max(changed.left, 0.0f), std::max(changed.top, 0.0f)},
        to{std::min(changed.right, float(all.w)), std::min(changed.bottom, float(all.h))};
    // Leaves a margin of at least a pixel on every side: 10.5 to 20.2 becomes 9 with a width of 10
    // + 3, which ends at 22.
    const SDL_Rect part{int(std::floor(from.x)) - 1, int(std::floor(from.y)) - 1,
                        int(std::ceil(to.x - from.x)) + 3, int(std::ceil(to.y - from.y)) + 3};
    SDL_Rect seen;
    return to.x > from.x && to.y > from.y && SDL_IntersectRect(&part, &all, &seen) ? seen : SDL_Rect{};
}

const Frame& InFewCalls(const Frame& frame, const SDL_Rect& part, Frame& result) {
    const Box seen{float(part.x), float(part.y), float(part.x + part.w), float(part.y + part.h)};
    struct Call {
        const Texture* texture;
        std::vector<size_t> runs;
    };
    std::vector<Call> calls;
    std::vector<Box> boxes(frame.runs.size());
    for (size_t run = 0; run < frame.runs.size(); ++run) {
        boxes[run].Add(VerticesOf(frame, run));
        if (!boxes[run].Meets(seen)) continue;
        const Texture* texture = frame.runs[run].texture;
        const auto stops = [&](const Call& call) {
            return call.texture == texture || std::ranges::any_of(call.runs, [&](size_t below) {
                       return boxes[below].Meets(boxes[run]);
                   });
        };
        // Searched from the latest call down. A run may sink into an earlier call of its texture
        // only if it overlaps nothing in the calls above that one; otherwise it would slip below
        // what it should cover.
        const auto call = std::find_if(calls.rbegin(), calls.rend(), stops);
        if (call != calls.rend() && call->texture == texture)
            call->runs.push_back(run);
        else
            calls.push_back({texture, {run}});
    }
    // Equal counts mean that no run was dropped or joined. Past this point `result` is
    // overwritten, so it must not be `frame` itself.
    if (calls.size() == frame.runs.size()) return frame;

    result.vertices.clear();
    result.runs.clear();
    result.background = frame.background;
    for (const auto& [texture, runs] : calls) {
        for (const size_t run : runs) {
            const auto vertices = VerticesOf(frame, run);
            result.vertices.insert(result.vertices.end(), vertices.begin(), vertices.end());
        }
        result.runs.push_back({texture, result.vertices.size()});
    }
    return result;
}

}  // namespace Engine
