/*
 * Decides whether an offer may begin: a blacklisted player is refused before the level is looked
 * at, with a log entry.
 */
#include "shop/offers/offer.h"

#include "framework/core/reports/log.h"
#include "game/data/extension_method.h"
#include "game/data/player/user_info.h"

namespace Game {

bool Offer::MayStart(int startLevel, const char* refusal) {
    if (!UserInfo::Instance().InBlacklist) return ExtensionMethod::HasReached(startLevel, refusal);
    Log::Info("Offer", "黑名单用户不允许内购");
    return false;
}

}  // namespace Game
