#pragma once

#include <map>
#include <memory>
#include <vector>

#include "framework/core/single_instance.h"
#include "game/data/records/asset_records.h"
#include "game/data/records/level_records.h"
#include "game/data/records/lottery_entity.h"
#include "game/data/records/product_records.h"
#include "game/data/records/story_records.h"
#include "game/data/tables/table.h"

namespace Game {

enum class GameCategory : int;
enum class PlayMode : int;

using Product = std::shared_ptr<IAP::ProductEntity>;

// Everything that is fixed: the tables, read once when the game starts, the questions about them, and what
// the store sells. A question about a row that does not exist throws std::out_of_range.
class GameData final : public SingleInstanceBase<GameData> {
public:
    static constexpr auto RemoveAdsProductId = "remove_ads";
    static constexpr auto PiggyBankProductId = "piggy_bank";
    static constexpr auto StarterProductId = "independent_starter";
    static constexpr auto WelcomeProductId = "independent_welcome";
    static constexpr auto GoldPassProductId = "gold_pass";
    static constexpr auto CardGuidePrefix = "txt_guide_";

    static constexpr int AssetRewardIntervalMinutes = 60;
    static constexpr int AssetAdditionalIntervalMinutes = 480;
    static constexpr int MaxBoosterToolCount = 10;
    static constexpr int DefaultCoins = 20000;
    static constexpr int DefaultGems = 0;
    static constexpr int FirstStartDialogId = 100;
    static constexpr int FirstOpenDialogId = 101;

    inline static std::string CurrentBackgroundMusicId;  // empty when none plays

    std::map<int, LevelEntity> LevelConfig;
    std::map<int, GameResourceEntity> GameResources;
    std::map<int, std::vector<AdditionalEntity>> LevelAdditional;  // by level
    std::map<int, StreakEntity> StreakConfig;
    std::map<int, Rewards> LevelChapterRewards;
    std::map<int, std::vector<LotteryEntity>> LottoryConfig;      // by wheel
    std::map<std::string, std::map<int, int>> BoosterToolConfig;  // coins, by tool and grade
    std::map<std::string, int> BoosterToolUnlockInfo;             // first level that offers the tool
    std::map<int, GuideType> GuideConfig;
    OrderedMap<int, CombinationRouteEntity> Combinations;
    std::map<int, RoleEntity> Roles;
    std::map<int, EmojiEntity> Emojis;
    std::map<int, IllustrationEntity> Illustrations;
    std::map<int, std::vector<IllustrationTaskReward>> IllustrationTaskRewards;  // by illustration
    std::map<int, std::vector<DialogueEntity>> Dialogues;
    std::map<int, StoryEntity> Story;
    OrderedMap<int, AssetEntity> Assets;
    std::map<int, UpgradeEntity> AssetUpgrade;
    OrderedMap<int, std::vector<AssetTaskEntity>> AssetTasks;  // by the detail they repair
    std::map<std::string, IAP::IapConf> IapConf;
    const std::map<int, BoostEntity> Boosts;

    std::vector<Product> ProductList;
    int StoreGrade = 1;        // chooses what products hold
    int BoosterToolGrade = 1;  // chooses what boosters cost

    GameData();
    // Throws TableError; the tables after the faulty one stay empty.
    void Initial();

    // `multiple` is the number of the chosen multiplier row, `validTimes` how often the tool has been bought
    // in this level.
    int GetToolCost(int levelNumber, const std::string& toolType, int multiple, int validTimes) const;
    int GetLevelPrice(GameCategory category, PlayMode mode, int lvlNum, int multiple) const;

    // The row in force for the player: his level's, else the last one before it, else none.
    const LevelEntity* GetLatestLevelConfig() const;
    // Nobody waits for levels that don't exist.
    bool IsAtLastLevel() const;
    const std::vector<const LevelEntity*>& GetLevelsByChapter(int chapter) const;
    // A negative level stands for the player's.
    std::vector<GuideType> GetLevelGuideList(int level) const;
    const std::vector<const CombinationRouteEntity*>& GetCombinationRoutes(int cardCount) const;

    int GetExpByLevel(int level) const;
    // The level, and the experience gained in it.
    std::pair<int, int> CalculateLevelByTotalExp(int totalExp) const;
    // By the story fragment that makes them possible.
    OrderedMap<int, std::vector<const AssetTaskEntity*>> GetAssetTasks() const;
    const AssetDetailEntity& GetAssetDetail(int assetDetailId) const;

    // Sets both grades by the player's level; answers what waits on the map after the level he has just
    // passed.
    std::vector<AdditionalEntity> CheckData();
    void InitialIap();
    void RemoveUnpurchasableProduct();
    Product GetProduct(const std::string& productId) const;
    std::vector<Product> GetProducts(const std::function<bool(const IAP::ProductEntity&)>& where) const;

private:
    void LoadLevelConf();
    void LoadAdditional();
    void LoadStreak();
    void LoadTools();
    void LoadLevelGuide();
    void LoadLevelChapterRewards();
    void LoadCombinationRoute();
    void LoadGameResource();
    void LoadLottery();
    void LoadIap();
    void LoadRoles();
    void LoadEmoji();
    void LoadIllustration();
    void LoadIllustrationTaskReward();
    void LoadDialogue();
    void LoadStory();
    void LoadAssets();
    void LoadAssetUpgrade();
    void LoadAssetTasks();
    void AfterInitial();
    void FillFromTables(IAP::ProductEntity& product);

    std::map<int, std::vector<const LevelEntity*>> levelChapters;
    std::map<int, std::vector<const CombinationRouteEntity*>> combinationsByCount;
    std::map<int, const AssetDetailEntity*> assetDetails;
};

}  // namespace Game
