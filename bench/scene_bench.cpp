/*
 * Measures frames of a scene in which 60 cards of six images each turn at once. The cards are laid
 * out once as nodes of the current scene; then each frame sets new angles, builds the draw list
 * anew from the scene's root and hands its meshes to the renderer.
 */
#include "bench/frame_floor.h"
#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"
#include "engine/widgets/image.h"

using namespace Engine;

namespace {

void AddImage(Node& parent, const std::string& picture, Vec2 at) {
    Node& node = Scene::Current().Create(picture, parent);
    Image& image = node.Add<Image>();
    image.SetSprite(Pictures::Get("Images/" + picture));
    image.SetNativeSize();
    node.SetAnchoredPosition(at);
}

std::vector<Node*> DealCards() {
    Pictures::Open(Paths::Resources() / "pictures");
    std::vector<Node*> cards;
    for (int i = 0; i < 60; ++i) {
        Node& card = Scene::Current().Create("card");
        // Ten columns and six rows around the middle: card 0 lies at (-450, -700), card 59 at
        // (450, 550).
        card.SetAnchoredPosition(
            {static_cast<float>(i % 10) * 100 - 450, static_cast<float>(i / 10) * 250 - 700});
        card.SetLocalScale(0.7f);
        const std::string rank = std::to_string(i % 13 + 1), skin = "SpriteSheets/Cards1/Classic-";
        AddImage(card, "Cards/Shadow", {0, -4});
        AddImage(card, skin + "Front", {0, 0});
        AddImage(card, skin + rank, {-45, 82});
        AddImage(card, skin + "53", {49, 84});
        AddImage(card, skin + "Centre" + rank, {0, -40});
        AddImage(card, "Cards/Coin", {50, -92});
        cards.push_back(&card);
    }
    return cards;
}

}  // namespace

// A full level whose cards are all on the move.
static void DrawMovingCards(benchmark::State& state) {
    Renderer renderer({"", true, 54, 96});  // small, so that filling pixels hides nothing
    // Static because the library may call this function several times while it settles the number
    // of iterations; dealing each time would add another 60 cards to the scene.
    static const std::vector<Node*> cards = DealCards();
    float turn = 0;
    Bench::MeasureFrames(state, renderer, [&] {
        turn += 1;
        // A new angle on each axis, so that no card keeps its transform from the frame before.
        for (Node* card : cards) card->SetLocalEuler({turn, turn * 2, turn * 3});
        DrawList(Scene::Current().Root()).Draw([&](const Mesh& mesh) { renderer.Draw(mesh); });
    });
}
BENCHMARK(DrawMovingCards)->UseManualTime()->Unit(benchmark::kMillisecond);
