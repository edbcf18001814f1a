/*
 * Checks with real files in a temporary folder that settings outlive the object that wrote them,
 * that an unusable file is set aside under another name, and that a missing folder does no harm to
 * the values in memory.
 */
#include "engine/platform/settings.h"

#include <gtest/gtest.h>

#include "engine/platform/atomic_file.h"
#include "tests/platform/temporary_folder.h"

using Engine::Settings;

TEST(Settings, SurviveTheProgramWithoutBeingFlushed) {
    const TemporaryFolder folder;
    const auto file = folder / "settings.json";
    {
        Settings settings(file);
        settings.SetText("name", "纸牌 \"quoted\"\n");
        settings.SetInt("level", -7);
        settings.SetInt("gone", 1);
        settings.Remove("gone");
    }
    const Settings settings(file);
    EXPECT_EQ(settings.GetText("name"), "纸牌 \"quoted\"\n");
    EXPECT_EQ(settings.GetInt("level"), -7);
    EXPECT_FALSE(settings.Has("gone"));
    EXPECT_EQ(settings.GetInt("name", 3), 3) << "a text is no number";
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1)
        << "no temporary file stays";
}

TEST(Settings, DamagedFileIsKeptAside) {
    const TemporaryFolder folder;
    const auto file = folder / "settings.json";
    // The first text breaks off in the middle, the second is valid JSON but no object. Each gets a
    // name of its own, so the second must not overwrite the first.
    for (const char* damaged : {R"({"a": 1, "b": )", "[]"}) {
        Engine::WriteFileAtomically(file, damaged);
        Settings settings(file);
        EXPECT_FALSE(settings.Has("a"));
        settings.SetInt("a", 2);
        // Another object reads the file while the first still lives, so SetInt must have written
        // by then.
        EXPECT_EQ(Settings(file).GetInt("a"), 2);
    }
    EXPECT_EQ(Engine::ReadWholeFile(folder / "settings.json.damaged"), R"({"a": 1, "b": )");
    EXPECT_EQ(Engine::ReadWholeFile(folder / "settings.json.damaged2"), "[]");
}

TEST(Settings, UnwritableFolderCostsOnlyPersistence) {
    const TemporaryFolder folder;
    Settings settings(folder / "missing/settings.json");
    settings.SetInt("a", 2);
    EXPECT_EQ(settings.GetInt("a"), 2);
}
