/*
 * Closes a popup whose price can't be paid and opens the store in its place. If the store is
 * cancelled and even a single entry is still too dear, free coins for an ad come next, and a
 * ticket where no ad can be had. Each of these paths is handed the same callback, which enqueues
 * the first popup again by its id.
 */
#include "game/shell/short_of_coins.h"

#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/page_id.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/collect_reward_context.h"
#include "game/shell/start_game/start_game_play_button.h"

namespace Game {

namespace {

// Asks about one entry to the latest level, not about what the popup sells. No level config counts
// as yes.
bool CanPlay() {
    const LevelEntity* level = GameData::Instance().GetLatestLevelConfig();
    return !level || StartGamePlayButton::CanPay(StartGamePlayButton::GetCosts(level->LevelNumber, 1));
}

// Nobody is left without a game: where no ad can bring coins, the house gives a ticket.
void GiveTicket(const PopupClosed& back) {
    const auto ticket =
        std::make_shared<CollectRewardContext>("Free Play", RewardType::Ticket, 1, "金币不足");
    ticket->Message = LocalizedText("txtHouseTicket");
    PopupManager::Instance().Enqueue(PageId::CollectRewardPopup, back, ticket);
}

// Whoever has bought nothing may still earn coins.
void HelpOut(const PopupClosed& back) {
    PopupManager& popups = PopupManager::Instance();
    if (!CommHelper::EnabledShowRewardAd() || !popups.GetPopupById(PageId::FreeCoinByWatchAdPopup))
        return GiveTicket(back);
    popups.Enqueue(PageId::FreeCoinByWatchAdPopup, [back](bool cancelled, const PageData& data) {
        // Cancelling the ad popup leads to a ticket only if an entry is still too dear and no
        // further ad is on offer.
        const bool isStuck = cancelled && !CanPlay() && !CommHelper::EnabledShowRewardAd();
        isStuck ? GiveTicket(back) : back(cancelled, data);
    });
}

}  // namespace

void OfferCoins(Popup& popup) {
    popup.Close(true);
    if (CanPlay()) MsgBox::LocalizationToast("txtShortOfCoins");
    // Keeps the id, not the popup, because it runs after this function has returned.
    const PopupClosed back = [id = popup.Id()](bool, const PageData&) {
        PopupManager::Instance().Enqueue(id);
    };
    CommHelper::OpenStore(false, [back](bool cancelled, const PageData& data) {
        cancelled && !CanPlay() ? HelpOut(back) : back(cancelled, data);
    });
}

}  // namespace Game
