/*
 * Replays a simulated life on the real story and building managers, to prove that the content can
 * be finished. Tools::Live supplies the levels with the gems earned; after each level the fixture
 * spends stars on story pieces and gems on building tasks. Story pieces unlock buildings, so stars
 * are spent before gems. The second test loads saved buildings with unknown ids. The managers are
 * singletons, which the fixture sets up anew for each test.
 */
#include <gtest/gtest.h>

#include "engine/platform/paths.h"
#include "engine/scene/scene.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"
#include "tests/platform/temporary_folder.h"
#include "tools/economy/life.h"

using namespace Game;

namespace {

// Somebody who wins all levels and spends stars and gems as soon as possible.
class Life : public testing::Test {
protected:
    Life() {
        // The folder comes first, so that loading and saving stay away from a real player's data.
        Paths::SetPersistent(folder / "");
        data.Initial();
        story.Initial(Scene::Current().Root());
        assets.Initial();
        assets.UnlockAsset(data.Assets.begin()->first);
    }

    void SpendStars() {
        while (const IllustrationFragmentEntity* next = story.NextFragment()) {
            // A copy, because the piece is still needed after the purchase has moved the story on.
            const IllustrationFragmentEntity piece = *next;
            if (!story.BuyFragment(piece)) return;
            // The last piece of an illustration ends the call, even with stars left; the next
            // level's call goes on from there.
            if (!story.NextFragment()) return story.UnlockIllustration();
            const int before = story.GetCurrentIllurationUnlockFragmentCount();
            story.UnlockFragment(piece);
            // Adds one if going from `before` to `before + 1` pieces reaches a gift box.
            boxes += ReachedBox(story.CurrentBoxes(), before, before + 1).has_value();
            story.AfterFragmentShown();
            if (const auto opened = data.GetAssetTasks(); opened.contains(piece.FragmentId))
                for (const AssetTaskEntity* task : opened.at(piece.FragmentId))
                    assets.UnlockAsset(data.GetAssetDetail(task->DestionAssetDetailId).AssetId);
        }
    }

    // `gems` is the total earned so far, not what is left: with 100 earned and 70 spent, a task
    // for 40 has to wait. A task without a gem condition costs 0.
    void SpendGems(double gems) {
        while (!assets.CurrentTasks().empty()) {
            const AssetTaskEntity& task = *assets.CurrentTasks().front();
            const int price = task.CompleteConditions.contains("Gem") ? task.CompleteConditions.at("Gem") : 0;
            if (gemsSpent + price > gems) return;
            gemsSpent += price;
            assets.CompleteTask(task);
        }
    }

    const TemporaryFolder folder;
    GameData& data = GameData::Instance();
    StoryManager& story = StoryManager::Instance();
    AssetManager& assets = AssetManager::Instance();
    size_t boxes = 0;
    int gemsSpent = 0;
};

}  // namespace

TEST_F(Life, EndsWithTheWholeStoryAndEveryBuilding) {
    const int firstIncome = assets.GetAllAssetsIncome();
    int lastChapter = 0, beganAt = 0;
    const Tools::Life life = Tools::Live({}, 1);
    UserInfo::Instance().SetScore(0);
    for (const auto& level : life.levels) {
        UserInfo::Instance().AddScore(1);
        SpendStars();
        SpendGems(level.gems);
        if (const int chapter = story.CurrentIllustration()->IllustrationId; chapter != lastChapter) {
            // A chapter that began at level 30 must give way to the next by level 42.
            EXPECT_LE(level.level - beganAt, 12) << "levels for chapter " << lastChapter;
            lastChapter = chapter;
            beganAt = level.level;
        }
    }
    SpendGems(Tools::GemsAsked());  // the last houses take longer than the levels
    EXPECT_TRUE(story.AllCompleted) << story.Serialze();
    size_t allBoxes = 0, allTasks = 0;
    for (const auto& [id, list] : data.IllustrationTaskRewards) allBoxes += list.size();
    for (const auto& [id, list] : data.AssetTasks) allTasks += list.size();
    EXPECT_EQ(boxes, allBoxes) << "gift boxes out of reach";
    EXPECT_EQ(assets.CompletedTaskIds().size(), allTasks) << assets.Serialze();
    EXPECT_GT(assets.GetAllAssetsIncome(), firstIncome);
    EXPECT_FLOAT_EQ(assets.GetAllAssetsIncreaseRatio(), 0.5f);
}

TEST_F(Life, GoesOnWithBuildingsThatNobodyKnows) {
    // Gives the income first and then the ids of the open tasks, so one comparison covers both.
    const auto state = [this](const char* saved) {
        assets.SynchronizeData(saved);
        std::vector<int> next{assets.GetAllAssetsIncome()};
        for (const AssetTaskEntity* task : assets.CurrentTasks()) next.push_back(task->TaskId);
        return next;
    };
    const auto known = state("1:1#101,102");
    EXPECT_GT(known.size(), 1u);
    EXPECT_EQ(state("99:1,1:7,-3:1#999,101,-4,102"), known);
    // With nothing but unknown entries there is no income and no open task.
    EXPECT_EQ(state("99:1#999"), std::vector{0});
}
