/*
 * Turns a text of parts, chords, sections and an order into the notes of a piece. Bars cuts a line
 * into tokens timed in beats; Composer keeps what the lines define and, on an order line, plays
 * sections one after another into music. Lines take effect at once, so the music line and the
 * parts must stand above the bars, and chords and sections above the order. beatsPlayed carries
 * the position from section to section and sets the loop's length.
 */
#include <algorithm>
#include <cmath>

#include "tools/sounds/sound.h"

namespace Sounds {
namespace {

struct Part {
    const Instrument* instrument = nullptr;
    double gain = 1, pan = 0;
};

// What one part does somewhere in a section. Times are in beats.
struct Token {
    double beat, span;
    std::string text;
};

// "| d5 - b4 a4 | g4 - - . |": a bar's tokens share it evenly, '-' holds what came before.
class Bars {
public:
    void Read(TextLine& line, double beats) {
        if (line.Word() != "|") line.Fail("bars begin with |");
        std::vector<std::string> bar;
        while (!line.Empty()) {
            const std::string word = line.Word();
            if (word != "|") {
                bar.push_back(word);
                continue;
            }
            if (bar.empty()) line.Fail("a bar is empty");
            // A lone % stands for the bar before. As latest then takes the replaced bar, several %
            // in a row repeat the same one.
            if (bar == std::vector<std::string>{"%"}) bar = latest;
            Add(bar, beats);
            latest = bar;
            bar.clear();
        }
        // A line without bars would leave length at 0, and Perform steps by it.
        if (!bar.empty() || length == 0) line.Fail("the last bar is not closed");
    }

    // Gives the token that began last at or before that beat. The first one starts at 0, so a beat
    // that is not negative finds one.
    const Token& At(double beat) const {
        auto after = std::upper_bound(tokens.begin(), tokens.end(), beat,
                                      [](double time, const Token& token) { return time < token.beat; });
        return *std::prev(after);
    }

    std::vector<Token> tokens;
    double length = 0;

private:
    void Add(const std::vector<std::string>& bar, double beats) {
        const double span = beats / static_cast<double>(bar.size());
        for (const std::string& text : bar) {
            // A hold may open a bar and then lengthens the last token of the bar before; it
            // becomes a token of its own where nothing stands before it.
            if (text == "-" && !tokens.empty()) {
                tokens.back().span += span;
            } else {
                tokens.push_back({length, span, text});
            }
            length += span;
        }
        // Three tokens in a bar of 4 add 4/3 three times; rounding to whole bars keeps the sum
        // from drifting, so that lengths compare exactly.
        length = std::round(length / beats) * beats;
    }

    std::vector<std::string> latest;
};

using Section = std::map<std::string, Bars>;

class Composer {
public:
    Composer(const Instruments& instruments, Sound& music) : instruments(instruments), music(music) {}

    void Read(TextLine& line) {
        const std::string word = line.Word();
        if (word == "music") {
            music.id = line.Word();
            line.Settings({{"tempo", &tempo},
                           {"beats", &beats},
                           {"swing", &swing},
                           {"loudness", &music.loudness},
                           {"room", &music.room},
                           {"echo", &music.echo}});
            // Seeded from the tempo, so the same text is played with the same small irregularities
            // on each run.
            random.seed(static_cast<uint32_t>(std::lround(tempo * 100)));
        } else if (word == "part") {
            Part& part = parts[line.Word()];
            part.instrument = &Find(instruments, line.Word(), line);
            line.Settings({{"gain", &part.gain}, {"pan", &part.pan}});
            music.source += part.instrument->source;
        } else if (word == "chord") {
            auto& chord = chords[line.Word()];
            while (!line.Empty()) chord.push_back(ReadPitch(line.Word(), line));
            if (chord.size() < 2) line.Fail("a chord is a bass note and at least one more");
        } else if (word == "section") {
            // Naming a section again goes on with it: further bars are added to its parts.
            section = &sections[line.Word()];
        } else if (word == "order") {
            while (!line.Empty()) Perform(line.Word(), line);
        } else {
            if (!section) line.Fail("notes need a section above them");
            if (word != "chords" && !parts.contains(word)) line.Fail("there is no part '" + word + "'");
            (*section)[word].Read(line, beats);
        }
    }

private:
    static double ReadPitch(const std::string& word, const TextLine& line) {
        const double pitch = Pitch(word);
        if (pitch == 0) line.Fail("'" + word + "' is no note");
        return pitch;
    }

    void Perform(const std::string& name, const TextLine& line) {
        if (!sections.contains(name)) line.Fail("there is no section '" + name + "'");
        const Section& played = sections[name];
        const auto harmony = played.find("chords");
        if (harmony == played.end()) line.Fail("section '" + name + "' has no chords");
        // The chords set the section's length. A part of 2 bars goes round four times in a section
        // of 8, and of a longer part the tokens past the end are dropped.
        const double length = harmony->second.length;
        for (const auto& [part, bars] : played) {
            if (part == "chords") continue;
            for (double begin = 0; begin < length; begin += bars.length) {
                for (const Token& token : bars.tokens) {
                    const double beat = begin + token.beat;
                    if (beat >= length || token.text == ".") continue;
                    // The chord is looked up at the beat within the section, not within the part,
                    // so a repeated figure follows the harmony.
                    PlayToken(parts[part], token, beat, harmony->second.At(beat).text, line);
                }
            }
        }
        beatsPlayed += length;
        music.loop = beatsPlayed * 60 / tempo;
    }

    void PlayToken(const Part& part, const Token& token, double beat, const std::string& chord,
                   const TextLine& line) {
        std::string text = token.text;
        double stress = Stress(beat);
        if (text.back() == '!') stress *= 1.25;
        if (text.back() == '?') stress *= 0.6;
        if (text.back() == '!' || text.back() == '?') text.pop_back();

        Note note{part.instrument};
        note.length = token.span * 60 / tempo;
        note.gain = part.gain;
        note.pan = part.pan;
        // Strays by up to 6 ms either way; the very first note must not fall before 0, as Play
        // turns the start into an unsigned index.
        note.start = std::max(0.0, Time(beatsPlayed + beat) + 0.006 * Chance());
        for (double pitch : Pitches(text, part, chord, line)) {
            note.pitch = pitch;
            note.strength = stress * (1 + 0.08 * Chance());
            music.notes.push_back(note);
            // The notes of a chord follow one another by 8 to 16 ms instead of starting at once.
            note.start += 0.012 + 0.004 * Chance();
        }
    }

    // A note by name, several joined by '+', a tone of the chord by number, '*' for the whole chord, 'x' for
    // a drum.
    std::vector<double> Pitches(const std::string& text, const Part& part, const std::string& name,
                                const TextLine& line) const {
        // Comes before the chord is looked up, so a drum plays over whatever stands there.
        if (text == "x") return {part.instrument->pitch};
        const auto found = chords.find(name);
        if (found == chords.end()) line.Fail("there is no chord '" + name + "'");
        const std::vector<double>& chord = found->second;
        if (text == "*") return {chord.begin() + 1, chord.end()};
        if (std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; })) {
            const size_t tone = std::stoul(text), tones = chord.size() - 1;
            // Must come before the next line: tone is unsigned, and 1 less than 0 would wrap
            // round.
            if (tone == 0) return {chord[0]};
            // Numbers past the last tone go on an octave higher: with 3 tones, 5 is the second one
            // at twice its frequency.
            return {chord[1 + (tone - 1) % tones] * std::exp2((tone - 1) / tones)};
        }
        std::vector<double> pitches;
        for (size_t begin = 0; begin <= text.size();) {
            const size_t end = std::min(text.find('+', begin), text.size());
            pitches.push_back(ReadPitch(text.substr(begin, end - begin), line));
            begin = end + 1;
        }
        return pitches;
    }

    // Bars lean on their first beat, and every four bars swell a little towards their middle.
    double Stress(double beat) const {
        // The small addend catches beats that rounding left just short of a whole one.
        const double inBar = std::fmod(beat + 1e-6, beats), phrase = std::fmod(beat, 4 * beats) / (4 * beats);
        const double place = inBar < 0.01 ? 0.92 : std::fmod(inBar, 1) < 0.01 ? 0.82 : 0.72;
        // The factor runs from 0.94 at the ends of a phrase to 1.06 in its middle.
        return place * (0.94 + 0.12 * std::sin(3.14159 * phrase));
    }

    double Time(double beat) const {
        const double whole = std::floor(beat + 1e-6), part = std::max(0.0, beat - whole);
        // Whole beats stay put while the middle moves: a swing of 0.2 puts half a beat at 0.6,
        // where both formulas meet.
        const double swung = part < 0.5 ? part * (1 + swing) : 1 - (1 - part) * (1 - swing);
        return (whole + swung) * 60 / tempo;
    }

    double Chance() { return random() * 0x1p-31 - 1; }

    const Instruments& instruments;
    Sound& music;
    std::mt19937 random;
    std::map<std::string, Part> parts;
    std::map<std::string, std::vector<double>> chords;
    std::map<std::string, Section> sections;
    Section* section = nullptr;
    double tempo = 80, beats = 4, swing = 0, beatsPlayed = 0;
};

}  // namespace

Sound ReadMusic(const std::filesystem::path& file, const Instruments& instruments) {
    Sound music;
    music.shortest = 60;
    Composer composer(instruments, music);
    ForEachLine(file, [&](TextLine& line, const std::string& text) {
        music.source += text;
        composer.Read(line);
    });
    return music;
}

}  // namespace Sounds
