#pragma once

#include <filesystem>

struct SDL_Window;

namespace Engine {

// Where the player has put the window, in the desktop's own units. A file keeps it between two games.
class WindowPlace {
public:
    int x = 0, y = 0, width = 0, height = 0;
    unsigned state = 0;  // SDL's flags for a maximised window and for full screen

    // As it was, if the screens still have room for it. Nothing kept: as high as a screen allows.
    static WindowPlace Find(const std::filesystem::path& file);
    void Keep(const std::filesystem::path& file) const;

    // What fills the screen keeps the place that it will return to.
    void Follow(SDL_Window* window);
};

}  // namespace Engine
