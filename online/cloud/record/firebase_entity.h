#pragma once

#include "engine/basics/record.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info.h"

namespace Game {

// The player's record as the cloud keeps it. Times are universal.
struct FirebaseEntity {
    std::string Id;  // of the node that holds it
    std::string Name;
    Game::AccountType AccountType = Game::AccountType::Anonymous;
    int Level = 0;
    int Score = 0;
    int Coins = 0;
    std::optional<DateTime> LastLoginTime;
    int MarkScore = 0;
    bool RemoveAds = false;
    Decimal Costs;
    int OpenGameTimes = 0;
    std::string HeadImage;
    DateTime LastOpenTime;
    std::string CountryCode;
    std::string PurchasedIds;
    std::string LeaderboardStatus;
    std::string Remark;     // free tools
    std::string Extension;  // buildings; story
    int Diamond = 0;
    DateTime MonthlyPassLastPurchaseTime;
    int Exp = 0;
    std::string DeviceId;    // of the computer that wrote it last
    std::string PaidOrders;  // whose goods are in it

    RECORD(Name, AccountType, Level, Score, Coins, LastLoginTime, MarkScore, RemoveAds, Costs, OpenGameTimes,
           HeadImage, LastOpenTime, CountryCode, PurchasedIds, LeaderboardStatus, Remark, Extension, Diamond,
           MonthlyPassLastPurchaseTime, Exp, DeviceId, PaidOrders)

    // Throws CastError, also for what no game has ever written.
    static FirebaseEntity Read(const std::string& id, const std::string& json);

    // The members of the whole record, with those of the device, …
    ValueMap ToMembers() const;
    // … and the few that change while one plays.
    ValueMap ToGameData() const;
    // Another computer has written it last.
    bool IsForeign() const;
    std::string ToString() const;
};

namespace UserInfoEx {

FirebaseEntity ToFirebaseEntity(const UserInfo& user);

// Takes the copy over: its progress counts, while what only one of both knows is kept.
void RenewUserInfo(UserInfo& user, const FirebaseEntity& entity);

// Whoever has played on another computer knows the way.
void RenewGuidStatus(UserInfo& user);

void AddToBlacklist(UserInfo& user);

}  // namespace UserInfoEx

}  // namespace Game
