/*
 * Runs Tools::BuildTexts on small source trees in a temporary folder and looks at what it writes
 * and returns. Sources are written first, then built, and the enciphered output is decrypted for
 * comparison. The returned number is that of the files written anew, so a second build of the same
 * tree gives 0.
 */
#include "tools/texts/texts.h"

#include <gtest/gtest.h>

#include "engine/platform/atomic_file.h"
#include "tests/platform/temporary_folder.h"

TEST(Texts, MakeOneTableALanguage) {
    const TemporaryFolder folder;
    for (const char* part : {"common", "shop"}) {
        std::filesystem::create_directories(folder / "sources/texts" / part);
        Engine::WriteFileAtomically(folder / "sources/texts" / part / "strings-en.xml",
                                    std::string("<Resources>") + part + "</Resources>\n");
    }
    // Two parts go in, yet one file comes out: the parts stand one after the other inside a common
    // Resources element.
    EXPECT_EQ(Tools::BuildTexts(folder / "sources", folder / "output"), 1);
    EXPECT_EQ(Pellam::SecurityHelper::DesDecrypt(
                  Tools::ReadFile(folder / "output/Localization/Texts/strings-en.txt")),
              "<Resources>\n<Resources>common</Resources>\n<Resources>shop</Resources>\n</Resources>\n");
}

TEST(Texts, AreEncipheredOnlyWhereChanged) {
    const TemporaryFolder folder;
    const auto sources = folder / "sources", output = folder / "output";
    const auto write = [&](const char* name, const char* text) {
        std::filesystem::create_directories((sources / name).parent_path());
        Engine::WriteFileAtomically(sources / name, text);
    };
    write("tables/LevelConf.txt", "// id#coins\n1#50\n");
    write("levels/Klondike/Normal/klondike.txt", "1,2,3");
    EXPECT_EQ(Tools::BuildTexts(sources, output), 2);
    EXPECT_EQ(Tools::BuildTexts(sources, output), 0);
    // The comment line loses its text but keeps its line break, hence the empty first line.
    EXPECT_EQ(Pellam::SecurityHelper::DesDecrypt(Tools::ReadFile(output / "Data/LevelConf.txt")), "\n1#50\n");

    write("tables/LevelConf.txt", "1#60\n");
    std::filesystem::remove(sources / "levels/Klondike/Normal/klondike.txt");
    // Only the changed table counts; the output whose source was removed is deleted without being
    // counted.
    EXPECT_EQ(Tools::BuildTexts(sources, output), 1);
    EXPECT_FALSE(std::filesystem::exists(output / "Data/Levels/Klondike/Normal/klondike.txt"));

    write("tables/LevelConf.json", "[]");
    EXPECT_THROW(Tools::BuildTexts(sources, output), std::runtime_error);
}
