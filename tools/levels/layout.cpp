/*
 * Turns a list of places into the linked cards of a level, adds the hand, and judges how the board
 * looks. The order of the places is the order of lying: a later card lies on an earlier one, and
 * its index becomes its serial number. MakeLayout comes first, since SetHand appends behind the
 * desk cards. FaultsOfLook needs only the places, so it can judge a board with or without a
 * layout.
 */
#include "tools/levels/layout.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Tools {

using namespace Game;

namespace {

// Who sees less than this of one card on another takes the lower one for free.
constexpr float SmallestCover = 0.025f;
// A card that shows less than this share of itself counts as hidden.
constexpr float SmallestVisible = 0.16f;

float Rounded(float value) {
    return std::round(value * 10) / 10;
}

// The share of a card that no later one lies on, by a grid of points.
float VisibleShare(const std::vector<Place>& places, size_t index) {
    // 24 by 24 gives 576 points, so a card needs 93 visible ones to reach 16 %; 92 are just too
    // few.
    constexpr int steps = 24;
    const std::vector<Vec2> corners = Corners(places[index]);
    const Vec2 right = corners[1] - corners[0], up = corners[3] - corners[0];
    int visible = 0;
    for (int i = 0; i < steps * steps; ++i) {
        // Half a step is added to hit the middle of each cell: the first point lies 1/48 along
        // both edges, not on the corner.
        const Vec2 point =
            corners[0] + right * ((i % steps + 0.5f) / steps) + up * ((i / steps + 0.5f) / steps);
        visible += std::none_of(places.begin() + index + 1, places.end(), [&](const Place& above) {
            // Turning the point back by the angle of the upper card makes that card upright, so
            // comparing with half its width and height is enough. Clouds hide nothing.
            const float angle = -above.angle * std::numbers::pi_v<float> / 180;
            const Vec2 d = point - Vec2{above.x, above.y};
            const float x = d.x * std::cos(angle) - d.y * std::sin(angle);
            const float y = d.x * std::sin(angle) + d.y * std::cos(angle);
            return !above.isCloud && std::abs(x) < above.Extent().x / 2 && std::abs(y) < above.Extent().y / 2;
        });
    }
    return static_cast<float>(visible) / (steps * steps);
}

CardDataPtr AddCard(LevelData& level) {
    auto card = std::make_shared<CardData>();
    // The size before the push is the index the card is about to get.
    card->SiblingIndex = card->SerialNo = static_cast<int>(level.Cards.size());
    card->CardType = CardType::Common;
    level.Cards.push_back(card);
    return card;
}

}  // namespace

LevelData MakeLayout(int number, const std::vector<Place>& places) {
    LevelData level;
    level.LevelNumber = number;
    level.DesktopNodeCount = static_cast<int>(places.size());
    for (int i = 0; i < level.DesktopNodeCount; ++i) {
        const CardDataPtr card = AddCard(level);
        const Place& place = places[i];
        // The rotation is a quaternion about the z axis, which takes half the angle: 90 degrees
        // give 0.7071 and 0.7071.
        const float half = place.angle * std::numbers::pi_v<float> / 360;
        card->Position = {Rounded(place.x), Rounded(place.y), 0};
        card->Rotation = {0, 0, std::round(std::sin(half) * 1e4f) / 1e4f,
                          std::round(std::cos(half) * 1e4f) / 1e4f};
        card->Scale = {place.size, place.size, 1};
        level.IsScrollLevel |= place.x > 675;
        // Only earlier cards can lie below. Each pair is noted on both cards, so the two lists
        // always mirror each other.
        for (int below = 0; below < i; ++below)
            if (CoveredShare(places[below], place) > SmallestCover) {
                card->BottomNodes.push_back(below);
                level.Cards[below]->UpNodes.push_back(i);
            }
    }
    // This needs a loop of its own, because a card's UpNodes are complete only after all later
    // cards are placed.
    for (int i = 0; i < level.DesktopNodeCount; ++i) {
        if (places[i].isCloud) level.Cards[i]->CardType = CardType::LockAndCloud;
        level.Cards[i]->IsShow = places[i].isCloud || level.Cards[i]->UpNodes.empty();
    }
    return level;
}

void SetHand(LevelData& layout, int count, int wilds) {
    // Drops the hand of an earlier call, so the hand can be set again with another size.
    layout.Cards.resize(layout.DesktopNodeCount);
    layout.WasteNodePointer = layout.DesktopNodeCount;
    layout.WasteNodeCount = 1;
    layout.StockNodePointer = layout.WasteNodePointer + 1;
    layout.StockNodeCount = count - 1;
    for (int i = 0; i < count; ++i) {
        const CardDataPtr card = AddCard(layout);
        // Card 0 is the waste card. With 2 wilds, cards 1 and 2 of the hand become wild.
        if (i == 0 || i > wilds) continue;
        card->CardType = CardType::Wild;
        card->IsShow = true;
    }
    // One deck for every 36 cards begun: 36 cards take one, 37 take two.
    layout.InitialDeck = (static_cast<int>(layout.Cards.size()) + 35) / 36;
}

std::vector<std::string> FaultsOfLook(const std::vector<Place>& places) {
    std::vector<std::string> faults;
    float right = BoardHalfWidth + 1;
    for (const Place& place : places)
        if (place.x > 675) right = 1e6f;
    // On a board that scrolls, the right edge is open while the other three still hold. A card is
    // reported once for leaving the board, however many corners stick out.
    for (size_t i = 0; i < places.size(); ++i) {
        for (const Vec2 corner : Corners(places[i]))
            if (corner.x < -BoardHalfWidth - 1 || corner.x > right ||
                std::abs(corner.y) > BoardHalfHeight + 1) {
                faults.push_back(Fmt("card {0} leaves the board at {1:F0}, {2:F0}", i, corner.x, corner.y));
                break;
            }
        if (const float visible = VisibleShare(places, i); visible < SmallestVisible)
            faults.push_back(Fmt("card {0} at {1:F0}, {2:F0} is hidden to {3:F0} %", i, places[i].x,
                                 places[i].y, 100 - visible * 100));
    }
    return faults;
}

}  // namespace Tools
