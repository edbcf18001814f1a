#pragma once

#include <string>

#include "engine/basics/date_time.h"
#include "game/common.h"
#include "game/data/services/registered.h"

namespace Game {

// Features that open at a level.

struct PiggyBankParameters {
    std::string ProductId;
    int LevelInterval = 0;
    int MaxCoins = 0;
    int CoinIncreaseUnit = 0;
};

struct IPiggyBankManager : Registered<IPiggyBankManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const PiggyBankParameters&) {}
};

struct GroupLeaderboardParameters {
    int TotalUsers = 0;
    int RenewInterval = 0;
    int LevelInterval = 0;
};

struct IGroupLeaderboardManager : Registered<IGroupLeaderboardManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const GroupLeaderboardParameters&) {}
    // How many contests the player has begun, as his copy in the cloud tells it.
    virtual std::string GetStatusCode() const { return "-1"; }
    virtual void Synachronize(const std::string& /*statusCode*/) {}
};

struct QuestsParameters {
    bool EnabledDailyQuest = true;
    int RenewInterval = 0;
};

struct IQuestsManager : Registered<IQuestsManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const QuestsParameters&) {}
};

struct MonthlyPassParameters {
    std::string ProductId;
};

struct IMonthlyPassManager : Registered<IMonthlyPassManager> {
    virtual bool HasStart() const { return false; }
    virtual void Initial(const MonthlyPassParameters&) {}
    virtual DateTime LastPurchaseTime() const { return {}; }
    virtual void Synachronize(DateTime /*lastPurchaseTime*/) {}
};

struct GiftPackageParameters {
    int CoinThreshold = 0;
    int Interval = 0;
    double ValidTime = 0;
    std::string ImageUri;
};

struct IGiftPackageManager : Registered<IGiftPackageManager> {
    virtual bool HasStart() const { return false; }
    virtual bool HasShowInSeesion() const { return false; }
    virtual void Initial(const GiftPackageParameters&) {}
    virtual void ParseGiftPackage(const std::string& /*json*/) {}  // packages from the remote configuration
};

}  // namespace Game
