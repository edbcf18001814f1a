/*
 * Draws boards without a window and joins them into one PNG. DrawSheet renders one board after
 * another with the same renderer, reads the pixels back and copies the part with the desk into its
 * cell of the sheet. For each card DrawCard works out a Place on the screen, and Painter puts all
 * layers of the card relative to that place, so they move, turn and shrink together. Layers and
 * cards are drawn from the bottom up. The pictures have to be opened before the first card is
 * drawn.
 */
#include "tools/levels/sheet.h"

#include <cmath>
#include <fstream>

#include "engine/graphics/image_mesh.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/text.h"
#include "engine/platform/atomic_file.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"

namespace Tools {

using namespace Game;

namespace {

constexpr float BoardScale = 0.9f;

class Painter {
public:
    explicit Painter(Renderer& renderer) : renderer(renderer) {}

    // `place` is the card's on the screen; `offset` is measured from the card's middle.
    void Picture(const Place& place, const std::string& name, Vec2 offset = {}, float size = 1) {
        const Sprite* sprite = Pictures::Get("Images/" + name);
        // A picture that can't be found is left out and the rest of the card is still drawn.
        if (!sprite) return;
        const Vec2 extent = sprite->size * size;
        Put(place, ImageMesh({offset.x - extent.x / 2, offset.y - extent.y / 2, extent.x, extent.y}, sprite));
    }
    void Text(const Place& place, const std::string& text, float size, Vec2 offset = {}) {
        TextStyle style;
        style.size = size;
        style.outlineWidth = 4;
        // A box of 1000 by 100 round the offset, in the units of the card before scaling.
        const Rect rect{offset.x - 500, offset.y - 50, 1000, 100};
        const TextMeshes meshes = MakeTextMeshes(LayOutText(text, style, rect), style, renderer.Scale());
        // The outline goes first, or it would cover the edges of the letters.
        for (const auto* layer : {&meshes.outline, &meshes.face})
            for (const Mesh& mesh : *layer) Put(place, mesh);
    }

private:
    // Scales, then turns, then moves. On a card of size 0.5 turned by 90 degrees, an offset of
    // 0,134 first becomes 0,67 and then -67,0. Takes the mesh by value because it changes the
    // vertices.
    void Put(const Place& place, Mesh mesh) {
        const float angle = place.angle * 3.14159265f / 180;
        for (Vertex& vertex : mesh.vertices) {
            const Vec2 p = vertex.position * place.size;
            vertex.position = {place.x + p.x * std::cos(angle) - p.y * std::sin(angle),
                               place.y + p.x * std::sin(angle) + p.y * std::cos(angle)};
        }
        renderer.Draw(mesh);
    }

    Renderer& renderer;
};

void DrawNumber(Painter& painter, const Place& place, int number) {
    const std::string skin = "SpriteSheets/Cards1/Classic-";
    const int rank = CardNumbers::ToNumber(number);
    // Black ranks have their pictures 26 after the red ones: a red 7 is picture 7, a black 7 is
    // picture 33. The suits follow from 53 on.
    const std::string glyph = std::to_string(CardNumbers::IsRedColor(number) ? rank : rank + 26);
    painter.Picture(place, skin + glyph, {-45, 82});
    painter.Picture(place, skin + std::to_string(53 + CardNumbers::GetCardSuitNumber(number)), {49, 84});
}

void DrawKind(Painter& painter, const Place& place, const CardData& card) {
    const std::string name = "Cards/" + EnumName(card.CardType);
    switch (card.CardType) {
        case CardType::Common:
        case CardType::Connected:
            break;
        case CardType::TimeBomb:
        case CardType::StepBomb:
            for (const char* part : {"1", "2", "3"}) painter.Picture(place, name + part, {0, 134});
            break;
        case CardType::Balloon:
            painter.Picture(place, name + "1");
            break;
        case CardType::Scissors:
            for (const char* part : {"Left", "Right"}) painter.Picture(place, name + part, {20, -90});
            break;
        case CardType::Increase:
        case CardType::Reduce:
            painter.Picture(place, name + "Border");
            painter.Picture(place, "Cards/DialGear", {62, -102});
            painter.Picture(place, name + "Needle", {62, -102});
            break;
        case CardType::LockAndCloud:
            // The middle piece comes last and lies over the ends of the other two, with the lock
            // on top.
            for (const float y : {200.0f, -200.0f, 0.0f}) painter.Picture(place, name, {0, y});
            painter.Picture(place, "Cards/CloudLock");
            break;
        default:
            // Kinds that take several hits have a picture for each number still needed, so a card
            // that needs two uses the one ending in 2.
            if (const int hits = GameEx::HitsToTake(card); hits > 0)
                painter.Picture(place, name + std::to_string(hits), {0, -72});
            else
                painter.Picture(place, name);
    }
}

// The part of the board that is drawn: all of a scroll level, made small.
struct View {
    float middle = 0, scale = BoardScale;
};

View ViewOf(const LevelData& level) {
    if (!level.IsScrollLevel) return {};
    // Starting at 0 keeps the middle of the board in view even if all cards lie to one side of it.
    float first = 0, last = 0;
    for (const CardDataPtr& card : level.GetDeskCards()) {
        first = std::min(first, card->Position[0] - CardWidth / 2);
        last = std::max(last, card->Position[0] + CardWidth / 2);
    }
    // Cards that reach from -560 to 1560 give a middle of 500 and a scale of 1060 / 2120 = 0.5.
    return {(first + last) / 2, 1060 / (last - first)};
}

void DrawCard(Painter& painter, const CardData& card, const View& view) {
    // The rotation is a quaternion about the axis that points out of the screen, so its last two
    // parts are the sine and cosine of half the angle: 0.707 and 0.707 give 90 degrees.
    const float angle = 2 * std::atan2(card.Rotation[2], card.Rotation[3]) * 180 / 3.14159265f;
    const Place place{(card.Position[0] - view.middle) * view.scale, card.Position[1] * view.scale, angle,
                      card.Scale[0] * view.scale};
    painter.Picture(place, "Cards/Shadow", {0, -4});
    // A covered card shows only its back: neither its rank nor its kind may appear.
    if (!card.IsShow) return painter.Picture(place, "SpriteSheets/Cards1/Classic-Bkg");
    painter.Picture(place, "SpriteSheets/Cards1/Classic-Front");
    if (card.Number > 0) DrawNumber(painter, place, card.Number);
    DrawKind(painter, place, card);
}

}  // namespace

void DrawSheet(const std::vector<Board>& boards, int columns, const std::filesystem::path& pictures,
               const std::filesystem::path& output) {
    constexpr int width = 432, height = 768, top = 130,
                  shown = 510;  // of each screen, the part with the desk
    Pictures::Open(pictures);
    Renderer renderer({.title = "levels", .headless = true, .width = width, .height = height});
    Painter painter(renderer);
    // Rounds up, so that seven boards in three columns get three rows. `columns` must be at least
    // 1.
    const int rows = (static_cast<int>(boards.size()) + columns - 1) / columns;
    Pixels sheet(columns * width, rows * shown);
    for (size_t i = 0; i < boards.size(); ++i) {
        renderer.Begin({0.16f, 0.38f, 0.3f, 1});
        const View view = ViewOf(boards[i].level);
        for (const CardDataPtr& card : boards[i].level.GetDeskCards()) DrawCard(painter, *card, view);
        painter.Text({0, 585}, boards[i].title, 52);
        // Has to be read before the next board begins, since all boards share this renderer.
        const Pixels screen = renderer.ReadPixels();
        const int column = static_cast<int>(i) % columns, row = static_cast<int>(i) / columns;
        // Copies row by row, four bytes a pixel. With three columns, board 4 goes to column 1 and
        // row 1, so its corner is at 432,510 of the sheet.
        for (int y = 0; y < shown; ++y)
            std::copy_n(screen.At(0, top + y), width * 4, sheet.At(column * width, row * shown + y));
    }
    const auto png = EncodePng(sheet);
    WriteFileAtomically(output, {reinterpret_cast<const char*>(png.data()), png.size()});
}

}  // namespace Tools
