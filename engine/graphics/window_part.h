#pragma once

#include <functional>

struct SDL_Rect;

namespace Engine {

// Brings a part of what was drawn into the window and leaves the drawing as it is, so that the next frame
// need only mend it. Goes on at once, without waiting for the display.
using ShowPart = std::function<void(const SDL_Rect& part, int windowHeight)>;

// For the window whose renderer was made last. None where a graphics card draws, for which whole frames are
// cheap, or where the display knows no such thing.
ShowPart FindShowPart();

}  // namespace Engine
