#pragma once

#include "engine/basics/event.h"
#include "engine/input/keys.h"
#include "engine/input/pointer.h"
#include "engine/widgets/text.h"

namespace Engine {

// One line of text that the player writes. A tap gives it the focus, a tap elsewhere takes it away.
class InputField final : public Component, public PointerListener, public TextReceiver {
public:
    std::string GetText() const;
    void SetText(const std::string& value);
    void Focus();

    // The player is done: with Enter, or by touching something else.
    Event<const std::string&> OnEndEdit;

    void OnPointerDown(const PointerEvent& event) override;
    void OnText(const std::string& typed) override;
    void OnEditKey(EditKey key) override;
    void OnFocusLost() override;
    std::string SelectedText() const override { return allSelected ? GetText() : ""; }
    Vec2 CaretPlace() const override;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDeactivate() override;

private:
    // What is selected gives way to what the player does next.
    bool DropSelected();
    bool Accepts(char32_t character) const;
    void Show();

    Handle<Text> label;
    Handle<Node> caret;  // a child of the label
    OptionalHandle<Node> placeholder;
    int characterLimit = 0;  // 0: none
    bool numbersOnly = false;

    std::u32string text;
    size_t at = 0;  // the caret stands before this character
    bool focused = false;
    bool allSelected = false;  // the caret covers it then
    float caretWidth = 0;
    float home = 0;  // of the label
    float sinceTyping = 0;
    TEMPLATE_FIELDS(InputField, Component, label, caret, placeholder, characterLimit, numbersOnly)
};

}  // namespace Engine
