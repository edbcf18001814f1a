/*
 * Checks TriPeaksNormalHandler from the level files to the end of a game. The fixture sets up a
 * temporary folder, the tests write layouts, templates and sequences, and Load builds the
 * resources and has the handler read them. StartPlay then deals a level, and PlayOver records how
 * it ended. The handler, UserInfo, GameData and EventLog are shared instances, so the later steps
 * of a test build on the earlier ones. Files have to be written before Load.
 */
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"

#include <gtest/gtest.h>

#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"
#include "tools/texts/texts.h"

using namespace Game;

namespace {

// A layout with that many desk cards.
std::string Layout(int number, int desk) {
    // Besides the desk there are one waste card and one stock card: a desk of 3 gives cards 0 to
    // 4, with the waste at 3 and the stock at 4. The leading semicolon is cut off at the end.
    std::string cards;
    for (int i = 0; i < desk + 2; ++i) cards += Fmt(";{0}|1|True|0#0#0|0#0#0#1|1#1#1|||", i);
    return Fmt("{0},0,{1},{1},1,{2},1,{3},1", number, desk, desk + 1, cards.substr(1));
}

class Handler : public testing::Test {
protected:
    Handler() {
        // Comes before anything is loaded, so that resources are looked up in the temporary
        // folder.
        setenv("SOLITAIRE_RESOURCES", (folder / "resources").c_str(), 1);
        Paths::SetPersistent(folder / "player");
        Log::LogLevel = LogType::Error;
        EventLog::Instance().OnEvent.push_back([this](const EventEntity& event) { events.push_back(event); });
        for (const int level : {1, 2, 3}) {
            LevelEntity& row = GameData::Instance().LevelConfig[level];
            row.LevelNumber = row.LayoutId = level;
            // Only the first difficulty has a weight, so templates of another one aren't dealt.
            row.Difficulties = {1, 0, 0, 0, 0};
        }
    }

    void BuiltIn(const std::string& name, const std::string& text) {
        Write(folder / "sources/levels/TriPeaks" / (name + ".txt"), text);
    }
    void Downloaded(const std::string& name, const std::string& text) {
        Write(std::filesystem::path(ResPath::DownLoadLevelDataPath()) / "TriPeaks/Normal" / (name + ".txt"),
              text);
    }
    void Load() {
        // Built-in texts have to pass through the resource builder, whereas Downloaded writes
        // straight to the folder for downloads.
        Tools::BuildTexts(folder / "sources", folder / "resources");
        // Bad rows don't make loading fail; the tests look for them in the console.
        EXPECT_TRUE(handler.LoadLevelData());
    }
    int DeskOf(int layout) { return handler.LevelDictionary.at(layout).DesktopNodeCount; }

    const TemporaryFolder folder;
    HeardConsole console;
    std::vector<EventEntity> events;
    TriPeaksNormalHandler& handler = TriPeaksNormalHandler::Instance();

private:
    static void Write(const std::filesystem::path& file, const std::string& text) {
        std::filesystem::create_directories(file.parent_path());
        WriteFileAtomically(file, text);
    }
};

}  // namespace

TEST_F(Handler, ReportsBadRowsAndKeepsTheOthers) {
    BuiltIn("Normal/some",
            Layout(1, 3) + "\n\n2,0,9,9,1,10,1,0|1|True|0|0#0#0#1|1|||,1\n" + Layout(3, 4) + "\n");
    // The carriage returns must not end up in the last field of a row.
    BuiltIn("Template/some", "1,1\n1,1,1,1|0|0#7\r\n1,2,1,1|0|0#1\r\n");
    BuiltIn("Seq/some", "1,2,1,1|301|1|0:2#1:14|,,\r\n1,2,2,1|301|1|0:2#1:3|,,\r\n");
    Load();
    EXPECT_EQ(handler.LevelDictionary.size(), 2u);
    EXPECT_EQ(DeskOf(3), 4);
    EXPECT_TRUE(console.Holds("Normal/some:3: the desk needs cards 0 to 8, there are 1"));
    EXPECT_TRUE(console.Holds("Template/some:1: \"1,1\" has 2 of 4 fields"));
    EXPECT_TRUE(console.Holds("Template/some:2: layout 1 has no desk card 7"));
    EXPECT_TRUE(console.Holds("Seq/some:1: no card has the rank 14"));
    const auto level = handler.StartPlay({});
    // One template and one sequence are left after the bad rows are dropped, so the choice has a
    // single outcome.
    EXPECT_EQ(level->Template->TemplateId, 2);
    EXPECT_EQ(level->CardNumSeq->SerialNo, 2);
}

TEST_F(Handler, DownloadedFilesReplaceTheirTwinsWhenTheyAreWhole) {
    for (const char* name : {"1", "2", "3"}) BuiltIn(Fmt("Normal/{0}", name), Layout(std::stoi(name), 3));
    Downloaded("1", Layout(1, 5));
    // One bad row discards the whole download, so the built-in layout with 3 desk cards stays,
    // although the first row here is right. A built-in file loses just the row.
    Downloaded("2", Layout(2, 5) + "\n2,0,9");
    // This file has no built-in twin of its name and still replaces layout 3, since that number
    // stands in its row.
    Downloaded("0", Layout(3, 5));
    Load();
    EXPECT_EQ(DeskOf(1), 5);
    EXPECT_EQ(DeskOf(2), 3);
    EXPECT_TRUE(console.Holds("2.txt:2: \"2,0,9\" has 3 of 9 fields"));
    EXPECT_EQ(DeskOf(3), 5);
    ASSERT_EQ(events.size(), 1u);
    // Of the three downloads, the one that was refused is counted.
    EXPECT_EQ(events[0].Parameters().at("Files").ToString(), "1");
}

TEST_F(Handler, ADeadEndGivesAShuffledDeck) {
    BuiltIn("Normal/1", Layout(1, 2));
    BuiltIn("Template/1", "1,1,1,1|0|0#1");
    // Five cards of rank 4 are more than one deck has, so this sequence can't be dealt.
    BuiltIn("Seq/1", "1,1,1,1|301|1|0:2#1:3|4#4#4#4#4,,");
    Load();
    const auto level = handler.StartPlay({});
    // The game goes on with a full deck, and the failure is reported as an event instead of an
    // exception.
    EXPECT_EQ(level->CardNumbers.size(), 52u);
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].SubCategory, "FillTemplateFailed");
    EXPECT_EQ(events[0].ThirdCategory, "1-1-1");
}

TEST_F(Handler, EveryTemplateComesBeforeOneReturns) {
    BuiltIn("Normal/1", Layout(1, 2));
    // The third field is the difficulty: template 4 has 3, which has no weight for this level, so
    // it must stay out of the rounds below.
    BuiltIn("Template/1", "1,1,1,1|0|0#1\n1,2,1,1|0|0#1\n1,3,1,1|0|0#1\n1,4,3,1|0|0#1\n");
    std::string sequences;
    for (const int id : {1, 2, 3, 4}) sequences += Fmt("1,{0},1,1|301|1|0:2#1:3|,,\n", id);
    BuiltIn("Seq/1", sequences);
    Load();
    for (int round = 0; round < 3; ++round) {
        std::set<int> dealt;
        for (int i = 0; i < 3; ++i) dealt.insert(handler.StartPlay({})->Template->TemplateId);
        // Three deals use up the three templates, then the choice starts afresh. A repeat within a
        // round would leave the set too small.
        EXPECT_EQ(dealt, (std::set{1, 2, 3}));
    }
}

TEST_F(Handler, AWinOpensTheNextLevelIfThereIsOne) {
    for (const int level : {1, 2, 3, 4}) BuiltIn(Fmt("Normal/{0}", level), Layout(level, 2));
    Load();
    // Plays the current level to its end and returns the level the player stands at afterwards.
    const auto win = [&](bool isSucess) {
        LevelCompletedData data;
        data.Level = handler.StartPlay({})->LevelData;
        data.IsSucess = isSucess;
        handler.PlayOver(data);
        return UserInfo::Instance().Level();
    };
    EXPECT_EQ(win(false), 1);
    EXPECT_EQ(win(true), 2);
    EXPECT_EQ(win(true), 3);
    EXPECT_FALSE(handler.HasWonAll());
    EXPECT_EQ(win(true), 3);  // there is a fourth layout, but the tables don't know that level
    EXPECT_TRUE(handler.HasWonAll());
    UserInfo::Instance().SetLevel(70);  // from a game with more levels
    // A stored level beyond the tables falls back to the last one they know.
    EXPECT_EQ(handler.StartPlay({})->LevelNumber(), 3);
}

TEST_F(Handler, AVictoryIsTheFirstOnlyOnceWhateverIsLostLater) {
    BuiltIn("Normal/1", Layout(1, 2));
    Load();
    const auto play = [&](bool isSucess) {
        LevelCompletedData data;
        data.Level = handler.StartPlay({})->LevelData;
        data.IsSucess = isSucess;
        handler.PlayOver(data);
    };
    play(false);
    EXPECT_FALSE(handler.CurrentActiveLevel->SaveData->EverWon);
    // The loss after the win must not clear the flag.
    for (const bool isSucess : {true, false}) play(isSucess);
    EXPECT_TRUE(handler.CurrentActiveLevel->SaveData->EverWon);

    const ValueMap saved = handler.ConstructSaveData();
    // With the running level gone, the flag can come back only from the saved map.
    handler.CurrentActiveLevel.reset();
    handler.LoadSaveData(saved);
    play(false);
    EXPECT_TRUE(handler.CurrentActiveLevel->SaveData->EverWon);
}

TEST_F(Handler, AnUnfinishedLevelGoesOnWithItsProgress) {
    for (const int level : {1, 2}) BuiltIn(Fmt("Normal/{0}", level), Layout(level, 2));
    Load();
    // Makes the save of a level that has been started 3 times.
    const auto saved = [](int level, bool completed) {
        LevelSaveData data;
        data.Completed = completed;
        data.StartTimes = 3;
        return ValueMap{{"TriPeaks_Normal_LevelId", level}, {"TriPeaks_Normal_LevelData", data.Save()}};
    };
    handler.LoadSaveData(saved(2, false));
    // The save belongs to level 2 but the player stands at 1, so the count begins anew.
    EXPECT_EQ(handler.StartPlay({})->SaveData->StartTimes, 1);
    UserInfo::Instance().SetLevel(2);
    // Now the level matches: 3 earlier starts and this one make 4. Playing level 1 in between
    // hasn't pushed the save out.
    EXPECT_EQ(handler.StartPlay({})->SaveData->StartTimes, 4);
    handler.LoadSaveData(saved(1, true));
    UserInfo::Instance().SetLevel(1);
    // A completed level starts a new count at 1, yet it stays marked as completed.
    EXPECT_TRUE(handler.StartPlay({})->SaveData->Completed);
    EXPECT_EQ(handler.CurrentActiveLevel->SaveData->StartTimes, 1);
}
