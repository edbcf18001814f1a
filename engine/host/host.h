#pragma once

#include "engine/graphics/renderer.h"

namespace Engine {

// Joins the window, the input and the scene into frames.
class Host {
public:
    explicit Host(Renderer::Options options);

    // At the display's rate until the program quits.
    void Run();

    // One frame without the window's input; the caller's clock says how long it lasted.
    void Step(double seconds);
    void Draw();
    Pixels ReadPixels() { return renderer.ReadPixels(); }
    void Present() { renderer.Present(); }
    bool Headless() const { return headless; }

private:
    void TakeEvents();

    const bool headless;
    Renderer renderer;
};

}  // namespace Engine
