#pragma once

#include "engine/graphics/renderer.h"

namespace Engine {

// Joins the window, the input and the scene into frames.
class Host {
public:
    explicit Host(Renderer::Options options);
    ~Host() { current = nullptr; }

    // At the display's rate until the program quits.
    void Run();
    void RunFrame();

    // One frame without the window's input; the caller's clock says how long it lasted.
    void Step(double seconds);
    void Draw();
    Pixels ReadPixels() { return renderer.ReadPixels(); }
    // What stands on the screen now, in the pixels of the window; what lies outside the screen is left out.
    // A page awaits the EndOfFrame before, so that it sees everything in its place.
    static Pixels Screenshot(const Rect& part);
    // False when the window showed the same before.
    bool Present();
    bool Headless() const { return headless; }

    // What the window has told since the last call.
    void TakeEvents();

private:
    void PlaceInputMethod();
    void KeepScreenAwake(double now);

    static inline Host* current = nullptr;

    const bool headless;
    Renderer renderer;
    double lastFrame = 0, lastInput = 0;
    Vec2 inputMethod;  // where the system believes the caret to be
};

}  // namespace Engine
