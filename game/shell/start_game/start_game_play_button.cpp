/*
 * Works out what an entry costs, takes the payment and shows the price. GetCosts turns level,
 * multiplier, tickets and running activities into a Costs value, which the other functions take as
 * it is. ShowPrice and ShowFree exclude each other: either one hides what the other shows.
 */
#include "game/shell/start_game/start_game_play_button.h"

#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/services/coins.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/modes/game_types.h"

namespace Game {

COMPONENT(StartGamePlayButton)

StartGamePlayButton::Costs StartGamePlayButton::GetCosts(int levelNumber, int multiple) {
    IGameActivities& activities = IGameActivities::Current();
    if (activities.HasStart(GameActivityCategory::FreePlayActivity)) return {};
    // At most one ticket is used, however many the player has, and it takes one entry off the
    // multiplier. With a multiplier of 3 the coins are for 2 entries.
    const int tickets = UserInfo::Instance().GetFreeToolTimes(RewardType::Ticket) > 0 ? 1 : 0;
    const int coins = GameData::Instance().GetLevelPrice(GameCategory::TriPeaks, PlayMode::Normal,
                                                         levelNumber, multiple - tickets);
    const bool isCheaper = activities.HasStart(GameActivityCategory::TicketDiscountActivity);
    const double share = isCheaper ? 1 - ConfigHelper::TicketDiscountRatio : 1;
    // The cast drops the fraction: 75 coins at a share of 0.5 cost 37.
    return {tickets, static_cast<int>(coins * share)};
}

// Looks at coins alone, as GetCosts names a ticket only if the player has one.
bool StartGamePlayButton::CanPay(const Costs& costs) {
    return UserInfo::Instance().Coins() >= costs.coins;
}

// Doesn't check the balance, so CanPay has to be asked first.
void StartGamePlayButton::Pay(const Costs& costs) {
    if (costs.tickets > 0) UserInfo::Instance().AddFreeTool(RewardType::Ticket, -costs.tickets);
    if (costs.coins > 0) UserInfo::Instance().AddCoins(-costs.coins);
    ICoinController::Current().RenewCoinToUI(true);
}

void StartGamePlayButton::ShowPrice(const Costs& costs) {
    const auto [tickets, coins] = costs;
    // When both costs are zero this is false, and the button shows a price of 0 coins.
    const bool onlyTicket = tickets > 0 && coins == 0;
    ticketImage->SetActive(tickets > 0);
    ticketText->SetActive(onlyTicket);
    plusText->SetActive(tickets > 0 && coins > 0);
    coinImage->SetActive(!onlyTicket);
    coinText->SetActive(!onlyTicket);
    ticketText->SetText(
        LocalizedText("txtFreeTickets", UserInfo::Instance().GetFreeToolTimes(RewardType::Ticket)));
    coinText->SetText(LocalizedNumber(coins));
    price->SetActive(true);
    freePlay->SetActive(false);
}

// Without an end time the countdown stays hidden.
void StartGamePlayButton::ShowFree(std::optional<DateTime> until) {
    price->SetActive(false);
    freePlay->SetActive(true);
    freePlayLeft->SetActive(until.has_value());
    if (until) freePlayLeft->SetValue("FreePlayOnPlayButton", *until);
}

}  // namespace Game
