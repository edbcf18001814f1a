#include "bench/frame_floor.h"
#include "engine/motion/tween.h"
#include "engine/scene/draw_list.h"
#include "tests/tripeaks/headless_table.h"

using namespace Engine;
using namespace Game;

namespace {

int LargestLevel() {
    int largest = 1, cards = 0;
    for (const auto& [number, level] : TriPeaksNormalHandler::Instance().LevelDictionary)
        if (level.DesktopNodeCount > cards) largest = number, cards = level.DesktopNodeCount;
    return largest;
}

}  // namespace

// The level with the most cards, all of them face up and turning. At most 1.5 times the driver's own time.
static void FullLevel(benchmark::State& state) {
    Renderer renderer({"", true, 54, 96});  // small, so that filling pixels hides nothing
    HeadlessTable table;
    table.Deal(LargestLevel());
    table.Wait(10);
    for (CardItem* card : table.Game().DeskNodes()) {
        card->FlipUp();
        Tweens::Spin(card->GetNode(), {0, 360, 360}, 3).SetLoops(-1);
    }
    Bench::MeasureFrames(state, renderer, [&] {
        table.Step();
        DrawList(Scene::Current().Root()).Draw([&](const Mesh& mesh) { renderer.Draw(mesh); });
    });
}
BENCHMARK(FullLevel)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(300);
