// Makes the game's sounds and music: sounds SOURCES OUTPUT

#include <algorithm>
#include <iostream>
#include <set>

#include "tools/common/fingerprint.h"
#include "tools/common/workers.h"
#include "tools/sounds/sound.h"

namespace fs = std::filesystem;
using namespace Sounds;

namespace {

// A directory lists its entries in no fixed order; sorting keeps the order of sounds the same from
// run to run.
std::vector<fs::path> Sources(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// Music first: it takes longest.
std::vector<Sound> ReadAll(const fs::path& sources, const Instruments& instruments) {
    std::vector<Sound> sounds;
    for (const fs::path& file : Sources(sources / "music")) sounds.push_back(ReadMusic(file, instruments));
    for (const fs::path& file : Sources(sources / "effects"))
        for (Sound& effect : ReadEffects(file, instruments)) sounds.push_back(std::move(effect));
    return sounds;
}

fs::path Output(const fs::path& folder, const Sound& sound) {
    // A loop length above 0 marks music; the same test picks the writer in Make.
    return sound.loop > 0 ? folder / "Bgm" / (sound.id + ".ogg") : folder / (sound.id + ".wav");
}

void RemoveOthers(const std::vector<Sound>& sounds, const fs::path& folder) {
    std::set<fs::path> wanted;
    for (const Sound& sound : sounds) wanted.insert(Output(folder, sound));
    // Files are gathered first and deleted afterwards, since it is not specified what a walk makes
    // of entries deleted under way.
    std::vector<fs::path> others;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (const fs::path file = entry.path();
            (file.extension() == ".wav" || file.extension() == ".ogg") && !wanted.contains(file))
            others.push_back(file);
    for (const fs::path& other : others) {
        fs::remove(other);
        // The companion file goes too; removing one that is not there is no error.
        fs::remove(other.string() + ".made-from");
    }
}

void Make(const Sound& sound, const fs::path& output) {
    const Stereo made = Render(sound);
    // A faulty sound throws before either writer is called, so Make leaves no bad file behind.
    if (const std::string fault = Fault(sound, made); !fault.empty())
        throw std::runtime_error(sound.id + " " + fault);
    return sound.loop > 0 ? WriteLoop(output, made) : WriteWav(output, made);
}

// Returns how many could not be made.
int MakeAll(const std::vector<Sound>& sounds, const fs::path& folder, const std::string& maker) {
    const auto failures = Tools::ForEachIndex(sounds.size(), [&](size_t index) {
        const Sound& sound = sounds[index];
        const fs::path output = Output(folder, sound);
        // The source holds the instruments' text as well, so a change there counts like one in the
        // sound's own lines.
        Tools::RebuildIfChanged(output, maker + sound.source, [&] { Make(sound, output); });
    });
    // An entry is empty where its sound came out well.
    int failed = 0;
    for (const std::string& failure : failures)
        if (!failure.empty()) std::cerr << failure << "\n", ++failed;
    return failed;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: sounds SOURCES OUTPUT\n";
        return 2;
    }
    try {
        const fs::path sources = arguments[1], folder = arguments[2];
        // Notes keep pointers to these, so they must live until the last sound is made.
        const Instruments instruments = ReadInstruments(sources / "instruments.txt");
        const std::vector<Sound> sounds = ReadAll(sources, instruments);
        // The program's own bytes go before each sound's source, so that a rebuilt tool counts as
        // a change.
        const int failed = MakeAll(sounds, folder, Tools::ReadFile(arguments[0]));
        // A mistake in the sources throws before this and deletes nothing. Sounds that could not
        // be made are still in the list, so older files of theirs are not removed here.
        RemoveOthers(sounds, folder);
        return failed == 0 ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
