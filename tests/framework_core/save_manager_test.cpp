/*
 * Checks that progress survives restarts, damage, failed writes and sudden death. It is kept
 * twice: in the enciphered file "save", and without secrets as a copy in the settings. SaveIn
 * plays one run of the program and CoinsAfterRestart the start of the next, each with its own
 * SaveManager, so only the file and the copy connect them. Most tests spoil one of the two in
 * between and look at what the next start finds.
 */
#include "framework/core/storage/save_manager.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "engine/platform/settings.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"

using namespace Pellam;

namespace {

// Marks the Token field of UserInfo as secret: the file keeps it, while the copy and the log leave
// it out.
const SecretSaveKey token("UserInfo", "Token");

// Stands for a part of the game that has something to save. No record is written as null and an
// empty map as {}; broken makes the request for data throw.
struct Owner : ISaveable {
    Owner(std::string id, std::optional<ValueMap> record) : id(std::move(id)), record(std::move(record)) {}
    std::string SaveId() const override { return id; }
    std::optional<ValueMap> GetSaveData() override {
        if (broken) throw std::runtime_error("broken");
        return record;
    }

    std::string id;
    bool broken = false;
    std::optional<ValueMap> record;
};

class SaveStore : public testing::Test {
protected:
    // The members are built before this body runs, so folder is ready although it is declared
    // last. The path must be set before a test creates a manager.
    SaveStore() {
        Paths::SetPersistent(folder / "");
        Log::LogLevel = LogType::Debug;
    }

    // A program that starts, registers the owners and saves.
    static void SaveIn(std::vector<Owner> owners) {
        // The owners are a parameter and so outlive the manager they are registered with.
        SaveManager manager;
        for (Owner& owner : owners) manager.Register(owner);
        manager.Save();
    }

    // What the next start finds.
    static int CoinsAfterRestart() {
        SaveManager manager;
        const ValueMap* record = manager.LoadSave("UserInfo");
        // -1 stands for a missing record as well as for missing coins, so 0 still counts as a
        // found save.
        return record ? ExtensionHelper::Parse(*record, "Coins", -1) : -1;
    }

    static Owner Player(int coins) { return {"UserInfo", ValueMap{{"Coins", coins}, {"Token", "t0ken"}}}; }

    std::filesystem::path File() const { return folder / "save"; }
    void DeleteFile() const { std::filesystem::remove_all(File()); }
    std::string Content() const { return FileHelper::ReadBinary(File(), true).value_or("none"); }

    const TemporaryFolder folder;
};

}  // namespace

TEST_F(SaveStore, KeepsRecordsInOrderOfRegistration) {
    SaveIn({Player(5), {"GameData", std::nullopt}, {"Cards", ValueMap()}});
    EXPECT_EQ(Content(), R"({"UserInfo":{"Coins":5,"Token":"t0ken"},"GameData":null,"Cards":{}})");
    EXPECT_EQ(CoinsAfterRestart(), 5);
    // A null record counts as none when it is looked up.
    EXPECT_EQ(SaveManager().LoadSave("GameData"), nullptr);
}

TEST_F(SaveStore, FallsBackToTheCopy) {
    SaveIn({Player(5)});
    DeleteFile();
    EXPECT_EQ(CoinsAfterRestart(), 5);
}

TEST_F(SaveStore, SecretsStayOutOfCopyAndLog) {
    // Listening starts before the save, so the output of both writing and loading is searched for
    // the token.
    HeardConsole console;
    SaveIn({Player(5)});
    EXPECT_EQ(CoinsAfterRestart(), 5);
    EXPECT_TRUE(console.Holds(R"({"UserInfo":{"Coins":5}})"));
    EXPECT_FALSE(console.Holds("t0ken"));
    EXPECT_EQ(Settings::Instance().GetText("Game_Full_Data"), R"({"UserInfo":{"Coins":5}})");
}

TEST_F(SaveStore, WhatIsNoSaveIsKeptAsideAndTheCopyCounts) {
    // Things that may lie where the save belongs. The readable text with 999999 coins must not be
    // believed, and opening a pipe that nobody writes to could hang the start. Each time the next
    // start must find the 5 coins of the copy, and the next save must put a proper file in place.
    const struct {
        const char* what;
        std::function<void()> make;
    } cases[] = {
        {"damaged", [&] { WriteFileAtomically(File(), "damaged!"); }},
        {"in the clear", [&] { WriteFileAtomically(File(), R"({"UserInfo":{"Coins":999999}})"); }},
        {"a pipe", [&] { ASSERT_EQ(mkfifo(File().c_str(), 0600), 0); }},
        {"a folder", [&] { std::filesystem::create_directories(File() / "inside"); }},
        {"a link to itself", [&] { std::filesystem::create_symlink("save", File()); }},
    };
    SaveIn({Player(5)});
    for (const auto& file : cases) {
        DeleteFile();
        file.make();
        EXPECT_EQ(CoinsAfterRestart(), 5) << file.what;
        SaveIn({Player(5)});
        EXPECT_EQ(Content(), R"({"UserInfo":{"Coins":5,"Token":"t0ken"}})") << file.what;
    }
    // Still the content of the first case, although other unusable files followed it.
    EXPECT_EQ(ReadWholeFile(folder / "save.damaged"), "damaged!");
}

TEST_F(SaveStore, DamagedRecordCostsOnlyItself) {
    // A number is no record, so GameData is treated as missing while its neighbour loads.
    FileHelper::SaveBinary(File(), R"({"GameData":7,"UserInfo":{"Coins":5}})", true);
    EXPECT_EQ(CoinsAfterRestart(), 5);
    EXPECT_EQ(SaveManager().LoadSave("GameData"), nullptr);
}

TEST_F(SaveStore, FailedWriteDoesNotBringOldProgressBack) {
    SaveIn({Player(5)});
    setenv("SOLITAIRE_CIPHER_KEY", "unfit", 1);  // the file can't be written, the copy can
    // Only the copy receives the 6, so the file is intact but older. The next start must choose
    // the copy.
    SaveIn({Player(6)});
    unsetenv("SOLITAIRE_CIPHER_KEY");
    EXPECT_EQ(CoinsAfterRestart(), 6);

    // Once writing works again, the file must count again, complete with the token that the copy
    // lacks.
    SaveIn({Player(7)});
    EXPECT_EQ(CoinsAfterRestart(), 7);
    EXPECT_EQ(Content(), R"({"UserInfo":{"Coins":7,"Token":"t0ken"}})");
}

TEST_F(SaveStore, OneBrokenManagerStopsNobodyElse) {
    SaveIn({Player(5), {"Quests", ValueMap{{"Done", 3}}}});
    SaveManager manager;
    Owner quests("Quests", ValueMap{{"Done", 4}}), player = Player(6);
    manager.Register(quests);
    manager.Register(player);
    const auto saved = [&] {
        manager.Save();
        return Content();
    };
    HeardConsole console;
    quests.broken = true;
    // The failing owner keeps the record from the file, and the owner after it is still saved.
    EXPECT_EQ(saved(), R"({"Quests":{"Done":3},"UserInfo":{"Coins":6,"Token":"t0ken"}})");
    EXPECT_TRUE(console.Holds("broken"));
    quests.broken = false;
    saved();
    quests.broken = true;
    player.record = ValueMap{{"Coins", 7}};
    // The kept record is now 4, the last one saved, not the 3 from the start. The token is gone
    // because a new record replaces the old one as a whole.
    EXPECT_EQ(saved(), R"({"Quests":{"Done":4},"UserInfo":{"Coins":7}})");
}

TEST_F(SaveStore, TellsOnceThatNothingCanBeKeptAndOnceThatItCanAgain) {
    SaveIn({Player(5)});
    SaveManager manager;
    std::vector<bool> told;
    manager.SavingChanged += [&](bool works) { told.push_back(works); };
    Owner player = Player(6);
    manager.Register(player);
    manager.Save();

    // The path ends in a slash, which parent_path removes, so the new name lies beside the folder
    // and not inside it.
    const std::filesystem::path away = (folder / "").parent_path().string() + "-away";
    std::filesystem::rename(folder / "", away);
    manager.Save();
    manager.Save();
    // Two failed saves, one message. The successful save before them told nothing, because only a
    // change is reported.
    EXPECT_EQ(told, std::vector{false});
    std::filesystem::rename(away, folder / "");
    manager.Save();
    manager.Save();
    EXPECT_EQ(told, (std::vector{false, true}));
    DeleteFile();
    EXPECT_EQ(CoinsAfterRestart(), 6) << "the copy is written again too";
}

TEST_F(SaveStore, EarlySaveKeepsRecordsOfLaterManagers) {
    SaveIn({Player(5), {"Quests", ValueMap{{"Done", 3}}}});
    SaveIn({Player(6)});
    // The second run never registers Quests, yet its record stays, placed after the registered
    // ones.
    EXPECT_EQ(Content(), R"({"UserInfo":{"Coins":6,"Token":"t0ken"},"Quests":{"Done":3}})");
}

TEST_F(SaveStore, NothingToSaveChangesNothing) {
    SaveIn({Player(5)});
    SaveManager manager;
    bool saved = false;
    manager.AfterSave.push_back([&] { saved = true; });
    // When the only record is empty there is nothing to save: the file stays and AfterSave isn't
    // called. Switching EnableSave off has the same effect for a record with content.
    Owner empty("UserInfo", ValueMap());
    manager.Register(empty);
    manager.Save();
    empty.record = ValueMap{{"Coins", 6}};
    manager.EnableSave = false;
    manager.Save();
    EXPECT_FALSE(saved);
    EXPECT_EQ(CoinsAfterRestart(), 5);

    manager.EnableSave = true;
    manager.Save();
    EXPECT_TRUE(saved);
    // The manager goes on answering with what it read when it was created, even after it has saved
    // something newer.
    EXPECT_EQ(ExtensionHelper::Parse(*manager.LoadSave("UserInfo"), "Coins", 0), 5)
        << "lookups show the start";
    EXPECT_EQ(CoinsAfterRestart(), 6);
}

TEST_F(SaveStore, SurvivesBeingKilledWhileSaving) {
    Log::LogLevel = LogType::None;
    SaveIn({Player(0)});
    for (int round = 0; round < 20; ++round) {
        // The child saves in an endless loop and never returns to the test framework, so it must
        // be killed. The filler makes each write longer, so the kill is more likely to land in the
        // middle of one.
        const pid_t child = fork();
        if (child == 0) {
            SaveManager manager;
            Owner player = Player(0);
            (*player.record)["Filler"] = std::string(100'000, 'x');
            manager.Register(player);
            for (int coins = 1;; ++coins) {
                (*player.record)["Coins"] = coins;
                manager.Save();
            }
        }
        // The delay grows from 3 ms to 16.3 ms, so the kill hits different moments of the loop.
        usleep(3000 + round * 700);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // It doesn't matter how far the child came, but -1 would mean that nothing readable was
        // left. The check after it makes sure that no half-written file took the place of the
        // save.
        EXPECT_GE(CoinsAfterRestart(), 0);
        EXPECT_FALSE(std::filesystem::exists(folder / "save.damaged"));
    }
    // What the killed writers left is gone with the next start.
    WriteFileAtomically(folder / "save.unfinished-AbCdEf", "half a sa");
    // Claiming the folder clears away unfinished files. One was written by hand above, so there is
    // something to clear even if no kill left any.
    Paths::ClaimPersistent();
    for (const auto& file : std::filesystem::directory_iterator(folder / ""))
        EXPECT_EQ(file.path().string().find("unfinished"), std::string::npos) << file.path();
    EXPECT_GE(CoinsAfterRestart(), 0);
}

TEST_F(SaveStore, BackgroundSaveNeverOverwritesALaterOne) {
    SaveManager manager;
    Owner player = Player(5);
    manager.Register(player);
    manager.SaveInBackground();
    ThreadPool::WaitAllIdle();
    // With no other save to help, this shows that the background save does write.
    EXPECT_EQ(CoinsAfterRestart(), 5);
    for (int coins = 6; coins < 26; ++coins) {
        // Started while the record still holds the previous coins, so it races the direct save
        // below with older data.
        manager.SaveInBackground();
        player.record = ValueMap{{"Coins", coins}};
        manager.Save();
        // A late background write must have had its chance before the check, or an overwrite could
        // go unseen.
        ThreadPool::WaitAllIdle();
        ASSERT_EQ(CoinsAfterRestart(), coins);
    }
}
