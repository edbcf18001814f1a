#pragma once

#include "game/data/records/reward_type.h"
#include "online/leaderboards/leaderboard_records.h"

// The rules of rounds against others.
namespace Game::GroupRules {

inline constexpr int VirtualUserCount = 10;
inline constexpr int FewestRows = 12;         // a board with fewer counts for nothing
inline constexpr double MaxValidTime = 36;    // hours
inline constexpr double ForgottenAfter = 10;  // days

// How long a round lasts that begins now, in hours.
double ValidTime(DateTime now);
// Whether enough days lie between the end of a round and the next.
bool HasRested(DateTime end, DateTime today);
// What the player's copy in the cloud says of his rounds.
std::string StatusCode(int startTimes, bool hasStart);

// From the first rank on.
const std::vector<Rewards>& RankRewards();
Rewards RewardOf(int rank);

// Invents some players, who have played already.
void AddVirtualUser(GroupBoard& board, int count, const std::vector<std::string>& images);
// They play on: the best of them fast, so that the first places have to be earned.
void Advance(GroupBoard& board, double hoursPlayed, double validTime);
// Who has as many points as another stays behind him.
void Order(GroupBoard& board);

}  // namespace Game::GroupRules
