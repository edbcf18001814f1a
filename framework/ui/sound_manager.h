#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/basics/random.h"
#include "engine/platform/audio.h"
#include "framework/core/behaviour/singleton_component.h"

namespace Pellam {

NAMED_ENUM(SoundType, Sound, Music)  // each has its own switch

struct SoundInfo {
    std::string Id;
    SoundType Type = SoundType::Sound;
    std::string ResourceFilePath;
    float ClipVolume = 1;
    bool IsMainMusic = false;  // starts with the game
    bool IsJingle = false;     // the music makes room for it
    // What is heard over and over is recorded several times: "flip", "flip_2", "flip_3". No two in a row are
    // the same; a climbing sound rises from one to the next as long as it follows itself quickly.
    int Takes = 1;
    bool Climbs = false;
    std::string PathOf(int take) const;
    std::shared_ptr<const Engine::AudioClip> AudioClip;  // the take played last

    int LastTake = -1;
    double PlayedAt = 0;
    double LeftAt = 0;  // music goes on where it was left
};

// A player with a place in the scene.
struct AudioSource : Component {
    AudioPlayer player;
};

// Plays effects and music by their ids, as far as their switches are on.
class SoundManager final : public SingletonComponent<SoundManager> {
public:
    // Asked again for a path, it answers with the same clip.
    using Load = std::function<std::shared_ptr<const AudioClip>(const std::string& resourcePath)>;

    void Initial(const std::vector<SoundInfo>& list, Load load, std::function<bool()> isMusicOn,
                 std::function<bool()> isSoundOn);

    void Play(const std::string& id, bool loop = false, float playDelay = 0);
    void Stop(const std::string& id);
    void Stop(SoundType type);
    // These three mean the looping sounds of that id.
    void Pause(const std::string& id);
    void Continue(const std::string& id);  // starts it when there is none
    void SetVolum(const std::string& id, float volum);

    // Loads what has not been played yet, one clip a frame.
    Routine LoadAll();

    const SoundInfo* GetSoundInfo(const std::string& id) const;
    bool IsMusicOn() const { return isMusicOn && isMusicOn(); }
    bool IsSoundOn() const { return isSoundOn && isSoundOn(); }

private:
    struct PlayingSound {
        SoundInfo* info;
        Handle<AudioSource> source;
    };

    SoundInfo* Allowed(const std::string& id);
    int ChooseTake(const SoundInfo& info);
    float Volume(const SoundInfo& info) const;
    Routine MakeRoom(Handle<AudioSource> jingle);
    void CleanUp();
    template <class Condition>
    static void Remove(std::vector<PlayingSound>& list, Condition condition);
    template <class Action>
    bool ForEachLoop(const std::string& id, Action action);

    OrderedMap<std::string, SoundInfo> soundInfos;
    std::vector<PlayingSound> singleList, loopList;
    RoutineHandle makingRoom;
    float musicLevel = 1;
    Engine::Random chance{1};  // not the game's: what is heard changes no deal
    std::function<bool()> isMusicOn, isSoundOn;
    Load load;
    TEMPLATE_FIELDS(SoundManager, SingletonComponent<SoundManager>)
};

}  // namespace Pellam
