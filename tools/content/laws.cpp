/*
 * Goes through the loaded tables row by row and gathers each law they break as a line of text,
 * instead of stopping at the first. Check runs one method for each group of tables. They share
 * only the tables, which they don't change, and the list of faults, so their order decides nothing
 * but the order of the report. Rows read anew give the place of a fault, while GameData gives the
 * parsed entries that the rows are held against.
 */
#include "tools/content/laws.h"

#include <algorithm>
#include <map>
#include <set>

#include "framework/core/extension_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/ui/localization_manager.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"

namespace Tools {

using namespace Game;

namespace {

// A level may offer only these. Each needs a price at grade 1 and at each tool grade that
// AdditionalConf names.
constexpr const char* Boosters[] = {RewardType::RemoveThreeCards, RewardType::RemoveCards,
                                    RewardType::DeskWild};
constexpr int StreakSlots = 8;
constexpr int WheelSlots = 6;
constexpr int LeftRole = 1;
constexpr size_t FiguresOnTheRight = 3;
// Within this time the first group must earn the price of the dearest level.
constexpr int HoursToWait = 3;

// The types may differ, so a std::string can be looked up among the pointers of Boosters and is
// compared by its text.
template <class List, class T>
bool Contains(const List& list, const T& value) {
    return std::ranges::find(list, value) != std::end(list);
}

// The list of faults grows with each call of Check, so one object serves for one check.
class Laws {
public:
    std::vector<std::string> Check() {
        Levels();
        WhatWaitsOnTheMap();
        Streaks();
        CardRoutes();
        Looks();
        Wheels();
        Store();
        Illustrations();
        Dialogues();
        Buildings();
        Harvest();
        Repairs();
        return faults;
    }

private:
    // Callers build the text of the law even when it holds, so its arguments must be valid in both
    // cases.
    void Require(bool holds, const TableRow& row, size_t column, const std::string& law) {
        if (!holds) faults.push_back(row.Place(column) + ": " + law);
    }
    // For laws about a whole table, where no single row is to blame.
    void Require(bool holds, const std::string& table, const std::string& law) {
        if (!holds) faults.push_back(table + ".txt: " + law);
    }
    // A missing text is reported at column 0, as keys are put together from numbers in the row and
    // stand in no column of their own.
    void RequireText(const TableRow& row, const std::string& key) {
        Require(LocalizationManager::Instance().GetDefaultLanguageText(key).has_value(), row, 0,
                "no English text " + key);
    }
    // An empty column means no reward and is fine; within a filled one each pair needs a known
    // name and at least 1.
    void RequireRewards(const TableRow& row, size_t column) {
        if (row.IsEmpty(column)) return;
        row.ForEachPair(column, [&](const std::string& type, int quantity) {
            Require(Contains(RewardType::All, type), row, column, "nothing is called " + type);
            Require(quantity > 0, row, column, type + " needs a quantity");
        });
    }

    void Levels();
    void LevelPrices(const TableRow& row);
    void WhatWaitsOnTheMap();
    void Streaks();
    void CardRoutes();
    void Looks();
    void Wheels();
    void Store();
    void Illustrations();
    void Dialogues();
    void Buildings();
    int FirstGroup() const;
    void Harvest();
    const AssetDetailEntity* FindPart(int id) const;
    void Repairs();
    // `tasks` must hold the numbers of all repairs, also of those further down the table.
    void RepairTerms(const TableRow& row, const std::set<int>& tasks);

    const GameData& data = GameData::Instance();
    std::vector<std::string> faults;
};

// Stays empty when no layouts are found; Levels then leaves out its laws about layouts.
std::set<int> LayoutNumbers() {
    std::set<int> numbers;
    const std::string folder = std::string(ResPath::LevelDataRootDir) + "TriPeaks/Normal";
    for (const auto& file : ResourceHelper::LoadTextAssets(folder))
        for (const std::string& layout : ExtensionHelper::FileContentToRows(file.Value))
            numbers.insert(ExtensionHelper::ToInt(layout.substr(0, layout.find(',')), -1));
    // Without a comma find gives npos, and substr then takes the whole row.
    return numbers;
}

// One pass in table order. The next number, the last chapter and the guides and boosters met so
// far carry over from row to row.
void Laws::Levels() {
    const std::set<int> layouts = LayoutNumbers();
    std::set<GuideType> guided;
    std::set<std::string> offered;
    int expected = 1, chapter = 1;
    for (const TableRow& row : LoadTable("LevelConf")) {
        const LevelEntity& level = data.LevelConfig.at(row.Int(0));
        // The counter goes on whether or not the number fits, so after a gap the following rows
        // are reported too: in 1, 2, 4, 5 both 4 and 5 are.
        Require(level.LevelNumber == expected++, row, 0, "levels follow each other from 1 without a gap");
        Require(level.ChapterNumber == chapter || level.ChapterNumber == chapter + 1, row, 1,
                "chapters follow each other from 1");
        // Taking over the chapter even if it was wrong reports a jump once: in 1, 3, 3 only the
        // first 3 breaks the law.
        chapter = level.ChapterNumber;
        LevelPrices(row);

        for (const GuideType guide : level.GuideTypeList) {
            Require(Contains(EnumValues<GuideType>(), guide), row, 19, "no guide has this number");
            // insert answers false for a guide that an earlier row or this one has named already.
            Require(guided.insert(guide).second, row, 19, "a guide comes once");
            RequireText(row, GameData::CardGuidePrefix + EnumName(guide));
        }
        for (const std::string& tool : level.Tools) {
            Require(Contains(Boosters, tool), row, 2, "no booster is called " + tool);
            // Guides for boosters bear the same name as the booster.
            const auto guide = ParseEnum<GuideType>(tool);
            // Only the first level that offers a booster needs the guide. The insertion stands
            // first in the condition, so each booster is remembered whatever the rest says.
            Require(!offered.insert(tool).second || (guide && Contains(level.GuideTypeList, *guide)), row, 19,
                    "a new booster needs its guide");
        }
        Require(layouts.empty() || layouts.contains(level.LayoutId), row, 15, "there is no such layout");
        // A layout must exist under the level's own number as well, even if the level uses another
        // one.
        Require(layouts.empty() || layouts.contains(level.LevelNumber), row, 0, "its layout is missing");
        Require(level.Difficulties.size() == 5 &&
                    std::ranges::any_of(level.Difficulties, [](int weight) { return weight > 0; }),
                row, 16, "needs five weights, one of them above 0");
        for (const int streak : level.StreakIds)
            Require(data.StreakConfig.contains(streak), row, 17, Fmt("there is no streak {0}", streak));
        Require(data.GameResources.contains(level.GameResourceId), row, 20, "there is no such look");
    }
    // Here `expected` is one more than the number of rows. With 200 levels it is 201, so layout
    // 200 is the last one allowed.
    Require(layouts.empty() || *layouts.rbegin() < expected, "LevelConf", "the last layouts have no level");
}

void Laws::LevelPrices(const TableRow& row) {
    for (const size_t column : {4, 6, 8}) {
        // The count is compared before the first price is read. Equal neighbours pass: 100, 100,
        // 200 is in order.
        const auto prices = row.Ints(column);
        Require(prices.size() == data.Boosts.size() && prices[0] > 0 && std::ranges::is_sorted(prices), row,
                column, "needs a price for each multiplier, the lowest first");
    }
    for (const size_t column : {3, 10, 11}) Require(row.Int(column) >= 0, row, column, "can't be below 0");
    // An empty column counts as 0, which is allowed; only 1 to 9 and negative numbers break the
    // law.
    const int coins = row.IntOr(14, 0);
    Require(coins == 0 || coins >= 10, row, 14, "fewer than 10 coins can't be spread over cards");
}

void Laws::WhatWaitsOnTheMap() {
    // The greatest key of the map, so there must be at least one level.
    const int last = data.LevelConfig.rbegin()->first;
    for (const TableRow& row : LoadTable("AdditionalConf")) {
        Require(row.Int(0) >= 1 && row.Int(0) <= last, row, 0, "there is no such level");
        const int id = row.Int(2);
        // The cast comes before any check. A number outside the enum matches no case and ends in
        // the default branch.
        switch (static_cast<AdditionalType>(row.Int(1))) {
            case AdditionalType::RewardLevel:
                Require(data.LottoryConfig.contains(id), row, 2, "there is no such wheel");
                break;
            case AdditionalType::ChapterReward:
                Require(data.LevelChapterRewards.contains(id), row, 2, "there is no such chapter reward");
                break;
            // Each product without this grade gives a fault of its own, all at the same place.
            case AdditionalType::IncreaseStoreGrade:
                for (const auto& [product, conf] : data.IapConf)
                    Require(conf.Detail.contains(id), row, 2, product + " has no such grade");
                break;
            case AdditionalType::IncreaseToolGrade:
                for (const char* tool : Boosters)
                    Require(
                        data.BoosterToolConfig.contains(tool) && data.BoosterToolConfig.at(tool).contains(id),
                        row, 2, std::string(tool) + " has no price at this grade");
                break;
            default:
                // Types that exist but have no law of their own arrive here as well and pass.
                Require(Contains(EnumValues<AdditionalType>(), static_cast<AdditionalType>(row.Int(1))), row,
                        1, "nothing of this type exists");
        }
    }
    // Grade 1 must be priced even if no row above names it.
    for (const char* tool : Boosters)
        Require(data.BoosterToolConfig.contains(tool) && data.BoosterToolConfig.at(tool).contains(1),
                "ToolsConf", std::string(tool) + " has no price at grade 1");
    for (const TableRow& row : LoadTable("LevelChapterReward")) RequireRewards(row, 1);
}

void Laws::Streaks() {
    for (const TableRow& row : LoadTable("StreakConf")) {
        const std::string& reward = row.Text(1);
        Require(reward == RewardType::Coin || reward == RewardType::OneCard || reward == RewardType::WildCard,
                row, 1, "a streak brings Coin, OneCard or WildCard");
        Require(row.Int(2) > 0, row, 2, "needs a quantity");
        Require(row.Int(3) >= 1 && row.Int(3) <= StreakSlots, row, 3,
                Fmt("the meter has {0} places", StreakSlots));
    }
}

// Offsets count ranks from the key card, which is 0 itself.
void Laws::CardRoutes() {
    std::set<std::vector<int>> places;
    for (const TableRow& row : LoadTable("CombinationRoute")) {
        const CombinationRouteEntity& route = data.Combinations.at(row.Int(0));
        const auto& ranks = route.Routes;
        // A route may have more offsets than cards, but not fewer.
        Require(static_cast<int>(ranks.size()) >= route.CardCount, row, 4, "needs an offset for every card");
        Require(ranks[0] == 0, row, 4, "begins at the key card");
        for (size_t i = 1; i < ranks.size(); ++i) {
            // In C++ the remainder of a negative number is negative, so 13 is added before the
            // second remainder. Up one rank gives 1, down one gives 12; a step from 0 to 12 also
            // gives 12, as the ranks form a circle.
            const int step = ((ranks[i] - ranks[i - 1]) % 13 + 13) % 13;
            Require(step == 1 || step == 12, row, 4, "each card is next to the one before");
        }
        const auto [lowest, highest] = std::ranges::minmax(ranks);
        // Counts the plain offsets without the circle: 0, 1, 2, 1 covers 3 ranks, while 0, 12
        // would cover 13.
        Require(route.Range == highest - lowest + 1, row, 2,
                "isn't the number of ranks that the route covers");
        // Length, range and serial number together name one route, so the three may not come
        // twice.
        Require(places.insert({route.CardCount, route.Range, route.SerialNo}).second, row, 3,
                "is taken by another route of this length and range");
    }
}

void Laws::Looks() {
    for (const TableRow& row : LoadTable("GameResources")) {
        Require(Contains(ResPath::GameBgm, row.Text(1)), row, 1, "levels have no such music");
        // The pictures must have been opened before, or none could be found here.
        Require(Pictures::Find("Images/Backgrounds/" + row.Text(2)), row, 2, "there is no such background");
    }
}

void Laws::Wheels() {
    for (const TableRow& row : LoadTable("LotteryConf")) {
        // Looks at the whole wheel from each of its rows, so a wheel with five slots is reported
        // five times.
        Require(data.LottoryConfig.at(row.Int(0)).size() == WheelSlots, row, 0,
                Fmt("a wheel has {0} slots", WheelSlots));
        Require(Contains(RewardType::All, row.Text(1)), row, 1, "nothing is called so");
        Require(row.Int(2) > 0 && row.Int(3) > 0, row, 2, "needs a weight and a quantity");
    }
}

void Laws::Store() {
    // The list of products and IapConf are held against each other here; below, the rows of
    // IapDetailConf must find their product too.
    for (const Product& product : data.ProductList)
        Require(data.IapConf.contains(product->ProductId), "IapConf", product->ProductId + " is missing");
    for (const TableRow& row : LoadTable("IapDetailConf")) {
        Require(data.IapConf.contains(row.Text(0)), row, 0, "is not in IapConf");
        RequireRewards(row, 3);
        if (!row.IsEmpty(3))
            row.ForEachPair(3, [&](const std::string& type, int) {
                // Comes on top of RequireRewards, which looks only at names and quantities.
                Require(type != RewardType::Coin, row, 3, "coins stand in column 2");
            });
    }
}

void Laws::Illustrations() {
    std::set<int> fragments;
    int stars = 0;
    for (const TableRow& row : LoadTable("IllustrationFragmentConf")) {
        Require(fragments.insert(row.Int(0)).second, row, 0, "is taken by another piece");
        Require(data.Illustrations.contains(row.Int(1)), row, 1, "there is no such picture");
        const auto picture = data.Illustrations.find(row.Int(1));
        // find is used because the picture may be missing, which the law above reports. The last
        // piece is excused from having a dialogue.
        const bool isLast =
            picture != data.Illustrations.end() && picture->second.Fragments.back().FragmentId == row.Int(0);
        Require(isLast || data.Dialogues.contains(row.Int(2)), row, 2, "there is no such dialogue");
        stars += row.IntOr(3, 0);
        RequireText(row, Fmt("txt_illustration_fragment_name_{0}", row.Int(0)));
    }
    const int levels = static_cast<int>(data.LevelConfig.size());
    // Each level counts for one star: 90 levels allow pieces for 90 stars together, not 91.
    Require(stars <= levels, "IllustrationFragmentConf",
            Fmt("asks for {0} stars, {1} can be won", stars, levels));

    const auto tasks = data.GetAssetTasks();
    for (const TableRow& row : LoadTable("IllustrationConf")) {
        const auto& pieces = data.Illustrations.at(row.Int(0)).Fragments;
        Require(data.Story.contains(row.Int(0)), row, 0, "the story has no chapter of this number");
        Require(!pieces.empty(), row, 0, "the picture has no pieces");
        // back() needs at least one piece, so a picture without any passes here and is reported by
        // the law before.
        Require(pieces.empty() || !tasks.contains(pieces.back().FragmentId), row, 0,
                "its last piece can't make a repair possible");
        // Stays 0 for a picture without boxes, which then holds only with a single piece. Six
        // pieces need boxes that add up to five, such as 2 and 3.
        int boxed = 0;
        const auto boxes = data.IllustrationTaskRewards.find(row.Int(0));
        if (boxes != data.IllustrationTaskRewards.end())
            for (const IllustrationTaskReward& box : boxes->second) boxed += box.FragmentsCount;
        // The last piece leads to the next picture at once, past dialogue and box.
        Require(boxed == static_cast<int>(pieces.size()) - 1, row, 0,
                Fmt("has {0} pieces, its boxes ask for {1}, not for one less", pieces.size(), boxed));
    }
    for (const TableRow& row : LoadTable("IllustrationTaskReward")) RequireRewards(row, 3);

    for (const TableRow& row : LoadTable("StoryConf"))
        for (const char* key : {"txt_story_name_{0}", "txt_story_title_{0}", "txt_story_describe_{0}"})
            RequireText(row, Fmt(key, row.Int(0)));
    for (const TableRow& row : LoadTable("StoryFragmentsConf")) {
        Require(data.Story.contains(row.Int(0)), row, 0, "there is no such chapter");
        RequireText(row, Fmt("txt_story_fragment_describe_{0}_{1}", row.Int(0), row.Text(1)));
    }
}

void Laws::Dialogues() {
    Require(data.Dialogues.contains(GameData::FirstOpenDialogId), "DialogueConf",
            "the opening dialogue is missing");
    std::set<std::pair<int, int>> lines;
    // The column is passed along because the speaker and the other figures stand in different
    // ones.
    const auto requireFigure = [&](const TableRow& row, size_t column, int role, int emoji) {
        Require(data.Roles.contains(role), row, column, Fmt("there is no role {0}", role));
        Require(data.Emojis.contains(emoji), row, column, Fmt("there is no mood {0}", emoji));
    };
    for (const TableRow& row : LoadTable("DialogueConf")) {
        // Dialogue and line number together must be unique; the same line number in another
        // dialogue is fine.
        Require(lines.emplace(row.Int(0), row.Int(1)).second, row, 1, "is taken by another line");
        requireFigure(row, 2, row.Int(2), row.Int(3));
        // A set, so the speaker takes one place even if column 4 names the same role again.
        std::set<int> right{row.Int(2)};
        if (!row.IsEmpty(4))
            row.ForEachPair(4, [&](const std::string& role, int emoji) {
                requireFigure(row, 4, ExtensionHelper::ToInt(role), emoji);
                right.insert(ExtensionHelper::ToInt(role));
            });
        // The left figure takes no room on the right. Roles 1, 2, 3 and 4 leave three and fit; 2,
        // 3, 4 and 5 don't. Erasing an absent role does nothing.
        right.erase(LeftRole);
        Require(right.size() <= FiguresOnTheRight, row, 4,
                Fmt("only {0} figures have room on the right", FiguresOnTheRight));
        RequireText(row, Fmt("txt_dialogue_content_{0}_{1}", row.Int(0), row.Int(1)));
    }
    for (const TableRow& row : LoadTable("RoleConf")) RequireText(row, Fmt("txt_role_name_{0}", row.Int(0)));
    // std::isupper is defined only for values of unsigned char and EOF, hence the type of the
    // parameter.
    for (const TableRow& row : LoadTable("EmojiConf"))
        Require(std::ranges::none_of(row.Text(1), [](unsigned char c) { return std::isupper(c); }), row, 1,
                "animations are called in lower case");
}

void Laws::Buildings() {
    std::map<int, int> owners;
    for (const TableRow& row : LoadTable("AssetDetailConf")) {
        Require(data.Assets.contains(row.Int(1)), row, 1, "there is no such group");
        // emplace keeps the first group of a part and returns it. If part 7 stands in group 2 and
        // later in group 3, the later row is reported.
        Require(owners.emplace(row.Int(0), row.Int(1)).first->second == row.Int(1), row, 0,
                "stands in another group");
        Require(data.GetAssetDetail(row.Int(0)).Revenues.contains(0), row, 2, "needs a row for level 0 too");
    }
    for (const TableRow& row : LoadTable("AssetConf")) {
        row.ForEachPair(3, [&](const std::string& detail, int) {
            // A part without a row in AssetDetailConf gets 0 from the map, so it is reported like
            // one from another group.
            Require(owners[ExtensionHelper::ToInt(detail)] == row.Int(0), row, 3,
                    detail + " is no part of this group");
        });
        RequireText(row, Fmt("txt_asset_name_{0}", row.Int(0)));
    }
    int expected = 1;
    for (const TableRow& row : LoadTable("AssetUpgradeConf")) {
        Require(row.Int(0) == expected++, row, 0, "levels follow each other from 1");
        Require(row.Int(1) > 0, row, 1, "needs experience");
        RequireRewards(row, 3);
    }
}

// That of a new player.
int Laws::FirstGroup() const {
    // Starts at the greatest int so that any group lowers it; with no groups it stays there.
    int first = std::numeric_limits<int>::max();
    for (const auto& [id, group] : data.Assets) first = std::min(first, id);
    return first;
}

void Laws::Harvest() {
    const int first = FirstGroup();
    int harvest = 0, dearest = 0;
    // at() throws when there are no groups at all, since no group has the number that FirstGroup
    // then gives.
    for (const AssetDetailEntity& part : data.Assets.at(first).Detail) harvest += part.DefaultRevenue();
    for (const auto& [number, level] : data.LevelConfig) dearest = std::max(dearest, level.Cost);
    // With 40 coins an hour, 3 hours bring 120: a dearest level of 120 holds, one of 121 doesn't.
    // All levels count, not only the early ones.
    Require(harvest * HoursToWait >= dearest, "AssetDetailConf",
            Fmt("a player without coins waits too long: group {0} earns {1} an hour, a level costs {2}",
                first, harvest, dearest));
}

// Answers null for an unknown part, so that Repairs can report it. The pointer leads into the
// tables and isn't owned.
const AssetDetailEntity* Laws::FindPart(int id) const {
    for (const auto& [number, group] : data.Assets)
        for (const AssetDetailEntity& part : group.Detail)
            if (part.AssetDetailId == id) return &part;
    return nullptr;
}

// Goes through the rows twice: the first pass gathers all numbers and levels, the second needs
// them complete, as a repair may depend on a later row.
void Laws::Repairs() {
    std::set<int> tasks;
    std::map<int, int> reached;  // repair level of each part when all is done
    const auto rows = LoadTable("AssetTaskConf");
    for (const TableRow& row : rows) {
        Require(tasks.insert(row.Int(0)).second, row, 0, "is taken by another repair");
        // Must come before the addition below, which enters the part in the map.
        Require(!reached.contains(row.Int(4)), row, 4, "the map shows one repair for each part");
        reached[row.Int(4)] += row.Int(5);
    }

    const int first = FirstGroup();
    bool canBegin = false;
    for (const TableRow& row : rows) {
        const int id = row.Int(4);
        const AssetDetailEntity* part = FindPart(id);
        Require(part, row, 4, "there is no such part");
        // An unknown part is reported only by the law above. For a known one the level it reaches
        // needs its own revenue row.
        Require(!part || part->Revenues.contains(reached[id]), row, 5,
                Fmt("part {0} reaches level {1}, which AssetDetailConf lacks", id, reached[id]));
        RepairTerms(row, tasks);
        RequireText(row, Fmt("txt_asset_task_name_{0}", row.Int(0)));
        // One repair of the first group with no piece, no earlier repair and no price is enough.
        canBegin |= part && part->AssetId == first && row.IsEmpty(1) && row.IsEmpty(2) && row.IsEmpty(3);
    }
    Require(canBegin, "AssetTaskConf", Fmt("group {0} needs a repair that is free and open at once", first));

    int experience = 0;
    for (const auto& [level, step] : data.AssetUpgrade) experience += step.Exp;
    // Each repair counts for one point: 30 repairs need steps that add up to at least 30.
    Require(experience >= static_cast<int>(tasks.size()), "AssetUpgradeConf",
            Fmt("ends at {0} points, {1} repairs bring more", experience, tasks.size()));
}

// What must have been done before, and the price.
void Laws::RepairTerms(const TableRow& row, const std::set<int>& tasks) {
    const auto isFragment = [this](int id) {
        for (const auto& [number, picture] : data.Illustrations)
            for (const auto& fragment : picture.Fragments)
                if (fragment.FragmentId == id) return true;
        return false;
    };
    if (!row.IsEmpty(1))
        row.ForEachPair(1, [&](const std::string& condition, int fragment) {
            // The key must be 1 and the value a piece of some picture, whichever picture that is.
            Require(condition == "1" && isFragment(fragment), row, 1, "there is no such piece of a picture");
        });
    if (!row.IsEmpty(2))
        for (const int before : row.Ints(2))
            Require(before != row.Int(0) && tasks.contains(before), row, 2,
                    Fmt("there is no repair {0}", before));
    if (!row.IsEmpty(3))
        row.ForEachPair(3, [&](const std::string& type, int price) {
            // A price of 0 is allowed here, unlike a quantity in RequireRewards.
            Require(type == RewardType::Gem && price >= 0, row, 3, "repairs cost gems");
        });
}

}  // namespace

// A fresh object for each call, so no faults remain from an earlier one.
std::vector<std::string> BrokenLaws() {
    return Laws().Check();
}

}  // namespace Tools
