/*
 * Checks the tool that turns written scores into sound, and the engine's player that plays the
 * result. Scores are read into notes, matched with the ids that the game's tables ask for,
 * rendered and measured. For playback, SDL's disk driver writes the raw frames into a file.
 * UpdateUntil keeps the engine running until enough of them are there, and the device is closed
 * before the file is read and compared.
 */
#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <set>

#include "engine/platform/audio.h"
#include "game/data/tables/config_helper.h"
#include "tests/platform/temporary_folder.h"
#include "tools/common/fingerprint.h"
#include "tools/sounds/sound.h"

using namespace Sounds;

namespace {

const std::filesystem::path sources = SOUND_SOURCES;

std::filesystem::path Write(const TemporaryFolder& folder, const std::string& text) {
    const auto file = folder / "score.txt";
    std::ofstream(file) << text;
    return file;
}

// This is a plain sum and not a mean, so only stretches of equal length can be compared.
double Strength(const Stereo& sound, double from, double to) {
    double sum = 0;
    for (size_t i = Samples(from); i < Samples(to); ++i)
        sum += std::abs(sound.left[i]) + std::abs(sound.right[i]);
    return sum;
}

// The file that gets what would go to the loudspeakers, much faster than they would take it.
std::filesystem::path ListenTo(const TemporaryFolder& folder) {
    const std::filesystem::path heard = folder / "heard";
    setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1);
    // SDL reads its variables when the device opens, so they have to be set before OpenDevice.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    Engine::Audio::OpenDevice();
    return heard;
}

// `frames` counts from the start of the file, not from now. A frame is two channels of 16 bits,
// hence the 4 bytes.
void UpdateUntil(const std::filesystem::path& heard, size_t frames) {
    while (std::filesystem::file_size(heard) < frames * 4) {
        Engine::Audio::Update();
        usleep(1000);
    }
}

}  // namespace

TEST(Sounds, EveryIdOfTheGameHasOneAndNoOther) {
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    // In a multiset an id that is written twice shows up as a difference; a plain set would hide
    // it.
    std::multiset<std::string> music, effects;
    for (const auto& file : std::filesystem::directory_iterator(sources / "music"))
        music.insert(ReadMusic(file, instruments).id);
    for (const auto& file : std::filesystem::directory_iterator(sources / "effects"))
        for (const Sound& effect : ReadEffects(file, instruments)) effects.insert(effect.id);

    // A sound with several takes needs a piece for each of them. Just the file name of its path is
    // compared with the ids.
    std::multiset<std::string> musicPlayed, effectsPlayed;
    Game::ConfigHelper config;
    config.Initial();
    for (const Pellam::SoundInfo& info : config.SoundList)
        for (int take = 0; take < info.Takes; ++take)
            (info.Type == Pellam::SoundType::Music ? musicPlayed : effectsPlayed)
                .insert(std::filesystem::path(info.PathOf(take)).filename());
    EXPECT_EQ(music, musicPlayed);
    EXPECT_EQ(effects, effectsPlayed);
}

TEST(Streaks, EveryStepSoundsHigherThanTheOneBefore) {
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    const std::vector<Sound> streaks = ReadEffects(sources / "effects/streaks.txt", instruments);
    ASSERT_EQ(streaks.size(), 15);
    double before = 0;
    for (size_t i = 0; i < streaks.size(); ++i) {
        EXPECT_EQ(streaks[i].id, "streaks" + std::to_string(i + 1));
        // Ten percent is more than a semitone, about 5.9, and less than a whole tone, about 12.2.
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
    // At tempo 60 a beat lasts a second, so two bars of 4 beats make 8.
    EXPECT_DOUBLE_EQ(music.loop, 8);

    struct Expected {
        double start, length, pitch;
    };
    // The words of a bar share its beats evenly: four last a second each, two last two seconds.
    // "-" holds the note before it, even over the bar line, so c#5+e5 starts at 3 and lasts until
    // 6, and "." is silence. In the bass, 0 is the chord's a2, while 4 goes beyond its three tones
    // to e5, an octave above e4.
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
    // The note fills the last half second of the loop, so what still rings after it has to be
    // mixed into the beginning. There it must be louder than between 1.2 and 1.4, before the note
    // is struck.
    music.notes = {{.instrument = &instruments.at("vibes"), .start = 1.5, .length = 0.5, .pitch = 440}};
    const Stereo made = Render(music);
    ASSERT_EQ(made.Size(), Samples(2));
    EXPECT_GT(Strength(made, 0, 0.2), Strength(made, 1.2, 1.4));
    EXPECT_EQ(Fault(music, made), "");
}

// What the sound device is sent while a compressed piece plays twice: once it has faded in, at twice the
// level.
TEST(Music, CompressedItLoopsWithoutAGap) {
    const TemporaryFolder folder;
    Stereo original(Samples(16));
    // 220, 330 and 1500 turns a second all come out whole after 16 seconds, so the end of the
    // piece joins its beginning and the test signal itself has no jump.
    for (size_t i = 0; i < original.Size(); ++i) {
        const double turn = 2 * 3.14159265358979 * static_cast<double>(i) / SampleRate;
        original.left[i] = static_cast<float>(0.2 * std::sin(220 * turn) + 0.1 * std::sin(1500 * turn));
        original.right[i] = static_cast<float>(0.2 * std::sin(330 * turn));
    }
    WriteLoop(folder / "music.ogg", original);

    const auto heard = ListenTo(folder);
    Engine::AudioPlayer player;
    player.SetClip(Engine::AudioClip::Load("music"));
    player.SetLoop(true);
    player.Play();
    // The 100 extra buffers make room for silence before the music, because the comparison reads
    // `wanted` frames from `start` on.
    const size_t wanted = original.Size() * 2, buffer = 1024;
    UpdateUntil(heard, wanted + 100 * buffer);
    player.Stop();
    Mix_CloseAudio();

    const std::string bytes = Tools::ReadFile(heard);
    const auto* frames = reinterpret_cast<const int16_t*>(bytes.data());
    size_t start = 0;
    while (frames[2 * start] == 0 && frames[2 * start + 1] == 0) ++start;
    // The first samples of the music are zero themselves, so the first frame that is heard comes a
    // little late. Rounding down to a whole buffer finds the real start: 5123 becomes 5120, five
    // buffers of 1024.
    start -= start % buffer;
    for (size_t i = Samples(0.5); i < wanted; ++i) {
        const size_t at = i % original.Size();
        ASSERT_NEAR(frames[2 * (start + i)] / 32767.0, 2 * original.left[at], 0.02) << i;
        ASSERT_NEAR(frames[2 * (start + i) + 1] / 32767.0, 2 * original.right[at], 0.02) << i;
    }
}

// One piece is heard on the left, the next one on the right.
TEST(Music, FadesFromPieceToPieceAlsoBehindAHiddenWindow) {
    const TemporaryFolder folder;
    Stereo left(Samples(16)), right(Samples(16));
    for (size_t i = 0; i < left.Size(); ++i)
        left.left[i] = right.right[i] = static_cast<float>(0.2 * std::sin(0.05 * static_cast<double>(i)));
    WriteLoop(folder / "left.ogg", left);
    WriteLoop(folder / "right.ogg", right);
    const auto heard = ListenTo(folder);
    Engine::AudioPlayer first, second;
    first.SetClip(Engine::AudioClip::Load("left"));
    second.SetClip(Engine::AudioClip::Load("right"));
    for (auto* player : {&first, &second}) player->SetLoop(true);

    first.Play();
    // The file size divided by 4 is what has been written so far, so this waits for two more
    // seconds of sound.
    UpdateUntil(heard, std::filesystem::file_size(heard) / 4 + Samples(2));
    Engine::Audio::SetSuspended(true);
    first.Pause();
    second.Play();
    Engine::Audio::SetSuspended(false);
    UpdateUntil(heard, std::filesystem::file_size(heard) / 4 + Samples(3));
    second.Stop();
    Mix_CloseAudio();

    const std::string bytes = Tools::ReadFile(heard);
    const auto* frames = reinterpret_cast<const int16_t*>(bytes.data());
    double jump = 0;
    std::vector<double> levels[2];
    // A turn of the wave takes about 126 frames, 2 pi / 0.05, so each stretch of 2048 holds some
    // sixteen of them and its peak is the true level.
    for (size_t start = 0; start + 2048 < bytes.size() / 4; start += 2048) {
        int peaks[2]{};
        for (size_t i = start; i < start + 2048; ++i)
            for (int side : {0, 1}) peaks[side] = std::max(peaks[side], std::abs(int{frames[2 * i + side]}));
        for (int side : {0, 1}) levels[side].push_back(peaks[side] / 32767.0);
    }
    for (const auto& side : levels) {
        EXPECT_NEAR(*std::ranges::max_element(side), 0.4, 0.03);
        for (size_t i = 1; i < side.size(); ++i) jump = std::max(jump, std::abs(side[i] - side[i - 1]));
    }
    // A piece that began at full level would jump from 0 to 0.4 between two stretches.
    EXPECT_LT(jump, 0.15) << "nothing begins or ends suddenly";
    // Both sides may never be loud at once: the first piece has to be nearly gone before the
    // second one rises.
    for (size_t i = 0; i < levels[0].size(); ++i) EXPECT_LT(std::min(levels[0][i], levels[1][i]), 0.1);
}

TEST(Sounds, MistakesNameTheirLine) {
    const TemporaryFolder folder;
    const Instruments instruments = ReadInstruments(sources / "instruments.txt");
    // The bad line is written below a header, hence the 2 in each message. The folder in front of
    // the file name changes from run to run, so it is cut off.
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
