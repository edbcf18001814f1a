/*
 * Drives the popup manager through its queue, its animations and its failures. A test makes
 * popups, opens or queues them by id, closes them, and checks which one is on top and which hooks,
 * events and askers were called in what order. Opening and closing are reported at once, while the
 * animations need Wait to run, so many checks come in pairs: one straight after the call and one
 * when the time has passed.
 */
#include <stdexcept>

#include "engine/scene/draw_list.h"
#include "tests/framework_ui/pages.h"

namespace Pellam {
namespace {

struct PopupsTest : PagesTest {
    // Adds the manager's events to the list that the popups' own hooks write to, so one comparison
    // covers the order of both.
    void RecordEvents() {
        popups.BeforeOpen += [](Popup& popup) { calls.push_back("before open " + popup.Id()); };
        popups.AfterOpen += [](Popup& popup) { calls.push_back("after open " + popup.Id()); };
        popups.AfterClose += [](Popup& popup) { calls.push_back("after close " + popup.Id()); };
        popups.TopPopupChanged += [](Popup* top) { calls.push_back("top " + (top ? top->Id() : "none")); };
        popups.AfterAllClose += [] { calls.push_back("all closed"); };
    }
};

TEST_F(PopupsTest, TheQueueShowsOneAfterTheOther) {
    TestPopup &first = MakePopup("P1"), &second = MakePopup("P2"), &third = MakePopup("P3");
    RecordEvents();

    popups.Enqueue("P1", Asker("asker 1"));
    popups.Enqueue("P2", Asker("asker 2"));
    popups.Enqueue("P2", Asker("nobody"));  // refused: already waiting
    EXPECT_EQ(TakeCalls(), (Calls{"before open P1", "P1 first", "P1 opens", "top P1", "after open P1"}));

    // An insert goes ahead of what is waiting: P3 comes before P2, though P2 was queued earlier.
    popups.Insert("P3", Asker("asker 3"));
    first.Close(false);
    // The asker hears of the close before the next popup opens, and "top none" is absent because
    // P3 takes over within the same call.
    EXPECT_EQ(TakeCalls(), (Calls{"P1 closes", "after close P1", "asker 1 done", "before open P3", "P3 first",
                                  "P3 opens", "top P3", "after open P3"}));
    // The close button counts as cancelling, unlike Close(false) above and the close by id below,
    // which both report "done".
    third.CloseButtonClick();
    EXPECT_EQ(TakeCalls(), (Calls{"P3 closes", "after close P3", "asker 3 cancelled", "before open P2",
                                  "P2 first", "P2 opens", "top P2", "after open P2"}));
    popups.Close("P2");
    // With nothing left to open, the top becomes none and only now does everything count as
    // closed.
    EXPECT_EQ(TakeCalls(), (Calls{"P2 closes", "after close P2", "asker 2 done", "top none", "all closed"}));
    EXPECT_FALSE(popups.CheckPopupInQueue({}));
    EXPECT_TRUE(second.IsActive);  // still on its way out
    Wait(1);
    EXPECT_FALSE(second.IsActive || second.GetNode().Active());
}

// Wherever the request is made, so that whoever made the mistake is told.
TEST_F(PopupsTest, APageIsOpenedWithWhatItAsksForOrNotAtAll) {
    auto& gift = Make<GiftPopup>("Gift");
    auto& greeting = Make<GreetingScreen>("Greeting");
    popups.Initial({&gift});
    screens.Initial({&greeting});
    MakePopup("Plain");
    using Other = std::vector<int>;
    // Pairs the start of the expected message with the request that must fail. Only the start is
    // compared, since what follows the name std::vector depends on its template arguments.
    const std::pair<std::string, std::function<void()>> mistakes[] = {
        {"Gift can't be opened with nothing", [&] { popups.Open("Gift"); }},
        {"Gift can't be opened with std::vector", [&] { popups.Open("Gift", Other{1}); }},
        {"Gift can't be opened with std::vector", [&] { popups.Enqueue("Gift", Other{1}); }},
        {"Gift can't be opened with std::vector", [&] { popups.Insert("Gift", Other{1}); }},
        {"Gift can't be opened with std::vector",
         [&] {
             greeting.AttachPopup({"Gift", nullptr, Other{1}});
         }},
        {"Plain can't be opened with Pellam::Gift", [&] { popups.Open("Plain", Gift{}); }},
        {"Greeting can't be opened with std::vector", [&] { screens.ForceOpen("Greeting", Other{1}); }},
    };
    for (const auto& [message, mistake] : mistakes) {
        try {
            mistake();
            // Reached only if the request was accepted; otherwise the throw has already left the
            // block.
            ADD_FAILURE() << message;
        } catch (const std::invalid_argument& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with(message)) << error.what();
        }
    }
    // A refused request must leave nothing behind: no open popup, nothing queued, nothing attached
    // to the screen.
    EXPECT_FALSE(popups.HasActivePopup() || popups.CheckPopupInQueue({}) || greeting.CheckPopup());
    EXPECT_EQ(screens.CurrentScreen(), nullptr);

    int coins = 0;
    // Reads the gift the popup hands back: it is opened with 5, doubles it and closes, so 10
    // arrives before Open returns.
    const auto count = [&](bool, const PageData& outData) { coins = outData.As<Gift>().coins; };
    popups.Open("Gift", count, Gift{5});
    // Without data the optional is empty, hence "alone". The second request needs ForceOpen,
    // because Open does nothing for the screen that is already current.
    screens.Open("Greeting");
    screens.ForceOpen("Greeting", Gift{5});
    EXPECT_EQ(coins, 10);
    EXPECT_EQ(TakeCalls(), (Calls{"Gift brings 5", "Greeting alone", "Greeting with a gift"}));
}

// Open blocks the queue, so both inserts wait until it closes. Banner does not block: it stays
// open throughout, yet neither holds the queue up nor keeps AfterAllClose from firing.
TEST_F(PopupsTest, TheQueueWaitsForPopupsThatBlockIt) {
    TestPopup &open = MakePopup("Open"), &banner = MakePopup("Banner");
    MakePopup("A"), MakePopup("B");
    banner.blocks = false;
    popups.Open("Banner");
    popups.Open("Open");
    popups.Insert("A");
    popups.Insert("B");
    EXPECT_EQ(popups.GetTop(), &open);
    open.Close(true);
    EXPECT_EQ(popups.GetTop()->Id(), "B");  // the later insert goes first
    popups.Close("B");
    EXPECT_EQ(popups.GetTop()->Id(), "A");
    int allClosed = 0;
    // Subscribed only now, so the count covers the close of A alone.
    popups.AfterAllClose += [&] { ++allClosed; };
    popups.Close("A");
    EXPECT_EQ(allClosed, 1);  // a banner does not count
    EXPECT_EQ(popups.GetTop(), &banner);
}

TEST_F(PopupsTest, ZoomsInAndOut) {
    TestPopup& popup = MakePopup("P");
    popups.Open("P");
    // The zoom overshoots: after 0.25 seconds the content stands at 1.05, and 0.225 later it has
    // settled at exactly 1.
    Wait(0.25);
    EXPECT_NEAR(popup.Content().LocalScale().x, 1.05f, 0.001f);
    EXPECT_EQ(popup.CanvasGroup().alpha, 1);
    Wait(0.225);
    EXPECT_TRUE(popup.IsShown());
    popup.Close(true);
    // The popup turns transparent before it is switched off: after 0.2 seconds alpha is 0 but it
    // is still active, and after 0.275 it is gone.
    Wait(0.2);
    EXPECT_TRUE(popup.IsActive);
    EXPECT_EQ(popup.CanvasGroup().alpha, 0);
    Wait(0.075);
    EXPECT_FALSE(popup.IsActive);
}

// Whatever animations the popup has, and whenever its hide is interrupted.
TEST_F(PopupsTest, ReopenedWhileItHidesItStays) {
    MakePopup("Next");
    // Sixty popups in all: five ways in, four ways out and three moments of reopening. The id is
    // built from all three, so each combination gets its own template file and popup.
    for (const std::string in : {"None", "Fade", "Zoom", "Fall", "slide"})
        for (const std::string out : {"None", "Fade", "Zoom", "slide"})
            for (const double hidden : {0.0, 0.1, 1.0}) {
                TestPopup& popup =
                    MakePopup(in + out + std::to_string(hidden),
                              R"(, "animType": ")" + in + R"(", "animOutType": ")" + out + '"');
                // For a hidden time of 0 the request comes from inside the close callback, the
                // earliest moment possible. The new request carries no callback, so the close
                // further down does not queue the popup yet again.
                popups.Enqueue(popup.id, [&](bool, const PageData&) {
                    if (hidden == 0) popups.Enqueue(popup.id);
                });
                Wait(1);
                popup.Close(true);
                // 0.1 reopens the popup soon after its hide has begun, 1.0 long after the close.
                if (hidden > 0) {
                    Wait(hidden);
                    popups.Enqueue(popup.id);
                }
                // Queued behind the reopened popup, Next must wait its turn and then come up,
                // which shows that the reopening did not jam the queue.
                popups.Enqueue("Next");
                // Long enough for a leftover hide to finish, so one that was not stopped would
                // show up as a hidden or displaced popup.
                Wait(1.5);
                EXPECT_TRUE(popup.IsShown()) << popup.id;
                EXPECT_EQ(popup.Content().AnchoredPosition(), Vec2{}) << popup.id;
                EXPECT_EQ(popup.RectT().AnchoredPosition(), Vec2{}) << popup.id;
                EXPECT_EQ(popups.GetTop(), &popup);
                popup.Close(true);
                EXPECT_EQ(popups.GetTop()->Id(), "Next");  // the queue lives
                popups.Close("Next");
                Wait(1);
            }
}

TEST_F(PopupsTest, AClosingPopupTakesNoTouch) {
    TestPopup& popup = MakePopup("P");
    // Gives the content something to be touched.
    popup.Content().Add<Image>();
    // Builds a new draw list on every call, since the answer has to reflect the scene as it is
    // now. Hitting nothing and hitting something that is not interactable both count as not
    // touchable.
    const auto touchable = [&] {
        const DrawList list(Scene::Current().Root());
        const auto* touched = list.Touched({0, 0});
        return touched && touched->interactable;
    };
    popups.Open("P", Asker("asker"));
    Wait(1);
    EXPECT_TRUE(touchable());
    popup.Close(false);
    // No Wait in between: touches stop with the call to Close, not with the end of the animation.
    EXPECT_FALSE(touchable());
    popup.Close(false);  // by the program: its requester is not told again
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "asker done"), 1);
    // Reopened while it still hides, the popup must take touches again.
    popups.Open("P");
    Wait(0.1);
    EXPECT_TRUE(touchable());
}

// Two faults at once. The listener throws for both popups, and that stops neither from opening.
// The popup's own hook throws too, and that closes Broken as cancelled, after which the queue goes
// on to Next.
TEST_F(PopupsTest, AFailingPopupLeavesTheQueueAlive) {
    TestPopup &broken = MakePopup("Broken"), &next = MakePopup("Next");
    popups.BeforeOpen += [](Popup&) { throw std::runtime_error("a listener's own fault"); };
    broken.beforeOpen = [] { throw std::runtime_error("no data"); };
    popups.Enqueue("Broken", Asker("asker"));
    popups.Enqueue("Next");
    EXPECT_EQ(TakeCalls(), (Calls{"Broken first", "Broken opens", "Broken closes", "asker cancelled",
                                  "Next first", "Next opens"}));
    Wait(1);
    EXPECT_FALSE(broken.GetNode().Active());
    EXPECT_TRUE(next.IsShown());
}

// The close arrives in the middle of the opening, so "top P" and "after open P" never appear,
// while the asker still gets its answer. The node is inactive at once, without waiting for an
// animation.
TEST_F(PopupsTest, APopupMayCloseItselfWhileItOpens) {
    TestPopup& popup = MakePopup("P");
    popup.beforeOpen = [&] { popup.Close(true); };
    RecordEvents();
    popups.Open("P", Asker("asker"));
    EXPECT_EQ(TakeCalls(), (Calls{"before open P", "P first", "P opens", "P closes", "after close P",
                                  "asker cancelled", "top none", "all closed"}));
    EXPECT_FALSE(popup.GetNode().Active());
}

TEST_F(PopupsTest, HiddenPopupsComeBackOrAreOpenedAnew) {
    TestPopup &popup = MakePopup("P"), &next = MakePopup("Next");
    popups.Enqueue("P", Asker("asker"));
    popups.Enqueue("Next");
    Wait(1);
    popups.HideAllPopup();
    EXPECT_FALSE(popup.IsActive);
    // Hidden popups keep their place: P is inactive but still on top, so Next goes on waiting.
    EXPECT_EQ(popups.GetTop(), &popup);
    popups.RecoveryAllPopup();
    EXPECT_TRUE(popup.IsShown());
    // Coming back counts as another display, not as another opening.
    EXPECT_EQ(popup.OpenTimes, 1);
    EXPECT_EQ(popup.DisplayTimes, 2);

    popups.HideAllPopup();
    TakeCalls();
    // Opening a hidden popup starts it anew: the first asker is cancelled before the second
    // request takes effect. "P first" is missing because this is not the popup's first opening.
    popups.Open("P", Asker("second asker"));
    popup.Close(false);
    EXPECT_EQ(TakeCalls(), (Calls{"asker cancelled", "P opens", "P closes", "second asker done", "Next first",
                                  "Next opens"}));
    EXPECT_EQ(popups.GetTop(), &next);
}

TEST_F(PopupsTest, ARequestForWhatIsAlreadyOpenIsDropped) {
    TestPopup &toast = MakePopup("Toast"), &next = MakePopup("Next"), &blocking = MakePopup("Blocking");
    toast.blocks = false;
    // Lets Toast be queued although it is already open; the request is judged only when its turn
    // comes.
    toast.repeats = true;
    popups.Open("Toast", Asker("asker"));
    popups.Open("Blocking");
    // Waits behind Blocking. When that closes, Toast is still open, so the request is refused
    // through WhenOpenFailed, its asker hears nothing, and the queue moves on to Next.
    popups.Enqueue("Toast", Asker("nobody"));
    popups.Enqueue("Next");
    TakeCalls();
    blocking.Close(true);
    EXPECT_EQ(TakeCalls(), (Calls{"Blocking closes", "Toast refused", "Next first", "Next opens"}));
    EXPECT_EQ(popups.GetTop(), &next);
}

}  // namespace
}  // namespace Pellam
