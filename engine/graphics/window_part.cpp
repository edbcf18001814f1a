/*
 * Finds a way to copy a rectangle of the drawn frame into an X11 window through GLX, for when the
 * processor draws. FindShowPart tests the video driver, the renderer's name, the functions and the
 * extension in turn, and returns an empty function as soon as one is wanting. It needs a current
 * GL context, which the name and the display are asked of.
 */
#include "engine/graphics/window_part.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <string_view>

namespace Engine {
namespace {

template <class Function>
Function Load(const char* name) {
    return reinterpret_cast<Function>(SDL_GL_GetProcAddress(name));
}

bool ProcessorDraws() {
    const auto getString = Load<const GLubyte*(APIENTRY*)(GLenum)>("glGetString");
    const auto* name = getString ? reinterpret_cast<const char*>(getString(GL_RENDERER)) : nullptr;
    return name && std::string_view(name).find("pipe") != std::string_view::npos;  // llvmpipe, softpipe
}

// While its window is being resized, a part may lie outside, which would end the program. Nothing is lost: a
// resized window is shown anew.
void BearRefusals() {
    using Handler = int (*)(void* display, void* error);
    void* library = SDL_LoadObject("libX11.so.6");
    if (!library) return;
    const auto setHandler =
        reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(library, "XSetErrorHandler"));
    // Xlib's own handler ends the process on an error. The new one holds for the whole process and
    // drops the error.
    if (setHandler) setHandler([](void*, void*) { return 0; });
}

}  // namespace

ShowPart FindShowPart() {
    const char* display = SDL_GetCurrentVideoDriver();
    if (!display || std::string_view(display) != "x11" || !ProcessorDraws()) return {};

    const auto getDisplay = Load<void* (*)()>("glXGetCurrentDisplay");
    const auto getWindow = Load<unsigned long (*)()>("glXGetCurrentDrawable");
    const auto getExtensions = Load<const char* (*)(void*, int)>("glXQueryExtensionsString");
    const auto copy = Load<void (*)(void*, unsigned long, int, int, int, int)>("glXCopySubBufferMESA");
    if (!getDisplay || !getWindow || !getExtensions || !copy || !getDisplay()) return {};
    // An address alone proves little: GLX may return one for a function that the display does not
    // support.
    const char* extensions = getExtensions(getDisplay(), 0);
    if (!extensions ||
        std::string_view(extensions).find("GLX_MESA_copy_sub_buffer") == std::string_view::npos)
        return {};

    BearRefusals();
    return [=](const SDL_Rect& part, int windowHeight) {
        // SDL counts y from the top, GLX from the bottom: a part at y 100, 50 high, in a window of
        // 600 starts at 450.
        copy(getDisplay(), getWindow(), part.x, windowHeight - part.y - part.h, part.w, part.h);
    };
}

}  // namespace Engine
