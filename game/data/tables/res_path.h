/*
 * Names the folders, resource paths and sound ids that the game code shares. The functions at the
 * top give absolute places in the player's folder and touch the disk on first use, while the
 * constants are plain text fixed at compile time. Being inline, the constants can be included from
 * many sources and still be one object each. The groups near the end sort some of the sound ids by
 * how they are played, and Musics and Audios return the full lists.
 */
#pragma once

#include <array>
#include <string>
#include <vector>

namespace Game {

// Where things lie, and what sounds are called.
namespace ResPath {

// In the player's folder; all of them exist after the first use of any.
std::string ResourcesRootDir();
// The path of a file, so unlike the folders below it has no trailing slash.
std::string AppConfigFileFullName();
// Like the other folder functions, returns a path ending in a slash, ready for a file name.
std::string DownLoadLevelDataPath();
std::string GenerateMaskPath();
std::string DownloadImagePath();
// The folder behind this one is called BI, not after the function.
std::string DownLoadBackgroundPath();

// Where whoever ships the game keeps its certificates; empty when there are none.
std::string StreamingAssetsPath();

// Among the resources.
inline constexpr const char* DataBasePath = "Data/";
// Full resource names, written without an extension, as LoadTable does when it appends a table
// name to DataBasePath.
inline constexpr const char* UIConf = "Data/UIConf";
inline constexpr const char* TestDeviceConf = "Data/TestDeviceConf";
// Constants that end in a slash take a name directly behind them.
inline constexpr const char* LevelDataRootDir = "Data/Levels/";
inline constexpr const char* UIPrefabRootPath = "Prefabs/Pages/";
inline constexpr const char* SpriteSheetPath = "Images/SpriteSheets/";
inline constexpr const char* BuildingSpritePath = "Images/Buildings/";
inline constexpr const char* StoreItemImageRootPath = "Images/Store/";
inline constexpr std::array CardImages = {"Images/SpriteSheets/Cards1"};
// This and the music folder carry no trailing slash, so whoever joins a name to them has to supply
// the separator.
inline constexpr const char* AudioSourceBaseDir = "Audio";
inline constexpr const char* BackgroundMusicDir = "Audio/Bgm";

// The image of the built-in starter package; the bundles use the same word with a number from 1 to
// 6.
inline constexpr const char* GiftPackageDefaultImage = "GiftPackage";
inline constexpr const char* InnerImageNamePrefix = "Inner:";
inline constexpr const char* RewardNumberPrefix = "+";

inline constexpr const char* DefaultBgm = "bkg_home";
// Musics picks these two by index, so it must be changed along with the array.
inline constexpr std::array GameBgm = {"bkg_game_1", "bkg_game_2"};
inline constexpr const char* AssetBgm = "bkg_areas";

// From here to AssetRepair, each id is also listed by hand in Audios. The text often differs from
// the constant, as with CountDown and "tick", so search for both when renaming.
inline constexpr const char* ClickButtonAudio = "btn-click";
inline constexpr const char* OpenPageAudio = "ui_slide_in";
inline constexpr const char* ClosePageAudio = "ui_slide_out";
inline constexpr const char* CollectCoinAudio = "collect_coins";
inline constexpr const char* CollectRewardAudio = "collect_reward";
inline constexpr const char* GameOverSuccess = "game_over_success";
inline constexpr const char* GameOverFailed = "game_over_failed";
inline constexpr const char* CompletedNewLevelAudio = "game_win_progress_bar";
inline constexpr const char* ShoppingCompletedAudio = "shop_purchase_complete";
inline constexpr const char* AddScoreAudio = "add_score";
inline constexpr const char* DailyRewardShow = "daily_reward_show";
inline constexpr const char* Put = "put";
inline constexpr const char* Down = "down";
inline constexpr const char* CountDown = "tick";
inline constexpr const char* MissEliminateCard = "miss_eliminate_card";
inline constexpr const char* WildCardTip = "wild_card_tip";
inline constexpr const char* SupperReward = "supper_reward";
inline constexpr const char* BoxBump = "box_bump";
inline constexpr const char* RewardCardShow = "reward_card_show";
inline constexpr const char* CardBoxOpen = "card_box_open";
inline constexpr const char* CollectStreakReward = "collect_streak_reward";
inline constexpr const char* ClickWrong = "card_click_wrong";
inline constexpr const char* KlondikeAutoCompleted = "klondike_autocomplete";
inline constexpr const char* FlipupCard = "flip_up_card";
inline constexpr const char* UseRemoveCards = "use_remove_cards";
inline constexpr const char* UseDeskWilds = "use_desk_wild_cards";
inline constexpr const char* KlondikeMagicTool = "klondike_magic";
inline constexpr const char* KlondikeShuffleTool = "klondike_shuffle";
inline constexpr const char* Spin = "spin";
inline constexpr const char* UseRemoveThreeCards = "remove_three_cards";
inline constexpr const char* RestCard = "rest_card";
inline constexpr const char* CutObstacle = "card_elimi_multy_sound";
inline constexpr const char* IncreaseOrDecrease = "gear_rotation";
inline constexpr const char* Bomb = "item_special_bomb";
inline constexpr const char* LevelJump = "level_jump";
inline constexpr const char* ChangeChapter = "change_chapter";
inline constexpr const char* PreChapter = "pre_chapter";
inline constexpr const char* NextChapter = "next_chapter";
inline constexpr const char* DeskCardsDown = "desk_cards_down";
inline constexpr const char* UseWildCardAudio = "use_wild_card";
inline constexpr const char* UseBackToolAudio = "use_back_tool";
inline constexpr const char* UseAddFiveCardsAudio = "use_add_five_cards";
inline constexpr const char* CoinCard = "card_coins_sound";
inline constexpr const char* CloudWindAudio = "cloud_sound";
inline constexpr const char* StoneExplode = "item_stone_explode";
inline constexpr const char* ClockUnlock = "clock_unlock";
inline constexpr const char* Jump = "jump";
inline constexpr const char* LightShine = "light_shine";
inline constexpr const char* ToolOverview = "tool_fly";
inline constexpr const char* BalloonWindSound = "balloon_wind";
inline constexpr const char* AssetClean = "asset_clean";
inline constexpr const char* AssetRepair = "asset_repair";
// A second name for the same id: changing CollectStreakReward changes this as well.
inline constexpr const char* AddCard = CollectStreakReward;
// Audios copies this array and Streaks whole, so new entries are picked up there.
inline constexpr std::array CardBoom = {"card_boom_countdown_1", "card_boom_countdown_2"};
// Numbered from 1 while the array counts from 0: the fifth sound, "streaks5", is Streaks[4].
inline constexpr std::array Streaks = {"streaks1",  "streaks2",  "streaks3",  "streaks4",  "streaks5",
                                       "streaks6",  "streaks7",  "streaks8",  "streaks9",  "streaks10",
                                       "streaks11", "streaks12", "streaks13", "streaks14", "streaks15"};

// Heard so often that each has several takes. Runs of the second kind climb.
inline constexpr std::array VariedAudios = {ClickButtonAudio, FlipupCard, Put, Down, DeskCardsDown};
// Through AddCard this also covers CollectStreakReward. The elements are character pointers, so
// look up an id by comparing text, not with == on two pointers.
inline constexpr std::array ClimbingAudios = {CollectCoinAudio, AddScoreAudio, AddCard, RestCard};
// Takes per id: 4 for each of the 5 varied ids makes 20, and 8 for each of the 4 climbing ids
// makes 32.
inline constexpr int VariedTakes = 4, ClimbingTakes = 8;
// These ids are in Audios too; the group only marks them out.
inline constexpr std::array Jingles = {GameOverSuccess, GameOverFailed, SupperReward};

// The ids of everything that can be heard.
std::vector<std::string> Musics();
// Holds no music: the ids from Musics are separate, and everything audible is the two lists
// together.
std::vector<std::string> Audios();

}  // namespace ResPath

}  // namespace Game
