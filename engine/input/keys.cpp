/*
 * Stores presses of back and zoom with the number of the frame they are for, so that they lapse
 * once the scene goes on, and holds the component that receives typed text.
 */
#include "engine/input/keys.h"

#include "engine/scene/scene.h"

namespace Engine {
namespace {
unsigned backInFrame = 0;
unsigned zoomInFrame = 0;
int zoomSteps = 0;
Handle<Component> focus;
}  // namespace

// Input comes before the frame it belongs to.
void Keys::PressBack() {
    backInFrame = Scene::Current().FrameNumber() + 1;
}
bool Keys::BackWentDown() {
    return backInFrame == Scene::Current().FrameNumber();
}
void Keys::TakeBack() {
    backInFrame = 0;
}

void Keys::PressZoom(int steps) {
    const unsigned frame = Scene::Current().FrameNumber() + 1;
    // Steps for the same frame add up; the first for another frame replaces what was left.
    zoomSteps = std::exchange(zoomInFrame, frame) == frame ? zoomSteps + steps : steps;
}
int Keys::ZoomSteps() {
    return zoomInFrame == Scene::Current().FrameNumber() ? zoomSteps : 0;
}

void Keys::Focus(Component* receiver) {
    if (focus == receiver) return;
    TextReceiver* old = Focused();
    // Changed before the old receiver is told, so that its OnFocusLost already finds the new
    // focus.
    focus = receiver;
    if (old) Guard("Keys", [&] { old->OnFocusLost(); });
}

TextReceiver* Keys::Focused() {
    // An inactive component gets no text, but keeps the focus for when it is active again.
    return focus && focus->IsActive() ? dynamic_cast<TextReceiver*>(focus.Get()) : nullptr;
}

}  // namespace Engine
