/*
 * Builds the list of sounds from the ids in ResPath, music first and then effects, giving each its
 * file path and the traits that follow from which other lists name it.
 */
#include "game/data/tables/config_helper.h"

#include <algorithm>

#include "game/data/tables/res_path.h"

namespace Game {

namespace {

bool Holds(const auto& list, const std::string& id) {
    return std::ranges::find(list, id) != list.end();
}

}  // namespace

void ConfigHelper::Initial() {
    const auto add = [this](const std::string& id, SoundType type, const std::string& folder) {
        SoundInfo info;
        info.Id = id;
        info.Type = type;
        info.ResourceFilePath = folder + "/" + id;
        info.IsMainMusic = id == ResPath::DefaultBgm;
        info.IsJingle = Holds(ResPath::Jingles, id);
        info.Climbs = Holds(ResPath::ClimbingAudios, id);
        // Comes before the check for varied audios, so an id in both lists ends up with
        // VariedTakes while Climbs stays true.
        if (info.Climbs) info.Takes = ResPath::ClimbingTakes;
        if (Holds(ResPath::VariedAudios, id)) info.Takes = ResPath::VariedTakes;
        // Appends without clearing, so a second call to Initial would list every sound twice.
        SoundList.push_back(info);
    };
    for (const std::string& id : ResPath::Musics()) add(id, SoundType::Music, ResPath::BackgroundMusicDir);
    for (const std::string& id : ResPath::Audios()) add(id, SoundType::Sound, ResPath::AudioSourceBaseDir);
}

}  // namespace Game
