#pragma once

#include <memory>
#include <string>

struct Mix_Chunk;
struct _Mix_Music;

namespace Engine {

// One sound or piece of music. Long ones are streamed from their file while they play.
class AudioClip {
public:
    // `path` is relative to the resource folder, without extension. Null when it is missing or damaged, which
    // is reported once. Kept for the run. Main thread only.
    static std::shared_ptr<const AudioClip> Load(const std::string& path);

    explicit AudioClip(const std::string& file);
    ~AudioClip();
    AudioClip(const AudioClip&) = delete;

    double Seconds() const { return seconds; }

private:
    friend class AudioPlayer;

    _Mix_Music* music = nullptr;
    Mix_Chunk* sound = nullptr;
    double seconds = 0;
};

// Plays one clip at a time; any number of players sound together, but only one streamed clip does: the one
// started last; it fades in after the one before has faded out. What is playing follows from the clock alone,
// so it holds without a sound device too.
class AudioPlayer {
public:
    AudioPlayer();
    ~AudioPlayer();
    AudioPlayer(const AudioPlayer&) = delete;

    // Stops what plays.
    void SetClip(std::shared_ptr<const AudioClip> newClip);
    // Takes effect at the next Play.
    void SetLoop(bool on) { loop = on; }
    // 0 to 1.
    void SetVolume(float newVolume);

    void Play(double delaySeconds = 0, double from = 0);
    void Pause();
    void Resume();
    void Stop();

    // True also while a delayed start is pending; false when paused.
    bool IsPlaying() const;
    // Seconds since the clip's beginning, and over all its rounds when it loops.
    double Position() const;

private:
    friend class Audio;
    enum class State { Stopped, Playing, Paused };

    bool HoldsDevice() const;
    void StartIfDue();
    void ApplyVolume() const;
    void PauseDevice(bool pause) const;
    void LeaveDevice() const;

    std::shared_ptr<const AudioClip> clip;
    bool loop = false;
    float volume = 1;
    State state = State::Stopped;
    double begin = 0;      // position in the clip
    double startedAt = 0;  // when the clip's beginning sounds: later than now while a start is pending
    double pausedAt = 0;   // position in the clip
    bool handedOver = false;
    int channel = -1;
};

class Audio {
public:
    // Without this call, or without a sound device, everything plays silently.
    static void OpenDevice();
    // Once a frame: starts what was delayed.
    static void Update();
    // While the window is hidden: everything stands still and later goes on where it was.
    static void SetSuspended(bool suspended);
};

}  // namespace Engine
