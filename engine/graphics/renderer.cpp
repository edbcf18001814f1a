/*
 * Collects meshes as pixel-space triangles and puts them into a window through SDL's OpenGL
 * driver. Begin fits the logical screen to the output and empties the frame, Draw appends vertices
 * and runs, and Present compares the frame with the one last shown and picks the cheapest way to
 * renew the window. Each of those ways, like ReadPixels, ends in Submit, which first asks for the
 * textures and then draws run by run. Textures reach the card on first use through OnCard, at half
 * size in small windows, and are replaced later by LoadPrepared. The flag pictureIsCurrent tells
 * whether the kept picture can be patched or must be drawn whole.
 */
#include "engine/graphics/renderer.h"

#include <SDL.h>
#include <SDL_image.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <stdexcept>

#include "engine/basics/guard.h"
#include "engine/graphics/texture.h"

namespace Engine {
namespace {

// Colours come multiplied by alpha, so one without alpha adds light.
SDL_BlendMode PremultipliedBlending() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                      SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// What stands still keeps its pixels, though its place is computed anew, with other rounding errors.
float Snapped(float pixels) {
    // Places are rounded to a 64th of a pixel: 10.003 becomes 640 / 64 = 10, and so does 10.001,
    // so both give the same vertex and the frames compare as equal.
    constexpr float steps = 64;
    return float(int(pixels * steps + 0.5f)) / steps;
}

// Clamping comes first, as a float beyond the range of a byte must not be converted. The added
// half rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128.
uint8_t ToByte(float value) {
    return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

// SDL knows no smaller copies of a texture, without which a picture drawn at half size flickers. Its OpenGL
// driver lets us have them made.
void MakeSmallerCopies(SDL_Texture* texture) {
    const auto generate =
        reinterpret_cast<PFNGLGENERATEMIPMAPPROC>(SDL_GL_GetProcAddress("glGenerateMipmap"));
    const auto parameter =
        reinterpret_cast<void(APIENTRY*)(GLenum, GLenum, GLint)>(SDL_GL_GetProcAddress("glTexParameteri"));
    float width = 0, height = 0;
    // SDL reports the texture's extent in coordinates here: 1 by 1 for an ordinary texture, its
    // size in pixels for a rectangle texture, which can have no smaller copies.
    if (!generate || !parameter || SDL_GL_BindTexture(texture, &width, &height) != 0) return;
    if (width == 1 && height == 1) {
        // Level 3 is the last one used, an eighth of each side: 512 pixels go down to 64. The
        // limit also keeps atlas neighbours from running together in still smaller copies.
        parameter(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 3);
        parameter(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        generate(GL_TEXTURE_2D);
    }
    SDL_GL_UnbindTexture(texture);
}

bool IsOpaque(const Pixels& pixels) {
    // Alpha is the fourth byte of each pixel, hence the start at 3. One pixel that is not full is
    // enough to say no.
    for (size_t i = 3; i < pixels.rgba.size(); i += 4)
        if (pixels.rgba[i] != 255) return false;
    return true;
}

// A change is drawn alone when it takes less than this share of the window.
constexpr float LargestPartAlone = 0.25f;

// In a window of half the screen's size nobody sees the full pictures, which need four times the memory.
constexpr float LargestHalvedScale = 0.5f;

// How the screen lies in a window, in the window's own units: mouse events count in them, not in pixels.
struct WindowFit {
    Vec2 middle;
    float scale;
};

// The smaller ratio wins, so the whole screen stays visible. A window of 1080 x 960 gives min(1,
// 0.5) = 0.5 with its middle at (540, 480).
WindowFit FitOf(SDL_Window* window) {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Rect& screen = Renderer::screen;
    return {{width / 2.0f, height / 2.0f}, std::min(width / screen.width, height / screen.height)};
}

// A plain picture over the whole screen: nothing that was drawn before it can be seen.
bool CoversScreen(const Mesh& mesh, const Texture& texture) {
    const auto& v = mesh.vertices;
    // Six vertices are two triangles. Added light, a texture with holes and a faded vertex each
    // let something below shine through, so they rule the shortcut out.
    if (v.size() != 6 || mesh.additive || !texture.Opaque()) return false;
    if (std::ranges::any_of(v, [](const Vertex& vertex) { return vertex.color.a < 1; })) return false;
    // The corners are expected in the order a, b, c, a, c, d, with a and c on the shared diagonal.
    // Either direction around is accepted, and another order merely loses the shortcut.
    const Vec2 a = v[0].position, b = v[1].position, c = v[2].position, d = v[5].position;
    const bool isRectangle = v[3].position == a && v[4].position == c &&
                             ((a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y) ||
                              (a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x));
    const Rect& screen = Renderer::screen;
    // For an upright rectangle two opposite corners give the full extent, whichever of them is the
    // lower one.
    return isRectangle && std::min(a.x, c.x) <= screen.x && std::max(a.x, c.x) >= screen.Right() &&
           std::min(a.y, c.y) <= screen.y && std::max(a.y, c.y) >= screen.Top();
}

}  // namespace

Renderer::Renderer(Options chosen) : options(std::move(chosen)) {
    // Meshes without a texture are drawn with this single white pixel. White leaves the vertex
    // colour as it is, so plain and textured meshes take the same path through Submit.
    Pixels dot(1, 1);
    std::fill(dot.rgba.begin(), dot.rgba.end(), 255);
    white = std::make_unique<Texture>(std::move(dot));
    if (!options.headless) Open();
}

// Textures go first, while the driver they belong to still exists. Forget erases from the set, so
// the loop takes the first entry anew each time instead of keeping an iterator. The canvas needs
// no call of its own, as SDL destroys a renderer's textures with it.
Renderer::~Renderer() {
    while (!textures.empty()) Forget(**textures.begin());
    if (!window) return;
    // The place has to be read before the window is destroyed.
    if (!options.place.empty()) {
        place.Follow(window);
        place.Keep(options.place);
    }
    SDL_DestroyRenderer(driver);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Runs from the constructor, or from the first Begin when headless. The hints must be set before
// the video system and the driver start, since SDL reads them there. On failure everything begun
// here is undone before the throw, because a constructor that throws gets no destructor call.
void Renderer::Open() {
    if (options.headless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    // MakeSmallerCopies calls OpenGL directly, so the driver has to be this one.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");  // is off where a driver is named
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // it is the desktop's own affair
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");  // who writes Chinese or Japanese chooses from a list
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("There is no display to open a window on: ") + SDL_GetError());
    // SDL falls back on drawing into memory, where a player would see nothing.
    const std::string display = SDL_GetCurrentVideoDriver();
    // Whoever names a driver in SDL_VIDEODRIVER has chosen it, so these two are refused only when
    // SDL picked them itself.
    if (!options.headless && !SDL_getenv("SDL_VIDEODRIVER") &&
        (display == "offscreen" || display == "dummy")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("There is no display to open a window on. Is DISPLAY set?");
    }

    place = options.headless ? WindowPlace{0, 0, options.width, options.height, 0}
                             : WindowPlace::Find(options.place);
    const unsigned windowFlags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.width, place.height,
                              windowFlags | place.state);
    // Headless drawing has no display to wait for, so it runs without vertical sync.
    if (window) driver = SDL_CreateRenderer(window, -1, options.headless ? 0 : SDL_RENDERER_PRESENTVSYNC);
    if (driver) {
        showPart = FindShowPart();
        ShowIcon();
        return FitScreen();
    }
    // The message is copied before the clean-up, whose own SDL calls could replace it.
    const std::string reason = SDL_GetError();
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    // A null window makes the destructor return early and lets a later Begin try again.
    window = nullptr;
    throw std::runtime_error("The window cannot be opened: " + reason);
}

void Renderer::ShowIcon() {
    if (options.icon.empty()) return;
    // A file that cannot be read gives null. The window then keeps its usual icon, and freeing
    // null does nothing.
    SDL_Surface* icon = IMG_Load(options.icon.c_str());
    if (icon) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

void Renderer::SwitchFullScreen() {
    place.Follow(window);
    // The bit of SDL_WINDOW_FULLSCREEN is contained in SDL_WINDOW_FULLSCREEN_DESKTOP, so this test
    // recognises both kinds.
    SDL_SetWindowFullscreen(window, place.state & SDL_WINDOW_FULLSCREEN ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Renderer::ComeToFront() {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

void Renderer::FitScreen() {
    const int oldWidth = frame.width, oldHeight = frame.height;
    // This size is in real pixels, which on dense displays are more than the window units of
    // FitOf. An output of 540 x 960 gives a scale of 0.5.
    SDL_GetRendererOutputSize(driver, &frame.width, &frame.height);
    scale = std::min(frame.width / screen.width, frame.height / screen.height);
    origin = {frame.width / 2.0f, frame.height / 2.0f};
    // The canvas is as large as the output, so another size makes it useless. It is made again
    // when ShowThroughCanvas next needs it.
    if (!canvas || (frame.width == oldWidth && frame.height == oldHeight)) return;
    SDL_DestroyTexture(canvas);
    canvas = nullptr;
    pictureIsCurrent = false;
}

void Renderer::Begin(Color background) {
    if (!window) Open();
    FitScreen();
    frame.vertices.clear();
    frame.runs.clear();
    frame.background = background;
}

// The logical screen in whole pixels, without the bars. An output of 1000 x 960 has scale 0.5 and
// origin (500, 480), which gives 540 x 960 starting at x = 230.
SDL_Rect Renderer::PixelArea() const {
    const int width = int(std::lround(screen.width * scale)),
              height = int(std::lround(screen.height * scale));
    return {int(origin.x - width / 2.0f), int(origin.y - height / 2.0f), width, height};
}

void Renderer::Draw(const Mesh& mesh) {
    if (mesh.vertices.empty()) return;
    const Texture* texture = mesh.texture ? mesh.texture : white.get();
    // A covering picture makes the work collected so far pointless, so the frame starts again with
    // it. The background colour stays.
    if (CoversScreen(mesh, *texture)) {
        for (const Frame::Run& run : frame.runs) run.texture->Prepare();  // what lies below may be seen soon
        frame.vertices.clear();
        frame.runs.clear();
    }

    const size_t first = frame.vertices.size();
    frame.vertices.resize(first + mesh.vertices.size());
    SDL_Vertex* out = frame.vertices.data() + first;
    const Color* last = nullptr;  // most meshes have one colour
    SDL_Color color{};
    for (const Vertex& v : mesh.vertices) {
        // The colour is computed again only when it differs from the previous vertex. Red at alpha
        // 0.5 becomes (128, 0, 0, 128); additive meshes get alpha 0, so the blending keeps what
        // lies below in full.
        if (!last || *last != v.color) {
            const float a = std::clamp(v.color.a, 0.0f, 1.0f);
            color = {ToByte(v.color.r * a), ToByte(v.color.g * a), ToByte(v.color.b * a),
                     mesh.additive ? uint8_t(0) : ToByte(a)};
            last = &v.color;
        }
        // The screen's y grows upwards and the window's downwards, hence the minus.
        out->position = {Snapped(origin.x + v.position.x * scale), Snapped(origin.y - v.position.y * scale)};
        out->color = color;
        out->tex_coord = {std::clamp(v.uv.x, 0.0f, 1.0f), std::clamp(v.uv.y, 0.0f, 1.0f)};
        ++out;
    }
    // A run stores where its vertices end, counted from the start of the frame: meshes of 6 and 12
    // vertices give 6 and 18. Submit finds each start from the run before.
    frame.runs.push_back({texture, frame.vertices.size()});
}

// Draws the given part of the window and nothing outside it, into whatever target is set. It does
// not show the result; that is left to the caller.
void Renderer::Submit(const Frame& whole, const SDL_Rect& part) {
    const SDL_Rect screenArea = PixelArea();
    SDL_Rect area;
    const bool seen = SDL_IntersectRect(&screenArea, &part, &area);
    // The bars are painted only where the part reaches beyond the screen. The fill covers the
    // whole part, and the background then goes over the screen's share of it.
    if (!seen || !SDL_RectEquals(&area, &part)) {
        SDL_RenderSetClipRect(driver, &part);
        SDL_SetRenderDrawColor(driver, 24, 12, 19, 255);  // beside the screen
        SDL_RenderFillRect(driver, nullptr);
    }
    if (!seen) return;

    const Frame& drawn = InFewCalls(whole, area, joined);
    const Color& background = drawn.background;
    // Meshes may stick out of the logical screen; this clip keeps them off the bars.
    SDL_RenderSetClipRect(driver, &area);
    SDL_SetRenderDrawColor(driver, ToByte(background.r), ToByte(background.g), ToByte(background.b), 255);
    SDL_RenderFillRect(driver, &area);
    for (const auto& run : drawn.runs) {
        // Every texture is asked for before the first is needed below, so that reading can
        // overlap. A halved picture in a window that has grown is marked and prepared again, and
        // its small version is drawn until LoadPrepared swaps it.
        const Texture& texture = *run.texture;
        texture.ReadAhead();  // several at a time
        if (!texture.halved || scale <= LargestHalvedScale) continue;
        texture.outgrown = true;
        texture.Prepare();
    }
    size_t first = 0;
    for (const auto& [texture, end] : drawn.runs) {
        SDL_RenderGeometry(driver, OnCard(*texture), &drawn.vertices[first], int(end - first), nullptr, 0);
        first = end;
    }
}

Pixels Renderer::ReadPixels() {
    // With showPart the kept picture is the driver's own buffer, which the next line overwrites. A
    // canvas is not touched by this, so its picture stays valid.
    if (showPart) pictureIsCurrent = false;  // what is read need not have been shown
    Submit(frame, {0, 0, frame.width, frame.height});
    const SDL_Rect area = PixelArea();
    Pixels pixels(area.w, area.h);
    if (SDL_RenderReadPixels(driver, &area, SDL_PIXELFORMAT_RGBA32, pixels.rgba.data(), area.w * 4) != 0)
        throw std::runtime_error(std::string("The screen cannot be read: ") + SDL_GetError());
    // Blending may leave other alpha values behind, while the picture handed out is to be opaque.
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
}

bool Renderer::Present() {
    // While frames remain to be renewed the whole window counts as changed, which is above the
    // limit for the canvas and so leads to Show. Otherwise, at 540 x 960, the limit is 129600
    // pixels: a change of 300 x 400 goes through the canvas, one of 400 x 400 does not.
    const SDL_Rect all{0, 0, frame.width, frame.height},
        changed = framesToRenew ? all : ChangedPart(shown, frame);
    if (changed.w <= 0) return false;
    if (showPart && !framesToRenew)  // a window of another size needs a new picture from the driver
        Mend(changed);
    else if (float(changed.w * changed.h) < float(all.w * all.h) * LargestPartAlone)
        ShowThroughCanvas(changed);
    else
        Show(frame);
    shown = frame;
    framesToRenew = std::max(0, framesToRenew - 1);
    return true;
}

void Renderer::Show(const Frame& drawn) {
    Submit(drawn, {0, 0, drawn.width, drawn.height});
    SDL_RenderPresent(driver);
    pictureIsCurrent = false;
}

// The driver keeps what was drawn, and the window what it showed.
void Renderer::Mend(const SDL_Rect& changed) {
    // Patching needs a complete picture below the patch, so the first call after a full Show draws
    // everything.
    const SDL_Rect part = pictureIsCurrent ? changed : SDL_Rect{0, 0, frame.width, frame.height};
    Submit(frame, part);
    // SDL gathers its commands; they must reach OpenGL before the part is shown.
    SDL_RenderFlush(driver);
    showPart(part, frame.height);
    pictureIsCurrent = true;
}

// A window forgets its picture with every frame. While little moves, the picture is kept on a canvas, where
// only that little is drawn again.
void Renderer::ShowThroughCanvas(const SDL_Rect& changed) {
    const SDL_Rect all{0, 0, frame.width, frame.height};
    if (!canvas) {
        canvas = SDL_CreateTexture(driver, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, all.w, all.h);
        // The canvas replaces what is in the window and matches it pixel for pixel, so it needs
        // neither blending nor smoothing.
        SDL_SetTextureBlendMode(canvas, SDL_BLENDMODE_NONE);
        SDL_SetTextureScaleMode(canvas, SDL_ScaleModeNearest);
    }
    // Where no canvas can be had, the frame is drawn whole, which looks the same and only costs
    // more.
    if (!canvas || SDL_SetRenderTarget(driver, canvas) != 0) return Show(frame);
    Submit(frame, pictureIsCurrent ? changed : all);
    SDL_SetRenderTarget(driver, nullptr);
    // A clip left by an earlier Submit would cut the copy short.
    SDL_RenderSetClipRect(driver, nullptr);
    SDL_RenderCopy(driver, canvas, nullptr, nullptr);
    SDL_RenderPresent(driver);
    pictureIsCurrent = true;
}

// In a window of 1080 x 960 the point (270, 0) becomes ((270 - 540) / 0.5, (480 - 0) / 0.5) =
// (-540, 960), the screen's upper left corner. Points on the bars give places outside the screen.
// ToWindow is the reverse.
Vec2 Renderer::ToScreen(Vec2 windowPoint) const {
    if (!window) return {};
    const auto [middle, fit] = FitOf(window);
    return {(windowPoint.x - middle.x) / fit, (middle.y - windowPoint.y) / fit};
}

Vec2 Renderer::ToWindow(Vec2 screenPoint) const {
    if (!window) return {};
    const auto [middle, fit] = FitOf(window);
    return {middle.x + screenPoint.x * fit, middle.y - screenPoint.y * fit};
}

SDL_Texture* Renderer::OnCard(const Texture& texture) {
    if (!texture.onCard) {
        Load(texture);
    } else if (texture.ChangedSinceDrawn()) {
        // Only the changed rows travel. They are not searched for alpha, so the texture no longer
        // counts as opaque, which at worst costs the shortcut in Draw.
        Upload(texture, texture.own, texture.firstChangedRow, texture.endOfChangedRows);
        texture.opaque = false;
    }
    texture.firstChangedRow = texture.endOfChangedRows = 0;
    return texture.onCard;
}

void Renderer::LoadPrepared() {
    const Texture* texture = Texture::NextPrepared();
    if (!texture) return;
    // The half-sized version has to go first, as OnCard loads only what is not on the card yet.
    if (texture->outgrown) Forget(*texture);
    OnCard(*texture);
}

void Renderer::Load(const Texture& texture) {
    Pixels loaded(1, 1);  // is shown where nothing can be read
    if (texture.load) Guard("Loading a picture", [&] { loaded = texture.TakePixels(); });
    // Only pictures that can be loaded again are halved, and only with both sides even: 512 x 256
    // becomes 256 x 128, while 513 x 256 stays whole.
    texture.halved = texture.load && scale <= LargestHalvedScale && loaded.width % 2 + loaded.height % 2 == 0;
    if (texture.halved) loaded = Halved(loaded);

    const Pixels& pixels = texture.load ? loaded : texture.own;
    texture.onCard = SDL_CreateTexture(driver, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pixels.width,
                                       pixels.height);
    // The texture is not listed and stays without a card copy, so the next OnCard tries again.
    if (!texture.onCard) return;
    SDL_SetTextureBlendMode(texture.onCard, PremultipliedBlending());
    texture.renderer = this;
    textures.insert(&texture);
    Upload(texture, pixels, 0, pixels.height);
    texture.opaque = IsOpaque(pixels);
    // Textures with pixels of their own can change by rows, and Upload would not renew their
    // smaller copies.
    if (texture.load) MakeSmallerCopies(texture.onCard);
}

// The end row is exclusive: 10 to 14 sends four rows. They span the full width, so they lie in
// memory without gaps.
void Renderer::Upload(const Texture& texture, const Pixels& pixels, int firstRow, int endRow) {
    const SDL_Rect rows{0, firstRow, pixels.width, endRow - firstRow};
    SDL_UpdateTexture(texture.onCard, &rows, pixels.At(0, firstRow), rows.w * 4);
}

void Renderer::Forget(const Texture& texture) {
    SDL_DestroyTexture(texture.onCard);
    texture.onCard = nullptr;
    texture.outgrown = false;
    texture.renderer = nullptr;
    textures.erase(&texture);
    framesToRenew = std::max(1, framesToRenew);  // another texture may soon live at this address
}

}  // namespace Engine
