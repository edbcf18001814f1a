/*
 * Holds the designed levels to their plan by reading them from the resources in the source folder
 * and playing them with the level tools. Every level listed in the plan is checked against the
 * laws and then played by several kinds of players, whose win rates are compared with the wanted
 * ones. The first level is also dealt from five seeds and searched for dead ends.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "framework/core/platform/game_context.h"
#include "tools/levels/laws.h"
#include "tools/levels/players.h"
#include "tools/levels/tables.h"
#include "tools/levels/trial.h"

using namespace Game;
using namespace Tools;

namespace {

const std::filesystem::path resources = SOURCE_FOLDER "/resources";

class Levels : public testing::Test {
protected:
    void SetUp() override { GameContext::Orientation = ScreenOrientation::Portrait; }
};

}  // namespace

TEST_F(Levels, KeepTheLaws) {
    for (const LevelPlan& plan : ReadPlan(resources / "level_plan.txt"))
        for (const std::string& law : BrokenLaws(ReadLevel(plan.number, resources))) ADD_FAILURE() << law;
}

// Whoever knows the plan of a deal always wins; others win about as often as the designer wants.
TEST_F(Levels, PlayAsPlanned) {
    constexpr int beginnersLevels = 10;
    float ordinary = 0, planned = 0, thoughtful = 0, careless = 0;
    Score close;
    for (const LevelPlan& plan : ReadPlan(resources / "level_plan.txt")) {
        const Trial trial = TryLevel(ReadLevel(plan.number, resources), StreaksOf(plan.number, resources), 1);
        EXPECT_EQ(trial.intended.won, trial.intended.played) << "level " << plan.number;
        EXPECT_NEAR(trial.ordinary.Rate(), plan.winRate, 0.16f) << "level " << plan.number;
        EXPECT_GE(plan.winRate, 0.55f) << "level " << plan.number;
        ordinary += trial.ordinary.Rate();
        close.won += trial.close.won;
        close.played += trial.close.played;
        planned += plan.winRate;
        if (plan.number <= beginnersLevels) {
            EXPECT_GT(trial.careless.Rate(), 0.75f) << "a wall in level " << plan.number;
            // The first levels stay out of the comparison of thoughtful with careless play, since
            // there even careless players must win more than three games in four.
            continue;
        }
        thoughtful += trial.ordinary.Rate();
        careless += trial.careless.Rate();
    }
    // A single level may miss its rate by 0.16, but the misses must even out: for a planned sum of
    // 60 the ordinary one has to lie between 58.2 and 61.8.
    EXPECT_NEAR(ordinary / planned, 1, 0.03f);
    EXPECT_LT(careless, thoughtful * 0.9f) << "thinking pays";
    EXPECT_GT(close.Rate(), 0.6f) << "who loses should have come close";
}

TEST_F(Levels, TheFirstCanBeWonFromEveryPosition) {
    const DesignedLevel level = ReadLevel(1, resources);
    ASSERT_EQ(level.sequences.size(), 1u);
    for (uint64_t seed = 0; seed < 5; ++seed) {
        Random dice(seed);
        const TriPeaksTable table(Deal(level.layout, level.templates[0], level.sequences[0], 0, dice), dice);
        const auto deadEnd = FindDeadEnd(table);
        EXPECT_FALSE(deadEnd) << deadEnd->desk << "on " << deadEnd->top;
    }
}
