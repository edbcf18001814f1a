/*
 * Drives the screen manager through switching, hiding behind popups, transitions and popups
 * attached to a screen. The fixture makes two screens and records the manager's events in the same
 * list as the screens' own hooks, so a test can compare the full order of a switch. Opening a
 * screen closes the current one first. State is checked right after a call where it must change at
 * once, and after Wait where a transition has to end.
 */
#include "tests/framework_ui/pages.h"

namespace Pellam {
namespace {

struct ScreensTest : PagesTest {
    // Made before the constructor body subscribes to the events; the base fixture, which
    // MakeScreen relies on, is complete by then.
    TestScreen &home = MakeScreen("Home"), &game = MakeScreen("Game");

    ScreensTest() {
        screens.OnSwitching +=
            [](Screen& from, Screen& to) { calls.push_back("switching " + from.Id() + " " + to.Id()); };
        screens.AfterShow += [](Screen& screen) { calls.push_back("after show " + screen.Id()); };
        screens.AfterHide += [](const std::string& id) { calls.push_back("after hide " + id); };
        screens.CurrentScreenStatusChanged +=
            [](Screen& screen, bool shown) { calls.push_back(screen.Id() + (shown ? " back" : " covered")); };
    }
};

TEST_F(ScreensTest, SwitchingCallsTheHooksInOrder) {
    EXPECT_EQ(screens.CurrentScreenId(), "");
    // An unknown id is ignored: the calls compared below begin with Home.
    screens.Open("Nowhere");
    screens.Open("Home");
    EXPECT_EQ(TakeCalls(), (Calls{"Home first", "Home opens", "Home opened", "after show Home"}));
    // The screen is already current, so nothing is called.
    screens.Open("Home");
    EXPECT_EQ(TakeCalls(), Calls{});

    // Moves only the clock, without stepping the scene; the time Home was open is measured by it
    // and comes to exactly 90 seconds.
    clock.Advance(90);
    screens.Open("Game");
    EXPECT_EQ(TakeCalls(), (Calls{"Home closes", "Home closed", "after hide Home", "switching Home Game",
                                  "Game first", "Game opens", "Game opened", "after show Game"}));
    EXPECT_EQ(home.ResidenceTime, TimeSpan::FromSeconds(90));
    EXPECT_EQ(screens.PreScreenId, "Home");

    // Unlike Open, this closes and reopens the current screen, so Game appears on both sides of
    // the switch. "Game first" does not come again.
    screens.ForceOpen("Game");
    EXPECT_EQ(TakeCalls(), (Calls{"Game closes", "Game closed", "after hide Game", "switching Game Game",
                                  "Game opens", "Game opened", "after show Game"}));
    EXPECT_EQ(game.OpenTimes, 2);
}

TEST_F(ScreensTest, AScreenThatSendsThePlayerElsewhereIsNotShown) {
    for (const std::string type : {"None", "Fade"}) {
        const std::string hide =
            R"(, "hideTransition": { "animate": true, "animationType": ")" + type + R"(" })";
        TestScreen& detour = MakeScreen("Detour" + type, hide);
        // Opens Home from inside the detour's own opening, so one switch is nested in another.
        detour.beforeOpen = [&] { screens.Open("Home"); };
        screens.Open("Game");
        TakeCalls();
        screens.Open(detour.id);
        // Checked without Wait, so the detour must be gone at once even when its hide is set to
        // fade.
        EXPECT_FALSE(detour.IsActive || detour.GetNode().Active());
        EXPECT_TRUE(home.IsActive && home.GetNode().Active());
        EXPECT_EQ(screens.CurrentScreenId(), "Home");
        const Calls all = TakeCalls();
        // The inner switch has the last word: if the outer one carried on afterwards, the detour's
        // own calls would come last.
        EXPECT_EQ(all.back(), "after show Home");
        EXPECT_EQ(std::count(all.begin(), all.end(), detour.id + " opened"), 0);
    }
}

TEST_F(ScreensTest, AScreenStandsAsideForAPopup) {
    screens.Open("Home");
    TakeCalls();
    // Nothing is hidden yet, so this has no effect, and neither has the second hide below. Only
    // one "covered" and one "back" are recorded.
    screens.ShowCurrentScreen();
    screens.HideCurrentScreen();
    screens.HideCurrentScreen();
    EXPECT_FALSE(home.GetNode().Active());
    screens.ShowCurrentScreen();
    EXPECT_TRUE(home.GetNode().Active());
    EXPECT_EQ(home.OpenTimes, 1);
    // Standing aside and returning adds a display but not an opening.
    EXPECT_EQ(home.DisplayTimes, 2);
    EXPECT_EQ(TakeCalls(), (Calls{"Home covered", "Home back"}));
}

// Tries all sixteen pairs of show and hide transitions, because a hide may leave behind
// transparency, scale or an offset that a show of another type would not reset by itself.
TEST_F(ScreensTest, AShownScreenStaysWhateverItsLastHideDid) {
    screens.Open("Home");
    for (const std::string in : {"Fade", "Swipe", "Zoom", "None"})
        for (const std::string out : {"Fade", "Swipe", "Zoom", "None"}) {
            const auto transition = [](const std::string& type) {
                return R"({ "animate": true, "animationDuration": 0.3, "animationType": ")" + type + "\" }";
            };
            TestScreen& screen = MakeScreen(in + out, R"(, "showTransition": )" + transition(in) +
                                                          R"(, "hideTransition": )" + transition(out));
            // Checks everything a transition may have changed; the text says which step went
            // wrong.
            const auto expectShown = [&](const char* when) {
                EXPECT_TRUE(screen.IsActive && screen.GetNode().Active()) << screen.id << when;
                EXPECT_EQ(screen.CanvasGroup().alpha, 1) << screen.id << when;
                EXPECT_EQ(screen.RectT().LocalScale().x, 1) << screen.id << when;
                EXPECT_EQ(screen.RectT().AnchoredPosition().x, 0) << screen.id << when;
            };
            screens.Open(screen.id);
            Wait(1);
            expectShown(" at first");
            // The same screen hides and shows at once. The transitions last 0.3 seconds, so after
            // one second both are over.
            screens.ForceOpen(screen.id);
            Wait(1);
            expectShown(" opened again while it hid");
            // There is no Wait here: after a popup the screen must be back in full immediately.
            screens.HideCurrentScreen();
            screens.ShowCurrentScreen();
            expectShown(" after a popup");
            screens.Open("Home");
            Wait(1);
            EXPECT_FALSE(screen.IsActive) << screen.id;
            screens.Open(screen.id);
            Wait(1);
            expectShown(" once more");
        }
}

// Attached popups stay closed until CheckPopup is called on their screen. It returns true when it
// opens one and false while that one is still open.
TEST_F(ScreensTest, AttachedPopupsWaitForTheirScreen) {
    MakePopup("Gift"), MakePopup("News");
    screens.Open("Home");
    screens.AttachPopup("Game", {"Gift", Asker("asker"), {}});
    // Dropped, because Gift is already attached: when Gift closes below, News follows and not a
    // second Gift.
    screens.AttachPopup("Game", {"Gift", Asker("nobody"), {}});
    screens.Open("Game");
    EXPECT_FALSE(popups.HasActivePopup());
    EXPECT_TRUE(game.CheckPopup());
    EXPECT_FALSE(game.CheckPopup());
    EXPECT_EQ(popups.GetTop()->Id(), "Gift");
    // Attached while Gift is open; it comes up when Gift closes, without another CheckPopup from
    // the test.
    screens.AttachPopup("Game", {"News", nullptr, {}});
    popups.Close("Gift");
    EXPECT_EQ(popups.GetTop()->Id(), "News");
}

}  // namespace
}  // namespace Pellam
