#include "engine/layout/fitters.h"

namespace Engine {

COMPONENT(ContentFitter)
COMPONENT(AspectFitter)
COMPONENT(CanvasScaler)

void ContentFitter::FitSelf(Axis axis) {
    if (!(axis == Axis::X ? fitWidth : fitHeight)) return;
    Vec2 size = GetNode().Size();
    Along(size, axis) = Layout::ContentSize(GetNode(), axis);
    GetNode().SetSize(size);
}

void AspectFitter::FitSelf(Axis axis) {
    const Vec2 size = GetNode().Size();
    if (axis == Axis::Y && aspectMode == AspectMode::WidthControlsHeight)
        GetNode().SetSize({size.x, size.x / aspectRatio});
    if (axis == Axis::X && aspectMode == AspectMode::HeightControlsWidth)
        GetNode().SetSize({size.y * aspectRatio, size.y});
}

// Its parent's size stands only now.
void AspectFitter::PlaceChildren(Axis) {
    if (aspectMode != AspectMode::FitInParent && aspectMode != AspectMode::EnvelopeParent) return;
    const Vec2 room = GetNode().Parent()->Size();
    const bool widerThanRoom = aspectRatio * room.y > room.x;
    const bool widthDecides = widerThanRoom == (aspectMode == AspectMode::FitInParent);
    GetNode().SetSize(widthDecides ? Vec2{room.x, room.x / aspectRatio} : Vec2{room.y * aspectRatio, room.y});
}

}  // namespace Engine
