#include "framework/ui/yq_button.h"

#include "tests/framework_ui/controls.h"

namespace Pellam {
namespace {

struct HeldButton : YQButton {
    int held = 0;
    void LongPress() override { ++held; }
    TEMPLATE_FIELDS(HeldButton, YQButton)
};
COMPONENT(HeldButton)

struct ButtonTest : ControlsTest {
    HeldButton& button = MakeControl<HeldButton>(R"({ "components": ["HeldButton"] })");
    std::string heard;
    YQButton::Action Say(const std::string& word) {
        return [this, word] { heard += word; };
    }
    std::string Click() {
        heard.clear();
        button.InvokeClick();
        return heard;
    }
};

TEST_F(ButtonTest, RunsWhatHangsOnTheClick) {
    button.AddListener(Say("a"));
    button.AddListener(nullptr);
    button.AddActionAfterClick([this] {
        heard += "b";
        button.AddActionAfterClick(Say("c"));
    });
    EXPECT_EQ(Click(), "ab");
    EXPECT_EQ(Click(), "ac");
    button.SetInteractable(false);
    EXPECT_EQ(Click(), "");
    button.SetInteractable(true);
    button.AddListener([this] {
        button.RemoveAllListeners();
        heard += "gone";
    });
    EXPECT_EQ(Click(), "agone");
    EXPECT_EQ(Click(), "");

    Wait(0.05);
    EXPECT_NE(button.GetNode().LocalScale().x, 1);
    Wait(0.3);
    EXPECT_EQ(button.GetNode().LocalScale().x, 1);
}

TEST_F(ButtonTest, CountsOnlyTheLatestPressAsHeld) {
    button.OnPointerDown({});
    Wait(0.2);
    button.OnPointerUp({});
    button.OnPointerDown({});
    Wait(0.2);
    EXPECT_EQ(button.held, 0);
    Wait(0.2);
    EXPECT_EQ(button.held, 1);
}

TEST_F(ButtonTest, IsSeenWheneverShownLast) {
    const struct {
        const char* what;
        std::vector<std::pair<bool, bool>> calls;  // show, with animation; 0.1 s apart, half a fade
        bool active;
    } cases[] = {
        {"fades out", {{false, true}}, false},
        {"shown while it fades out", {{false, true}, {true, true}}, true},
        {"shown at once while it fades out", {{false, true}, {true, false}}, true},
        {"shown at once after it faded out", {{false, true}, {false, false}, {true, false}}, true},
        {"hidden at once while it fades in", {{false, false}, {true, true}, {false, false}}, false},
        {"fades out and in again", {{false, true}, {true, true}, {false, true}, {true, true}}, true},
    };
    for (const auto& test : cases) {
        button.SetActive(true, false);
        for (auto [show, anim] : test.calls) {
            button.SetActive(show, anim);
            Wait(0.1);
        }
        Wait(0.5);
        EXPECT_EQ(button.ActiviSelf(), test.active) << test.what;
        EXPECT_EQ(button.CG().alpha, 1) << test.what;
    }
}

}  // namespace
}  // namespace Pellam
