#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/sounds/instrument.h"
#include "tools/sounds/text_line.h"

namespace Sounds {

// Everything needed to make one sound file.
struct Sound {
    std::string id;
    std::string source;  // the text it comes from, its instruments included
    std::vector<Note> notes;
    double loop = 0;  // music: seconds until it begins again
    double loudness = -24;
    double room = 0.1, echo = 0.5;
    double shortest = 0, longest = 120;
    double takes = 1;           // an effect heard over and over: as many recordings that differ a little
    std::vector<double> climb;  // or one for each of these pitches; its notes are written for the first
};

using Instruments = std::map<std::string, Instrument>;

Instruments ReadInstruments(const std::filesystem::path& file);
std::vector<Sound> ReadEffects(const std::filesystem::path& file, const Instruments& instruments);
Sound ReadMusic(const std::filesystem::path& file, const Instruments& instruments);

const Instrument& Find(const Instruments& instruments, const std::string& name, const TextLine& line);

// The finished sound, at its loudness, looping or faded out.
Stereo Render(const Sound& sound);

// What a listener would complain about, or an empty text.
std::string Fault(const Sound& sound, const Stereo& made);

}  // namespace Sounds
