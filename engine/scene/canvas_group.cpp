/*
 * Makes both components known to templates under their class names.
 */
#include "engine/scene/canvas_group.h"

namespace Engine {

COMPONENT(CanvasGroup)
COMPONENT(ClipArea)

}  // namespace Engine
