/*
 * Runs the main loop: a frame takes the waiting events, advances time and scene, draws, presents,
 * and sleeps if no display sets the pace. Events go to the input classes before the scene steps,
 * because Keys and Pointer stamp a press with the number of the coming frame. While the program is
 * paused, events are still taken but the scene stands still. Step and Draw also work without the
 * loop, for a caller with its own clock.
 */
#include "engine/host/host.h"

#include <SDL.h>

#include <cmath>
#include <memory>

#include "engine/basics/clock.h"
#include "engine/host/application.h"
#include "engine/input/keys.h"
#include "engine/input/pointer.h"
#include "engine/input/touches.h"
#include "engine/platform/audio.h"
#include "engine/platform/signals.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"

namespace Engine {
namespace {

// After a long stand-still the game goes on from where it was instead of leaping.
constexpr double LongestFrame = 0.1;

// While nothing moves, no display sets the pace.
constexpr double ShortestFrame = 1.0 / 60;

// Nobody plays any more who has touched nothing for so long.
constexpr double LongestThought = 600;

// Rounds up to whole milliseconds, so that 0.0032 seconds left become 4 ms. A time already past
// costs no wait.
void RestUntil(double time) {
    const double left = time - Clock::Current().RealSeconds();
    if (left > 0) SDL_Delay(static_cast<Uint32>(std::ceil(left * 1000)));
}

bool SwitchesFullScreen(const SDL_Keysym& key) {
    return key.sym == SDLK_F11 ||
           ((key.mod & KMOD_ALT) && (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER));
}

// Whether the keys were meant for a text.
bool TakeShortcut(const SDL_Keysym& key) {
    TextReceiver* receiver = Keys::Focused();
    if (!receiver || !(key.mod & KMOD_CTRL)) return false;
    const std::string selected = receiver->SelectedText();
    switch (key.sym) {
        case SDLK_a:
            receiver->OnEditKey(EditKey::SelectAll);
            return true;
        case SDLK_c:
        case SDLK_x:
            // With nothing selected the clipboard keeps what it has, but the key still counts as
            // used.
            if (selected.empty()) return true;
            SDL_SetClipboardText(selected.c_str());
            if (key.sym == SDLK_x) receiver->OnEditKey(EditKey::Delete);
            return true;
        case SDLK_v: {
            // SDL hands over memory that must go back through SDL_free, which the pointer sees to.
            // An empty clipboard sends no text.
            const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
            if (text && *text) receiver->OnText(text.get());
            return true;
        }
        default:
            return false;
    }
}

// The order decides who gets a key: shortcuts of a focused text first, then back and zoom, then
// the editing keys, which do nothing without a receiver. Typed characters are not taken here, as
// they come in SDL_TEXTINPUT.
void TakeKey(const SDL_Keysym& sym, bool isRepeated) {
    if (TakeShortcut(sym)) return;
    const SDL_Keycode key = sym.sym;
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) {
        if (!isRepeated) Keys::PressBack();  // a key held down closes one popup, not all of them
        return;
    }
    if (key == SDLK_PLUS || key == SDLK_EQUALS || key == SDLK_KP_PLUS) return Keys::PressZoom(1);
    if (key == SDLK_MINUS || key == SDLK_KP_MINUS) return Keys::PressZoom(-1);
    static const std::pair<SDL_Keycode, EditKey> editing[] = {
        {SDLK_BACKSPACE, EditKey::Backspace}, {SDLK_DELETE, EditKey::Delete}, {SDLK_LEFT, EditKey::Left},
        {SDLK_RIGHT, EditKey::Right},         {SDLK_HOME, EditKey::Home},     {SDLK_END, EditKey::End},
        {SDLK_RETURN, EditKey::Enter},        {SDLK_KP_ENTER, EditKey::Enter}};
    TextReceiver* receiver = Keys::Focused();
    for (const auto& [code, edit] : editing)
        if (receiver && code == key) return receiver->OnEditKey(edit);
}

// Losing the focus only ends the touch; the game pauses when the window is hidden or minimised.
// SetPaused ignores a repeated value, so several events for one change do no harm.
void TakeWindowEvent(Uint8 event) {
    switch (event) {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return Pointer::Instance().Lose();  // nobody will tell when the finger lets go
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            return Application::SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            return Application::SetPaused(false);
    }
}

}  // namespace

// `headless` is declared before `renderer` and so is read before the options are moved away.
Host::Host(Renderer::Options options) : headless(options.headless), renderer(std::move(options)) {
    current = this;
}

void Host::TakeEvents() {
    const auto at = [&](int x, int y) {
        return renderer.ToScreen({static_cast<float>(x), static_cast<float>(y)});
    };
    // SDL gives a finger's place as a share of the window: 0.5 in a window 540 wide is 270. The
    // size is asked each time because the window may have been resized.
    const auto touchedAt = [&](const SDL_TouchFingerEvent& finger) {
        int width = 0, height = 0;
        SDL_GetWindowSize(renderer.Window(), &width, &height);
        return renderer.ToScreen(
            {finger.x * static_cast<float>(width), finger.y * static_cast<float>(height)});
    };
    Pointer& pointer = Pointer::Instance();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // SDL numbers its events in groups; keyboard, mouse, controllers and touch lie in this
        // range. Window events lie below it, so they do not keep the screen awake.
        const bool isInput = event.type >= SDL_KEYDOWN && event.type < SDL_CLIPBOARDUPDATE;
        if (isInput) lastInput = Clock::Current().RealSeconds();
        switch (event.type) {
            case SDL_QUIT:
                Application::Quit();
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) pointer.Press(at(event.button.x, event.button.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    pointer.Release(at(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                pointer.Move(at(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL:
                pointer.Wheel(pointer.Position(), event.wheel.preciseY);
                break;
            case SDL_FINGERDOWN:
                Touches::Press(event.tfinger.fingerId, touchedAt(event.tfinger));
                break;
            case SDL_FINGERMOTION:
                Touches::Move(event.tfinger.fingerId, touchedAt(event.tfinger));
                break;
            case SDL_FINGERUP:
                Touches::Release(event.tfinger.fingerId);
                break;
            case SDL_KEYDOWN:
                // A repeat of the full-screen key matches neither branch: holding it switches
                // once, and Alt with Enter does not reach a text as Enter.
                if (!SwitchesFullScreen(event.key.keysym))
                    Guard("Keys", [&] { TakeKey(event.key.keysym, event.key.repeat != 0); });
                else if (!event.key.repeat)
                    renderer.SwitchFullScreen();
                break;
            case SDL_TEXTINPUT:
                // Looked up for each event, since an earlier one in the same loop may have moved
                // the focus.
                if (TextReceiver* receiver = Keys::Focused())
                    Guard("Keys", [&] { receiver->OnText(event.text.text); });
                break;
            case SDL_WINDOWEVENT:
                renderer.MarkDamaged();
                TakeWindowEvent(event.window.event);
                break;
        }
    }
}

// Told only when it has changed: the system is asked every time.
void Host::PlaceInputMethod() {
    const TextReceiver* receiver = Keys::Focused();
    if (!receiver || headless) return;
    const Vec2 caret = renderer.ToWindow(receiver->CaretPlace());
    if (caret == inputMethod) return;
    inputMethod = caret;
    const SDL_Rect place{static_cast<int>(caret.x), static_cast<int>(caret.y), 1, 30};
    SDL_SetTextInputRect(&place);
}

void Host::KeepScreenAwake(double now) {
    const bool isPlayed = !Application::Paused() && now - lastInput < LongestThought;
    // The screen saver belongs on exactly when nobody plays, so unequal values mean that all is as
    // it should be. After 600 seconds without input isPlayed turns false while the saver is still
    // off; the two are equal, and it is switched on.
    if (isPlayed != SDL_IsScreenSaverEnabled()) return;
    isPlayed ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Host::Run() {
    // Without this the first frame would last as long as the clock has run, and the wait for the
    // first input would count from zero.
    lastFrame = lastInput = Clock::Current().RealSeconds();
    while (!Application::Quitting()) RunFrame();
    // The frame in which the end was asked for is finished before the listeners hear of it.
    Application::TellQuit();
}

void Host::RunFrame() {
    TakeEvents();
    if (QuitSignalled()) Application::Quit();
    if (TakeCallToFront()) renderer.ComeToFront();
    const double now = Clock::Current().RealSeconds();
    // Taken before the test for a pause, so that lastFrame moves on meanwhile and the pause does
    // not come back as one long frame.
    const double passed = now - std::exchange(lastFrame, now);
    KeepScreenAwake(now);
    // Still looks for events about twenty times a second, which is how it learns that the window
    // is back.
    if (Application::Paused()) return SDL_Delay(50);
    Step(std::min(passed, LongestFrame));
    // Comes after the step, which may have moved the caret or the focus.
    PlaceInputMethod();
    Draw();
    // An unchanged picture brings no wait for the display, so the loop would spin without this
    // rest. It counts from the start of the frame: 10 ms of work leave about 7 ms of sleep.
    if (!Present() || !renderer.WaitsForDisplay()) RestUntil(now + ShortestFrame);
}

void Host::Step(double seconds) {
    GameTime::Advance(seconds);
    Scene::Current().Step();
    Audio::Update();
}

bool Host::Present() {
    renderer.LoadPrepared();
    return renderer.Present();
}

// Draws the scene afresh and reads that, without presenting it. Throws if there is no host.
Pixels Host::Screenshot(const Rect& part) {
    if (!current) throw std::logic_error("There is no screen to take a picture of");
    current->Draw();
    const Pixels all = current->ReadPixels();
    const Rect& screen = Renderer::screen;
    const float scale = current->renderer.Scale();
    const auto column = [&](float x) { return std::clamp(int((x - screen.x) * scale), 0, all.width); };
    // The screen's y grows upwards and the rows grow downwards, hence the distance from the top.
    // Clamping cuts off what lies outside: at scale 2 with the screen starting at x 0, a part from
    // -10 to 50 takes columns 0 to 100.
    const auto row = [&](float y) { return std::clamp(int((screen.Top() - y) * scale), 0, all.height); };
    const int left = column(part.x), top = row(part.Top());
    // Both edges are rounded before they are subtracted, so parts that adjoin neither overlap nor
    // leave a gap.
    Pixels picture(column(part.Right()) - left, row(part.y) - top);
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(all.At(left, top + y), size_t(picture.width) * 4, picture.At(0, y));
    return picture;
}

void Host::Draw() {
    renderer.Begin();
    Graphic::pixelsPerUnit = renderer.Scale();
    DrawList(Scene::Current().Root()).Draw([&](const Mesh& mesh) { renderer.Draw(mesh); });
}

}  // namespace Engine
