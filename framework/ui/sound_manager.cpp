/*
 * Plays sounds by id, each on a node of its own, and tracks them in one list for loops and one for
 * single sounds. Play checks the switches, clears finished sounds, chooses a take, loads its clip
 * if needed and starts it. A jingle also starts a routine that lowers the music and raises it
 * again. Initial supplies the loader and the switches, so it comes before playing.
 */
#include "framework/ui/sound_manager.h"

#include <cmath>

#include "engine/basics/clock.h"
#include "engine/scene/game_time.h"
#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(SoundManager)

namespace {
constexpr auto LogTag = "SoundManager";
constexpr double ClimbPause = 0.45;        // seconds after which a climb begins anew
constexpr float BesideJingle = 0.25f;      // of the music's volume
// From full volume down to 0.25 takes about 0.19 s, the way back 0.75 s.
constexpr float StepBack = 4, Return = 1;  // volumes a second
}  // namespace

std::string SoundInfo::PathOf(int take) const {
    // The first take has the plain path and the numbering starts at 2: take 1 ends in _2.
    return ResourceFilePath + (take == 0 ? "" : "_" + std::to_string(take + 1));
}

void SoundManager::Initial(const std::vector<SoundInfo>& list, Load loader, std::function<bool()> musicOn,
                           std::function<bool()> soundOn) {
    load = std::move(loader);
    isMusicOn = std::move(musicOn);
    isSoundOn = std::move(soundOn);
    Log::Info(LogTag, "初始化音频资源,总数:{0}", list.size());
    for (const SoundInfo& info : list) {
        soundInfos[info.Id] = info;
        // Starts at once, which is why the loader and the switches are set above.
        if (info.IsMainMusic) Play(info.Id, true);
    }
}

const SoundInfo* SoundManager::GetSoundInfo(const std::string& id) const {
    const auto found = soundInfos.find(id);
    return found == soundInfos.end() ? nullptr : &found->second;
}

// The sound of that id, if its switch lets it be heard.
SoundInfo* SoundManager::Allowed(const std::string& id) {
    // With both switches off even an unknown id passes without an error in the log.
    if (!IsMusicOn() && !IsSoundOn()) return nullptr;
    const auto found = soundInfos.find(id);
    if (found == soundInfos.end()) {
        Log::Error(LogTag, "找不到音频(id:" + id + ")资源");
        return nullptr;
    }
    SoundInfo& info = found->second;
    return (info.Type == SoundType::Music ? IsMusicOn() : IsSoundOn()) ? &info : nullptr;
}

int SoundManager::ChooseTake(const SoundInfo& info) {
    if (info.Takes == 1) return 0;
    // An offset from 1 to Takes - 1 never leads back to the last take: with 4 takes, the last
    // being 2, an offset of 2 gives 4 % 4 = 0.
    if (!info.Climbs) return (info.LastTake + chance.Between(1, info.Takes - 1)) % info.Takes;
    // A climb goes up one take per play as long as the plays follow closely. With 5 takes it runs
    // 0, 1, 2, 3, 4, 2, 3, 4 and so on; with 2 it alternates.
    if (Clock::Current().RealSeconds() > info.PlayedAt + ClimbPause) return 0;
    // At the top it circles.
    return info.LastTake + 1 < info.Takes ? info.LastTake + 1 : std::max(0, info.Takes - 3);
}

float SoundManager::Volume(const SoundInfo& info) const {
    return info.ClipVolume * (info.Type == SoundType::Music ? musicLevel : 1);
}

Routine SoundManager::MakeRoom(Handle<AudioSource> jingle) {
    // Lowers the music while the jingle plays, then raises it until it is full again. It begins as
    // playing, so the first step always goes down; a jingle whose source is gone counts as
    // finished.
    for (bool playing = true; playing || musicLevel < 1; playing = jingle && jingle->player.IsPlaying()) {
        const float change = playing ? -StepBack : Return;
        musicLevel = std::clamp(musicLevel + change * GameTime::RealFrame(), BesideJingle, 1.f);
        for (const PlayingSound& loop : loopList) loop.source->player.SetVolume(Volume(*loop.info));
        co_await NextFrame();
    }
}

void SoundManager::Play(const std::string& id, bool loop, float playDelay) {
    SoundInfo* info = Allowed(id);
    if (!info) return;
    // Comes before the start below, because removing a sound notes its position in LeftAt.
    CleanUp();
    const int take = ChooseTake(*info);
    // AudioClip belongs to LastTake, so the comparison has to happen before LastTake is set.
    if (load && (!info->AudioClip || take != info->LastTake)) info->AudioClip = load(info->PathOf(take));
    info->LastTake = take;
    info->PlayedAt = Clock::Current().RealSeconds();

    AudioSource& source = Scene::Current().Create("sound_" + id, GetNode()).Add<AudioSource>();
    source.player.SetClip(info->AudioClip);
    source.player.SetLoop(loop);
    source.player.SetVolume(Volume(*info));
    // Looped music goes on where it was last removed; everything else starts from the beginning.
    source.player.Play(std::max(playDelay, 0.f), loop && info->Type == SoundType::Music ? info->LeftAt : 0);
    (loop ? loopList : singleList).push_back({info, source});
    if (!info->IsJingle) return;
    // Two routines would pull at the same musicLevel. The new one goes on from the level reached.
    makingRoom.Stop();
    makingRoom = StartCoroutine(MakeRoom(source));
}

template <class Condition>
void SoundManager::Remove(std::vector<PlayingSound>& list, Condition condition) {
    std::erase_if(list, [&](const PlayingSound& playing) {
        if (!condition(playing)) return false;
        // Read before the player is stopped and its node destroyed.
        playing.info->LeftAt = playing.source->player.Position();
        playing.source->player.Stop();
        playing.source->GetNode().Destroy();
        return true;
    });
}

void SoundManager::CleanUp() {
    Remove(singleList, [](const PlayingSound& playing) { return !playing.source->player.IsPlaying(); });
    // Main music stays listed even when it isn't playing, so that Continue still finds it.
    Remove(loopList, [](const PlayingSound& playing) {
        return !playing.source->player.IsPlaying() && !playing.info->IsMainMusic;
    });
}

void SoundManager::Stop(const std::string& id) {
    for (auto* list : {&singleList, &loopList})
        Remove(*list, [&](const PlayingSound& playing) { return playing.info->Id == id; });
}

void SoundManager::Stop(SoundType type) {
    for (auto* list : {&singleList, &loopList})
        Remove(*list, [&](const PlayingSound& playing) { return playing.info->Type == type; });
}

// Applies the action to every loop of that id and answers whether there was one, which lets
// Continue start the sound anew if not.
template <class Action>
bool SoundManager::ForEachLoop(const std::string& id, Action action) {
    bool any = false;
    for (const PlayingSound& playing : loopList) {
        if (playing.info->Id != id) continue;
        any = true;
        action(playing.source->player);
    }
    return any;
}

void SoundManager::Pause(const std::string& id) {
    ForEachLoop(id, [](AudioPlayer& player) { player.Pause(); });
}

void SoundManager::Continue(const std::string& id) {
    // Keeps a sound silent whose switch is off.
    if (!Allowed(id)) return;
    if (ForEachLoop(id, [](AudioPlayer& player) { player.Resume(); })) return;
    Log::Debug(LogTag, "播放列表无音频[" + id + "]资源,重新考开始播放");
    Play(id, true);
}

void SoundManager::SetVolum(const std::string& id, float volum) {
    // Reaches only the player: MakeRoom works out its volumes from ClipVolume.
    ForEachLoop(id, [&](AudioPlayer& player) {
        if (player.IsPlaying()) player.SetVolume(volum);
    });
}

Routine SoundManager::LoadAll() {
    if (!load) {
        Log::Error(LogTag, "未初始化加载方法");
        co_return;
    }
    int count = 0;
    for (auto& [id, info] : soundInfos) {
        for (int take = 0; take < info.Takes; ++take) {
            // The take that AudioClip already holds needs no loading.
            if (info.AudioClip && take == info.LastTake) continue;
            const auto clip = load(info.PathOf(take));
            // Only the first clip is kept here, together with its take; Play asks the loader again
            // for another one.
            if (!info.AudioClip) info.AudioClip = clip, info.LastTake = take;
            ++count;
            // One load per frame spreads the work.
            co_await NextFrame();
        }
    }
    Log::Info(LogTag, "成功加载了{0}个音频资源", count);
}

}  // namespace Pellam
