/*
 * Checks how a toast replaces one message by another, stays up and fades, watching the alpha of
 * its container and the text it shows.
 */
#include "framework/ui/pages/toast.h"

#include "tests/framework_ui/pages.h"

namespace Pellam {
namespace {

struct ToastTest : PagesTest {
    float Alpha() const { return toast.GetNode().Find("contianer")->Get<CanvasGroup>()->alpha; }
    std::string Line() const { return toast.GetNode().GetInChildren<Text>()->GetText(); }

    Toast& toast = [this]() -> Toast& {
        std::ofstream(folder / "Prefabs/Toast.json")
            << R"({ "components": ["Toast"], "children": [{ "name": "contianer", "children": [
                { "name": "displayText", "components": ["Text"] }] }] })";
        return Templates::Create<Toast>(Templates::Load("Toast"), Scene::Current().Root());
    }();
};

TEST_F(ToastTest, TheNewestMessageWins) {
    EXPECT_EQ(Alpha(), 0);
    Toast::Instance()->Show("first");
    Wait(1);
    Toast::Instance()->Show("second");
    Toast::Instance()->Show("");
    // 1.9 seconds after "second" is 2.9 after "first", so the newer message must have started the
    // time anew, and the empty one after it must have changed nothing.
    Wait(1.9);
    EXPECT_EQ(Line(), "second");
    EXPECT_EQ(Alpha(), 1);
    Wait(0.25);
    toast.Show("third");  // while the last one fades
    Wait(1);
    EXPECT_EQ(Alpha(), 1);
    toast.Hide(false);
    Wait(0.5);
    EXPECT_EQ(Alpha(), 0);
}

}  // namespace
}  // namespace Pellam
