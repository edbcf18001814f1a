#include "shop/offers/offers_start.h"

#include "game/modes/level_results.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"
#include "shop/offers/packages/gift_package_manager.h"
#include "shop/offers/piggy_bank/piggy_bank_manager.h"

namespace Game {

void InitialOffers() {
    PiggyBankManager& pig = PiggyBankManager::Instance();
    MonthlyPassManager& pass = MonthlyPassManager::Instance();
    IPiggyBankManager::Use(pig);
    IMonthlyPassManager::Use(pass);
    IGiftPackageManager::Use(GiftPackageManager::Instance());
    pass.Load();
    LevelResults::OnOver += [&](const LevelCompletedData& result) {
        pig.AddLevel(result);
        pass.AddWin(result);
    };
}

}  // namespace Game
