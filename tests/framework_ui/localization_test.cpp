#include "framework/ui/localization_manager.h"

#include <set>

#include "framework/ui/string_table.h"
#include "framework/ui/yq_text.h"
#include "tests/framework_ui/controls.h"

namespace Pellam {
namespace {

struct LocalizationTest : ControlsTest {
    LocalizationManager& texts = LocalizationManager::Instance();
    LocalizationTest() { setenv("LC_ALL", "en_GB.UTF-8", 1); }
};

TEST_F(LocalizationTest, LabelsSpeakThePlayersLanguage) {
    const char* const label = R"({ "components": ["Text", "YQText"], "text": "txtStay" })";
    auto& early = MakeControl<YQText>(label);
    EXPECT_EQ(early.Text(), "");
    texts.Initial("Localization");
    auto& late = MakeControl<YQText>(label);
    const auto& plain = MakeControl<YQText>(R"({ "components": ["Text", "YQText"], "text": "3/5" })");
    EXPECT_EQ(early.Text() + late.Text() + plain.Text(), "StayStay3/5");

    late.SetLocalizationText("txtQuit");
    EXPECT_EQ(late.Text(), "Quit");
    texts.ChangeLanguage(LanguageCode::German);
    EXPECT_EQ(early.Text() + late.Text() + plain.Text(), "BleibenBleiben3/5");
    late.SetLocalizationText("txtNobodyKnows");
    EXPECT_EQ(late.Text(), "");
}

TEST_F(LocalizationTest, EnglishStandsIn) {
    texts.Initial("Localization/");
    texts.ChangeLanguage(LanguageCode::French);
    EXPECT_EQ(LocalizedText("txtStay"), "Rester");
    EXPECT_EQ(LocalizedText("txtDays", 3), "3 days & nights");
    EXPECT_EQ(texts.GetLocalizationText("txtNobodyKnows"), std::nullopt);

    texts.ChangeLanguage(LanguageCode::Korean);  // has no table
    EXPECT_EQ(texts.CurrentLanguage(), LanguageCode::Korean);
    EXPECT_EQ(LocalizedText("txtStay"), "Stay");
    texts.ChangeLanguage(static_cast<LanguageCode>(13));
    EXPECT_EQ(texts.GetSaveData(), (ValueMap{{"CurrentLanguage", 9}}));
}

TEST_F(LocalizationTest, NumbersAreGroupedAsThePlayersLanguageDoes) {
    texts.Initial("Localization");
    const std::string blank = "\u00A0";
    const struct {
        LanguageCode language;
        std::string small, thousand, large;
    } cases[] = {{LanguageCode::English, "-999", "1,000", "-1,234,567"},
                 {LanguageCode::German, "-999", "1.000", "-1.234.567"},
                 {LanguageCode::French, "-999", "1" + blank + "000", "-1" + blank + "234" + blank + "567"},
                 {LanguageCode::Spanish, "-999", "1000", "-1.234.567"}};
    for (const auto& [language, small, thousand, large] : cases) {
        texts.ChangeLanguage(language);
        EXPECT_EQ(LocalizedNumber(-999), small);
        EXPECT_EQ(LocalizedNumber(1000), thousand);
        EXPECT_EQ(LocalizedNumber(-1234567), large);
    }
}

TEST_F(LocalizationTest, SharedCharactersAreWrittenAsInThePlayersLanguage) {
    texts.Initial("Localization");
    std::set<const Font*> fonts;
    for (const auto language : {LanguageCode::Chinese, LanguageCode::ChineseTraditional,
                                LanguageCode::Japanese, LanguageCode::Korean, LanguageCode::Chinese}) {
        texts.ChangeLanguage(language);
        fonts.insert(ShapeText(U"直", true).front().font);
    }
    EXPECT_EQ(fonts.size(), 4u);
}

TEST_F(LocalizationTest, BeginsInTheRightLanguage) {
    const struct {
        Value saved;
        const char* system;
        LanguageCode expected;
    } cases[] = {
        {6, "fr_FR.UTF-8", LanguageCode::German},
        {"6", "fr_FR.UTF-8", LanguageCode::German},
        {0, "fr_FR.UTF-8", LanguageCode::French},
        {"French", "de_DE.UTF-8", LanguageCode::German},
        {13, "de_DE.UTF-8", LanguageCode::English},
        {nullptr, "zh_CN.UTF-8", LanguageCode::Chinese},
        {nullptr, "zh.UTF-8", LanguageCode::ChineseTraditional},
        {nullptr, "nl_NL.UTF-8", LanguageCode::English},
    };
    for (const auto& test : cases) {
        // A run of its own: the save store reads its file once.
        EXPECT_EXIT(
            {
                setenv("LC_ALL", test.system, 1);
                WriteSave("LocalizationManager", {{"CurrentLanguage", test.saved}});
                texts.Initial("Localization");
                std::exit(static_cast<int>(texts.CurrentLanguage()));
            },
            testing::ExitedWithCode(static_cast<int>(test.expected)), "")
            << test.system;
    }
}

TEST(StringTable, ReadsEveryEntry) {
    std::string read;
    const auto entry = [&](const std::string& key, const std::string& text) {
        read += key + "=" + text + ";";
    };
    EXPECT_EQ(ReadStringTable("<Resources><string name='a'>x <b>&lt;y&gt;</b></string><g><string name='b'/>"
                              "<string>no name</string></g></Resources>",
                              entry),
              "");
    EXPECT_EQ(read, "a=x <y>;b=;");
    read.clear();
    EXPECT_NE(ReadStringTable("<Resources><string name='a'>x</string><string", entry), "");
    EXPECT_EQ(read, "a=x;");
    EXPECT_NE(ReadStringTable("<Texts><string name='a'>x</string></Texts>", entry), "");
}

}  // namespace
}  // namespace Pellam
