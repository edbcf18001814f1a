/*
 * Runs the life of one level at a time for the handlers derived from this class. StartPlay keeps
 * or replaces the current level, Construct feeds it progress from the backup, and SaveLevelData
 * puts that progress back there. ConstructSaveData and LoadSaveData carry the same progress
 * through two prefixed entries of a map. PlayOver, Reset and SaveLevelData need a level that has
 * been started.
 */
#include "game/modes/game_play_base.h"

#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"

namespace Game {

std::string GamePlayBase::Prefix() const {
    // TriPeaks in mode Normal gives TriPeaks_Normal_, so handlers can share a map without their
    // entries colliding.
    return Fmt("{0}_{1}_", EnumName(Category()), EnumName(Mode()));
}

std::shared_ptr<ActiveLevel> GamePlayBase::StartPlay(const GameParameters& parameters) {
    const LevelData layout = parameters.Data ? *parameters.Data : GetLevelData();
    // The same level number is played again on the same object, so its SaveData lives on; another
    // number replaces the object.
    if (!CurrentActiveLevel || CurrentActiveLevel->LevelNumber() != layout.LevelNumber)
        CurrentActiveLevel = Construct(layout);
    ActiveLevel& level = *CurrentActiveLevel;
    // Both copies point to the same card records; a handler that changes cards has to clone them
    // first.
    level.LevelData = level.BackupData = layout;
    level.Config.LevelNumber = layout.LevelNumber;
    level.Multiple = parameters.Multiple;
    level.Template = parameters.Template;
    level.CardNumSeq = parameters.CardNumSeq;
    ++level.SaveData->StartTimes;
    return CurrentActiveLevel;
}

std::shared_ptr<ActiveLevel> GamePlayBase::Construct(const LevelData& levelData) {
    auto level = std::make_shared<ActiveLevel>(Category(), Mode());
    // A backup of another level stays where it is.
    if (!BackupLevelData || BackupLevelData->LevelNumber != levelData.LevelNumber) return level;
    // A completed backup lends only its flags: the level starts with fresh counts, and the backup
    // is kept.
    if (BackupLevelData->SaveData->Completed) {
        Log::Info(LogTag(), "有当前关卡{0}的备份数据,但是已完成,仅恢复完成状态", levelData.LevelNumber);
        level->SaveData->Completed = level->SaveData->EverWon = true;
        return level;
    }
    Log::Info(LogTag(), "有当前关卡{0}的备份数据,恢复数据", levelData.LevelNumber);
    // The level takes over the parked object itself, not a copy, so the backup can let go of it.
    level->SaveData = BackupLevelData->SaveData;
    BackupLevelData.reset();
    return level;
}

void GamePlayBase::PlayOver(const LevelCompletedData& data) {
    CurrentActiveLevel->Over(data.IsSucess);
}

void GamePlayBase::Reset() {
    CurrentActiveLevel->Reset();
    BackupLevelData.reset();
}

void GamePlayBase::SaveLevelData() {
    Log::Info(LogTag(), "备份关卡[{0}]数据", CurrentActiveLevel->LevelNumber());
    BackupLevelData = {CurrentActiveLevel->LevelNumber(), CurrentActiveLevel->SaveData};
}

ValueMap GamePlayBase::ConstructSaveData() const {
    const auto entries = [this](int levelNumber, const LevelSaveData& data) {
        return ValueMap{{Prefix() + "LevelId", levelNumber}, {Prefix() + "LevelData", data.Save()}};
    };
    // A started level wins over the backup, which is written only when there is no such level.
    if (CurrentActiveLevel) {
        Log::Info(LogTag(), "当前关卡{0}为最新关卡,保存当前关卡数据", CurrentActiveLevel->LevelNumber());
        return entries(CurrentActiveLevel->LevelNumber(), *CurrentActiveLevel->SaveData);
    }
    if (!BackupLevelData) return {};
    Log::Info(LogTag(), "用户没有玩任何关卡,继续保存原来的数据");
    return entries(BackupLevelData->LevelNumber, *BackupLevelData->SaveData);
}

bool GamePlayBase::LoadSaveData(const ValueMap& dic) {
    const auto data = dic.find(Prefix() + "LevelData");
    if (data == dic.end() || data->second.IsNull()) {
        Log::Info(LogTag(), "没有备份的数据");
        return true;
    }
    const std::string levelId = ExtensionHelper::Parse(dic, Prefix() + "LevelId", "");
    if (levelId.empty()) {
        Log::Error(LogTag(), "备份的数据解析失败");
        return true;
    }
    Log::Info(LogTag(), "有备份的数据");
    try {
        const auto* saved = data->second.If<ValueMap>();
        if (!saved) throw std::invalid_argument("the level's data is no map");
        // If the number or the map can't be read, the throw comes before the assignment, so an
        // earlier backup stays.
        BackupLevelData = {ExtensionHelper::ToIntWithException(levelId),
                           std::make_shared<LevelSaveData>(*saved)};
    } catch (...) {
        EventLog::Instance().ReportException(
            LogTag(), Fmt("解析存档数据({0}_{1})", EnumName(Category()), EnumName(Mode())));
    }
    return true;
}

}  // namespace Game
