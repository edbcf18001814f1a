/*
 * Reads the string tables from the source folder and compares the languages with English and with
 * the code. ReadLanguage gathers the files of one language into one table and reports broken
 * files, duplicate keys and empty texts on the way. The tests then compare placeholders,
 * punctuation and the keys quoted in the sources.
 */
#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>

#include "framework/ui/string_table.h"
#include "tools/common/fingerprint.h"

namespace fs = std::filesystem;

namespace {

using Table = std::map<std::string, std::string>;

const fs::path sources = SOURCE_FOLDER;

// Every key in one language, with what is wrong with the files.
Table ReadLanguage(const std::string& language) {
    Table table;
    for (const auto& entry : fs::recursive_directory_iterator(sources / "resources/texts")) {
        if (entry.path().filename() != "strings-" + language + ".xml") continue;
        const std::string file = fs::relative(entry.path(), sources).string();
        const std::string fault = Pellam::ReadStringTable(
            Tools::ReadFile(entry.path()), [&](const std::string& key, const std::string& text) {
                // The table spans the files of a language, so a key repeated in another file is
                // caught too; the first text stays.
                EXPECT_TRUE(table.emplace(key, text).second) << file << ": " << key << " is there twice";
                EXPECT_FALSE(text.empty()) << file << ": " << key << " has no text";
            });
        EXPECT_EQ(fault, "") << file;
    }
    return table;
}

// Returns the last group of each match, without repeats or order. "{1} of {0}" and "{0}/{1}"
// therefore agree.
std::set<std::string> Matches(const std::string& text, const std::regex& pattern) {
    std::set<std::string> found;
    for (std::sregex_iterator at(text.begin(), text.end(), pattern), end; at != end; ++at)
        found.insert(at->str(at->size() - 1));
    return found;
}

}  // namespace

TEST(Texts, AgreeInTheirPlaceholders) {
    const Table english = ReadLanguage("en");
    // For colour tags the pattern stops after the name, so their values may differ between
    // languages.
    const std::regex parts(R"((\{\d+[^}]*\}|</?color))");
    for (const char* language : {"cn", "ct", "it", "fr", "de", "ja", "es", "ko", "pt", "ru", "id"}) {
        const Table table = ReadLanguage(language);
        EXPECT_FALSE(table.empty()) << language;
        for (const auto& [key, text] : table) {
            const auto original = english.find(key);
            if (original == english.end())
                ADD_FAILURE() << language << ": English has no " << key;
            else
                EXPECT_EQ(Matches(text, parts), Matches(original->second, parts)) << language << ": " << key;
        }
    }
}

TEST(Texts, PunctuateAsTheirScriptDoes) {
    for (const char* language : {"cn", "ct", "ja"}) {
        for (const auto& [key, text] : ReadLanguage(language))
            for (size_t at = text.find_first_of(",!?:;"); at != text.npos;
                 at = text.find_first_of(",!?:;", at + 1))
                EXPECT_FALSE(at > 0 && (text[at - 1] & 0x80))
                    << language << ": " << key << " needs a wide " << text[at];
    }
}

TEST(Texts, HaveEveryKeyThatTheCodeNames) {
    const Table english = ReadLanguage("en");
    // A key must end in a letter or digit before the closing quote, so a prefix such as
    // "txtLevel_", completed at run time, is not taken for a key.
    const std::regex keys(R"re("(txt[A-Za-z0-9_]*[A-Za-z0-9])")re");
    for (const char* floor : {"framework", "game", "shop", "online", "app"}) {
        if (!fs::exists(sources / floor)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(sources / floor)) {
            if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
            for (const std::string& key : Matches(Tools::ReadFile(entry.path()), keys))
                EXPECT_TRUE(key == "txt" || english.contains(key))
                    << fs::relative(entry.path(), sources).string() << " shows " << key
                    << ", which has no English text";
        }
    }
}
