/*
 * Follows one player through the level table in the order of its numbers and keeps coins, gems and
 * stars as running averages, so no dice are thrown and the same tables always give the same
 * account. For each level the chance to win sets the number of attempts, and these set what is
 * earned and spent. The balance after one level decides what the player can afford in the next.
 * GameData must be loaded before; the desk sizes are read anew from the layout files.
 */
#include "tools/content/economy.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/resource_helper.h"
#include "game/data/game_data.h"
#include "game/data/res_path.h"

namespace Tools {

using namespace Game;

namespace {

// What players usually do.
constexpr double CardsInARow = 3;
constexpr double CardsLeft = 4;          // in the stock after a win
constexpr double ClearedWhenLost = 0.6;  // of the desk
constexpr double StreakEvery = 14;       // cards
// A tool is bought in this share of the attempts, once the player feels rich enough.
constexpr double Undo = 0.4, FiveCards = 0.25, WildCard = 0.1, Booster = 0.15;
constexpr double FeelsRich = 12;  // entries

// Begins at 1 and loses 0.016 with each level: level 11 gives 0.84. From level 30 on the lower
// bound of 0.55 holds.
double CarefulWins(int level) {
    return std::max(0.55, 1 - 0.016 * (level - 1));
}

// Keyed by layout number. A number that comes twice keeps its last count.
std::map<int, int> DeskCards() {
    std::map<int, int> cards;
    for (const auto& file :
         ResourceHelper::LoadTextAssets(std::string(ResPath::LevelDataRootDir) + "TriPeaks/Normal"))
        for (const std::string& layout : ExtensionHelper::FileContentToRows(file.Value)) {
            const auto fields = ExtensionHelper::SplitFields(layout, ',', 3);
            cards[ExtensionHelper::ToInt(fields[0])] = ExtensionHelper::ToInt(fields[2]);
        }
    return cards;
}

double Quantity(const Rewards& rewards, const char* type) {
    return rewards.contains(type) ? rewards.at(type) : 0;
}

// The slots of other types count only in the divisor. Weights 1 and 3 with 100 coins in the first
// slot give 25 coins.
double WheelAverage(int group, const char* type) {
    double sum = 0, weights = 0;
    for (const LotteryEntity& slot : GameData::Instance().LottoryConfig.at(group)) {
        weights += slot.Probability;
        if (slot.RewardType == type) sum += double(slot.Probability) * slot.RewardQuantity;
    }
    return sum / weights;
}

// What waits on the map after a level.
double Waiting(int level, const char* type) {
    const GameData& data = GameData::Instance();
    const auto items = data.LevelAdditional.find(level);
    // A level without an entry brings nothing. Below, entries of types other than the two named
    // add nothing either.
    if (items == data.LevelAdditional.end()) return 0;
    double sum = 0;
    for (const AdditionalEntity& item : items->second) {
        if (item.Type == AdditionalType::ChapterReward)
            sum += Quantity(data.LevelChapterRewards.at(item.RelationId), type);
        if (item.Type == AdditionalType::RewardLevel) sum += WheelAverage(item.RelationId, type);
    }
    return sum;
}

// Looks at the first streak alone; one that pays in cards is worth 0 coins here.
double StreakCoins(const LevelEntity& level) {
    const StreakEntity& streak = GameData::Instance().StreakConfig.at(level.StreakIds[0]);
    return streak.RewardType == RewardType::Coin ? streak.RewardQuantity : 0;
}

// Expected cost for one attempt at the first price of each tool. Prices of 100, 200 and 300 give
// 40 + 50 + 30 = 120.
double ToolsAverage(const LevelEntity& level) {
    double sum =
        Undo * level.BackCost[0] + FiveCards * level.FiveCardsCost[0] + WildCard * level.WildCardCost[0];
    if (!level.Tools.empty())
        sum += Booster * GameData::Instance().GetToolCost(level.LevelNumber, level.Tools[0], 1, 0);
    return sum;
}

}  // namespace

Account PlayOnPaper(double skill) {
    const GameData& data = GameData::Instance();
    auto desk = DeskCards();
    Account account;
    double coins = GameData::DefaultCoins, gems = GameData::DefaultGems, stars = 0;
    // Infinity lets the first level set the minimum.
    account.lowestCoins = std::numeric_limits<double>::infinity();
    for (const auto& [number, level] : data.LevelConfig) {
        // A layout without a known desk gets an estimate: 19 cards at level 10.
        const double cards = desk.contains(level.LayoutId) ? desk[level.LayoutId] : 14 + number * 0.5;
        // The cap at 1 keeps a skill above 1 from giving less than one attempt.
        LevelAccount entry{.level = number, .attempts = 1 / std::min(1.0, CarefulWins(number) * skill)};

        // The middle of a rising combo pays for each card: in a row of 3 that is start + step.
        const double played =
            cards * (level.ComboRewardStart + level.ComboRewardStep * (CardsInARow - 1) / 2) +
            level.TotalCoins + cards / StreakEvery * StreakCoins(level);
        // Four cards left pay four times the start and 0 + 1 + 2 + 3 = 6 steps.
        const double won = level.CompletedRewardQuantity + CardsLeft * level.RemainCardRewardStart +
                           CardsLeft * (CardsLeft - 1) / 2 * level.RemainCardRewardStep;
        // The last attempt is the won one, so only attempts - 1 bring the smaller share.
        entry.earned = played + won + (entry.attempts - 1) * played * ClearedWhenLost +
                       Waiting(number, RewardType::Coin);
        entry.spent = entry.attempts * level.Cost;
        if (coins > FeelsRich * level.Cost) entry.spent += entry.attempts * ToolsAverage(level);

        // Takes off all spending of the level before any of its earnings, so the low point is the
        // strictest one.
        account.lowestCoins = std::min(account.lowestCoins, (coins - entry.spent) / level.Cost);
        coins += entry.earned - entry.spent;
        gems += level.CompletedExtraTargetQuantity + level.TotalTargets + Waiting(number, RewardType::Gem);
        entry.coins = coins;
        entry.gems = gems;
        entry.stars = ++stars;
        account.levels.push_back(entry);
    }
    for (const auto& [part, tasks] : data.AssetTasks)
        for (const AssetTaskEntity& task : tasks)
            account.gemsAsked += Quantity(task.CompleteConditions, RewardType::Gem);
    for (const auto& [id, illustration] : data.Illustrations)
        for (const auto& fragment : illustration.Fragments) account.starsAsked += fragment.Cost;
    return account;
}

void Print(const Account& account, std::ostream& out) {
    const auto column = [&](double value) {
        // Columns are nine wide. The bound of 8 leaves at least one space and keeps the unsigned
        // subtraction from wrapping on longer numbers.
        const std::string text = std::to_string(std::lround(value));
        out << std::string(9 - std::min<size_t>(8, text.size()), ' ') << text;
    };
    out << "    level    tries   earned    spent    coins     gems    stars\n";
    for (const LevelAccount& level : account.levels) {
        column(level.level);
        out << "     " << Fmt("{0:F2}", level.attempts);
        for (const double value : {level.earned, level.spent, level.coins, level.gems, level.stars})
            column(value);
        out << "\n";
    }
    out << Fmt("At the worst moment there were coins for {0:F0} entries.\n", account.lowestCoins)
        << Fmt("All repairs ask for {0:F0} gems, the whole story for {1:F0} stars.\n", account.gemsAsked,
               account.starsAsked);
}

}  // namespace Tools
