/*
 * Writes the measured content size over the node's own along each axis that is switched on.
 */
#include "engine/layout/fitters.h"

namespace Engine {

COMPONENT(ContentFitter)
COMPONENT(CanvasScaler)

void ContentFitter::FitSelf(Axis axis) {
    if (!(axis == Axis::X ? fitWidth : fitHeight)) return;
    Vec2 size = GetNode().Size();
    Along(size, axis) = Layout::ContentSize(GetNode(), axis);
    GetNode().SetSize(size);
}

}  // namespace Engine
