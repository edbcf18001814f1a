/*
 * Holds the seven rewards of the sign-in row and works out from the collected days where a player
 * stands in it.
 */
#include "game/events/signin/daily_reward.h"

#include <algorithm>
#include <array>

namespace Game::DailyReward {

Rewards GetRewards(int day) {
    using namespace RewardType;
    static const std::array<Rewards, NDays> days{{{{Coin, 1500}, {Ticket, 2}},
                                                  {{Coin, 4000}, {BackTool, 1}},
                                                  {{Ticket, 5}},
                                                  {{Coin, 2000}, {BackTool, 3}},
                                                  {{Ticket, 6}},
                                                  {{Coin, 3000}},
                                                  {{Coin, 5000}, {BackTool, 5}}}};
    // Day 3 reads index 2, five tickets; a day outside 1 to 7 gives 2000 coins.
    return day >= 1 && day <= NDays ? days[static_cast<size_t>(day) - 1] : Rewards{{Coin, 2000}};
}

Row RowOn(int today, const std::vector<int>& history) {
    // Nine days collected and today not among them: 9 % 7 gives two collected cards and index 2
    // for today.
    const int days = static_cast<int>(history.size());
    // Anywhere in the history: a clock that was moved forth and back pays no day twice.
    if (std::ranges::find(history, today) == history.end()) return {days % NDays, days % NDays};
    // Today was found, so days is at least 1. With seven entries last is 6 and the row stays full;
    // the next new day starts it afresh.
    const int last = (days - 1) % NDays;
    return {last + 1, last};
}

}  // namespace Game::DailyReward
