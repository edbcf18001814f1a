/*
 * Keeps the state of the pig: the coins in it, whether it is full, and after a purchase the level
 * at which it may return. Start collects the parameters; Initial loads the save once, finds the
 * product and sets hasStart, which AddLevel and GetProduct ask about first through HasValid.
 * AddLevel fills the pig up to MaxCoins, and GetProduct writes the present coins into the product
 * that is sold. A purchase message leads to AfterPurchased, which resets the pig and clears
 * hasStart until a later Start gets past IsAway.
 */
#include "shop/offers/piggy_bank/piggy_bank_manager.h"

#include <cmath>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "shop/offers/missing_product.h"

namespace Game {

namespace {

constexpr auto LogTag = "PiggyBankManager";
constexpr int UsualCoins = 36000;
constexpr int LeastBonus = 21;

// A price of zero gives infinity, or NaN if there are no coins either; GetPigyyDiscount filters
// both out with isfinite.
float CoinsForADollar(int coins, const Decimal& price) {
    return static_cast<float>(coins) / static_cast<float>(price.ToDouble());
}

float CoinsForADollarInStore() {
    const Product deal = GameData::Instance().GetProduct("deal_offer_1");
    // Without the store's product the comparison falls back to 18000 / 1.99, about 9045 coins for
    // a dollar.
    return deal ? CoinsForADollar(deal->Coins, deal->Price) : 18000 / 1.99f;
}

}  // namespace

// ---- starting

void PiggyBankManager::Start() {
    const ConfigHelper& config = ConfigHelper::Instance();
    if (hasStart || !MayStart(config.PiggyBankStartLevel, "未达到金猪开启等级:{0}")) return;
    Initial({.ProductId = GameData::PiggyBankProductId,
             .LevelInterval = config.PiggyBankLevelInterval,
             .MaxCoins = config.PiggyBankMaxCoins,
             .CoinIncreaseUnit = ConfigHelper::PiggyBankCoinPerLevel});
}

void PiggyBankManager::Initial(const PiggyBankParameters& parameters) {
    if (hasStart) return Log::Info(LogTag, "已初始化");
    // Has to come first: IsAway, FindProduct and the purchase listener all read the product id
    // from here.
    Context.Parameters = parameters;
    // Initial runs again whenever the pig comes back, but this block only once. A second pass
    // would add another listener and put the saved values over the newer ones in memory.
    if (!std::exchange(Context.HasLoadData, true)) {
        SaveManager::Instance().Register(*this);
        LoadData();
        MessageHub::Instance().AddListener(MessageId::Purchase, [this](const Args& data) {
            const auto product = Arg<IAP::ProductEntity>(data, 0);
            // AfterPurchased clears hasStart, so a repeated message for the same purchase is
            // ignored here until the pig runs again.
            if (HasValid() && product.ProductId == Context.Parameters.ProductId) AfterPurchased();
        });
    }
    if (IsAway())
        return Log::Info(LogTag, "已购买金猪商品但没达到下次启动关卡{0},不展示", Context.NextStartLevel);
    // hasStart is still false at this point, so a later Start can try again.
    if (!FindProduct()) return ReportMissingProduct(LogTag, "PiggyBank", parameters.ProductId);
    hasStart = true;
    Log::Info(LogTag, "金猪初始化完成,金币:{0},溢出:{1},已购买:{2}", Context.CurrentCoin, Context.HasMaxedOut,
              Context.HasPurchased);
}

// With a purchase at level 12 and an interval of 5, NextStartLevel is 17: the pig is away on
// levels 12 to 16 and back on 17. At the last level no further level can be waited for, so the
// pause ends there.
bool PiggyBankManager::IsAway() const {
    const UserInfo& user = UserInfo::Instance();
    const bool bought = Context.HasPurchased || user.HasPurchase(Context.Parameters.ProductId);
    return bought && user.Level() < Context.NextStartLevel && !GameData::Instance().IsAtLastLevel();
}

bool PiggyBankManager::FindProduct() {
    if (Context.Product) return true;
    Context.Product = GameData::Instance().GetProduct(Context.Parameters.ProductId);
    if (!Context.Product) return false;
    // GetProduct later overwrites Coins on this product, so the original amount has to be kept
    // before that.
    if (_InitialCoins == 0) _InitialCoins = Context.Product->Coins;
    // Zero means that nothing was saved. LoadData has run before, so a saved amount above zero
    // wins over the product's own.
    if (Context.CurrentCoin == 0) Context.CurrentCoin = Context.Product->Coins;
    return true;
}

void PiggyBankManager::LoadData() {
    using ExtensionHelper::Parse;
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    // A negative saved amount becomes 0, which FindProduct then replaces. A missing key leaves the
    // field as it was, since the present value is passed as the default.
    Context.CurrentCoin = std::max(0, Parse(*saved, "CurrentCoin", Context.CurrentCoin));
    Context.HasMaxedOut = Parse(*saved, "HasMaxedOut", Context.HasMaxedOut);
    Context.HasPurchased = Parse(*saved, "HasPurchased", Context.HasPurchased);
    Context.HasPopup = Parse(*saved, "HasPopup", Context.HasPopup);
    Context.NextStartLevel = Parse(*saved, "NextStartLevel", Context.NextStartLevel);
}

std::optional<ValueMap> PiggyBankManager::GetSaveData() {
    return ValueMap{{"CurrentCoin", Context.CurrentCoin},
                    {"HasMaxedOut", Context.HasMaxedOut},
                    {"HasPurchased", Context.HasPurchased},
                    {"HasPopup", Context.HasPopup},
                    {"NextStartLevel", Context.NextStartLevel}};
}

// ---- filling and selling

void PiggyBankManager::AddLevel(const LevelCompletedData& level) {
    if (!HasValid() || !EarnsStar(level)) return;
    // Set even when the pig is full: equal amounts then tell the button that this level put
    // nothing in.
    Context.CoinsBefore = Context.CurrentCoin;
    if (!Context.HasMaxedOut) AddCoins();
}

void PiggyBankManager::AddCoins() {
    const int before = Context.CurrentCoin;
    Context.CurrentCoin += Context.Parameters.CoinIncreaseUnit;
    // With a limit of 1000 and 300 a level, 900 goes to 1200 and is cut back to 1000. Reaching the
    // limit exactly counts as full too.
    if (Context.CurrentCoin >= Context.Parameters.MaxCoins) {
        Context.HasMaxedOut = true;
        Context.CurrentCoin = Context.Parameters.MaxCoins;
    }
    Log::Info(LogTag, "增加金币:{0}-->{1},溢出:{2}", before, Context.CurrentCoin, Context.HasMaxedOut);
}

Product PiggyBankManager::GetProduct() {
    if (!HasValid()) return nullptr;
    Context.Product->Coins = Context.CurrentCoin;
    return Context.Product;
}

int PiggyBankManager::GetPigyyDiscount() const {
    if (!Context.Product) return 0;
    const float usual = CoinsForADollarInStore();
    const float here = CoinsForADollar(Context.CurrentCoin, Context.Product->Price);
    // If the store gives 10000 coins for a dollar and the pig 12100, the bonus is 21 and is shown;
    // at 12000 it is 20, below LeastBonus, and the answer is 0.
    const float bonus = std::nearbyint((here - usual) / usual * 100);
    return std::isfinite(bonus) && bonus >= LeastBonus ? static_cast<int>(bonus) : 0;
}

void PiggyBankManager::AfterPurchased() {
    Context.HasPurchased = true;
    Context.NextStartLevel = UserInfo::Instance().Level() + Context.Parameters.LevelInterval;
    Context.CurrentCoin = _InitialCoins < 1 ? UsualCoins : _InitialCoins;
    Context.HasMaxedOut = Context.HasPopup = false;
    // Cleared before OnPurchased is raised, so that listeners asking HasValid already see the pig
    // as gone.
    hasStart = false;
    Log::Info(LogTag, "购买了金猪商品,下一次启动金猪的关卡是{0}, 重置金币为{1}", Context.NextStartLevel,
              Context.CurrentCoin);
    OnPurchased();
}

}  // namespace Game
