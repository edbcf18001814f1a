#pragma once

#include <memory>
#include <string>
#include <unordered_set>

#include "engine/graphics/frame.h"
#include "engine/graphics/mesh.h"
#include "engine/graphics/pixels.h"
#include "engine/graphics/window_part.h"
#include "engine/graphics/window_place.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

class Texture;

// The window, and the way of triangles into it. Everything is given in units of the logical screen: 1080 x
// 1920, origin in its middle, y upwards. A window of another shape gets bars.
class Renderer {
public:
    static constexpr Rect screen{-540, -960, 1080, 1920};

    struct Options {
        std::string title;
        bool headless = false;          // draws into memory; opened by the first frame that is drawn
        int width = 540, height = 960;  // of the picture when headless; a window suits its screen
        std::filesystem::path icon{};   // a picture's file
        std::filesystem::path place{};  // where the window's place is kept
    };

    // Throws std::runtime_error when no window can be had.
    explicit Renderer(Options options);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // What is drawn is collected, so textures must live until it is shown or read.
    void Begin(Color background = {0, 0, 0, 1});
    void Draw(const Mesh& mesh);
    // The screen as drawn since Begin, without the bars.
    Pixels ReadPixels();
    // Shows what was drawn since Begin. Does nothing, and says so, when the window shows just that already.
    bool Present();
    // Whether showing a frame takes until the display is ready for the next one.
    bool WaitsForDisplay() const { return !showPart; }
    // The window lost what it showed, or may have. The driver may learn of its new size some frames late.
    void MarkDamaged() { framesToRenew = 4; }

    // Takes the next picture that was prepared to the card, one a call.
    void LoadPrepared();

    // Pixels a unit has in the window now.
    float Scale() const { return scale; }
    // From a place in the window, as mouse events give it.
    Vec2 ToScreen(Vec2 windowPoint) const;
    Vec2 ToWindow(Vec2 screenPoint) const;
    SDL_Window* Window() const { return window; }
    void SwitchFullScreen();
    void ComeToFront();

    // For measurements.
    const Frame& Shown() const { return shown; }
    void Show(const Frame& frame);

private:
    friend class Texture;

    void Open();
    void ShowIcon();
    void FitScreen();
    SDL_Rect PixelArea() const;
    void Submit(const Frame& whole, const SDL_Rect& part);
    void Mend(const SDL_Rect& changed);
    void ShowThroughCanvas(const SDL_Rect& changed);
    SDL_Texture* OnCard(const Texture& texture);
    void Load(const Texture& texture);
    void Upload(const Texture& texture, const Pixels& pixels, int firstRow, int endRow);
    void Forget(const Texture& texture);

    Options options;
    SDL_Window* window = nullptr;
    WindowPlace place;
    SDL_Renderer* driver = nullptr;
    std::unique_ptr<Texture> white;
    std::unordered_set<const Texture*> textures;

    float scale = 0.5f;
    Vec2 origin;  // the screen's middle, in pixels of the window

    Frame frame, shown;
    int framesToRenew = 1;          // whole, whether or not anything changed
    SDL_Texture* canvas = nullptr;  // keeps the picture while little of it changes
    ShowPart showPart;
    bool pictureIsCurrent = false;  // the one that is kept
    Frame joined;
};

}  // namespace Engine
