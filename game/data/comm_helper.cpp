/*
 * Plays sounds, chooses the background music for the current screen and flips the player's music
 * and sound settings, with two small calendar helpers at the end.
 * GameData::CurrentBackgroundMusicId records the track that is on; the functions that change or
 * stop the music must keep it in step with SoundManager.
 */
#include "game/data/comm_helper.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/sound_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"

namespace Game::CommHelper {

namespace {

constexpr auto LogTag = "CommHelper";

// The id is taken by value because the routine goes on after its caller has returned, when a
// reference could dangle.
Routine RepeatAudio(std::string id, float interval, int num, float delayStart) {
    co_await Seconds(delayStart);
    for (; num > 0; --num) {
        PlayAudio(id);
        co_await Seconds(interval);
    }
}

}  // namespace

void PlayAudio(const std::string& id, int playTime) {
    // An empty id leaves the pointer null, so the loop below doesn't run.
    SoundManager* sounds = id.empty() ? nullptr : SoundManager::Instance();
    for (; sounds && playTime > 0; --playTime) sounds->Play(id);
}

RoutineHandle LoopPlayAudio(const std::string& id, float interval, int num, float delayStart) {
    return Routines::Start(RepeatAudio(id, interval, num, delayStart), nullptr, nullptr);
}

void ChangeBackgroundMusic() {
    if (!UserInfo::Instance().IsMusicOn) return;
    const std::string screen = ScreenManager::Instance().CurrentScreenId();
    if (screen == PageId::LevelCompletedPage) return StopBackgroundMusic();
    if (screen != PageId::GamePage) return ChangeBackgroundMusicById(ResPath::DefaultBgm);

    const GameData& data = GameData::Instance();
    const LevelEntity* level = data.GetLatestLevelConfig();
    const auto resource = data.GameResources.find(level ? level->GameResourceId : -1);
    if (resource == data.GameResources.end())
        Log::Error(LogTag, "不存在游戏背景音乐资源[{0}]", level ? level->GameResourceId : -1);
    else
        ChangeBackgroundMusicById(resource->second.BackgroudMusic);
}

void ChangeBackgroundMusicById(const std::string& id) {
    const std::string previous = GameData::CurrentBackgroundMusicId;
    SoundManager* sounds = SoundManager::Instance();
    // A track that is already on isn't started over. Without a SoundManager the recorded id stays
    // as it was, so a later call can still make the change.
    if (id == previous || !sounds) return;
    Log::Debug(LogTag, "背景音乐切换:" + previous + "-->" + id);
    // The default music is only paused, so that it can continue later; other tracks are stopped
    // and start anew. An empty id ends the old track and starts none.
    if (previous == ResPath::DefaultBgm)
        sounds->Pause(previous);
    else if (!previous.empty())
        sounds->Stop(previous);

    GameData::CurrentBackgroundMusicId = id;
    if (id == ResPath::DefaultBgm)
        sounds->Continue(id);
    else if (!id.empty())
        sounds->Play(id, true);
}

void StopBackgroundMusic() {
    if (SoundManager* sounds = SoundManager::Instance()) sounds->Stop(SoundType::Music);
    // If the id stayed, asking for the same track again would return early in
    // ChangeBackgroundMusicById, and switching the music back on would bring silence.
    GameData::CurrentBackgroundMusicId.clear();
}

bool SwitchMusic() {
    bool& on = UserInfo::Instance().IsMusicOn;
    // The flag has to flip first, since ChangeBackgroundMusic does nothing while it is off.
    on = !on;
    on ? ChangeBackgroundMusic() : StopBackgroundMusic();
    SaveManager::Instance().SaveInBackground();
    return on;
}

bool SwitchSound() {
    bool& on = UserInfo::Instance().IsSoundOn;
    on = !on;
    SaveManager::Instance().SaveInBackground();
    return on;
}

DateTime GetSunDay(int n) {
    const DateTime today = GameContext::Today();
    // On a Wednesday, day 3, this is 4, so n = 0 gives the coming Sunday and n = 1 the one 11 days
    // ahead. On a Sunday it is 0, and n = 0 means today.
    const int toSunday = (7 - today.DayOfWeek()) % 7;
    return today.AddDays(toSunday + 7 * n);
}

std::string GetMonthShortName(int month) {
    return LocalizedText("Month_" + std::to_string(month));
}

}  // namespace Game::CommHelper
