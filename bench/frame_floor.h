#pragma once

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <functional>

#include "engine/graphics/renderer.h"

namespace Bench {

// Times whole frames, in turn as the game draws them and with the same triangles given to the driver at once.
// The counter `ratio` is the one to watch.
inline void MeasureFrames(benchmark::State& state, Engine::Renderer& renderer,
                          const std::function<void()>& draw) {
    using Clock = std::chrono::steady_clock;
    const auto frame = [&](const std::function<void()>& content) {
        const auto start = Clock::now();
        renderer.Begin();
        content();
        renderer.Present();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };

    std::vector<Engine::Renderer::Batch> batches;
    frame(draw);  // loads what is drawn for the first time
    renderer.RecordInto(&batches);
    frame(draw);
    renderer.RecordInto(nullptr);

    double game = 0, direct = 0;
    for (auto _ : state) {
        const double time = frame(draw);
        game += time;
        direct += frame([&] { renderer.DrawDirectly(batches); });
        state.SetIterationTime(time);
    }
    size_t triangles = 0;
    for (const auto& batch : batches) triangles += batch.vertices.size() / 3;
    state.counters["ratio"] = game / direct;
    state.counters["batches"] = double(batches.size());
    state.counters["triangles"] = double(triangles);
}

}  // namespace Bench
