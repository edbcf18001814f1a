/*
 * Measures frames full of sliced card images and outlined text through Bench::MeasureFrames. The
 * text is laid out once, but its meshes are built again for each card.
 */
#include "bench/frame_floor.h"
#include "engine/graphics/image_mesh.h"
#include "engine/graphics/text.h"
#include "engine/graphics/texture.h"

using namespace Engine;

// 60 cards with an index, whose triangles are made anew for every frame.
static void DrawCards(benchmark::State& state) {
    Renderer renderer({"", true, 540, 960});
    Pixels pixels(512, 512);
    std::fill(pixels.rgba.begin(), pixels.rgba.end(), 255);
    const Texture texture(std::move(pixels));
    const Sprite card{"card", &texture, {150, 210}, {0, 0, 0.3f, 0.4f}, {20, 20, 20, 20}};
    const TextStyle style{.size = 60, .color = {0, 0, 0, 1}, .outlineWidth = 2};
    const TextLayout index = LayOutText("10", style, {0, 0, 150, 210});

    Bench::MeasureFrames(state, renderer, [&] {
        for (int i = 0; i < 60; ++i) {
            // Ten to a row: the first card is at -500, -800 and the last at 400, 450. Columns are
            // 100 apart and cards 150 wide, so neighbours overlap.
            const Rect place{-500.0f + i % 10 * 100, -800.0f + i / 10 * 250, 150, 210};
            renderer.Draw(ImageMesh(place, &card, {.type = ImageType::Sliced}));
            for (const Mesh& mesh : MakeTextMeshes(index, style, renderer.Scale()).face) renderer.Draw(mesh);
        }
    });
}
// MeasureFrames sets the time itself, which leaves its comparison drawing out of the result.
BENCHMARK(DrawCards)->UseManualTime()->Unit(benchmark::kMillisecond);
