/*
 * Checks two small controls of the table by themselves, each created from its template under the
 * scene's root. Their coroutines are started directly, and stepped time then shows what the label
 * or number reads at a given moment.
 */
#include <gtest/gtest.h>

#include "engine/scene/templates.h"
#include "game/tripeaks/controls/current_level_score.h"
#include "game/tripeaks/controls/start_game_tool_ui.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

// Each picture brings its points when it lands; what is still in flight counts for nothing yet.
TEST(CurrentLevelScore, RisesWithEveryPictureThatLands) {
    HeadlessTable table;
    auto& score = *Templates::Create("TriPeaks/Score", Scene::Current().Root()).Get<CurrentLevelScore>();
    const Node& text = *score.GetNode().Find("scoreText");
    const auto shown = [&] { return text.Get<Text>()->GetText(); };
    score.Initialize();
    score.Reset();
    // Both pictures start together with 5 points each. After one second they still fly and the
    // label reads 0; after two it reads 5 + 5 = 10.
    for (const bool levelCompleted : {false, true})
        score.StartCoroutine(score.ScoreImageAnim({-300, -200, 0}, {0, 0, 0}, 5, levelCompleted), true);
    table.Wait(1);
    EXPECT_EQ(shown(), "0");
    table.Wait(1);
    EXPECT_EQ(shown(), "10");

    // The score itself is 40 at once, while the label gets time to follow.
    score.AddScore(30, true, false);
    EXPECT_EQ(score.Score(), 40);
    table.Wait(0.5);
    EXPECT_EQ(shown(), "40");
    score.Reset();
    EXPECT_EQ(shown(), "0");
}

TEST(StartGameToolUI, TellsHowManyCameAlong) {
    HeadlessTable table;
    auto& tool = *Templates::Create("TriPeaks/StartTool", Scene::Current().Root()).Get<StartGameToolUI>();
    const struct {
        const char* type;
        // The order matters: the last row adds nothing, so it finds the 1 that the row before
        // left.
        int num, shown;
    } cases[] = {{RewardType::DeskWild, 3, 3}, {RewardType::FlipUp, 3, 1}, {RewardType::FlipUp, 0, 1}};
    for (const auto& [type, num, shown] : cases) {
        tool.ToolType = type;
        tool.StartCoroutine(tool.AnimNum(num, 0.5f), true);  // none: nothing changes
        table.Wait(0.6);
        EXPECT_EQ(tool.Number, shown) << type << num;
    }
}
