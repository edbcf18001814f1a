/*
 * Drives a text field the way a player would: by pointer, typed text and editing keys, then looks
 * at the text, the focus and the end events. Fields are made from templates whose children are
 * found by name, such as placeholder, label and caret. The first test is one long session in which
 * each step starts from the caret and text left by the one before, so its lines can't be
 * reordered. The second checks which characters a field accepts.
 */
#include "engine/widgets/input_field.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"
#include "engine/widgets/touch_area.h"
#include "tests/engine/template_folder.h"

namespace Engine {
namespace {

TEST(InputField, TakesWhatItMayUntilThePlayerIsDone) {
    const TemplateFolder folder;
    folder.Write("Field", R"({ "component": "InputField", "components": ["TouchArea"], "size": [300, 60],
        "numbersOnly": true, "characterLimit": 4, "children": [
            { "name": "placeholder" },
            { "name": "label", "component": "Text", "wrap": false, "anchor": "stretch", "children": [ { "name": "caret" } ] } ] })");
    Scene& scene = Scene::Current();
    auto& field = *Templates::Create("Field", scene.Root()).Get<InputField>();
    const Node& placeholder = *field.GetNode().Find("placeholder");
    std::vector<std::string> ended;
    field.OnEndEdit += [&](const std::string& text) { ended.push_back(text); };
    EXPECT_TRUE(placeholder.Active());

    Pointer::Instance().Press({0, 0});
    Pointer::Instance().Release({0, 0});
    // Focus is given during the scene step, not by the press itself. The placeholder then goes
    // although the text is still empty.
    scene.Step();
    ASSERT_EQ(Keys::Focused(), &field);
    EXPECT_FALSE(placeholder.Active());
    // The letter is dropped and leaves 12. Left puts the caret between the two digits, and of 345
    // only 34 fits within the limit of four, giving 1342.
    field.OnText("1x2");
    field.OnEditKey(EditKey::Left);
    field.OnText("345");
    EXPECT_EQ(field.GetText(), "1342");
    // The caret stands behind the 4, so Backspace leaves 132. Home and Delete then take the 1.
    field.OnEditKey(EditKey::Backspace);
    field.OnEditKey(EditKey::Home);
    field.OnEditKey(EditKey::Delete);
    EXPECT_EQ(field.GetText(), "32");
    field.OnEditKey(EditKey::SelectAll);
    EXPECT_EQ(field.SelectedText(), "32");
    // Typing replaces the selection and leaves the caret at the end, so the Backspace below
    // removes the 1 of 71.
    field.OnText("71");
    EXPECT_EQ(field.GetText(), "71");
    field.OnEditKey(EditKey::Backspace);

    // A press outside the 60 high field takes the focus away in the next step and reports the text
    // once. Enter ends an edit too, even when nothing was typed since the focus came.
    Pointer::Instance().Press({0, 500});
    scene.Step();
    EXPECT_EQ(Keys::Focused(), nullptr);
    EXPECT_EQ(ended, std::vector<std::string>{"7"});
    field.Focus();
    field.OnEditKey(EditKey::Enter);
    EXPECT_EQ(ended.size(), 2u);
}

TEST(InputField, RefusesWhatNoFontShows) {
    const TemplateFolder folder;
    folder.Write("Name", R"({ "component": "InputField", "size": [300, 60], "children": [
        { "name": "label", "component": "Text", "anchor": "stretch", "children": [ { "name": "caret" } ] } ] })");
    auto& field = *Templates::Create("Name", Scene::Current().Root()).Get<InputField>();
    for (const char* name : {"Zoë Дарья Ελένη", "李 さくら 민준", "Đặng 2♥"}) {
        field.SetText(name);
        EXPECT_EQ(field.GetText(), name);
    }
    // SetText filters just as typing does. Emoji, joiners, direction marks, zero width spaces and
    // Hebrew, Arabic or Thai letters vanish without a substitute, and the letters around them
    // close up.
    field.SetText("A😀\u200D🃏ש\u202Eمก\u200BB");
    EXPECT_EQ(field.GetText(), "AB");
}

}  // namespace
}  // namespace Engine
