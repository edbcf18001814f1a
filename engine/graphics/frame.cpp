#include "engine/graphics/frame.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>

#include "engine/graphics/texture.h"

namespace Engine {

SDL_Rect ChangedPart(const Frame& before, const Frame& now) {
    const SDL_Rect all{0, 0, now.width, now.height};
    const auto isRewritten = [](const auto& run) { return run.texture->ChangedSinceDrawn(); };
    const bool sameTextures =
        std::ranges::equal(before.runs, now.runs, {}, &Frame::Run::texture, &Frame::Run::texture);
    if (!sameTextures || before.width != now.width || before.height != now.height ||
        before.background != now.background || std::ranges::any_of(now.runs, isRewritten))
        return all;

    SDL_FPoint min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    size_t firstBefore = 0, firstNow = 0;
    for (size_t i = 0; i < now.runs.size(); ++i) {
        std::span a(before.vertices.begin() + firstBefore, before.vertices.begin() + before.runs[i].end);
        std::span b(now.vertices.begin() + firstNow, now.vertices.begin() + now.runs[i].end);
        firstBefore = before.runs[i].end;
        firstNow = now.runs[i].end;
        const auto same = [](auto x, auto y) {
            return std::memcmp(&x[0], &y[0], 3 * sizeof(SDL_Vertex)) == 0;
        };
        while (!a.empty() && !b.empty() && same(a, b)) a = a.subspan(3), b = b.subspan(3);
        while (!a.empty() && !b.empty() && same(a.last(3), b.last(3)))
            a = a.first(a.size() - 3), b = b.first(b.size() - 3);
        for (const auto& side : {a, b})
            for (const SDL_Vertex& vertex : side) {
                min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
                max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
            }
    }
    if (min.x > max.x) return {};
    const SDL_Rect part{int(std::floor(min.x)) - 1, int(std::floor(min.y)) - 1,
                        int(std::ceil(max.x - min.x)) + 3, int(std::ceil(max.y - min.y)) + 3};
    SDL_Rect seen;
    return SDL_IntersectRect(&part, &all, &seen) ? seen : SDL_Rect{};
}

const Frame& Within(const SDL_Rect& part, const Frame& frame, Frame& result) {
    const float left = float(part.x), top = float(part.y), right = left + part.w, bottom = top + part.h;
    const auto meets = [&](const SDL_Vertex* corner) {
        const auto [x0, y0] = corner[0].position;
        const auto [x1, y1] = corner[1].position;
        const auto [x2, y2] = corner[2].position;
        return std::max({x0, x1, x2}) >= left && std::min({x0, x1, x2}) <= right &&
               std::max({y0, y1, y2}) >= top && std::min({y0, y1, y2}) <= bottom;
    };
    result.vertices.clear();
    result.runs.clear();
    result.background = frame.background;
    size_t at = 0;
    for (const auto& [texture, end] : frame.runs) {
        const size_t before = result.vertices.size();
        for (; at < end; at += 3)
            if (const SDL_Vertex* corners = &frame.vertices[at]; meets(corners))
                result.vertices.insert(result.vertices.end(), corners, corners + 3);
        if (result.vertices.size() == before) continue;
        if (result.runs.empty() || result.runs.back().texture != texture) result.runs.push_back({texture, 0});
        result.runs.back().end = result.vertices.size();
    }
    return result;
}

}  // namespace Engine
