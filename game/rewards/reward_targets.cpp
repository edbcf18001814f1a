/*
 * Sets both counters to the player's present amounts, leaving out the gems while their text isn't
 * there.
 */
#include "game/rewards/reward_targets.h"

#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"

namespace Game {

void RewardTargets::RenewCounters() {
    ICoinController::Current().RenewCoinToUI(true);
    if (HomeGemText) HomeGemText->SetText(LocalizedNumber(UserInfo::Instance().Gems()));
}

}  // namespace Game
