#include "framework/ui/controls/zoom_scroll_rect.h"  // makes the type known to templates
