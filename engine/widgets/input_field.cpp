/*
 * Keeps the text as code points with a caret index beside it, and brings label, placeholder and
 * caret in line with them through Show. Typed text arrives in OnText and editing keys in
 * OnEditKey; both change the state first and call Show last. OnFocusLost ends the editing and
 * raises OnEndEdit with the finished text.
 */
#include "engine/widgets/input_field.h"

#include "engine/basics/utf8.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/game_time.h"

namespace Engine {

COMPONENT(InputField)

void InputField::OnCreate() {
    // Both are read before the first Show, which moves the label and resizes the caret; read
    // later, they could be values that are already shifted.
    home = label->GetNode().AnchoredPosition().x;
    caretWidth = caret->Size().x;
    Show();
}

std::string InputField::GetText() const {
    std::string result;
    for (const char32_t character : text) AppendCodePoint(result, character);
    return result;
}

void InputField::SetText(const std::string& value) {
    // Emptied first, so that the character limit counts from zero. The new value then passes the
    // same filter as typed text, and the caret ends behind the last character accepted.
    text.clear();
    at = 0;
    allSelected = false;
    OnText(value);
}

void InputField::Focus() {
    focused = true;
    sinceTyping = 0;
    Keys::Focus(this);
    Show();
}

void InputField::OnPointerDown(const PointerEvent& event) {
    const float x = label->GetNode().WorldToLocal(event.position).x;
    const TextLayout layout = label->Layout(label->GetNode().LocalRect());
    const auto middle = [](const auto& character) { return character.position.x + character.width / 2; };
    allSelected = false;
    // The caret goes behind each character whose middle lies left of the touch: with middles at 5,
    // 15 and 25, a touch at 17 gives 2. The count is used as an index into the text, so the layout
    // has to list one character for each code point.
    at = std::ranges::count_if(layout.characters, [&](const auto& c) { return middle(c) < x; });
    Focus();
}

void InputField::OnFrame() {
    if (!focused) return;
    sinceTyping += GameTime::RealFrame();
    // Visible in the first half of each second. Show sets the time back to 0, so the caret stays
    // lit while the player types.
    caret->SetActive(allSelected || std::fmod(sinceTyping, 1.f) < 0.5f);
    const Pointer& pointer = Pointer::Instance();
    if (!pointer.WentDownThisFrame()) return;
    const Node* touched = Pointer::TopmostAt(pointer.Position());
    if (!touched || !touched->IsInside(GetNode())) Keys::Focus(nullptr);
}

void InputField::OnFocusLost() {
    focused = allSelected = false;
    Show();
    OnEndEdit(GetText());
}

Vec2 InputField::CaretPlace() const {
    return caret->LocalToWorld({});
}

void InputField::OnDeactivate() {
    // The flag is cleared before the focus is given up, and a field without focus does not take it
    // from another.
    if (std::exchange(focused, false)) Keys::Focus(nullptr);
    Show();
}

bool InputField::Accepts(char32_t character) const {
    // The limit counts code points, not bytes, so a limit of 3 has room for three accented
    // letters. A limit of 0 or less means none.
    if (!CanShow(character) || (characterLimit > 0 && text.size() >= static_cast<size_t>(characterLimit)))
        return false;
    return !numbersOnly || (character >= '0' && character <= '9');
}

bool InputField::DropSelected() {
    // The answer tells the deleting keys whether the selection was their target; on false they
    // remove a single character.
    if (!std::exchange(allSelected, false)) return false;
    text.clear();
    at = 0;
    return true;
}

void InputField::OnText(const std::string& typed) {
    DropSelected();
    for (std::string_view rest = typed; !rest.empty();) {
        const char32_t character = TakeCodePoint(rest);
        // A refused character is skipped and the rest still gets in: "12a3" becomes 123 when only
        // numbers are allowed.
        if (Accepts(character)) text.insert(at++, 1, character);
    }
    Show();
}

void InputField::OnEditKey(EditKey key) {
    const bool deletes = key == EditKey::Backspace || key == EditKey::Delete;
    // The deleting keys need the selection for DropSelected; SelectAll sets it anew below.
    if (!deletes) allSelected = false;
    switch (key) {
        case EditKey::Backspace:
            if (!DropSelected() && at > 0) text.erase(--at, 1);
            break;
        case EditKey::Delete:
            if (!DropSelected() && at < text.size()) text.erase(at, 1);
            break;
        case EditKey::Left:
            // Subtracts 1, or 0 at the start, where the unsigned index would wrap around.
            at -= at > 0;
            break;
        case EditKey::Right:
            at += at < text.size();
            break;
        case EditKey::Home:
            at = 0;
            break;
        case EditKey::End:
            at = text.size();
            break;
        case EditKey::SelectAll:
            at = text.size();
            allSelected = !text.empty();
            break;
        case EditKey::Enter:
            return Keys::Focus(nullptr);
    }
    Show();
}

void InputField::Show() {
    sinceTyping = 0;
    label->SetText(GetText());
    if (placeholder) placeholder->SetActive(text.empty() && !focused);
    caret->SetActive(focused);

    // A text that is too long is moved so that the caret can be seen.
    Node& line = label->GetNode();
    const Rect room = line.LocalRect();
    const TextLayout layout = label->Layout(room);
    const float x = layout.Caret(at).x, start = allSelected ? layout.Caret(0).x : x;
    const float end = room.Right() - caret->LocalRect().width;
    // The shift is 0 while the caret is inside the room. With a room from 0 to 200, an end of 198
    // and the caret at 250, the label stands 52 left of its home.
    line.SetAnchoredPosition({home + std::clamp(x, room.x, end) - x, line.AnchoredPosition().y});
    // For a selection the caret is stretched from the first character to the last and made faint,
    // so that the text can be read through it.
    caret->SetSize({allSelected ? x - start : caretWidth, caret->Size().y});
    caret->GetOrAdd<CanvasGroup>().alpha = allSelected ? 0.35f : 1;
    caret->SetLocalPosition({(start + x) / 2 + 2, room.Center().y});
}

}  // namespace Engine
