/*
 * Works out the writable folders in the player's storage and lists the ids of the sounds. The
 * folder functions all go through ResourcesRootDir, whose first call creates the whole set and
 * fixes the root for the rest of the run. Musics and Audios gather the constants of the header
 * into lists by hand, so a new constant has to be added here too.
 */
#include "game/data/tables/res_path.h"

#include <filesystem>

#include "engine/platform/paths.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/reports/log.h"

namespace Game::ResPath {

namespace {

// Returns the root with a trailing slash, which lets callers append names directly.
std::string CreateFolders() {
    const std::string root = Engine::Paths::Persistent().string() + "/";
    // The empty name stands for the root itself.
    for (const char* folder : {"", "Images/", "BI/", "Levels/", "Masks/"}) {
        std::error_code error;
        // The error_code overload reports failure without throwing, and a folder that already
        // exists is not an error. A failure is only logged: the remaining folders are still tried
        // and the path is returned regardless.
        std::filesystem::create_directories(root + folder, error);
        if (error) Pellam::Log::Error("ResPath", error.message());
    }
    return root;
}

}  // namespace

std::string ResourcesRootDir() {
    // A function-local static is initialised once, even if several threads arrive together. A
    // folder deleted later in the run is therefore not created again.
    static const std::string root = CreateFolders();
    return root;
}

std::string AppConfigFileFullName() {
    return ResourcesRootDir() + "conf";
}

std::string DownLoadLevelDataPath() {
    return ResourcesRootDir() + "Levels/";
}

std::string GenerateMaskPath() {
    return ResourcesRootDir() + "Masks/";
}

std::string DownloadImagePath() {
    return ResourcesRootDir() + "Images/";
}

std::string DownLoadBackgroundPath() {
    return ResourcesRootDir() + "BI/";
}

// Does not go through ResourcesRootDir, so asking for it creates no folders.
std::string StreamingAssetsPath() {
    return Engine::ShippedSetting("certificate_folder");
}

// Takes the GameBgm entries by index, so a third one would have to be added here.
std::vector<std::string> Musics() {
    return {DefaultBgm, GameBgm[0], GameBgm[1], AssetBgm};
}

// AddCard is left out because it is the same id as CollectStreakReward, which would otherwise
// appear twice.
std::vector<std::string> Audios() {
    std::vector<std::string> ids = {ClickButtonAudio,
                                    OpenPageAudio,
                                    ClosePageAudio,
                                    CollectCoinAudio,
                                    CollectRewardAudio,
                                    GameOverSuccess,
                                    GameOverFailed,
                                    CompletedNewLevelAudio,
                                    ShoppingCompletedAudio,
                                    AddScoreAudio,
                                    DailyRewardShow,
                                    Put,
                                    Down,
                                    CountDown,
                                    MissEliminateCard,
                                    WildCardTip,
                                    SupperReward,
                                    BoxBump,
                                    RewardCardShow,
                                    CardBoxOpen,
                                    CollectStreakReward,
                                    ClickWrong,
                                    KlondikeAutoCompleted,
                                    FlipupCard,
                                    UseRemoveCards,
                                    UseDeskWilds,
                                    KlondikeMagicTool,
                                    KlondikeShuffleTool,
                                    Spin,
                                    UseRemoveThreeCards,
                                    RestCard,
                                    CutObstacle,
                                    IncreaseOrDecrease,
                                    Bomb,
                                    LevelJump,
                                    ChangeChapter,
                                    PreChapter,
                                    NextChapter,
                                    DeskCardsDown,
                                    UseWildCardAudio,
                                    UseBackToolAudio,
                                    UseAddFiveCardsAudio,
                                    CoinCard,
                                    CloudWindAudio,
                                    StoneExplode,
                                    ClockUnlock,
                                    Jump,
                                    LightShine,
                                    ToolOverview,
                                    BalloonWindSound,
                                    AssetClean,
                                    AssetRepair};
    // Copied as ranges, so these two arrays can grow without a change here. They bring the 52 ids
    // above to 69.
    ids.insert(ids.end(), CardBoom.begin(), CardBoom.end());
    ids.insert(ids.end(), Streaks.begin(), Streaks.end());
    return ids;
}

}  // namespace Game::ResPath
