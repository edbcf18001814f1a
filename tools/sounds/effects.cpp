/*
 * Turns the text of instruments and effects into instruments and sounds ready to be rendered.
 * ReadInstruments gathers layers under the latest instrument, then measures each one to set its
 * gain. ReadEffects needs them finished, and they must outlive the sounds, whose notes point to
 * them. An effect collects header, climb and notes line by line, and Takes multiplies it at the
 * very end. Along the way source gathers the text a sound depends on.
 */
#include <array>
#include <cmath>

#include "tools/sounds/sound.h"

namespace Sounds {
namespace {

void ReadLayer(TextLine& line, Layer& layer) {
    const std::string kind = line.Word();
    if (kind == "tone") {
        layer.kind = Layer::Kind::Tone;
    } else if (kind == "string") {
        layer.kind = Layer::Kind::String;
    } else if (kind == "noise") {
        layer.kind = Layer::Kind::Noise;
    } else {
        line.Fail("'" + kind + "' is neither tone, string nor noise");
    }
    layer.pitch = line.Number();
    line.Settings({{"gain", &layer.gain},
                   {"attack", &layer.attack},
                   {"ring", &layer.ring},
                   {"delay", &layer.delay},
                   {"bend", &layer.bend},
                   {"settle", &layer.settle},
                   {"vibrato", &layer.vibrato},
                   {"pick", &layer.pick},
                   {"bright", &layer.bright},
                   {"width", &layer.width},
                   {"grain", &layer.grain}});
}

void ReadHeader(TextLine& line, Sound& sound) {
    line.Settings({{"loudness", &sound.loudness},
                   {"room", &sound.room},
                   {"echo", &sound.echo},
                   {"shortest", &sound.shortest},
                   {"longest", &sound.longest},
                   {"takes", &sound.takes}});
}

void ReadClimb(TextLine& line, Sound& sound) {
    line.Word();
    while (!line.Empty()) {
        const std::string word = line.Word();
        if (Pitch(word) == 0) line.Fail("'" + word + "' is no note");
        sound.climb.push_back(Pitch(word));
    }
}

// "0.2 marimba g4 b4 d5 strum 0.05": when, who, what; a strum spreads the notes, times repeats them.
void ReadEvent(TextLine& line, const Instruments& instruments, Sound& sound) {
    Note note;
    note.start = line.Number();
    note.instrument = &Find(instruments, line.Peek(), line);
    line.Word();
    std::vector<double> pitches;
    while (!line.Empty() && Pitch(line.Peek()) > 0) pitches.push_back(Pitch(line.Word()));
    if (pitches.empty()) pitches.push_back(note.instrument->pitch);

    double strum = 0, times = 1, over = 0, slowing = 0, fade = 1, loose = 0;
    note.length = 0.2;
    line.Settings({{"gain", &note.gain},
                   {"pan", &note.pan},
                   {"length", &note.length},
                   {"strum", &strum},
                   {"times", &times},
                   {"over", &over},
                   {"slowing", &slowing},
                   {"fade", &fade},
                   {"loose", &loose}});
    // Looseness is given as a share of the average gap: 0.5 with 10 times over 2 s lets a note
    // stray by 0.1 s.
    note.loose = loose * over / times;
    const double first = note.start, gain = note.gain;
    for (int round = 0; round < times; ++round) {
        const double gone = round / times;
        // A slowing of 0 spaces the rounds evenly; more widens the gaps. With 4 times over 1 s and
        // a slowing of 1 they start at 0, 0.13, 0.29 and 0.5 s. Counting from first also drops
        // what the strum added in the round before.
        note.start = first + over * (1 - std::pow(1 - gone, 1 / (1 + slowing)));
        // The full fade belongs to the end of the stretch, which no round reaches: 0.25 leaves
        // half the gain midway.
        note.gain = gain * std::pow(fade, gone);
        for (double pitch : pitches) {
            note.pitch = pitch;
            sound.notes.push_back(note);
            note.start += strum;
        }
    }
    // A changed instrument must change the sound's source too, since that decides whether the file
    // is made anew.
    sound.source += note.instrument->source;
}

// How takes differ.
struct Way {
    double cents, decibels;
};
constexpr std::array<Way, 4> Ways{{{-13, 0.5}, {40, -1.5}, {-40, 1.5}, {13, -0.5}}};

// The further takes are called "flip_2", "flip_3".
std::vector<Sound> Takes(const Sound& effect) {
    const size_t count = std::max<size_t>(effect.climb.size(), std::lround(effect.takes));
    std::vector<Sound> takes(count, effect);
    // A single take stays as written, without the first way's detuning.
    for (size_t i = 0; i < count && count > 1; ++i) {
        Sound& take = takes[i];
        if (i > 0) take.id += "_" + std::to_string(i + 1);
        if (effect.climb.empty()) take.loudness += Ways[i].decibels;
        // Without a climb, tune shifts noise as well: 40 cents are a factor of 1.023. A climb
        // changes the note's pitch, which leaves bands of noise where they are; its first take has
        // a factor of 1.
        for (Note& note : take.notes) {
            if (effect.climb.empty())
                note.tune = std::exp2(Ways[i].cents / 1200);
            else
                note.pitch *= effect.climb[i] / effect.climb[0];
        }
    }
    return takes;
}

// Lets a gain of 1 mean the same loudness whoever plays.
void Balance(Instrument& instrument) {
    Stereo sample;
    std::mt19937 random;
    // Play multiplies by the instrument's gain, which must still be 1 here; a second call would
    // measure the balanced sound.
    Play({.instrument = &instrument, .length = 0.5, .pitch = instrument.pitch}, sample, random);
    // An instrument measured at -26 decibels gets a gain of 2 to reach -20.
    instrument.gain = std::pow(10, (-20 - Loudness(sample, 0.2)) / 20);
}

}  // namespace

const Instrument& Find(const Instruments& instruments, const std::string& name, const TextLine& line) {
    const auto found = instruments.find(name);
    // Fail must not return: found points to no element here.
    if (found == instruments.end()) line.Fail("there is no instrument '" + name + "'");
    return found->second;
}

Instruments ReadInstruments(const std::filesystem::path& file) {
    Instruments instruments;
    Instrument* latest = nullptr;
    ForEachLine(file, [&](TextLine& line, const std::string& text) {
        if (line.Peek() == "instrument") {
            line.Word();
            // The pointer stays in use while later lines add layers, so the container must not
            // move its elements.
            latest = &instruments[line.Word()];
            // The source is filled at the end of this step, so a name that has one already was
            // read before.
            if (!latest->source.empty()) line.Fail("there are two instruments of this name");
            if (!line.Empty() && Pitch(line.Peek()) > 0) latest->pitch = Pitch(line.Word());
            line.Settings({{"release", &latest->release}, {"tremolo", &latest->tremolo}});
        } else {
            if (!latest) line.Fail("a layer needs an instrument above it");
            ReadLayer(line, latest->layers.emplace_back());
        }
        latest->source += text;
    });
    for (auto& [name, instrument] : instruments) Balance(instrument);
    return instruments;
}

std::vector<Sound> ReadEffects(const std::filesystem::path& file, const Instruments& instruments) {
    std::vector<Sound> effects;
    Sound common;
    ForEachLine(file, [&](TextLine& line, const std::string& text) {
        if (line.Peek() == "all") {
            line.Word();
            ReadHeader(line, common);
            common.source = text;
        } else if (line.Peek() == "effect") {
            line.Word();
            // The effect starts as a copy of the common header, so an "all" line counts for the
            // effects below it.
            effects.push_back(common);
            effects.back().id = line.Word();
            ReadHeader(line, effects.back());
            if (effects.back().takes > Ways.size()) line.Fail("there are only four different takes");
            effects.back().source += text;
        } else {
            if (effects.empty()) line.Fail("a note needs an effect above it");
            effects.back().source += text;
            if (line.Peek() == "climb")
                ReadClimb(line, effects.back());
            else
                ReadEvent(line, instruments, effects.back());
        }
    });
    // Takes copies the whole effect, so it waits until climb and notes are complete, in whatever
    // order they stood.
    std::vector<Sound> all;
    for (const Sound& effect : effects)
        for (Sound& take : Takes(effect)) all.push_back(std::move(take));
    return all;
}

}  // namespace Sounds
