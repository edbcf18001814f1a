/*
 * Simulates timed star rounds against made-up rivals. Add takes each won level: it closes a round
 * whose time is up, begins a new one if that is due, and then counts the stars. The rivals' scores
 * are worked out only in End, which ranks the player and hands the reward back through Add. While
 * goesOn is true, run.back() is the open round.
 */
#include "tools/economy/races.h"

#include <algorithm>

#include "game/data/tables/config_helper.h"
#include "online/leaderboards/group_rules.h"
#include "online/service/round_people.h"

namespace Tools {

using namespace Game;

namespace {

constexpr int FirstLevel = 13, LevelsBetween = 2, People = 19;
constexpr int Looks = 6;  // at the board, in a round

}  // namespace

bool Races::IsFree(DateTime now) const {
    return goesOn && (now - run.back().begin).TotalMinutes() < ConfigHelper::FreePlayMinutes;
}

Rewards Races::Add(DateTime now, int level, int stars) {
    Rewards reward;
    // Closing comes before counting, so a level won after the end adds no stars to the old round.
    if (goesOn && now >= run.back().end) reward = End(level);
    // The empty check guards run.back(). A round closed at level 20 lets the next one begin at
    // level 22 at the earliest.
    const bool isDue = run.empty() || (GroupRules::HasRested(run.back().end, now) &&
                                       level >= run.back().endLevel + LevelsBetween);
    if (!goesOn && isDue && level >= FirstLevel && stars > 0) {
        run.push_back({.begin = now, .end = now.AddHours(GroupRules::ValidTime(now))});
        goesOn = true;
    }
    if (goesOn) run.back().stars += stars;
    return reward;
}

Rewards Races::End(int level) {
    Race& race = run.back();
    GroupBoard board;
    const double hours = (race.end - race.begin).TotalHours();
    for (int i = 1; i <= People; ++i) {
        GroupLeaderBoardEntity& row = board.emplace_back();
        row.Score = Cloud::RoundPeople::Stars(Fmt("seed_{0:00}", i), race.begin.ToUniversal(),
                                              race.end.ToUniversal());
    }
    GroupRules::AddVirtualUser(board, GroupRules::VirtualUserCount, {});
    // The board advances in six equal steps up to the full time: a round of 24 hours is looked at
    // after 4, 8 and so on to 24.
    for (int look = 1; look <= Looks; ++look) GroupRules::Advance(board, hours * look / Looks, hours);
    // Ties go against the player: 40 stars against scores of 50, 40 and 40 give rank 4.
    race.rank = 1 + static_cast<int>(std::ranges::count_if(
                        board, [&](const GroupLeaderBoardEntity& row) { return row.Score >= race.stars; }));
    race.endLevel = level;
    goesOn = false;
    return GroupRules::RewardOf(race.rank);
}

}  // namespace Tools
