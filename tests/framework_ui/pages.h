/*
 * Provides pages that log their own life cycle and a fixture that puts them on stage. A test makes
 * a page through the fixture, which writes a small template file, loads it and hands the page to
 * the popup or screen manager. From then on the page's hooks and the askers append to the shared
 * list of calls, and the test compares that list with the order it expects. Time stands still
 * until the test calls Wait.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <string>
#include <vector>

#include "engine/basics/clock.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/ui/pages/screen_manager.h"
#include "tests/platform/temporary_folder.h"

namespace Pellam {

using Calls = std::vector<std::string>;

// What the pages of a test and their managers did, in order.
inline Calls calls;
// Empties the list as it reads it, so the next comparison sees only what happened since.
inline Calls TakeCalls() {
    return std::exchange(calls, {});
}

struct TestPopup : Popup {
    std::string id;
    // Plain fields behind the overrides below, so a test can change a popup's behaviour after it
    // is made.
    bool blocks = true, repeats = false, covers = false;
    // Runs after "opens" is recorded, so a hook that throws or closes the popup still leaves that
    // entry.
    std::function<void()> beforeOpen;

    std::string Id() const override { return id; }
    bool HideActiveScreen() const override { return covers; }
    bool BlockInQueue() const override { return blocks; }
    bool EnableRepeatInQueue() const override { return repeats; }
    void WhenOpenFailed(const PageData&) override { calls.push_back(id + " refused"); }
    void BeforeFirstOpen() override { calls.push_back(id + " first"); }
    void BeforeOpen() override {
        calls.push_back(id + " opens");
        if (beforeOpen) beforeOpen();
    }
    void BeforeClose() override { calls.push_back(id + " closes"); }
    Node& Content() const { return *animContainer; }

    // Open, active and there to be seen.
    bool IsShown() const {
        // A popup halfway through an animation fails this: alpha and scale must be exactly 1, not
        // merely close.
        return IsActive && GetNode().Active() && CanvasGroup().alpha == 1 &&
               animContainer->LocalScale().x == 1;
    }
    TEMPLATE_FIELDS(TestPopup, Popup, id)
};

struct Gift {
    int coins = 0;
};

// Says what it was opened with, and hands back twice as much.
struct GiftPopup : PopupWith<Gift> {
    std::string id;
    std::string Id() const override { return id; }
    void BeforeOpen(const Gift& gift) override {
        calls.push_back(id + " brings " + std::to_string(gift.coins));
        // Closes while still opening, so the requester has its answer without any Wait: Gift{5}
        // comes back as Gift{10}.
        Close(false, Gift{2 * gift.coins});
    }
    TEMPLATE_FIELDS(GiftPopup, Popup, id)
};

struct GreetingScreen : ScreenWith<std::optional<Gift>> {
    std::string id;
    std::string Id() const override { return id; }
    void BeforeOpen(const std::optional<Gift>& gift) override {
        calls.push_back(id + (gift ? " with a gift" : " alone"));
    }
    TEMPLATE_FIELDS(GreetingScreen, Screen, id)
};

struct TestScreen : Screen {
    std::string id;
    std::string Id() const override { return id; }
    void BeforeFirstOpen() override { calls.push_back(id + " first"); }
    std::function<void()> beforeOpen;
    void BeforeOpen() override {
        calls.push_back(id + " opens");
        if (beforeOpen) beforeOpen();
    }
    void AfterOpen() override { calls.push_back(id + " opened"); }
    void BeforeClose() override { calls.push_back(id + " closes"); }
    void AfterClose() override { calls.push_back(id + " closed"); }
    TEMPLATE_FIELDS(TestScreen, Screen, id)
};

class PagesTest : public testing::Test {
protected:
    PagesTest() {
        // The members are already built here, so folder and clock can be used; the variable must
        // be set before a template is loaded.
        setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1);
        std::filesystem::create_directories(folder / "Prefabs");
        Clock::Use(&clock);
    }
    // The clock dies with the fixture, so it must not stay in use.
    ~PagesTest() override { Clock::Use(nullptr); }

    template <class Page>
    Page& Make(const std::string& id, const std::string& fields = "") {
        // The stream is a temporary: it is closed, and the file complete, before Load reads it.
        // The extra fields follow the id directly and must therefore begin with a comma.
        std::ofstream(folder / "Prefabs" / (id + ".json"))
            << R"({ "active": false, "size": [1080, 1920], "components": [{ "component": ")" << Page::TypeName
            << R"(", "id": ")" << id << '"' << fields
            << R"( }], "children": [{ "name": "animContainer" }] })";
        return Templates::Create<Page>(Templates::Load(id), Scene::Current().Root());
    }
    TestPopup& MakePopup(const std::string& id, const std::string& fields = "") {
        auto& popup = Make<TestPopup>(id, fields);
        popups.Initial({&popup});
        return popup;
    }
    TestScreen& MakeScreen(const std::string& id, const std::string& fields = "") {
        auto& screen = Make<TestScreen>(id, fields);
        screens.Initial({&screen});
        return screen;
    }

    PopupClosed Asker(const std::string& name) {
        return [name](bool cancelled, const PageData&) {
            calls.push_back(name + (cancelled ? " cancelled" : " done"));
        };
    }

    void Wait(double seconds) {
        // Goes in whole steps of 0.025, so 0.25 takes ten. The small tolerance keeps rounding
        // errors from adding an eleventh, and Wait(0) does nothing.
        for (double left = seconds; left > 1e-6; left -= 0.025) {
            clock.Advance(0.025);
            GameTime::Advance(0.025);
            Scene::Current().Step();
        }
    }

    const TemporaryFolder folder;
    SteppedClock clock;
    PopupManager& popups = PopupManager::Instance();
    ScreenManager& screens = ScreenManager::Instance();
};

}  // namespace Pellam
