#include "engine/input/keys.h"

#include "engine/scene/scene.h"

namespace Engine {
namespace {
unsigned backInFrame = 0;
Handle<Component> focus;
}  // namespace

// Input comes before the frame it belongs to.
void Keys::PressBack() {
    backInFrame = Scene::Current().FrameNumber() + 1;
}
bool Keys::BackWentDown() {
    return backInFrame == Scene::Current().FrameNumber();
}

void Keys::Focus(Component* receiver) {
    if (focus == receiver) return;
    TextReceiver* old = Focused();
    focus = receiver;
    if (old) Guard("Keys", [&] { old->OnFocusLost(); });
}

TextReceiver* Keys::Focused() {
    return focus && focus->IsActive() ? dynamic_cast<TextReceiver*>(focus.Get()) : nullptr;
}

}  // namespace Engine
