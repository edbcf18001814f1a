#include "engine/widgets/touch_area.h"

namespace Engine {

COMPONENT(TouchArea)

}  // namespace Engine
