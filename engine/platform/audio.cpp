/*
 * Plays sounds and music through SDL_mixer. Short clips are loaded whole and played on channels;
 * long ones are streamed through the single music slot. A player keeps its position by the clock,
 * not by asking the device, so it goes on even if its sound gets no channel. Play only sets the
 * times; StartIfDue hands the clip to the device when it is due, and Audio::Update has to be
 * called regularly for delayed starts and for music that waits for a fade. Mixer records who holds
 * which channel.
 */
#include "engine/platform/audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <stdexcept>
#include <vector>

#include "engine/basics/clock.h"
#include "engine/basics/console.h"
#include "engine/basics/guard.h"
#include "engine/platform/paths.h"

namespace Engine {
namespace {

constexpr double streamedFrom = 15;  // seconds
constexpr int channelCount = 128;
constexpr int fadeOut = 250, fadeIn = 400;  // milliseconds, for music

// Leaked on purpose: players may outlive every other static object.
struct Mixer {
    std::set<AudioPlayer*> players;
    // Indexed by channel number. An entry may outlast its sound, until another player gets the
    // channel.
    std::vector<const AudioPlayer*> channelHolders = std::vector<const AudioPlayer*>(channelCount);
    const AudioPlayer* musicHolder = nullptr;
    // Set while everything is suspended; suspendedSeconds sums up the suspensions that are over.
    std::optional<double> suspendedAt;
    double suspendedSeconds = 0;
};

Mixer& TheMixer() {
    static auto* mixer = new Mixer;
    return *mixer;
}

// Clips are stored at half their loudness, so that many fit together. Here the whole gets it back, and the
// few peaks that would still be cut off are rounded.
void Raise(void*, Uint8* stream, int length) {
    // Up to 0.75 the doubled value stays as it is, above that tanh bends it towards 1 without a
    // kink. A sample of 8192 becomes about 16384; one of 16384 would reach 1 and becomes about
    // 0.94 instead. The result thus always fits into 16 bits.
    constexpr float straight = 0.75f, room = 1 - straight, full = 32767;
    auto* samples = reinterpret_cast<Sint16*>(stream);
    for (Sint16* sample = samples; sample < samples + length / sizeof(Sint16); ++sample) {
        const float raised = *sample * 2 / full, above = std::abs(raised) - straight;
        const float level =
            above > 0 ? std::copysign(straight + room * std::tanh(above / room), raised) : raised;
        *sample = static_cast<Sint16>(std::lround(level * full));
    }
}

bool TryOpen() {
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0) return false;
    Mix_SetPostMix(Raise, nullptr);
    return Mix_AllocateChannels(channelCount) == channelCount;
}

void Open(bool withDevice) {
    // The first call decides for the whole run. OpenDevice has to come before the first clip is
    // loaded, or the silent driver stays.
    static std::once_flag once;
    std::call_once(once, [withDevice] {
        if (withDevice && TryOpen()) return;
        if (withDevice) Console::Warning(std::string("No sound device, playing silently: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // or the driver that failed stays chosen
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        if (!TryOpen()) Console::Error(std::string("Sound cannot start: ") + SDL_GetError());
    });
}

// A clock that stands still during suspension: suspended at 100 and resumed at 130, it reads 100
// at both moments and goes on from there.
double Now() {
    const Mixer& mixer = TheMixer();
    return mixer.suspendedAt.value_or(Clock::Current().RealSeconds()) - mixer.suspendedSeconds;
}

std::shared_ptr<const AudioClip> LoadFile(const std::string& path) {
    std::shared_ptr<const AudioClip> clip;
    const std::string base = (Paths::Resources() / path).string();
    Guard("Sound " + base, [&] {
        for (const char* extension : {".ogg", ".wav"}) {
            if (!std::filesystem::exists(base + extension)) continue;
            clip = std::make_shared<AudioClip>(base + extension);
            return;
        }
        throw std::runtime_error("there is no such .ogg or .wav file");
    });
    return clip;
}

// The mixer converts a loaded sound to the format of the device, so its bytes are measured by
// that: at 44100 Hz, stereo and 16 bits, 176400 bytes are one second.
double SecondsOf(const Mix_Chunk& sound) {
    int rate = 0, channels = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &channels);
    return double(sound.alen) / (rate * channels * (SDL_AUDIO_BITSIZE(format) / 8));
}

int MixerVolume(float volume) {
    return std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME);
}

}  // namespace

std::shared_ptr<const AudioClip> AudioClip::Load(const std::string& path) {
    static auto* clips = new std::map<std::string, std::shared_ptr<const AudioClip>>;
    // A path that could not be loaded keeps its empty entry, so it gives null again without
    // another try.
    const auto [clip, isNew] = clips->try_emplace(path);
    if (isNew) clip->second = LoadFile(path);
    return clip->second;
}

AudioClip::AudioClip(const std::string& file) {
    // SDL_mixer can't load before it has been opened, if only silently.
    Open(false);
    music = Mix_LoadMUS(file.c_str());
    if (!music) throw std::runtime_error(Mix_GetError());
    const double loop = Mix_GetMusicLoopLengthTime(music);  // what comes after it only smooths the seam
    seconds = loop > 0 ? loop : Mix_MusicDuration(music);
    // Long clips stay open as music. For shorter ones, and when no length is known, the music is
    // freed and the file loaded again as a sound.
    if (seconds >= streamedFrom) return;

    Mix_FreeMusic(music);
    music = nullptr;
    sound = Mix_LoadWAV(file.c_str());
    if (!sound) throw std::runtime_error(Mix_GetError());
    seconds = SecondsOf(*sound);
}

AudioClip::~AudioClip() {
    Mix_FreeMusic(music);
    Mix_FreeChunk(sound);
}

AudioPlayer::AudioPlayer() {
    TheMixer().players.insert(this);
}

AudioPlayer::~AudioPlayer() {
    Stop();
    TheMixer().players.erase(this);
}

void AudioPlayer::SetClip(std::shared_ptr<const AudioClip> newClip) {
    Stop();
    clip = std::move(newClip);
}

void AudioPlayer::SetVolume(float newVolume) {
    volume = newVolume;
    if (HoldsDevice()) ApplyVolume();
}

void AudioPlayer::Play(double delaySeconds, double from) {
    Stop();
    if (!clip) return;
    state = State::Playing;
    begin = from;
    // Puts the position at begin less the delay: from 5 with a delay of 2 it starts at 3 and is
    // due on reaching 5.
    startedAt = Now() + delaySeconds - begin;
    StartIfDue();
}

void AudioPlayer::Pause() {
    if (!IsPlaying()) return;
    // Has to be read before the state changes, as Position answers pausedAt once paused.
    pausedAt = Position();
    state = State::Paused;
    if (!HoldsDevice()) return;
    // There is only one music slot, so paused music gives it up, while a sound keeps its channel.
    clip->music ? LeaveDevice() : PauseDevice(true);
}

void AudioPlayer::Resume() {
    if (state != State::Paused) return;
    state = State::Playing;
    // Moves the start so that the position goes on from pausedAt, also when the pause fell into
    // the delay.
    startedAt = Now() - pausedAt;
    if (HoldsDevice()) return PauseDevice(false);
    handedOver = false;  // music gave its place away
    StartIfDue();
}

void AudioPlayer::Stop() {
    if (HoldsDevice()) LeaveDevice();
    state = State::Stopped;
    handedOver = false;
    channel = -1;
}

bool AudioPlayer::IsPlaying() const {
    // The state stays Playing after the end; the end shows only by the position. A looping player
    // goes on until it is paused or stopped.
    return state == State::Playing && (loop || Position() < clip->Seconds());
}

double AudioPlayer::Position() const {
    return state == State::Paused ? pausedAt : Now() - startedAt;
}

bool AudioPlayer::HoldsDevice() const {
    // Comes first because without a handover there may be no clip. Afterwards the holder is
    // compared, as another player may have taken the place since.
    if (!handedOver) return false;
    if (clip->music) return TheMixer().musicHolder == this;
    return channel >= 0 && TheMixer().channelHolders[channel] == this;
}

void AudioPlayer::StartIfDue() {
    if (handedOver || state != State::Playing || Position() < begin) return;
    Mixer& mixer = TheMixer();
    // The former holder keeps its handedOver, so it doesn't try to take the music back.
    if (clip->music && mixer.musicHolder) mixer.musicHolder->LeaveDevice();
    // Not handed over yet: Update tries again until the fade is over.
    if (clip->music && Mix_FadingMusic() == MIX_FADING_OUT) return;
    handedOver = true;
    if (clip->music) {
        // The position may be past the end by now: at 70 seconds a clip of 30 starts at 10.
        Mix_FadeInMusicPos(clip->music, loop ? -1 : 1, fadeIn, std::fmod(Position(), clip->Seconds()));
        mixer.musicHolder = this;
    } else {
        channel = Mix_PlayChannel(-1, clip->sound, loop ? -1 : 0);
        // All channels are taken. The sound is left out, and counts as handed over so that it
        // doesn't start late.
        if (channel < 0) return;
        mixer.channelHolders[channel] = this;
    }
    ApplyVolume();
}

void AudioPlayer::ApplyVolume() const {
    if (clip->music) {
        Mix_VolumeMusic(MixerVolume(volume));
    } else {
        Mix_Volume(channel, MixerVolume(volume));
    }
}

void AudioPlayer::PauseDevice(bool pause) const {
    pause ? Mix_Pause(channel) : Mix_Resume(channel);
}

// Music fades away by itself, and what follows waits for that.
void AudioPlayer::LeaveDevice() const {
    if (clip->music) {
        Mix_FadeOutMusic(fadeOut);
        TheMixer().musicHolder = nullptr;
    } else {
        Mix_HaltChannel(channel);
        TheMixer().channelHolders[channel] = nullptr;
    }
}

void Audio::OpenDevice() {
    Open(true);
}

void Audio::Update() {
    for (AudioPlayer* player : TheMixer().players) player->StartIfDue();
}

void Audio::SetSuspended(bool suspended) {
    Mixer& mixer = TheMixer();
    if (suspended == mixer.suspendedAt.has_value()) return;
    suspended ? Mix_PauseMusic() : Mix_ResumeMusic();
    for (const AudioPlayer* player : mixer.players) {
        // Players that were paused on their own are left out, or the end of the suspension would
        // wake them. Music has no channel and is paused above.
        if (player->state == AudioPlayer::State::Playing && player->HoldsDevice() && player->channel >= 0)
            player->PauseDevice(suspended);
    }
    const double now = Clock::Current().RealSeconds();
    if (suspended) {
        mixer.suspendedAt = now;
    } else {
        // The time away is taken off the clock, so delays and positions go on where they stood.
        mixer.suspendedSeconds += now - *mixer.suspendedAt;
        mixer.suspendedAt.reset();
    }
}

}  // namespace Engine
