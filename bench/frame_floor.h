#pragma once

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <functional>

#include "engine/graphics/renderer.h"

namespace Bench {

// The same triangles in the fewest calls that can show them: one for each texture.
inline Engine::Frame InFewestCalls(const Engine::Frame& frame) {
    Engine::Frame merged = frame;
    merged.vertices.clear();
    merged.runs.clear();
    for (const auto& wanted : frame.runs) {
        const auto isSame = [&](const auto& run) { return run.texture == wanted.texture; };
        if (std::ranges::any_of(merged.runs, isSame)) continue;
        size_t first = 0;
        for (const auto& run : frame.runs) {
            if (isSame(run))
                merged.vertices.insert(merged.vertices.end(), frame.vertices.begin() + first,
                                       frame.vertices.begin() + run.end);
            first = run.end;
        }
        merged.runs.push_back({wanted.texture, merged.vertices.size()});
    }
    return merged;
}

// Times whole frames, in turn as the game draws them and given to the driver in the fewest calls. The counter
// `ratio` is the one to watch.
inline void MeasureFrames(benchmark::State& state, Engine::Renderer& renderer,
                          const std::function<void()>& draw) {
    const auto seconds = [](const auto& work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    const auto frame = [&] {
        renderer.Begin();
        draw();
        renderer.MarkDamaged();  // also what stands still is drawn
        renderer.Present();
    };
    frame();  // loads what is drawn for the first time

    double game = 0, direct = 0;
    for (auto _ : state) {
        const double time = seconds(frame);
        const auto merged = InFewestCalls(renderer.Shown());
        game += time;
        direct += seconds([&] { renderer.Show(merged); });
        state.SetIterationTime(time);
    }
    const auto merged = InFewestCalls(renderer.Shown());
    state.counters["ratio"] = game / direct;
    const Engine::Frame& shown = renderer.Shown();
    Engine::Frame joined;
    state.counters["calls"] =
        double(InFewCalls(shown, {0, 0, shown.width, shown.height}, joined).runs.size());
    state.counters["fewest"] = double(merged.runs.size());
    state.counters["triangles"] = double(merged.vertices.size()) / 3;
}

}  // namespace Bench
