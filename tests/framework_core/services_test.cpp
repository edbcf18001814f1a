#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/basics/clock.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/game_time.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/core/behaviour/spawn_object.h"
#include "framework/core/behaviour/ui_animation.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/core/flow/task_manager.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/reports/ui_log.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"

namespace Pellam {
namespace {

using Calls = std::vector<std::string>;

struct Services : testing::Test {
    SteppedClock clock;
    Calls calls;
    HeardConsole console;

    Services() {
        Clock::Use(&clock);
        Log::LogLevel = LogType::Error;
    }
    ~Services() override { Clock::Use(nullptr); }

    void Step(double seconds = 0.05) {
        clock.Advance(seconds);
        GameTime::Advance(seconds);
        Scene::Current().Step();
    }
    auto Call(const std::string& name) {
        return [this, name] { calls.push_back(name); };
    }
};

TEST_F(Services, ResultsOfWorkersArriveOneByOneAndApart) {
    ThreadManager::Instance();
    ThreadManager::RunOnChildThread([&] {
        ThreadManager::Action(Call("first"));
        ThreadManager::Action([] { throw std::runtime_error("broken"); });
        ThreadManager::Action(Call("third"));
    });
    ThreadPool::WaitAllIdle();
    std::vector<size_t> after;
    for (int i = 0; i < 7; ++i) Step(), after.push_back(calls.size());
    EXPECT_EQ(calls, (Calls{"first", "third"}));
    EXPECT_EQ(std::count(after.begin(), after.end(), 1u), 4);
    EXPECT_TRUE(console.Holds("[ERROR][ThreadManager] 主线程执行出错,broken"));

    GameContext::IsPlaying = false;
    ThreadManager::Action(Call("too late"));
    for (int i = 0; i < 5; ++i) Step();
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(Services, TasksRunOnTheirTicks) {
    TaskManager& tasks = Scene::Current().Create("tasks").Add<TaskManager>();
    Step();
    const DateTime now = GameContext::Now();
    tasks.Add(TaskEntity::OneTime("shared", now.AddSeconds(3.5), Call("once")));
    tasks.Add(TaskEntity::Countdown("shared", 3, Call("tick"), Call("counted")));
    tasks.Add(TaskEntity::Countdown("replaced", 1, {}, Call("never")));
    tasks.Add(
        TaskEntity::Countdown("replaced", 0, Call("never"), [] { throw std::runtime_error("broken"); }));
    tasks.Add(TaskEntity::MultiTimes("over", now, Call("never"), Call("over")));
    for (int i = 0; i < 102; ++i) Step();
    EXPECT_EQ(calls, (Calls{"tick", "over", "tick", "counted", "once"}));
    EXPECT_TRUE(console.Holds("执行任务[replaced]完成操作发生异常,broken"));
    EXPECT_FALSE(tasks.HasTask("shared"));
    EXPECT_FALSE(tasks.Remove("shared"));
}

TEST_F(Services, AStandingGameHoldsCountdownsOnly) {
    TaskManager& tasks = Scene::Current().Create("tasks").Add<TaskManager>();
    Step();
    tasks.Add(TaskEntity::Countdown("countdown", 1, {}, Call("counted")));
    tasks.Add(TaskEntity::OneTime("once", GameContext::Now(), Call("once")));
    GameTime::SetScale(0);
    for (int i = 0; i < 40; ++i) Step();
    EXPECT_EQ(calls, (Calls{"once"}));
    GameTime::SetScale(1);
    for (int i = 0; i < 25; ++i) Step();
    EXPECT_EQ(calls, (Calls{"once", "counted"}));
}

struct Pool : Services {
    const TemporaryFolder folder;
    Node& table = Scene::Current().Create("table");
    Node& holder = ObjPool::CreatePoolContainer(table);
    Prefab card;

    Pool() {
        setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1);
        std::filesystem::create_directories(folder / "Prefabs");
        std::ofstream(folder / "Prefabs/Card.json") << R"({ "at": [3, 4] })";
        card = Templates::Load("Card");
    }
};

TEST_F(Pool, DecorationsGiveThemselvesBack) {
    std::ofstream(folder / "Prefabs/Drop.json") << R"({ "component": "SpawnObject", "destroyThreshold": 2 })";
    std::ofstream(folder / "Prefabs/Rain.json")
        << R"({ "component": "ObjectSpawner", "spawnObjectPrefab": "Drop", "spawnRate": 60, "minCount": 3, "maxCount": 3 })";
    const Node& rain = Templates::Create("Rain", table);
    const auto falling = [&] {
        return std::count_if(rain.Children().begin(), rain.Children().end(),
                             [](const auto& drop) { return drop->template Get<CanvasGroup>()->alpha == 1; });
    };
    Step();
    EXPECT_EQ(falling(), 3);
    for (int i = 0; i < 42; ++i) Step();
    EXPECT_EQ(falling(), 0);
    EXPECT_EQ(rain.Children().size(), 3u);
}

TEST_F(Pool, ThePanelShowsExceptionsButNoLogLines) {
    std::ofstream(folder / "Prefabs/Log.json") << R"({ "component": "UILog", "enableTextColor": true,
        "errorColor": "#ff0000", "children": [ { "name": "logText", "component": "Text" } ] })";
    ThreadManager::Instance();
    const Node& panel = Templates::Create("Log", table);
    Log::Error("Somebody", "hidden");
    UILog::Info("Somebody", "shown");
    ThreadManager::RunOnChildThread([] { throw std::runtime_error("broken"); });
    ThreadPool::WaitAllIdle();
    for (int i = 0; i < 4; ++i) Step();
    EXPECT_EQ(panel.FindDeep("logText")->Get<Text>()->GetText(),
              "\n[Somebody] shown\n<color=#FF0000FF>Background work: broken\n</color>");
    Templates::Create("Log", table);
    EXPECT_TRUE(console.Holds("[Logger] There is more than one Logger in the scene."));
}

TEST_F(Pool, ReusesTheOldestIdleCopy) {
    ObjPool pool(card, 2, &holder);
    bool isNew = false;
    Node& first = pool.GetObject(table);
    Node& second = pool.GetObject(table, &isNew);
    EXPECT_FALSE(isNew);
    pool.GetObject(&isNew);
    EXPECT_TRUE(isNew);
    EXPECT_TRUE(first.Active());
    EXPECT_EQ(first.AnchoredPosition(), (Vec2{3, 4}));
    ObjPool::BackToPool(second);
    ObjPool::BackToPool(first);
    EXPECT_FALSE(first.Active());
    EXPECT_EQ(first.Parent(), &holder);
    EXPECT_EQ(&pool.GetObject(), &first);
    EXPECT_EQ(pool.GetUsingObjects().size(), 2u);
    ObjPool::BackToPool(table);
    EXPECT_TRUE(console.Holds("The gameObject table does not belong to any pool."));
}

TEST_F(Pool, ForgetsCopiesThatDiedWithTheirParent) {
    ObjPool pool(card, 1, &holder, ObjPool::PoolBehaviour::Fade);
    Node& row = Scene::Current().Create("row");
    const Handle<Node> lost = pool.GetObject(row);
    row.Destroy();
    EXPECT_FALSE(lost);
    pool.BackToPool();
    EXPECT_TRUE(pool.GetUsingObjects().empty());
    Node& fresh = pool.GetObject(table);
    EXPECT_EQ(fresh.Get<CanvasGroup>()->alpha, 1);
    ObjPool::BackToPool(fresh);
    EXPECT_FALSE(fresh.Get<CanvasGroup>()->blocksRaycasts);
    EXPECT_TRUE(fresh.ActiveSelf());
}

struct View : UIBaseBehaviour {
    TEMPLATE_NAME(View)
};
COMPONENT(View)

TEST_F(Services, AShakenNodeEndsWhereItWas) {
    View& view = Scene::Current().Create("view").Add<View>();
    Node& card = Scene::Current().Create("card");
    card.SetAnchoredPosition({100, 7});
    std::vector<float> seen;
    view.ShakeContainer(card);
    for (int i = 0; i < 14; ++i) {
        Step(0.025);
        view.ShakeContainer(card, i < 8 ? 5 : 0);  // refused while it shakes
        if (i % 2) seen.push_back(card.AnchoredPosition().x);
    }
    EXPECT_EQ(seen, (std::vector<float>{110, 90, 110, 90, 100, 100, 100}));
}

TEST_F(Services, NumbersRollToTheirNewValue) {
    View& view = Scene::Current().Create("view").Add<View>();
    struct Case {
        std::string from;
        int to;
        Calls shown;
    };
    for (const Case& roll : {Case{"100", 103, {"101", "102", "103"}},
                             {"10", 3, {"9", "8", "7", "6", "5", "3"}},
                             {"abc", 12, {"2", "4", "6", "8", "10", "12"}},
                             {"5", 5, {"5"}}}) {
        Text& text = Scene::Current().Create("text").Add<Text>();
        text.SetText(roll.from);
        view.NumberChangeAnimation(text, roll.to);
        Calls shown{text.GetText()};
        for (int i = 0; i < 40; ++i) {
            Step();
            if (text.GetText() != shown.back()) shown.push_back(text.GetText());
        }
        EXPECT_EQ(shown, roll.shown) << roll.from;
    }
}

}  // namespace
}  // namespace Pellam
