/*
 * Loads the fixed tables at the start, derives the tools' unlock levels and then answers questions
 * about prices, levels, guides and assets. Initial has to run before the questions, which read the
 * filled maps; some also depend on the player's current level in UserInfo or on the booster grade.
 * Many answers are pointers or references into those maps, so they hold only while the rows stay
 * in place.
 */
#include "game/data/tables/game_data.h"

#include <algorithm>

#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"

namespace Game {

namespace {

// Turns a missing key into an out_of_range that names the kind of row and the key. The reference
// points into `map`, so never pass a temporary one.
template <class Map>
const auto& RowOf(const Map& map, const typename Map::key_type& key, const char* what) {
    const auto found = map.find(key);
    if (found == map.end()) throw std::out_of_range(Fmt("no {0} {1}", what, key));
    return found->second;
}

}  // namespace

// Boosts is const and has to be filled here. Each key equals its row's SerialNo; row 1 keeps the
// defaults of BoostEntity for everything else.
GameData::GameData()
    : Boosts{
          {1, {.SerialNo = 1}},
          {2,
           {.SerialNo = 2,
            .Multiple = 2,
            .BoosterMultiple = 2,
            .CoinMultiple = 2,
            .GemMultiple = 3,
            .UnlockLevel = 30}},
          {3,
           {.SerialNo = 3,
            .Multiple = 4,
            .BoosterMultiple = 3,
            .CoinMultiple = 4,
            .GemMultiple = 7,
            .UnlockLevel = 40}},
      } {}

void GameData::Initial() {
    LoadLevelConf();
    LoadAdditional();
    LoadStreak();
    LoadTools();
    LoadLevelGuide();
    LoadLevelChapterRewards();
    LoadCombinationRoute();
    LoadGameResource();
    LoadLottery();
    LoadIap();
    LoadRoles();
    LoadEmoji();
    LoadIllustration();
    LoadIllustrationTaskReward();
    LoadDialogue();
    LoadStory();
    LoadAssets();
    LoadAssetUpgrade();
    LoadAssetTasks();
    // Comes last because it reads the loaded levels. When a loader throws, it never runs, so no
    // unlock levels are derived.
    AfterInitial();
}

void GameData::AfterInitial() {
    // The map runs by ascending level and try_emplace keeps the first entry, so a tool offered at
    // levels 5 and 9 is stored with 5.
    for (const auto& [number, level] : LevelConfig)
        for (const std::string& tool : level.Tools) BoosterToolUnlockInfo.try_emplace(tool, number);
    // Sets the grades before the store is prepared, since StoreGrade chooses what products hold.
    // The list it returns isn't needed here.
    CheckData();
    InitialIap();
}

int GameData::GetToolCost(int levelNumber, const std::string& toolType, int multiple, int validTimes) const {
    // Looked up before the tool is known, so an unknown level throws even for boosters and fixed
    // prices.
    const LevelEntity& level = RowOf(LevelConfig, levelNumber, "level");
    const std::vector<int>* costs = nullptr;
    const std::vector<float>* ramp = nullptr;
    if (toolType == RewardType::FiveCards) {
        costs = &level.FiveCardsCost;
        ramp = &level.FiveCardsMulti;
    } else if (toolType == RewardType::WildCard) {
        costs = &level.WildCardCost;
        ramp = &level.WildCardMulti;
    } else if (toolType == RewardType::BackTool) {
        costs = &level.BackCost;
        ramp = &level.BackMulti;
    } else if (BoosterToolConfig.contains(toolType)) {
        // Boosters cost by grade alone; level, multiplier and earlier purchases don't count.
        return RowOf(BoosterToolConfig.at(toolType), BoosterToolGrade, "price of a booster at grade");
    } else {
        return toolType == RewardType::MagicTool ? 1300 : toolType == RewardType::ShuffleTool ? 1500 : 0;
    }

    const auto require = [&](bool condition, const char* message) {
        if (!condition) throw std::runtime_error(Fmt(message, levelNumber, toolType));
    };
    require(!costs->empty(), "找不到关卡[{0}]的道具[{1}]基础价格配置");
    // Must precede the clamp below, where an empty ramp would make size() - 1 wrap around.
    require(!ramp->empty(), "找不到关卡[{0}]的道具[{1}]倍数配置");
    require(costs->size() > 2, "关卡[{0}]的道具[{1}]基础价格配置错误");
    // Purchases beyond the ramp's end keep its last factor: with three factors, the fourth
    // purchase still uses the third.
    const float factor = (*ramp)[std::clamp<size_t>(validTimes, 0, ramp->size() - 1)];
    // `multiple` counts from 1. Prices are rounded to whole tens, halves to the even one: 1230 at
    // factor 1.5 gives 184.5 tens, hence 1840.
    const float tens = static_cast<float>(costs->at(multiple - 1)) * factor / 10;
    return ClampToInt(static_cast<int64_t>(RoundHalfEven(tens)) * 10);
}

int GameData::GetLevelPrice(GameCategory category, PlayMode mode, int lvlNum, int multiple) const {
    // Only the category and mode with value 0 cost anything; the others are free, even for a level
    // without a row.
    if (category != GameCategory{} || mode != PlayMode{}) return 0;
    return multiple * RowOf(LevelConfig, lvlNum, "level").Cost;
}

const LevelEntity* GameData::GetLatestLevelConfig() const {
    // Finds the first row above the player's level and steps back. With rows 1, 5 and 10, level 7
    // gets row 5.
    const auto next = LevelConfig.upper_bound(UserInfo::Instance().Level());
    return next == LevelConfig.begin() ? nullptr : &std::prev(next)->second;
}

bool GameData::IsAtLastLevel() const {
    return !LevelConfig.contains(UserInfo::Instance().Level() + 1);
}

const std::vector<const LevelEntity*>& GameData::GetLevelsByChapter(int chapter) const {
    return RowOf(levelChapters, chapter, "chapter");
}

std::vector<GuideType> GameData::GetLevelGuideList(int level) const {
    // Unlike most lookups here, a level without a row gives an empty list instead of throwing.
    const auto row = LevelConfig.find(level < 0 ? UserInfo::Instance().Level() : level);
    return row == LevelConfig.end() ? std::vector<GuideType>() : row->second.GuideTypeList;
}

const std::vector<const CombinationRouteEntity*>& GameData::GetCombinationRoutes(int cardCount) const {
    const auto routes = combinationsByCount.find(cardCount);
    if (routes == combinationsByCount.end())
        throw std::out_of_range(Fmt("找不到组合数为[{0}]的牌路配置", cardCount));
    return routes->second;
}

int GameData::GetExpByLevel(int level) const {
    const auto next = AssetUpgrade.upper_bound(level);
    return next == AssetUpgrade.begin() ? 0 : std::prev(next)->second.Exp;
}

std::pair<int, int> GameData::CalculateLevelByTotalExp(int totalExp) const {
    // Pays for each step in turn. With steps of 100 and 150, a total of 180 pays the first and
    // leaves {2, 80}; exactly 100 gives {2, 0}. Past the last row, the level stays one above it
    // and the rest piles up.
    int level = 1;
    for (const auto& [number, step] : AssetUpgrade) {
        if (totalExp < step.Exp) break;
        totalExp -= step.Exp;
        level = number + 1;
    }
    return {level, totalExp};
}

OrderedMap<int, std::vector<const AssetTaskEntity*>> GameData::GetAssetTasks() const {
    OrderedMap<int, std::vector<const AssetTaskEntity*>> byFragment;
    // A task with conditions on two fragments appears under both; one without such a condition is
    // left out.
    for (const auto& [detail, tasks] : AssetTasks)
        for (const AssetTaskEntity& task : tasks)
            for (const auto& [condition, value] : task.UnlockConditions)
                if (condition == AssetTaskUnlockCondition::IllustrationFragment)
                    byFragment[value].push_back(&task);
    return byFragment;
}

const AssetDetailEntity& GameData::GetAssetDetail(int assetDetailId) const {
    return *RowOf(assetDetails, assetDetailId, "asset detail");
}

}  // namespace Game
