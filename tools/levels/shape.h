#pragma once

#include <string>
#include <vector>

#include "engine/basics/geometry.h"
#include "game/modes/level_data.h"

// Layouts from a few strokes, written one a line and drawn in order, later cards over earlier ones:
//     size 0.8                      of the cards, for all strokes
//     line 5 -200,0 200,0           cards from point to point; "turn -20 20" turns them on the way
//     arc 7 0,0 300 20 160          round a point: radius (or "300x200"), first and last angle, 0 being right
//                                   and 90 up; "turn 1" lets the cards lean outwards
//     peak 4 0,300 160,-100         rows of 1, 2, 3, 4 cards; a negative count begins with the widest row
//     grid 4x3 0,0 160,-120         columns by rows round a point
//     cloud 0,200                   a locked cloud over the cards there
//     mirror line …                 the stroke, and the same on the other side
//     weave arc …                   every second card lies on both its neighbours; after "mirror"
namespace Tools {

constexpr float CardWidth = 190, CardHeight = 268;
// What the screen shows of the board, card edges included; scroll levels may go on to the right.
constexpr float BoardHalfWidth = 560, BoardHalfHeight = 540;

struct Place {
    float x = 0, y = 0;
    float angle = 0;  // degrees, counter-clockwise
    float size = 1;
    bool isCloud = false;

    // Of what can be seen of it.
    Engine::Vec2 Extent() const {
        return Engine::Vec2{isCloud ? 400.0f : CardWidth, isCloud ? 600.0f : CardHeight} * size;
    }
};

// Throws std::runtime_error where a stroke can't be read.
std::vector<Place> DrawShape(const std::vector<std::string>& strokes);

// How much of its own area `below` loses under `above`, 0 to 1.
float CoveredShare(const Place& below, const Place& above);

// All round.
std::vector<Engine::Vec2> Corners(const Place& place);

}  // namespace Tools
