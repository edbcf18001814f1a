#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "game/data/res_path.h"
#include "tests/platform/temporary_folder.h"
#include "tools/sounds/sound.h"

using namespace Sounds;

namespace {

const std::filesystem::path sources = SOUND_SOURCES;

std::filesystem::path Write(const TemporaryFolder& folder, const std::string& text) {
    const auto file = folder / "score.txt";
    std::ofstream(file) << text;
    return file;
}

double Strength(const Stereo& sound, double from, double to) {
    double sum = 0;
    for (size_t i = Samples(from); i < Samples(to); ++i)
        sum += std::abs(sound.left[i]) + std::abs(sound.right[i]);
    return sum;
}

}  // namespace

TEST(Sounds, EveryIdOfTheGameHasOneAndNoOther) {
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    std::multiset<std::string> music, effects;
    for (const auto& file : std::filesystem::directory_iterator(sources / "music"))
        music.insert(ReadMusic(file, instruments).id);
    for (const auto& file : std::filesystem::directory_iterator(sources / "effects"))
        for (const Sound& effect : ReadEffects(file, instruments)) effects.insert(effect.id);

    const auto musics = Game::ResPath::Musics(), audios = Game::ResPath::Audios();
    EXPECT_EQ(music, std::multiset<std::string>(musics.begin(), musics.end()));
    EXPECT_EQ(effects, std::multiset<std::string>(audios.begin(), audios.end()));
}

TEST(Streaks, EveryStepSoundsHigherThanTheOneBefore) {
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    const std::vector<Sound> streaks = ReadEffects(sources / "effects/streaks.txt", instruments);
    ASSERT_EQ(streaks.size(), 15);
    double before = 0;
    for (size_t i = 0; i < streaks.size(); ++i) {
        EXPECT_EQ(streaks[i].id, "streaks" + std::to_string(i + 1));
        EXPECT_GT(streaks[i].notes.front().pitch, before * 1.1) << streaks[i].id;
        before = streaks[i].notes.front().pitch;
    }
}

TEST(Music, BarsBecomeNotes) {
    const TemporaryFolder folder;
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    const Sound music = ReadMusic(Write(folder, R"(
music little  tempo 60  beats 4
part tune  celesta
part bass  bass
chord A  a2 c#4 e4
section all
chords | A | A |
tune   | a4 - . c#5+e5 | - b4 |
bass   | 0 4 |
order all
)"),
                                  instruments);
    EXPECT_DOUBLE_EQ(music.loop, 8);

    struct Expected {
        double start, length, pitch;
    };
    const std::vector<Expected> expected{{0, 2, 110}, {2, 2, 659.26}, {4, 2, 110},    {6, 2, 659.26},
                                         {0, 2, 440}, {3, 3, 554.37}, {3, 3, 659.26}, {6, 2, 493.88}};
    ASSERT_EQ(music.notes.size(), expected.size());
    for (size_t i = 0; i < expected.size(); ++i) {
        EXPECT_NEAR(music.notes[i].start, expected[i].start, 0.03) << i;
        EXPECT_DOUBLE_EQ(music.notes[i].length, expected[i].length) << i;
        EXPECT_NEAR(music.notes[i].pitch, expected[i].pitch, 0.01) << i;
    }
}

TEST(Music, LastNotesRingOnOverTheBeginning) {
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    Sound music;
    music.loop = 2;
    music.notes = {{.instrument = &instruments.at("vibes"), .start = 1.5, .length = 0.5, .pitch = 440}};
    const Stereo made = Render(music);
    ASSERT_EQ(made.Size(), Samples(2));
    EXPECT_GT(Strength(made, 0, 0.2), Strength(made, 1.2, 1.4));
    EXPECT_EQ(Fault(music, made), "");
}

TEST(Sounds, MistakesNameTheirLine) {
    const TemporaryFolder folder;
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    const auto mistake = [&](const std::string& line) -> std::string {
        try {
            ReadEffects(Write(folder, "effect one\n" + line), instruments);
        } catch (const std::exception& error) {
            const std::string text = error.what();
            return text.substr(text.find("score.txt"));
        }
        return "";
    };
    EXPECT_EQ(mistake("0 banjo"), "score.txt:2: there is no instrument 'banjo'");
    EXPECT_EQ(mistake("0 harp c4 volume 1"), "score.txt:2: 'volume' means nothing here");
    EXPECT_EQ(mistake("0 harp c4 gain"), "score.txt:2: something is missing at the end");
    EXPECT_EQ(mistake("now harp"), "score.txt:2: 'now' should be a number");
}
