/*
 * Drives progress bars, countdowns, a page view, a loading bar, a loading mask and a top bar
 * through the states a player would see. Each test goes through Build(), which writes a JSON
 * template into the fixture's folder and creates a node from it under the scene root, then calls
 * the widget and reads back texts, positions and active flags. Time passes by Wait(), and
 * callbacks leave their names in calls. Within a test the order of steps matters, because later
 * expectations rest on the state the earlier ones left.
 */
#include "framework/core/flow/task_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/ui/controls/page_view.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/widgets/loader_progress.h"
#include "framework/ui/widgets/loading_mask_layer.h"
#include "framework/ui/widgets/top_menu.h"
#include "tests/framework_ui/controls.h"

namespace Pellam {
namespace {

struct WidgetsTest : ControlsTest {
    Node& Build(const std::string& name, const std::string& json) {
        // The stream is a temporary that closes at the semicolon, so the file is complete before
        // Create() looks for it.
        std::ofstream(folder / "Prefabs" / (name + ".json")) << json;
        return Templates::Create(name, Scene::Current().Root());
    }
    // The file is named after T::TypeName, so building one type twice writes the same file. Two
    // shapes of one type need the overload with a name, as "Hours" and "Days" do.
    template <class T>
    T& Build(const std::string& json) {
        return *Build(T::TypeName, json).template Get<T>();
    }
    std::string TextOf(const Component& component, const char* name = "text") {
        return component.GetNode().FindDeep(name)->Get<Text>()->GetText();
    }
};

constexpr auto barTemplate = R"({ "components": ["ProgressBar"], "children": [
    { "name": "slider", "components": ["Slider"], "maxValue": 1.1, "children": [
        { "name": "sliderFillArea", "children": [{ "name": "fill" }] }] },
    { "name": "progressText", "components": ["Text"] }] })";

TEST_F(WidgetsTest, AProgressBarShowsItsValue) {
    ProgressBar& bar = Build<ProgressBar>(barTemplate);
    EXPECT_FALSE(bar.GetProgressText());
    // Values are held between 0 and 1, so 1.7 reads "100%" and -1 reads "0%". A little progress
    // must not read as none, which makes 0.004 "1%", yet 0.07 has to stay "7%".
    const struct {
        float value;
        const char* text;
        float slider;
    } cases[] = {{0.5f, "50%", 0.6f},
                 {0.004f, "1%", 0.104f},
                 {0.07f, "7%", 0.17f},
                 {1.7f, "100%", 1.1f},
                 {-1, "0%", 0.1f}};
    for (const auto& [value, text, slider] : cases) {
        bar.SetValue(value, true);
        EXPECT_EQ(TextOf(bar, "progressText"), text);
        EXPECT_NEAR(bar.GetProgressValue(), slider, 0.0001f) << value;
        EXPECT_EQ(bar.GetNode().FindDeep("sliderFillArea")->ActiveSelf(), value > 0);
    }
    // The text keeps the numbers as given while the slider stops at its end: 7 of 5 reads "7/5"
    // and stands at 1.1.
    bar.SetValue(7, 5);
    EXPECT_EQ(TextOf(bar, "progressText"), "7/5");
    EXPECT_NEAR(bar.GetProgressValue(), 1.1f, 0.0001f);
    // A maximum of zero counts as no progress, where a plain 0 / 0 would give no number at all.
    bar.SetValue(0, 0);
    EXPECT_NEAR(bar.GetProgressValue(), 0.1f, 0.0001f);
}

TEST_F(WidgetsTest, TheLaterRunMovesTheProgressBar) {
    ProgressBar& bar = Build<ProgressBar>(barTemplate);
    const auto done = [](const char* name) { return [name] { calls.push_back(name); }; };
    bar.StartCoroutine(bar.PlayAnim(10, 1, 0, 0, "", done("first")));
    Wait(1);
    bar.StartCoroutine(bar.PlayAnim(2, 0.8f, 0, 0.2f, "80 of 100", done("second")));
    // The jump falls into the two-second run, which must not take the three hours as its own time.
    // One second later it is halfway from 0.2 to 0.8, at 0.5, and "second" has not been called
    // yet.
    GameContext::SetLocalAccurateTime(GameContext::Now() + TimeSpan::FromHours(3));  // the clock is put right
    Wait(1);
    // The run that was replaced still calls back, long before its ten seconds are over, so whoever
    // waits for it is not left waiting.
    EXPECT_EQ(TakeCalls(), Calls{"first"});
    EXPECT_NEAR(bar.GetProgressValue(), 0.1f + 0.5f, 0.02f);
    Wait(1.1);
    EXPECT_EQ(TakeCalls(), Calls{"second"});
    EXPECT_NEAR(bar.GetProgressValue(), 0.1f + 0.8f, 0.0001f);
    EXPECT_EQ(TextOf(bar, "progressText"), "80 of 100");

    bar.StartCoroutine(bar.TextAnim(1, 3, 8, 10));
    EXPECT_EQ(TextOf(bar, "progressText"), "3/10");
    Wait(1.1);
    EXPECT_EQ(TextOf(bar, "progressText"), "8/10");
    // A run of zero seconds is at its goal without any Wait().
    bar.StartCoroutine(bar.PlayAnim(0, 0.3f));
    EXPECT_NEAR(bar.GetProgressValue(), 0.1f + 0.3f, 0.0001f);
}

TEST_F(WidgetsTest, ACountdownShowsTheTimeLeft) {
    // The "dd:hh" format takes its wording from this text, hence the "2d 05h" below.
    WriteTexts("en", {{"txtDaysAndHours", "{0}d {1}h"}});
    LocalizationManager::Instance().Initial("Localization");
    Scene::Current().Root().Add<TaskManager>();
    // 53 hours, 7 minutes and 9 seconds. Being more than two days, it tells the formats apart: 53
    // where hours are the largest unit, 2 and 05 where there are days, and 53 * 60 + 7 = 3187 in
    // minutes.
    const DateTime end = GameContext::Now() + TimeSpan::FromSeconds(((2 * 24 + 5) * 60 + 7) * 60 + 9);
    CountDownControl& single = Build<CountDownControl>(
        R"({ "components": ["CountDownControl"], "contentText": "text", "children": [{ "name": "text", "components": ["Text"] }] })");
    for (const auto& [format, text] :
         std::map<std::string, std::string>{{"HH:MM:SS", "53:07:09"},
                                            {"", "53:07:09"},
                                            {"dd:hh:mm", "2 days 05 hrs 07 mins"},
                                            {"dd:hh", "2d 05h"},
                                            {"m:ss", "3187:09"}}) {
        single.DisplayFormat = format;
        EXPECT_TRUE(single.SetValue("timer", end));
        EXPECT_EQ(TextOf(single), text) << format;
    }
    const std::string texts =
        R"({ "name": "hourText", "components": ["Text"] }, { "name": "minuteText", "components": ["Text"] },
           { "name": "secondText", "components": ["Text"] })";
    const std::string multi =
        R"({ "components": ["CountDownControl"], "displayType": "Multi", "children": [)";
    // Without a dayText child the hours carry the days as well, 2 * 24 + 5 = 53. With one they are
    // split into 2 and 5, and the padding goes too: the seconds read "09" here and "9" there.
    const auto& hours = *Build("Hours", multi + texts + "] }").Get<CountDownControl>();
    const auto& days = *Build("Days", multi + texts + R"(, { "name": "dayText", "components": ["Text"] }] })")
                            .Get<CountDownControl>();
    // Only the references are const, not the widgets they refer to, so the cast is allowed.
    for (auto* widget : {&hours, &days}) const_cast<CountDownControl*>(widget)->RenewTimer(end);
    EXPECT_EQ(TextOf(hours, "hourText") + " " + TextOf(hours, "secondText"), "53 09");
    EXPECT_EQ(TextOf(days, "dayText") + " " + TextOf(days, "hourText") + " " + TextOf(days, "secondText"),
              "2 5 9");
}

TEST_F(WidgetsTest, ACountdownMayStartAgainWhenItEnds) {
    Scene::Current().Root().Add<TaskManager>();
    CountDownControl& widget = Build<CountDownControl>(
        R"({ "components": ["CountDownControl"], "contentText": "text", "children": [{ "name": "text", "components": ["Text"] }] })");
    const auto in = [](double seconds) { return GameContext::Now() + TimeSpan::FromSeconds(seconds); };
    // The callback starts a new countdown on the widget whose old one is just ending, and the end
    // of the old one must not stop it. The first is over after about 3 seconds and the second 5
    // later, so 4.5 seconds show "first" alone, 6.5 a text that has moved on from 00:00:05, and
    // 11.5 both calls.
    widget.SetValue("timer", in(3), [&] {
        calls.push_back("first");
        widget.SetValue("timer", in(5), [] { calls.push_back("second"); });
    });
    Wait(4.5);
    EXPECT_EQ(calls, Calls{"first"});
    Wait(2);
    EXPECT_NE(TextOf(widget), "00:00:05");
    Wait(5);
    EXPECT_EQ(calls, (Calls{"first", "second"}));
    // When the end is already reached, the callback runs inside SetValue(), which then returns
    // false. Callers must be ready for it before the call returns.
    EXPECT_FALSE(widget.SetValue("timer", in(0), [] { calls.push_back("at once"); }));
    EXPECT_EQ(calls.back(), "at once");

    widget.SetValue("timer", in(2), [] { calls.push_back("forgotten"); });
    // A new value drops the callback of the one before, even when it brings none itself. An end in
    // the past shows as zero, not as a negative time.
    widget.SetValue("timer", in(-1));
    Wait(4);
    EXPECT_EQ(calls.back(), "at once");
    EXPECT_EQ(TextOf(widget), "00:00:00");

    widget.SetValue("timer", in(2), [] { calls.push_back("hidden"); });
    // A widget hidden before its end doesn't call back, although the time runs out.
    widget.SetActive(false);
    Wait(4);
    EXPECT_EQ(calls.back(), "at once");
}

TEST_F(WidgetsTest, AViewIsTurnedPageByPage) {
    // The content is five windows of 100 wide and can move by 400, so each page is a quarter of
    // the way and the second one stands at 0.25.
    PageView& view = Build<PageView>(R"({ "size": [100, 100],
        "components": [{ "component": "ScrollView", "horizontal": true, "vertical": false }, "PageView"],
        "children": [ { "name": "content", "size": [500, 100], "anchor": "left", "pivot": [0, 0.5] },
            { "name": "prePageButton", "components": ["YQButton"] }, { "name": "nextPageButton", "components": ["YQButton"] },
            { "name": "pageText", "components": ["Text", "YQText"] } ] })");
    std::vector<int> pages;
    view.Initial(5, [&](int page) { pages.push_back(page); });
    const auto shown = [&](const char* name) { return view.GetNode().Find(name)->ActiveSelf(); };
    EXPECT_EQ(TextOf(view, "pageText"), "1/5");
    EXPECT_FALSE(shown("prePageButton"));
    // Drags to the left by way, counted from x = 20, where the drag has begun: drag(12) lets go at
    // 8. The wait gives the page time to come to rest.
    const auto drag = [&](float way) {
        Pointer::Instance().Press({0, 0});
        Pointer::Instance().Move({20, 0});  // from here on it is a drag
        Pointer::Instance().Release({20 - way, 0});
        Wait(0.3);
    };
    drag(8);  // less than a tenth
    EXPECT_EQ(view.CurrentNormalizedPosition(), 0);
    // There is no page before the first, so dragging back leaves the view where it is.
    drag(-60);
    EXPECT_EQ(view.CurrentNormalizedPosition(), 0);
    drag(12);
    EXPECT_NEAR(view.CurrentNormalizedPosition(), 0.25f, 0.0001f);
    view.Paging(1);
    // A number past the end is held to the last page, index 4.
    view.ChangePage(99, false);
    EXPECT_EQ(view.CurrentNormalizedPosition(), 1);
    EXPECT_FALSE(shown("nextPageButton"));
    // Each page arrived at is reported once: 0 by Initial(), 1 by the drag, 2 by Paging() and 4 by
    // ChangePage(). The two drags that stayed on the first page add nothing.
    EXPECT_EQ(pages, (std::vector{0, 1, 2, 4}));
    // With one page or none there is nothing to turn, so buttons and page number go away. The
    // callback may be null.
    for (const int count : {1, 0}) {
        view.Initial(count, nullptr);
        EXPECT_EQ(view.CurrentNormalizedPosition(), 0);
        EXPECT_FALSE(shown("prePageButton") || shown("nextPageButton") || shown("pageText"));
    }
}

TEST_F(WidgetsTest, TheLoadingBarGoesForwardOnly) {
    LoaderProgress& view = Build<LoaderProgress>(
        R"({ "components": ["LoaderProgress"], "time": 0.5, "loader": ".", "children": [{ "name": "progressBar",
             "components": ["ProgressBar", { "component": "Image" }], "fillImage": "." }] })");
    const auto shown = [&] { return view.GetNode().GetInChildren<Image>()->FillAmount(); };
    LoaderHelper::RenewProgress(0.5f);
    Wait(0.025);
    EXPECT_EQ(shown(), 0.5f);  // what was reported before it started
    // A report behind the bar still moves it on by 0.05, from 0.5 to 0.55 and then 0.6, while one
    // ahead of it is taken as it is.
    for (const auto& [report, progress] :
         std::vector<std::pair<float, float>>{{0.3f, 0.55f}, {0, 0.6f}, {0.8f, 0.8f}}) {
        LoaderHelper::RenewProgress(report);
        EXPECT_NEAR(shown(), progress, 0.0001f);
    }
    Wait(0.55);
    EXPECT_NEAR(shown(), 0.9f, 0.0001f);  // by itself
    LoaderHelper::LoadCompleted();
    // The fill can still be read after completion because the node is only inactive, not
    // destroyed.
    EXPECT_EQ(shown(), 1);
    EXPECT_FALSE(view.GetNode().Active());
}

TEST_F(WidgetsTest, TheLoadingMaskLiesWhereItIsWanted) {
    LoadingMaskLayer& mask = Build<LoadingMaskLayer>(R"({ "components": ["Image", "LoadingMaskLayer"],
        "children": [ { "name": "loadingImage", "components": ["Image"] }, { "name": "loadingText", "components": ["Text"] } ] })");
    Node& popup = Scene::Current().Create("popup");
    popup.SetSizeDelta({300, 200});
    int closed = 0;
    // The mask takes the size of the node it is given, and with false its own image stays fully
    // transparent.
    mask.Show(&popup, false, [&] { ++closed; });
    EXPECT_EQ(mask.GetNode().Size(), (Vec2{300, 200}));
    EXPECT_EQ(mask.GetNode().Get<Image>()->GetColor().a, 0);
    mask.Hide();
    EXPECT_FALSE(mask.GetNode().Active());
    // Without a target the mask returns to the scene root. The callback belonged to the first
    // Show(), so two hides make one call.
    mask.Show();
    EXPECT_EQ(mask.GetNode().Parent(), &Scene::Current().Root());
    mask.Hide();
    EXPECT_EQ(closed, 1);
}

TEST_F(WidgetsTest, TheTopBarFollowsScreensAndPopups) {
    TopMenu& bar = Build<TopMenu>(R"({ "components": ["TopMenu"], "children": [{ "name": "storeButton",
        "components": ["StoreButtonBase"], "children": [{ "name": "coinIcon" }, { "name": "addIcon" }] }] })");
    Node& layer = Scene::Current().Create("popups");
    for (const char* id : {"Home", "Game", "LevelCompletePage"}) MakeScreen(id);
    for (const char* id : {"RewardCollectAnimPopup", "Plain"}) MakePopup(id);
    MakePopup("Covering").covers = true;
    bar.Initial(layer.SiblingIndex());

    // Folds three facts into a string: whether the bar is active, whether it lies above the popup
    // layer, and whether its add icon offers the store. A hidden bar is described by that alone.
    const auto state = [&] {
        if (!bar.GetNode().Active()) return std::string("hidden");
        const bool over = bar.GetNode().SiblingIndex() > layer.SiblingIndex();
        const bool usable = bar.GetNode().FindDeep("addIcon")->ActiveSelf();
        return std::string(over ? "over" : "under") + (usable ? ", store" : "");
    };
    EXPECT_EQ(state(), "hidden");
    screens.Open("Home");
    bar.SetActive(true, true);
    Wait(0.5);
    EXPECT_EQ(bar.GetNode().AnchoredPosition(), Vec2{});
    // The table below needs one type for all three actions, and no two lambdas share a type.
    const std::function<void(const char*)> open = [&](const char*id) { popups.Open(id); },
                                           close = [&](const char*id) { popups.Close(id); },
                                           enter = [&](const char*id) { screens.Open(id); };
    // Each step starts from what the one before left, so rows can't be moved or dropped singly.
    // Closing the reward popup hides the bar while "Plain" is still open, and closing that brings
    // it back. On LevelCompletePage the bar has no store whatever the popup does, and on Game no
    // popup brings it out.
    const struct {
        std::function<void(const char*)> act;
        const char *page, *expected;
    } steps[] = {{open, "Plain", "under, store"},
                 {open, "RewardCollectAnimPopup", "over, store"},
                 {close, "RewardCollectAnimPopup", "hidden"},
                 {close, "Plain", "over, store"},
                 {open, "Covering", "hidden"},
                 {close, "Covering", "over, store"},
                 {enter, "LevelCompletePage", "over"},
                 {open, "RewardCollectAnimPopup", "over"},
                 {close, "RewardCollectAnimPopup", "over"},
                 {enter, "Game", "hidden"},
                 {open, "Plain", "hidden"},
                 {close, "Plain", "hidden"},
                 {enter, "Home", "over, store"}};
    for (const auto& step : steps) {
        step.act(step.page);
        EXPECT_EQ(state(), step.expected) << step.page;
    }
}

}  // namespace
}  // namespace Pellam
