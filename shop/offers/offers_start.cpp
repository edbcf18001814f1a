/*
 * Passes loading, starting and the end of each level on to the offers in one fixed list, in list
 * order, with a guard around each call.
 */
#include "shop/offers/offers_start.h"

#include "engine/basics/guard.h"
#include "game/modes/level_results.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"
#include "shop/offers/packages/gift_package_manager.h"
#include "shop/offers/packages/independent_package_manager.h"
#include "shop/offers/piggy_bank/piggy_bank_manager.h"

namespace Game {

namespace {

const std::vector<Offer*>& Offers() {
    static const std::vector<Offer*> offers{
        &GiftPackageManager::Instance(),
        &PiggyBankManager::Instance(),
        &MonthlyPassManager::Instance(),
        &IndependentPackageManager::Instance(),
    };
    return offers;
}

// One that fails takes no other with it.
void Tell(const std::function<void(Offer&)>& news) {
    for (Offer* offer : Offers()) Guard("Offers", [&] { news(*offer); });
}

}  // namespace

void InitialOffers() {
    Tell(&Offer::Load);
    // Subscribed after Load has gone round, so no offer hears of a level first. A second call of
    // InitialOffers would report each level twice.
    LevelResults::OnOver +=
        [](const LevelCompletedData& level) { Tell([&](Offer& offer) { offer.AddLevel(level); }); };
}

void StartOffers() {
    Tell(&Offer::Start);
}

}  // namespace Game
