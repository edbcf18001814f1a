#include "framework/ui/sound_button.h"  // makes the type known to templates
