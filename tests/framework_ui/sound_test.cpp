/*
 * Plays short silent clips through the sound manager and checks which audio sources exist, which
 * are paused and where they stand. The fixture passes in its own loader, which counts the clips it
 * loads, and two switches that a test can flip at any time. The manager keeps its audio sources on
 * child nodes, and Heard turns these into a line of text that a test can compare.
 */
#include "framework/ui/sound_manager.h"

#include <algorithm>
#include <set>

#include "tests/framework_core/heard_console.h"
#include "tests/framework_ui/controls.h"
#include "tests/platform/silence.h"

namespace Pellam {
namespace {

struct SoundTest : ControlsTest {
    // Read through the lambdas given to Initial, so a change takes effect without initialising
    // again.
    bool music = true, effects = true;
    int loaded = 0;
    SoundManager& sounds = Scene::Current().Create("sounds").Add<SoundManager>();

    SoundTest() {
        for (const char* name : {"home", "table", "click"})
            WriteSilence(folder / (name + std::string(".wav")).c_str(), 2);
        // Home is marked as the main music, so it is loaded and starts here without any call to
        // Play.
        sounds.Initial(
            {{.Id = "home",
              .Type = SoundType::Music,
              .ResourceFilePath = "home",
              .IsMainMusic = true,
              .AudioClip = {}},
             {.Id = "table", .Type = SoundType::Music, .ResourceFilePath = "table", .AudioClip = {}},
             {.Id = "click", .ResourceFilePath = "click", .AudioClip = {}}},
            [this](const std::string& path) { return ++loaded, AudioClip::Load(path); },
            [this] { return music; }, [this] { return effects; });
    }

    // What sounds now; paused ones in brackets.
    std::string Heard() {
        std::string heard;
        for (AudioSource* source : sounds.GetNode().GetAllInChildren<AudioSource>()) {
            // Drops the first six characters of the node's name, which leaves the id.
            const std::string id = source->GetNode().name.substr(6);
            heard += (source->player.IsPlaying() ? id : "(" + id + ")") + " ";
        }
        return heard;
    }
};

TEST_F(SoundTest, KeepsOnlyThePausedHomeMusic) {
    sounds.Play("table", true);
    sounds.Play("table", true);
    EXPECT_EQ(Heard(), "home table table ");
    sounds.Pause("home");
    sounds.Pause("table");
    sounds.Play("click");
    // Of the paused music only home remains, as its brackets show; both tables are gone.
    EXPECT_EQ(Heard(), "(home) click ");
    // Lets the first click run out, so only the new one is heard below.
    Wait(2.1);
    sounds.Play("click", false, 1);
    sounds.Continue("home");
    // Table was dropped when it was paused, so this brings it in anew, behind the click.
    sounds.Continue("table");
    EXPECT_EQ(Heard(), "home click table ");
    sounds.Stop(SoundType::Music);
    EXPECT_EQ(Heard(), "click ");
    sounds.Stop("click");
    EXPECT_EQ(Heard(), "");
}

TEST_F(SoundTest, HeedsTheSwitches) {
    const HeardConsole console;
    Log::LogLevel = LogType::Error;
    sounds.Stop("home");
    music = false;
    sounds.Play("table");
    sounds.Play("click");
    EXPECT_EQ(Heard(), "click ");
    // Turning effects off stops new ones only; the click already sounding goes on.
    effects = false;
    sounds.Play("click");
    // An unknown id is reported only while a switch is on: with both off nothing is logged, with
    // music on the error appears.
    sounds.Play("nothing");
    EXPECT_EQ(Heard(), "click ");
    EXPECT_TRUE(console.entries.empty());
    music = true;
    sounds.Play("nothing");
    EXPECT_TRUE(console.Holds("找不到音频(id:nothing)资源"));
}

TEST_F(SoundTest, WhatIsHeardOftenVariesOrClimbs) {
    std::vector<std::string> heard;
    SoundInfo flip{.Id = "flip", .ResourceFilePath = "flip", .Takes = 4, .AudioClip = {}};
    SoundInfo coin{.Id = "coin", .ResourceFilePath = "", .Takes = 5, .Climbs = true, .AudioClip = {}};
    // The loader notes the path it is asked for and returns the same clip each time, so no file is
    // needed for the separate takes.
    sounds.Initial(
        {flip, coin},
        [&](const std::string& path) { return heard.push_back(path), AudioClip::Load("click"); },
        [] { return true; }, [] { return true; });

    for (int i = 0; i < 50; ++i) sounds.Play("flip");
    EXPECT_EQ(std::ranges::adjacent_find(heard), heard.end()) << "the same take twice in a row";
    EXPECT_EQ(std::set(heard.begin(), heard.end()).size(), 4);

    heard.clear();
    // Quick repeats climb from the bare path to _5, then fall back to _3 and climb again. The
    // pause of 0.6 starts the climb from the beginning. The path is empty, so only the suffixes
    // are recorded.
    for (double pause : {0.0, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1, 0.6, 0.1}) {
        Wait(pause);
        sounds.Play("coin");
    }
    EXPECT_EQ(heard, (std::vector<std::string>{"", "_2", "_3", "_4", "_5", "_3", "_4", "", "_2"}));
}

TEST_F(SoundTest, MusicGoesOnWhereItWasLeft) {
    const auto position = [this] {
        // Looks at the last source, the one most recently added.
        return sounds.GetNode().GetAllInChildren<AudioSource>().back()->player.Position();
    };
    sounds.Play("table", true);
    Wait(1.5);
    sounds.Stop(SoundType::Music);
    // Time passing while the music is stopped must not count: it resumes at 1.5, not at 6.5.
    Wait(5);
    sounds.Play("table", true);
    EXPECT_NEAR(position(), 1.5, 0.05);
    Wait(1);
    EXPECT_NEAR(position(), 2.5, 0.05);
}

TEST_F(SoundTest, LoadsOneClipAFrame) {
    EXPECT_EQ(loaded, 1);  // the home music
    // The routine loads its first clip as soon as it starts, the next after one step, and ends on
    // the step after that. Home is not loaded again, so the count stops at 3.
    const RoutineHandle routine = sounds.StartCoroutine(sounds.LoadAll());
    EXPECT_EQ(loaded, 2);
    Wait(0.025);
    EXPECT_EQ(loaded, 3);
    Wait(0.025);
    EXPECT_TRUE(routine.Ended());
}

}  // namespace
}  // namespace Pellam
