#include "game/data/tables/config_helper.h"

#include "game/data/tables/res_path.h"

namespace Game {

void ConfigHelper::Initial() {
    const auto add = [this](const std::string& id, SoundType type, const std::string& folder) {
        SoundInfo info;
        info.Id = id;
        info.Type = type;
        info.ResourceFilePath = folder + "/" + id;
        info.IsMainMusic = id == ResPath::DefaultBgm;
        SoundList.push_back(info);
    };
    for (const std::string& id : ResPath::Musics()) add(id, SoundType::Music, ResPath::BackgroundMusicDir);
    for (const std::string& id : ResPath::Audios()) add(id, SoundType::Sound, ResPath::AudioSourceBaseDir);
}

}  // namespace Game
