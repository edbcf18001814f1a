#pragma once

#include <string>

#include "engine/scene/component.h"

namespace Engine {

enum class EditKey { Backspace, Delete, Left, Right, Home, End, Enter, SelectAll };

// A component that takes typed text while it has the focus.
class TextReceiver {
public:
    virtual ~TextReceiver() = default;
    virtual void OnText(const std::string& text) = 0;
    virtual void OnEditKey(EditKey key) = 0;
    virtual void OnFocusLost() {}
    virtual std::string SelectedText() const { return {}; }
    // On the screen: there the system offers what the typed letters could mean.
    virtual Vec2 CaretPlace() const = 0;
};

class Keys {
public:
    static void PressBack();
    // The back key (Escape) went down in this frame.
    static bool BackWentDown();
    // Whoever answers it keeps it from all who ask later.
    static void TakeBack();

    static void PressZoom(int steps);
    // The plus and minus keys that went down in this frame: above 0 is nearer.
    static int ZoomSteps();

    static void Focus(Component* receiver);  // none: nobody
    static TextReceiver* Focused();
};

}  // namespace Engine
