/*
 * Moves levels between the tool and the game's text files: layout, templates and sequences of
 * single levels, the table of routes, and the columns of the level table that follow from the
 * design. ReadTable and EditTable walk a table whose fields are parted by '#', and lines that
 * begin with "//" are no rows. ReadLevel and WriteLevel use the same three files for a level, told
 * apart by folder. UpdateLevelConf goes through the level table once and shares one NewGuides
 * among its rows, so these must stand in the order in which levels are played.
 */
#include "tools/levels/tables.h"

#include <algorithm>
#include <set>

#include "engine/platform/atomic_file.h"
#include "framework/core/extension_helper.h"
#include "game/data/records/guide_type.h"
#include "tools/common/fingerprint.h"

namespace Tools {

using namespace Game;
namespace fs = std::filesystem;

namespace {

// Counted from 0, as the fields come out of SplitFields.
constexpr int LayoutColumn = 15, DifficultiesColumn = 16, StreaksColumn = 17, GuidesColumn = 19;
constexpr int FirstStreakLevel = 3;

// Calls `visit` with the columns of every row.
template <class Visit>
void ReadTable(const fs::path& file, Visit visit) {
    for (const std::string& line : ExtensionHelper::Split(ReadFile(file), '\n'))
        if (!line.starts_with("//")) visit(ExtensionHelper::SplitFields(line, '#'));
}

// The same; gives the table back with what `visit` has changed.
template <class Visit>
std::string EditTable(const fs::path& file, Visit visit) {
    // Collects the new table in memory and writes nothing, so if `visit` throws, the file stays as
    // it was. A row that `visit` leaves alone is put together again from its fields.
    std::string text;
    for (const std::string& line : ExtensionHelper::Split(ReadFile(file), '\n')) {
        if (line.starts_with("//")) {
            text += line + "\n";
            continue;
        }
        auto columns = ExtensionHelper::SplitFields(line, '#');
        visit(columns);
        text += ExtensionHelper::ToStr(columns, "#") + "\n";
    }
    return text;
}

// A card's guide has the card's own number; whatever comes in pairs is explained together.
std::vector<int> GuidesTo(CardType kind) {
    switch (kind) {
        case CardType::Wild:
            return {};
        case CardType::Key:
            return {static_cast<int>(GuideType::Key), static_cast<int>(GuideType::Lock)};
        case CardType::Balloon:
            return {static_cast<int>(GuideType::Balloon), static_cast<int>(GuideType::Scissors)};
        default:
            return {static_cast<int>(kind)};
    }
}

// Kinds of cards and their guides share numbers, so a number with the same name in both
// enumerations belongs to a card. Scroll is no card but is added by NewGuides as well, so it has
// to count here too.
bool IsCardGuide(int guide) {
    const bool isKind = EnumName(static_cast<GuideType>(guide)) == EnumName(static_cast<CardType>(guide));
    return isKind || guide == static_cast<int>(GuideType::Scroll);
}

// Guides to what a level shows for the first time.
class NewGuides {
public:
    // Remembers what it has returned: a guide goes to the first level that asks for it and to none
    // after. Call it once for each level, in order.
    std::vector<int> Of(const LevelPlan& plan, const LevelData& layout) {
        std::vector<int> guides;
        const auto add = [&](int guide) {
            if (known.insert(guide).second) guides.push_back(guide);
        };
        if (layout.IsScrollLevel) add(static_cast<int>(GuideType::Scroll));
        for (const auto& [kind, count] : plan.kinds)
            for (const int guide : GuidesTo(kind)) add(guide);
        // Clouds are looked for among the cards of the layout itself, apart from the kinds of the
        // plan.
        for (const CardDataPtr& card : layout.GetDeskCards())
            if (card->CardType == CardType::LockAndCloud) add(static_cast<int>(GuideType::LockAndCloud));
        return guides;
    }

private:
    std::set<int> known;
};

std::string DifficultiesOf(const DesignedLevel& level) {
    // Counts the templates of each difficulty. Guide templates go to the first slot, the others to
    // the one before their number: difficulties 2, 2 and 5 give 0, 2, 0, 0, 1. Numbers have to lie
    // between 1 and 5 to stay inside the list.
    std::vector<int> weights(5);
    for (const LevelTemplate& levelTemplate : level.templates) {
        const bool isGuide = levelTemplate.Difficulty == LevelDifficulty::Guide;
        ++weights[isGuide ? 0 : static_cast<int>(levelTemplate.Difficulty) - 1];
    }
    return ExtensionHelper::ToStr(weights);
}

// The layout of level 12, for instance, is levels/TriPeaks/Normal/12.txt under the resources.
fs::path LevelFile(const fs::path& resources, const char* content, int number) {
    return resources / "levels/TriPeaks" / content / (std::to_string(number) + ".txt");
}

template <class Record>
std::vector<Record> ReadRecords(const fs::path& file) {
    std::vector<Record> records;
    for (const std::string& row : ExtensionHelper::FileContentToRows(ReadFile(file)))
        records.emplace_back(row);
    return records;
}

template <class Records>
void WriteRecords(const Records& records, const fs::path& file) {
    std::string text;
    for (const auto& record : records) text += record.Serialize() + "\n";
    // The folder may not exist yet when the first level is written.
    fs::create_directories(file.parent_path());
    WriteFileAtomically(file, text);
}

}  // namespace

std::vector<StreakEntity> StreaksOf(int level, const fs::path& resources) {
    if (level < FirstStreakLevel) return {};
    // Stays empty if the table has no row for the level, and then no streaks are returned.
    std::vector<std::string> ids;
    ReadTable(resources / "tables/LevelConf.txt", [&](const std::vector<std::string>& columns) {
        if (columns[0] == std::to_string(level)) ids = ExtensionHelper::Split(columns.at(StreaksColumn), ',');
    });
    std::vector<StreakEntity> streaks;
    // Reads the table once for each id, so the streaks come in the order the level names them and
    // not in that of the table. An id without a row is passed over.
    for (const std::string& id : ids)
        ReadTable(resources / "tables/StreakConf.txt", [&](const std::vector<std::string>& columns) {
            if (columns[0] == id)
                streaks.push_back({ExtensionHelper::ToInt(id), ExtensionHelper::ToInt(columns.at(3)),
                                   columns.at(1), ExtensionHelper::ToInt(columns.at(2)), ""});
        });
    return streaks;
}

DesignedLevel ReadLevel(int number, const fs::path& resources) {
    // at(0) throws if the layout's file has no row; the other two lists may be empty.
    return {ReadRecords<LevelData>(LevelFile(resources, "Normal", number)).at(0),
            ReadRecords<LevelTemplate>(LevelFile(resources, "Template", number)),
            ReadRecords<CardNumSeqEntity>(LevelFile(resources, "Seq", number))};
}

void WriteLevel(const DesignedLevel& level, const fs::path& resources) {
    // The number in the layout names all three files, so it must be set before writing.
    const int number = level.layout.LevelNumber;
    WriteRecords(std::vector{level.layout}, LevelFile(resources, "Normal", number));
    WriteRecords(level.templates, LevelFile(resources, "Template", number));
    WriteRecords(level.sequences, LevelFile(resources, "Seq", number));
}

void WriteRoutes(const std::vector<CombinationRouteEntity>& routes, const fs::path& resources) {
    // ReadTable takes these lines for remarks. Within a row the ranks are parted by ';', which
    // keeps them one field among the '#'.
    std::string text =
        "// Ways through neighbouring ranks that clear a group of cards; made by the level tool.\n"
        "// id#cards, key included#ranks it spans#number#ranks from the key's\n";
    for (const CombinationRouteEntity& route : routes)
        text += Fmt("{0}#{1}#{2}#{3}#{4}\n", route.CombinationRouteId, route.CardCount, route.Range,
                    route.SerialNo, ExtensionHelper::ToStr(route.Routes, ";"));
    WriteFileAtomically(resources / "tables/CombinationRoute.txt", text);
}

void UpdateLevelConf(const std::vector<LevelPlan>& plans, const std::vector<DesignedLevel>& levels,
                     const fs::path& resources) {
    const fs::path file = resources / "tables/LevelConf.txt";
    NewGuides newGuides;
    const std::string text = EditTable(file, [&](std::vector<std::string>& columns) {
        // Level 1 is at index 0. A row numbered 0 would give -1, which turns into a huge size_t
        // and is left alone like rows beyond the last designed level. `plans` must reach as far as
        // `levels`, since only the latter is checked.
        const size_t index = ExtensionHelper::ToIntWithException(columns[0]) - 1;
        if (index >= levels.size()) return;
        columns.at(LayoutColumn) = columns[0];
        columns.at(DifficultiesColumn) = DifficultiesOf(levels[index]);
        std::vector<int> guides = newGuides.Of(plans[index], levels[index].layout);
        // Card guides of an earlier run are dropped, since newGuides has just worked them out
        // afresh, and the other guides are kept behind the new ones. Running the tool twice
        // therefore doesn't pile them up.
        for (const std::string& guide : ExtensionHelper::Split(columns.at(GuidesColumn), ','))
            if (const int number = ExtensionHelper::ToInt(guide); !IsCardGuide(number))
                guides.push_back(number);
        columns.at(GuidesColumn) = ExtensionHelper::ToStr(guides);
    });
    WriteFileAtomically(file, text);
}

}  // namespace Tools
