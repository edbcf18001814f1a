/*
 * Changes the player's balances, purchases and sign-in state, and words them for the log. Level
 * and coins pass through setters that limit a 64-bit value before it is stored, so a caller may
 * hand over a sum that no longer fits an int. Purchase adds up the money and then gives the
 * product to AfterPurchase, which loading a save uses on its own to restore the history without
 * touching Costs.
 */
#include "game/data/player/user_info_base.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"

namespace Pellam::Model {

using namespace ExtensionHelper;

std::string UserInfoBase::Name() const {
    if (!UserName.empty()) return UserName;
    if (!FacebookId.empty()) return FacebookId;
    // The last eight characters: "1234567890" gives "ID34567890". The min keeps the start from
    // wrapping below zero for a shorter id.
    return "ID" + UserId.substr(UserId.size() - std::min<size_t>(8, UserId.size()));
}

bool UserInfoBase::HasFreeTool() const {
    return std::ranges::any_of(freeToolTimes, [](const auto& tool) { return tool.second > 0; });
}

void UserInfoBase::SetLevel(int64_t newLevel) {
    const int limited = ClampToInt(newLevel, 1);
    Log::Info(LogTag(), "等级变化:{0}-->{1}", Level(), limited);
    level.Set(limited);
}

void UserInfoBase::SetCoins(int64_t newCoins) {
    const int limited = ClampToInt(newCoins, 0);
    // Logged before the new value is stored; afterwards the change would read 0.
    Log::Info(LogTag(), "金币变化:{0}-->{1},变化值:{2}", Coins(), limited, limited - Coins());
    coins.Set(limited);
}

bool UserInfoBase::HasPurchase(const std::string& productId) const {
    return std::ranges::count(purchasedHistory, productId) > 0;
}

void UserInfoBase::AfterPurchase(const std::string& productId) {
    // A product bought twice is listed once, though Purchase adds its price both times.
    if (!HasPurchase(productId)) purchasedHistory.push_back(productId);
}

void UserInfoBase::Purchase(const std::string& productId, Decimal price) {
    Costs += price;
    MaxPrice = std::max(MaxPrice, price);
    LastPurchaseDate = GameContext::Today();
    Log::Info(LogTag(), "累计消费:{0},最大单价:{1}", Costs, MaxPrice);
    AfterPurchase(productId);
}

void UserInfoBase::SetFacebookInfo(const std::string& facebookId, const std::string& token) {
    FacebookId = facebookId;
    Token = token;
    LoginSuccess = true;
    LastLoginTime = GameContext::Now();
}

void UserInfoBase::ClearFacebookInfo() {
    FacebookId.clear();
    FacebookHeadImage.clear();
    Token.clear();
    LoginSuccess = false;
}

std::string UserInfoBase::ToString() const {
    return Fmt(
        "ID:{0},名称:{1},facebookId:{2},等级:{3},金币:{4},累计消费:${5},最大单价:{6},去广告:{7},打开次数:{8},"
        "上次退出时间:{9},已购商品ID:{10},首次打开日期:{11},其它:{12}",
        UserId, UserName, FacebookId, Level(), Coins(), Costs, MaxPrice, RemoveAds, OpenGameTimes,
        ToDatetimeStr(LastQuitTime), ToStr(purchasedHistory), ToDateStr(FirstOpenDate), ToStr(otherInfo));
}

}  // namespace Pellam::Model
