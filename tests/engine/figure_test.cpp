/*
 * Builds figures from small JSON files and checks how their animations play, blend into poses,
 * inherit and fail. The fixture writes one figure and a template showing it, which the tests then
 * create as a node or load as bare data. Playback is driven by hand, a tenth of a second per
 * frame, while a coroutine waits for the ends of animations. The remaining tests apply an
 * animation to a copy of the rest pose, without any scene.
 */
#include "engine/widgets/figure.h"

#include <gtest/gtest.h>

#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "tests/engine/template_folder.h"

namespace Engine {
namespace {

struct FigureTest : testing::Test, TemplateFolder {
    FigureTest() {
        // Parts are numbered in depth-first order: body is 0, wing 1 and tail 2, and the tests
        // below use these indices. Flap gives no duration, so its last key at 0.5 sets it.
        WriteFile("figures/Bird", R"({ "parts": [
            { "name": "body", "at": [0, 10], "parts": [ { "name": "wing", "turn": 5 }, { "name": "tail" } ] } ],
          "animations": {
            "Idle": { "duration": 2, "body/y": [[0, 0], [1, 8], [2, 0]] },
            "Flap": { "wing/turn": [[0, 0], [0.5, 90, "Linear"]], "wing/alpha": [[0, 1], [0.25, 1], [0.25, 0]] } } })");
        Write("Bird", R"({ "component": "Figure", "figure": "Bird", "animation": "Idle" })");
    }
    static void Step(int frames) {
        for (int i = 0; i < frames; ++i) {
            // The clock has to move before the scene steps, as the step plays the animations by
            // the time that has just passed.
            GameTime::Advance(0.1);
            Scene::Current().Step();
        }
    }
};

Routine Follow(Handle<Figure> figure, std::vector<std::string>* heard) {
    figure->Play("Flap");
    co_await figure->End();
    heard->push_back("flapped");
    figure->Play("Flap", FigureMode::Backwards);
    // The queued Flap begins when the backwards one ends, so the third wait below has an animation
    // of its own to wait for.
    figure->Queue("Flap");
    co_await figure->End();
    heard->push_back("flapped back");
    co_await figure->End();
    heard->push_back("hidden");
}

TEST_F(FigureTest, EndsAreHeardInOrder) {
    auto& figure = *Templates::Create("Bird", Scene::Current().Root()).Get<Figure>();
    EXPECT_EQ(figure.Animations().front().name, "Idle");
    EXPECT_EQ(figure.Find("Flap")->duration, 0.5f);
    std::vector<std::string> heard;
    Routines::Start(Follow(figure, &heard), nullptr, nullptr);
    // Flap lasts 0.5 seconds: after four frames it stands at 0.4, and two more carry it past the
    // end.
    Step(4);
    EXPECT_TRUE(heard.empty());
    Step(2);
    EXPECT_EQ(heard, std::vector<std::string>{"flapped"});
    figure.speed = 2;
    // At double speed three frames of 0.1 cover 0.6 seconds of animation, enough for the backwards
    // Flap.
    Step(3);
    EXPECT_EQ(heard.back(), "flapped back");
    figure.frozen = true;
    Step(20);
    EXPECT_EQ(heard.size(), 2u);
    // A frozen figure never reaches its end, yet hiding it must still release whoever waits for
    // that end.
    figure.GetNode().SetActive(false);
    Step(1);
    EXPECT_EQ(heard.back(), "hidden");
}

TEST_F(FigureTest, PosesFollowTheKeys) {
    const auto bird = FigureData::Load("Bird");
    struct Case {
        float time, turn, alpha;
    };
    // Turns add to the rest turn of 5: at 0.2 the wing has 90 * 0.2 / 0.5 = 36, so 41 in sum, and
    // at 9 the last key still holds with 95. Two alpha keys at 0.25 make a jump, hence 1 at 0.2
    // and 0 at 0.3.
    for (const auto& [time, turn, alpha] : {Case{0, 5, 1}, {0.2f, 41, 1}, {0.3f, 59, 0}, {9, 95, 0}}) {
        auto poses = bird->rest;
        bird->animations[1].Apply(time, poses);
        EXPECT_NEAR(poses[1].turn, turn, 0.01f) << time;
        EXPECT_EQ(poses[1].tint.a, alpha) << time;
        EXPECT_EQ(poses[0].position.y, 10);
    }
}

TEST_F(FigureTest, AnotherFigureMayStandOnIt) {
    // A figure built on another replaces single tracks. The duck's Flap has its own wing/turn but
    // keeps the bird's wing/alpha, and Quack starts from the duck's Flap, not the bird's: 30 + 5
    // gives 35 for both.
    WriteFile("figures/Duck",
              R"({ "use": "Bird", "set": { "tail/at": [7, 0] }, "parts": [ { "name": "hat" } ],
                                   "animations": { "Flap": { "wing/turn": [[0, 30]] },
                                                   "Quack": { "use": "Flap", "hat/y": [[0, 0], [1, 5]] } } })");
    const auto duck = FigureData::Load("Duck");
    EXPECT_EQ(duck->rest[2].position.x, 7);
    ASSERT_EQ(duck->animations.size(), 3u);
    for (const size_t changed : {1, 2}) {
        auto poses = duck->rest;
        duck->animations[changed].Apply(0.3f, poses);
        EXPECT_EQ(poses[1].turn, 35) << "its own";
        EXPECT_EQ(poses[1].tint.a, 0) << "the bird's";
    }
}

TEST_F(FigureTest, NamesTheFileAndThePart) {
    const struct {
        const char *source, *place, *reason;
    } cases[] = {
        {R"({ "parts": [ { "name": "a", "sprite": "Images/None" } ] })", "a", "Images/None"},
        {R"({ "parts": [ { "name": "a", "colour": 1 } ] })", "a", "colour"},
        {R"({ "parts": [], "animations": { "Go": { "b/x": [[0, 1]] } } })", "Go: b/x", "no such part"},
        {R"({ "parts": [ { "name": "a" } ], "animations": { "Go": { "a/z": [[0, 1]] } } })", "Go: a/z",
         "property"},
        {R"({ "parts": [ { "name": "a" } ], "animations": { "Go": { "a/x": [[1, 1], [0, 1]] } } })",
         "Go: a/x", "back in time"},
        {R"({ "parts": [ { "name": "a" } ], "animations": { "Go": { "a/x": [[0, "far"]] } } })", "Go: a/x",
         "type"},
    };
    int number = 0;
    for (const auto& [source, place, reason] : cases) {
        const std::string name = "Broken" + std::to_string(number++);
        WriteFile("figures/" + name, source);
        try {
            FigureData::Load(name);
            // Reached only when Load accepts the broken source, since a FigureError jumps straight
            // to the handler.
            ADD_FAILURE() << source;
        } catch (const FigureError& error) {
            for (const std::string& part : {"figures/" + name, std::string(place), std::string(reason)})
                EXPECT_NE(std::string(error.what()).find(part), std::string::npos) << error.what();
        }
    }
}

}  // namespace
}  // namespace Engine
