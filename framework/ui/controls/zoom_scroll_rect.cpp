#include "framework/ui/controls/zoom_scroll_rect.h"

namespace Pellam {

COMPONENT(ZoomScrollRect)

}  // namespace Pellam
