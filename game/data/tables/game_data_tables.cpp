/*
 * Fills the lookup containers of GameData from text tables, one loader for each table or pair of
 * linked tables. Rows come from LoadTable, and columns are read by fixed position, so the column
 * order in a table is part of its format. Where two tables are linked, the parent is read first
 * and child rows are attached to it by id. Indexes that hold pointers are built last, once the
 * entries they point to are complete. A malformed cell throws out of the loader, leaving the rows
 * read before it in place.
 */
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"

namespace Game {

namespace {

constexpr auto LogTag = "GameData";

// Adds up the inner sizes of a map whose values are containers, for the totals in the log. It
// serves maps of lists and maps of maps alike.
template <class Lists>
size_t CountIn(const Lists& lists) {
    size_t count = 0;
    for (const auto& entry : lists) count += entry.second.size();
    return count;
}

// Quantities of zero or less are dropped, so a reward that is present is always positive. When a
// type is repeated, the last positive quantity wins; they are not added up.
Rewards RewardsIn(const TableRow& row, size_t column) {
    Rewards rewards;
    row.ForEachPair(column, [&](const std::string& type, int quantity) {
        if (quantity > 0) rewards[type] = quantity;
    });
    return rewards;
}

// For columns where having no reward is normal, so that an empty cell is not parsed as a pair.
Rewards RewardsOrNone(const TableRow& row, size_t column) {
    return row.IsEmpty(column) ? Rewards() : RewardsIn(row, column);
}

// "0.5;3" rises from 1 by 0.5 until it reaches 3.
std::vector<float> RampIn(const TableRow& row, size_t column) {
    // Caps the list, so that a tiny step towards a distant limit ends in an error instead of
    // filling memory.
    constexpr size_t longest = 1000;
    const auto numbers = row.Floats(column, ';');
    if (numbers.size() < 2) row.Fail(column, "needs step and limit");
    std::vector<float> ramp = {1};
    // The last value may pass the limit: "0.5;3" gives 1, 1.5, 2, 2.5, 3, but "0.75;3" gives 1,
    // 1.75, 2.5, 3.25. A limit of 1 or less leaves just the 1.
    while (ramp.back() < numbers[1]) {
        const float next = ramp.back() + numbers[0];
        // Written as a negation so that it also catches NaN, besides a zero or negative step and a
        // step too small to change the float.
        if (!(next > ramp.back()) || ramp.size() == longest) row.Fail(column, "never reaches its limit");
        ramp.push_back(next);
    }
    return ramp;
}

// Reads "10;5" as start 10 and step 5. Numbers after the second are ignored.
std::pair<int, int> StartAndStep(const TableRow& row, size_t column) {
    const auto numbers = row.Ints(column, ';');
    if (numbers.size() < 2) row.Fail(column, "needs start and step");
    return {numbers[0], numbers[1]};
}

}  // namespace

// Empties LevelConfig first, so a second call replaces the levels. The chapter index is then
// rebuilt from the finished map.
void GameData::LoadLevelConf() {
    LevelConfig.clear();
    for (const TableRow& row : LoadTable("LevelConf")) {
        LevelEntity level;
        level.LevelNumber = row.Int(0);
        level.ChapterNumber = row.Int(1);
        level.Tools = row.Texts(2);
        level.Cost = row.Int(3);
        level.FiveCardsCost = row.Ints(4);
        // Each list of costs is followed by its ramp of multipliers in the next column: 4 and 5, 6
        // and 7, 8 and 9.
        level.FiveCardsMulti = RampIn(row, 5);
        level.BackCost = row.Ints(6);
        level.BackMulti = RampIn(row, 7);
        level.WildCardCost = row.Ints(8);
        level.WildCardMulti = RampIn(row, 9);
        level.CompletedRewardQuantity = row.Int(10);
        level.CompletedExtraTargetQuantity = row.Int(11);
        std::tie(level.RemainCardRewardStart, level.RemainCardRewardStep) = StartAndStep(row, 12);
        // Targets and coins fall back to 0, while the plain Int columns around them have no
        // fallback.
        level.TotalTargets = row.IntOr(13, 0);
        level.TotalCoins = row.IntOr(14, 0);
        level.LayoutId = row.Int(15);
        level.Difficulties = row.Ints(16);
        level.StreakIds = row.Ints(17);
        std::tie(level.ComboRewardStart, level.ComboRewardStep) = StartAndStep(row, 18);
        if (!row.IsEmpty(19))
            for (const int guide : row.Ints(19)) level.GuideTypeList.push_back(static_cast<GuideType>(guide));
        level.GameResourceId = row.Int(20);
        // A repeated level number replaces the earlier row.
        LevelConfig[level.LevelNumber] = level;
    }
    // The index stores pointers into LevelConfig, so it has to be rebuilt whenever that map
    // changes. Going over the map instead of the rows lists each level once, even if the table
    // repeats its number.
    levelChapters.clear();
    for (const auto& [number, level] : LevelConfig) levelChapters[level.ChapterNumber].push_back(&level);
    Log::Info(LogTag, "关卡配置数:{0},章节数:{1}", LevelConfig.size(), levelChapters.size());
}

// One level can have several entries, so rows are appended under their level. CheckData walks
// these lists to find the grades.
void GameData::LoadAdditional() {
    for (const TableRow& row : LoadTable("AdditionalConf"))
        LevelAdditional[row.Int(0)].push_back(
            {row.Int(0), static_cast<AdditionalType>(row.Int(1)), row.Int(2)});
    Log::Info(LogTag, "关卡附加配置类别数:{0},附加配置数:{1}", LevelAdditional.size(),
              CountIn(LevelAdditional));
}

void GameData::LoadStreak() {
    for (const TableRow& row : LoadTable("StreakConf")) {
        StreakEntity streak;
        streak.StreakId = row.Int(0);
        streak.RewardType = row.Text(1);
        streak.RewardQuantity = row.Int(2);
        streak.Total = row.Int(3);
        StreakConfig[streak.StreakId] = streak;
    }
    Log::Info(LogTag, "连击配置数:{0}", StreakConfig.size());
}

// Keyed by the text in column 1, then by the number in column 0; a later row with the same two
// keys replaces the value.
void GameData::LoadTools() {
    for (const TableRow& row : LoadTable("ToolsConf"))
        BoosterToolConfig[row.Text(1)][row.Int(0)] = row.Int(2);
    Log::Info(LogTag, "增强道具数:{0},配置总数:{1}", BoosterToolConfig.size(), CountIn(BoosterToolConfig));
}

// Column 2 is cast without a range check, so the numbers in the table must follow the values of
// GuideType.
void GameData::LoadLevelGuide() {
    for (const TableRow& row : LoadTable("Guides"))
        GuideConfig[row.Int(0)] = static_cast<GuideType>(row.Int(2));
    Log::Info(LogTag, "引导类别数:{0}", GuideConfig.size());
}

void GameData::LoadLevelChapterRewards() {
    for (const TableRow& row : LoadTable("LevelChapterReward"))
        LevelChapterRewards[row.Int(0)] = RewardsIn(row, 1);
    Log::Info(LogTag, "关卡章节奖励数:{0}", LevelChapterRewards.size());
}

void GameData::LoadCombinationRoute() {
    for (const TableRow& row : LoadTable("CombinationRoute")) {
        CombinationRouteEntity route;
        route.CombinationRouteId = row.Int(0);
        route.CardCount = row.Int(1);
        route.Range = row.Int(2);
        route.SerialNo = row.Int(3);
        // This list is separated by semicolons, unlike the comma-separated pairs in other tables.
        route.Routes = row.Ints(4, ';');
        Combinations[route.CombinationRouteId] = route;
    }
    // Done after the loop because a repeated id overwrites its route, possibly with another
    // CardCount. Each route is thereby filed once, under its final count.
    for (const auto& [id, route] : Combinations) combinationsByCount[route.CardCount].push_back(&route);
    Log::Info(LogTag, "牌路组合数:{0},牌路总数:{1}", combinationsByCount.size(), Combinations.size());
}

void GameData::LoadGameResource() {
    for (const TableRow& row : LoadTable("GameResources"))
        GameResources[row.Int(0)] = {row.Int(0), row.Text(1), row.Text(2)};
    Log::Info(LogTag, "游戏资源数:{0}", GameResources.size());
}

// Rows sharing column 0 form one group and keep their order in the table.
void GameData::LoadLottery() {
    for (const TableRow& row : LoadTable("LotteryConf"))
        LottoryConfig[row.Int(0)].push_back({row.Int(0), row.Text(1), row.Int(2), row.Int(3)});
    Log::Info(LogTag, "抽奖组数:{0},抽奖配置项数:{1}", LottoryConfig.size(), CountIn(LottoryConfig));
}

// Fills the map FillFromTables reads. Products go first, as each product row resets its entry with
// an empty Detail and would wipe details attached earlier.
void GameData::LoadIap() {
    for (const TableRow& row : LoadTable("IapConf")) {
        IAP::IapConf& product = IapConf[row.Text(0)];
        product = {row.Text(0), static_cast<IAP::IapLabel>(row.IntOr(1, 0)), row.IntOr(2, 0), {}};
    }
    size_t details = 0;
    for (const TableRow& row : LoadTable("IapDetailConf")) {
        const auto product = IapConf.find(row.Text(0));
        // Details of an unknown product are skipped without a log line and are not counted, so the
        // total logged can be lower than the number of rows.
        if (product == IapConf.end()) continue;
        // Column 1 is the key that FillFromTables looks up with StoreGrade.
        product->second.Detail[row.Int(1)] = {row.Int(1), row.Int(2), RewardsOrNone(row, 3)};
        ++details;
    }
    Log::Info(LogTag, "内购配置项数:{0},内购配置明细数:{1}", IapConf.size(), details);
}

void GameData::LoadRoles() {
    for (const TableRow& row : LoadTable("RoleConf"))
        Roles[row.Int(0)] = {row.Int(0), row.Text(1), row.Text(2)};
    Log::Info(LogTag, "角色数:{0}", Roles.size());
}

void GameData::LoadEmoji() {
    for (const TableRow& row : LoadTable("EmojiConf")) Emojis[row.Int(0)] = {row.Int(0), row.Text(1)};
    Log::Info(LogTag, "表情数:{0}", Emojis.size());
}

// Creates the illustrations first, then hands each fragment to the one named in its column 1.
// Fragments whose illustration is unknown are left out of the total.
void GameData::LoadIllustration() {
    for (const TableRow& row : LoadTable("IllustrationConf"))
        Illustrations[row.Int(0)].IllustrationId = row.Int(0);
    size_t fragments = 0;
    for (const TableRow& row : LoadTable("IllustrationFragmentConf")) {
        const auto illustration = Illustrations.find(row.Int(1));
        if (illustration == Illustrations.end()) continue;
        illustration->second.Fragments.push_back(
            {row.Int(0), row.Int(1), row.Int(2), row.IntOr(3, 0), row.Int(4)});
        ++fragments;
    }
    // Sorting waits until all fragments are in, since the rows may come in any order.
    for (auto& [id, illustration] : Illustrations) illustration.Sort();
    Log::Info(LogTag, "插画数:{0},插画碎片数:{1}", Illustrations.size(), fragments);
}

// Tasks are grouped by column 0, and a task may have an empty reward cell.
void GameData::LoadIllustrationTaskReward() {
    for (const TableRow& row : LoadTable("IllustrationTaskReward"))
        IllustrationTaskRewards[row.Int(0)].push_back(
            {row.Int(0), row.Int(1), row.Int(2), RewardsOrNone(row, 3)});
    Log::Info(LogTag, "插画任务奖励数:{0},类别数:{1}", CountIn(IllustrationTaskRewards),
              IllustrationTaskRewards.size());
}

void GameData::LoadDialogue() {
    for (const TableRow& row : LoadTable("DialogueConf")) {
        DialogueEntity line{row.Int(0), row.Int(1), row.Int(2), row.Int(3), {}};
        if (!row.IsEmpty(4))
            row.ForEachPair(4, [&](const std::string& role, int emoji) {
                line.Roles.push_back({ExtensionHelper::ToIntWithException(role), emoji});
            });
        // Lines with the same DialogueId are kept in table order. Within a line, "3;7,4;2" adds
        // role 3 with emoji 7, then role 4 with emoji 2; a repeated role stays as a second entry.
        Dialogues[line.DialogueId].push_back(line);
    }
    Log::Info(LogTag, "对白组数:{0},对白总数:{1}", Dialogues.size(), CountIn(Dialogues));
}

// Stories are created before their pages are read; a page without a story is logged and skipped,
// and the others keep their table order.
void GameData::LoadStory() {
    for (const TableRow& row : LoadTable("StoryConf")) Story[row.Int(0)] = {row.Int(0), {}};
    size_t pages = 0;
    for (const TableRow& row : LoadTable("StoryFragmentsConf")) {
        const auto story = Story.find(row.Int(0));
        if (story == Story.end()) {
            Log::Error(LogTag, "找不到故事:{0}", row.Int(0));
            continue;
        }
        story->second.Fragments.push_back({row.Int(0), row.Text(1)});
        ++pages;
    }
    Log::Info(LogTag, "故事数:{0},故事碎片总数:{1}", Story.size(), pages);
}

void GameData::LoadAssets() {
    for (const TableRow& row : LoadTable("AssetConf")) {
        // An asset may span several rows: the first creates it, and each one adds a step to
        // Increases.
        AssetEntity& asset = Assets[row.Int(0)];
        asset.AssetId = row.Int(0);
        AssetIncreaseEntity step{row.Int(2), row.Float(1), {}};
        row.ForEachPair(3, [&](const std::string& detail, int level) {
            step.Requires[ExtensionHelper::ToIntWithException(detail)] = level;
        });
        asset.Increases.push_back(step);
    }
    for (const TableRow& row : LoadTable("AssetDetailConf")) {
        const auto asset = Assets.find(row.Int(1));
        if (asset == Assets.end()) continue;
        auto& details = asset->second.Detail;
        // Rows with the same detail id merge into one entry. "7#1#1#50" and "7#1#2#80" give asset
        // 1 a single detail 7, with revenue 50 under key 1 and 80 under key 2.
        auto detail = std::ranges::find(details, row.Int(0), &AssetDetailEntity::AssetDetailId);
        if (detail == details.end()) detail = details.insert(details.end(), {row.Int(0), row.Int(1), {}});
        detail->Revenues[row.Int(2)] = row.Int(3);
    }
    // Pointers are taken only now because adding to a Detail list can move its elements.
    for (const auto& [id, asset] : Assets)
        for (const AssetDetailEntity& detail : asset.Detail) assetDetails[detail.AssetDetailId] = &detail;
    Log::Info(LogTag, "资产数:{0},资产明细数:{1}", Assets.size(), assetDetails.size());
}

void GameData::LoadAssetUpgrade() {
    for (const TableRow& row : LoadTable("AssetUpgradeConf")) {
        UpgradeEntity step{row.Int(0), row.Int(1), {}};
        if (row.Int(2) > 0) step.Rewards[RewardType::Coin] = row.Int(2);
        // These are assigned after the coins of column 2, so a coin entry in column 3 replaces
        // that amount instead of adding to it.
        for (const auto& [type, quantity] : RewardsOrNone(row, 3)) step.Rewards[type] = quantity;
        AssetUpgrade[step.Level] = step;
    }
    Log::Info(LogTag, "升级配置数:{0}", AssetUpgrade.size());
}

// Files each task under the asset detail it targets, not under its own id. Unlock conditions,
// preceding tasks and completion conditions may each be empty, so those cells are checked before
// parsing.
void GameData::LoadAssetTasks() {
    for (const TableRow& row : LoadTable("AssetTaskConf")) {
        AssetTaskEntity task;
        task.TaskId = row.Int(0);
        task.DestionAssetDetailId = row.Int(4);
        task.LevelIncrease = row.Int(5);
        if (!row.IsEmpty(1))
            row.ForEachPair(1, [&](const std::string& condition, int value) {
                const int kind = ExtensionHelper::ToIntWithException(condition);
                task.UnlockConditions[static_cast<AssetTaskUnlockCondition>(kind)] = value;
            });
        if (!row.IsEmpty(2)) task.PreTaskIds = row.Ints(2);
        if (!row.IsEmpty(3))
            row.ForEachPair(
                3, [&](const std::string& type, int amount) { task.CompleteConditions[type] = amount; });
        AssetTasks[task.DestionAssetDetailId].push_back(task);
    }
    Log::Info(LogTag, "资产任务数:{0},涉及资产明细数:{1}", CountIn(AssetTasks), AssetTasks.size());
}

}  // namespace Game
