#include "game/data/comm_helper.h"

#include "framework/core/game_context.h"

namespace Game::CommHelper {

DateTime GetSunDay(int n) {
    const DateTime today = GameContext::Today();
    const int toSunday = (7 - today.DayOfWeek()) % 7;
    return today.AddDays(toSunday + 7 * n);
}

std::string Getkey(AccountType accountType, const std::string& id) {
    return accountType == AccountType::Facebook ? "fb_" + id : id;
}

}  // namespace Game::CommHelper
