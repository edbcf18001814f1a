#include "framework/ui/sound_button.h"
