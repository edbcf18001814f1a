#pragma once

#include <string_view>

#include "framework/core/platform/game_context.h"
#include "framework/core/storage/security_number.h"
#include "game/data/records/reward_type.h"

namespace Pellam::Model {

// Who the player is, what he owns and what he bought. Balances stop at 0 and at the largest 32-bit number, so
// that no debt becomes money and no fortune becomes nothing.
class UserInfoBase {
public:
    using Counts = OrderedMap<std::string, int>;

    virtual ~UserInfoBase() = default;

    std::string UserId;
    std::string UserName;
    bool RemoveAds = false;
    std::string FacebookId;
    std::string FacebookHeadImage;
    std::string Token;
    std::optional<DateTime> LastLoginTime;
    Decimal Costs;
    Decimal MaxPrice;
    int RateStar = 0;
    int OpenGameTimes = 0;
    std::string HeadImage;  // "Inner:" and the name of a built-in picture, or an address
    std::optional<DateTime> LastPurchaseDate;
    DateTime FirstOpenDate = GameContext::Today();
    DateTime LastQuitTime = GameContext::Now();
    std::string LastAppVersion;
    DateTime OpenTime = GameContext::Now();
    std::string CountryCode;
    bool LoginSuccess = false;

    int Level() const { return level.Get(); }
    int Coins() const { return coins.Get(); }
    const Counts& FreeToolTimes() const { return freeToolTimes; }
    const Counts& OtherInfo() const { return otherInfo; }
    const std::vector<std::string>& PurchasedHistory() const { return purchasedHistory; }

    std::string Name() const;
    bool IsFirstTimeOpen() const { return OpenGameTimes < 2; }
    bool Purchased() const { return Costs > 0; }
    bool HasFreeTool() const;

    void SetLevel(int64_t newLevel);
    void SetCoins(int64_t newCoins);
    void AddCoins(int64_t add) { SetCoins(Coins() + add); }

    bool HasPurchase(const std::string& productId) const;
    void AfterPurchase(const std::string& productId);
    void Purchase(const std::string& productId, Decimal price);

    void SetFacebookInfo(const std::string& facebookId, const std::string& token);
    void ClearFacebookInfo();

    virtual std::string ToString() const;

protected:
    virtual std::string_view LogTag() const { return "UserInfoBase"; }

    Counts freeToolTimes;
    Counts otherInfo;
    std::vector<std::string> purchasedHistory;

private:
    SecurityNumberInt level = 1;
    SecurityNumberInt coins = 0;
};

}  // namespace Pellam::Model
