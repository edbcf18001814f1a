/*
 * Checks when sounds start, pause and end, using clips of silence in a temporary folder and a
 * clock that the tests move by hand. Pass moves the clock and then calls Audio::Update, and
 * IsPlaying is read after it. The expected times follow from the clip lengths, 2 seconds for
 * "short" and 20 for "music".
 */
#include "engine/platform/audio.h"

#include <gtest/gtest.h>

#include "engine/basics/clock.h"
#include "engine/basics/console.h"
#include "tests/platform/silence.h"
#include "tests/platform/temporary_folder.h"

using namespace Engine;

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        // Clips are loaded by bare name, so this folder has to be set before the first Load.
        setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1);
        WriteSilence(folder / "short.wav", 2);
        WriteSilence(folder / "music.wav", 20);
        Clock::Use(&clock);
    }
    // The clock is a member of the fixture, so the global pointer to it is cleared before it is
    // destroyed.
    ~AudioTest() override { Clock::Use(nullptr); }

    void Pass(double seconds) {
        clock.Advance(seconds);
        Audio::Update();
    }

    TemporaryFolder folder;
    SteppedClock clock;
};

TEST_F(AudioTest, PlaysForTheClipsLength) {
    AudioPlayer once, later, loop;
    for (AudioPlayer* player : {&once, &later, &loop}) player->SetClip(AudioClip::Load("short"));
    loop.SetLoop(true);
    EXPECT_FALSE(once.IsPlaying());
    once.Play();
    later.Play(1.5);
    loop.Play();

    const struct {
        // Seconds since the previous case, not since the start: the checks fall at 0, 1, 2.1, 3.4
        // and 3.6. The first player ends at 2. The delayed one counts as playing even while it
        // waits, and ends at 1.5 + 2 = 3.5.
        double after;
        bool once, later;
    } cases[] = {
        {0, true, true}, {1, true, true}, {1.1, false, true}, {1.3, false, true}, {0.2, false, false}};
    for (const auto& expected : cases) {
        Pass(expected.after);
        EXPECT_EQ(once.IsPlaying(), expected.once) << clock.RealSeconds();
        EXPECT_EQ(later.IsPlaying(), expected.later) << clock.RealSeconds();
        EXPECT_TRUE(loop.IsPlaying());
    }
    loop.Stop();
    EXPECT_FALSE(loop.IsPlaying());
}

TEST_F(AudioTest, GoesOnWhereItPaused) {
    for (const char* name : {"short", "music"}) {
        const auto clip = AudioClip::Load(name);
        AudioPlayer player, other;
        player.SetClip(clip);
        other.SetClip(clip);
        player.Play();
        // Leaves exactly one second to play, so after Resume the clip still sounds at 0.9 and has
        // ended at 1.1.
        Pass(clip->Seconds() - 1);
        player.Pause();
        EXPECT_FALSE(player.IsPlaying());
        // A second player runs through the same clip during the pause, which must not move the
        // first one's position.
        other.Play();
        Pass(100);
        player.Resume();
        Pass(0.9);
        EXPECT_TRUE(player.IsPlaying()) << name;
        Pass(0.2);
        EXPECT_FALSE(player.IsPlaying()) << name;
    }
}

TEST_F(AudioTest, HiddenWindowStopsTime) {
    AudioPlayer player;
    player.SetClip(AudioClip::Load("short"));
    player.Play();
    Pass(1);
    Audio::SetSuspended(true);
    // These 60 seconds must not count: 1 + 0.9 is still inside the clip, and 0.2 more is past its
    // end.
    Pass(60);
    Audio::SetSuspended(false);
    Pass(0.9);
    EXPECT_TRUE(player.IsPlaying());
    Pass(0.2);
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(AudioTest, MissingSoundIsReportedOnceAndPlaysNothing) {
    int reports = 0;
    Console::Listen(
        [&reports](const ConsoleEntry& entry) { reports += entry.text.find("gone") != std::string::npos; });
    AudioPlayer player;
    // Loading twice shows that the second failure stays silent. A player given the result must
    // accept Play and do nothing.
    for (int i = 0; i < 2; ++i) player.SetClip(AudioClip::Load("gone"));
    player.Play();
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(reports, 1);
}

TEST_F(AudioTest, PlaysOnWhenTheSoundDeviceFails) {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    // SDL's disk driver writes sound to a file, and this one lies in a folder that does not exist,
    // so the device cannot open. Clips must load all the same.
    setenv("SDL_DISKAUDIOFILE", (folder / "missing/sound").c_str(), 1);
    Audio::OpenDevice();
    EXPECT_TRUE(AudioClip::Load("short"));
}
