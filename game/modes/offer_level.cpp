#include "game/modes/offer_level.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/rewards/strip_reward.h"

namespace Game {

void OfferLevel(GameParameters level) {
    StripReward::Offer();  // the next win would replace what the last one has brought
    PopupManager::Instance().Enqueue(PageId::StartGamePopup, StartGameRequest{.Level = std::move(level)});
}

}  // namespace Game
