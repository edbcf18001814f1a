/*
 * Decides how long a round lasts and when the next may begin, what a rank earns, and how invented
 * opponents score. AddVirtualUser appends opponents with starting scores, Advance raises them by
 * the hours played, and Order sorts the board and numbers the places. Advance leaves Rank alone,
 * so Order has to run after it. The reward table is built once and kept.
 */
#include "online/leaderboards/group_rules.h"

#include <algorithm>
#include <set>

#include "engine/basics/random.h"
#include "framework/core/comm_utils.h"

namespace Game::GroupRules {

namespace {

constexpr int Sunday = 0, Friday = 5, Saturday = 6;

// How one leading opponent scores: points per hour, the score he is lifted to at the least, and
// the bounds of the luck added to his target.
struct Pace {
    double perHour;
    int least, luckFrom, luckTo;
};
constexpr Pace Leaders[] = {{6, 15, -30, 29}, {5, 13, -20, 19}, {4.5, 9, -15, 14}, {3.3, 6, -6, 5}};

}  // namespace

double ValidTime(DateTime now) {
    if (now.DayOfWeek() == Sunday) return 12;
    return now.DayOfWeek() == Saturday ? 24 : MaxValidTime;
}

// Calendar days count, not hours. After a round that ended on Monday the next may begin on
// Wednesday, after one that ended on Thursday already on Friday. An end later than today gives a
// negative number and thus false.
bool HasRested(DateTime end, DateTime today) {
    const int days = (today.Date() - end.Date()).Days(), weekday = today.DayOfWeek();
    const bool isWeekend = weekday == Friday || weekday == Saturday || weekday == Sunday;
    return days >= (isWeekend ? 1 : 2);
}

std::string StatusCode(int startTimes, bool hasStart) {
    if (startTimes == 0) return "-1";
    if (startTimes == 1) return hasStart ? "0" : "1";
    // Widened first, so that adding one cannot overflow an int.
    return std::to_string(int64_t(startTimes) + !hasStart);
}

const std::vector<Rewards>& RankRewards() {
    static const std::vector<Rewards> rewards = [] {
        constexpr int table[][4] = {{26000, 8, 5, 5}, {20000, 5, 3, 3}, {15000, 3, 2, 2}, {8000, 3, 2, 2},
                                    {8000, 3, 2, 0},  {5000, 3, 2, 0},  {4000, 3, 0, 0},  {4000, 3, 0, 0},
                                    {3000, 2, 0, 0},  {3000, 2, 0, 0},  {1000, 2, 0, 0},  {1000, 2, 0, 0}};
        const char* const types[] = {RewardType::Coin, RewardType::Ticket, RewardType::BackTool,
                                     RewardType::WildCard};
        std::vector<Rewards> ranks;
        for (const auto& row : table) {
            Rewards& rank = ranks.emplace_back();
            // Zeros are left out, so rank 7 has entries for coins and tickets only.
            for (size_t i = 0; i < std::size(types); ++i)
                if (row[i] > 0) rank[types[i]] = row[i];
        }
        return ranks;
    }();
    return rewards;
}

Rewards RewardOf(int rank) {
    const auto& ranks = RankRewards();
    if (rank >= 1 && rank <= static_cast<int>(ranks.size())) return ranks[rank - 1];
    return {{RewardType::Ticket, 2}};
}

void AddVirtualUser(GroupBoard& board, int count, const std::vector<std::string>& images) {
    std::set<std::string> names;
    for (int i = 0; i < count; ++i) {
        std::string name = CommUtils::GenerateName();
        while (!names.insert(name).second) name = CommUtils::GenerateName();
        GroupLeaderBoardEntity& row = board.emplace_back();
        row.Id = "vu_" + std::to_string(i);
        row.Name = name;
        if (!images.empty()) row.Image = images[i % images.size()];
        // The first five start ahead. The others get a multiple of three, and a negative draw
        // counts as zero.
        row.Score = i < 5 ? Dice().Between(21, 50) : std::max(0, 3 * Dice().Between(-10, 9));
        row.IsVirtual = true;
    }
}

void Advance(GroupBoard& board, double hoursPlayed, double validTime) {
    // These point into the board, so it must not grow or be sorted until the last loop is done.
    std::vector<GroupLeaderBoardEntity*> players;
    for (GroupLeaderBoardEntity& row : board)
        if (row.IsVirtual) players.push_back(&row);
    std::ranges::stable_sort(players, std::greater(), &GroupLeaderBoardEntity::Score);

    double hours = std::min(validTime, std::max(1.0, hoursPlayed));
    // Short rounds are stretched to the full length: 6 hours of a 12-hour round count as 18, so
    // the first leader aims at 108 before luck. A validTime of zero skips the division.
    if (validTime > 0 && validTime < MaxValidTime) hours *= MaxValidTime / validTime;
    // Of ten opponents five may move: the four leaders, and one more who creeps up while he has at
    // most 9 points.
    const size_t count = players.size(), moving = std::min(count, std::max<size_t>(3, count / 2));
    for (size_t i = 0; i < moving; ++i) {
        int& score = players[i]->Score;
        if (i < std::size(Leaders)) {
            const Pace& pace = Leaders[i];
            const int target = static_cast<int>(hours * pace.perHour);
            // The old score takes part in the maximum, so bad luck takes no points away.
            score = std::max({pace.least, score, target + Dice().Between(pace.luckFrom, pace.luckTo)});
        } else if (score <= 9) {
            score += std::max(0, Dice().Between(-3, 4));
        }
    }
}

void Order(GroupBoard& board) {
    std::ranges::stable_sort(board, std::greater(), &GroupLeaderBoardEntity::Score);
    // Equal scores still get different ranks: 50, 50 and 40 become 1, 2 and 3.
    int rank = 0;
    for (GroupLeaderBoardEntity& row : board) row.Rank = ++rank;
}

}  // namespace Game::GroupRules
