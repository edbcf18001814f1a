/*
 * Turns the player's record into a map of named values and reads such a map back. Initial
 * registers the record and loads it; ParseData then takes the profile, the times, the possessions
 * and the history in that order. Writer and readers share nothing but the key texts, so a key has
 * to change on both sides. Reading is lenient: missing values fall back, amounts are limited, and
 * an unreadable entry in a list or a count is skipped while the rest of the load goes on.
 */
#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/json.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

const SecretSaveKey token("UserInfo", "Token");
constexpr int MostInADay = 1'000'000;

// An amount too large for the game is limited by whoever takes it, not lost.
int64_t Amount(const ValueMap& dic, const std::string& key, int otherwise = 0) {
    // Read as text and then as 64 bits: "3000000000" coins arrive whole, and SetCoins brings them
    // down to 2147483647. A missing or unreadable number gives the fallback.
    return ParseInt64(Parse(dic, key, "")).value_or(otherwise);
}

}  // namespace

std::optional<ValueMap> UserInfo::GetSaveData() {
    // Collecting the data also marks the balance as saved, which is why this method isn't const.
    SavedCoins = Coins();
    std::vector<int> guides;
    // Saved as plain numbers, the form in which ParseHistory reads them back.
    for (const GuideType guide : GuidHistory) guides.push_back(static_cast<int>(guide));
    // The time of quitting and the app version are written as of now, while the members
    // LastQuitTime and LastAppVersion keep what was loaded from the save before.
    return ValueMap{
        {"UserId", UserId},
        {"UserName", UserName},
        {"Level", Level()},
        {"Coins", Coins()},
        {"Score", Score()},
        {"Gems", Gems()},
        {"Exp", Exp},
        {"RemoveAds", RemoveAds},
        {"FacebookId", FacebookId},
        {"FacebookHeadImage", FacebookHeadImage},
        {"IsMusicOn", IsMusicOn},
        {"IsSoundOn", IsSoundOn},
        {"IsVibrateOn", IsVibrateOn},
        {"IsNotificationOn", IsNotificationOn},
        {"AutoMoveInKlondike", AutoMoveInKlondike},
        {"RateStar", RateStar},
        {"Token", Token},
        {"Costs", Costs},
        {"MaxPrice", MaxPrice},
        {"FreeToolTimes", ToStr(freeToolTimes)},
        {"OpenGameTimes", OpenGameTimes},
        {"LastLoginTime", ToDatetimeStr(LastLoginTime)},
        {"HeadImage", HeadImage},
        {"PurchasedHistory", ToStr(purchasedHistory)},
        {"CollectDailyRewardHistory", ToStr(CollectDailyRewardHistory)},
        {"LastQuitTime", ToDatetimeStr(GameContext::Now())},
        {"LastAppVersion", GameContext::AppVersion},
        {"LastPurchaseDate", ToDatetimeStr(LastPurchaseDate, "yyyy-MM-dd")},
        {"FirstOpenDate", ToDateStr(FirstOpenDate)},
        {"LastWatchAdInStore", ToDatetimeStr(LastWatchAdInStore)},
        {"LastShowFreeRewardTime", ToDatetimeStr(LastShowFreeRewardTime)},
        {"SerialNo", SerialNo},
        {"GameContext", Context.ToString()},
        {"GuidHistory", ToStr(guides)},
        {"OtherInfo", ToStr(otherInfo)},
        {"TodayData", JSon::Serialize(TodayData)},
        {"InBlacklist", InBlacklist},
        {"CountryCode", CountryCode},
    };
}

void UserInfo::Initial() {
    SaveManager::Instance().Register(*this);
    ParseData(SaveManager::Instance().LoadSave(*this));
}

bool UserInfo::ParseData(const ValueMap* dic) {
    if (!dic || dic->empty()) {
        // From 0 this gives 1, which SetUserDefaultInfo takes for a new player. The other fields
        // keep their initial values.
        ++OpenGameTimes;
        Log::Info(LogTag(), "没有保存的数据");
        return false;
    }
    ParseProfile(*dic);
    ParseTimes(*dic);
    ParsePossessions(*dic);
    // Added in 64 bits and then limited, since at the largest int a plain increment would
    // overflow.
    OpenGameTimes = ClampToInt(int64_t(OpenGameTimes) + 1);
    Log::Info(LogTag(),
              "ID:{0},等级:{1},金币:{2},国家:{3},黑名单:{4},去广告:{5},打开次数:{6},宝石:{7},经验值:{8},"
              "累计消费:${9},"
              "最大单价:{10},免费道具次数:{11},上次退出时间:{12},其它:{13}",
              UserId, Level(), Coins(), CountryCode, InBlacklist, RemoveAds, OpenGameTimes, Gems(), Exp,
              Costs, MaxPrice, ToStr(freeToolTimes), ToDatetimeStr(LastQuitTime), ToStr(otherInfo));
    ParseHistory(*dic);
    return true;
}

void UserInfo::ParseProfile(const ValueMap& dic) {
    UserId = Parse(dic, "UserId", "");
    UserName = Parse(dic, "UserName", "");
    // A save without a level keeps the present one, whereas missing coins, score or gems count as
    // 0.
    SetLevel(Amount(dic, "Level", Level()));
    SetCoins(Amount(dic, "Coins"));
    // Taken after the setter, so it holds the limited balance and not the number that stood in the
    // save.
    SavedCoins = Coins();
    SetScore(Amount(dic, "Score"));
    SetGems(Amount(dic, "Gems"));
    Exp = ClampToInt(Amount(dic, "Exp"), 0);
    RemoveAds = Parse(dic, "RemoveAds", false);
    FacebookId = Parse(dic, "FacebookId", "");
    FacebookHeadImage = Parse(dic, "FacebookHeadImage", "");
    // A switch the save doesn't mention is on.
    IsMusicOn = Parse(dic, "IsMusicOn", true);
    IsSoundOn = Parse(dic, "IsSoundOn", true);
    IsVibrateOn = Parse(dic, "IsVibrateOn", true);
    IsNotificationOn = Parse(dic, "IsNotificationOn", true);
    AutoMoveInKlondike = Parse(dic, "AutoMoveInKlondike", true);
    RateStar = Parse(dic, "RateStar", 0);
    Token = Parse(dic, "Token", "");
    Costs = Parse(dic, "Costs", Decimal());
    MaxPrice = Parse(dic, "MaxPrice", Decimal());
    HeadImage = Parse(dic, "HeadImage", "");
    SerialNo = std::max(0, Parse(dic, "SerialNo", 0));
    CountryCode = Parse(dic, "CountryCode", CountryCode);
    LastAppVersion = Parse(dic, "LastAppVersion", "");
}

void UserInfo::ParseTimes(const ValueMap& dic) {
    // Whoever has saved has played before: a new player's coins would replace his own.
    OpenGameTimes = ClampToInt(Amount(dic, "OpenGameTimes"), 1);
    // The times below keep their present value if the save has none, so a missing FirstOpenDate
    // stays at the day this record was created.
    LastLoginTime = Parse(dic, "LastLoginTime", LastLoginTime);
    LastQuitTime = Parse(dic, "LastQuitTime", LastQuitTime);
    LastPurchaseDate = Parse(dic, "LastPurchaseDate", LastPurchaseDate);
    FirstOpenDate = Parse(dic, "FirstOpenDate", FirstOpenDate);
    LastWatchAdInStore = Parse(dic, "LastWatchAdInStore", LastWatchAdInStore);
    LastShowFreeRewardTime = Parse(dic, "LastShowFreeRewardTime", LastShowFreeRewardTime);
    Log::Info(LogTag(), "最近购买:{0},首次打开:{1},最近在商店看视频:{2},最近提示看视频领免费奖励:{3}",
              ToDatetimeStr(LastPurchaseDate), ToDatetimeStr(FirstOpenDate),
              ToDatetimeStr(LastWatchAdInStore), ToDatetimeStr(LastShowFreeRewardTime));
}

void UserInfo::ParsePossessions(const ValueMap& dic) {
    freeToolTimes = ReadCounts(dic, "FreeToolTimes", freeToolTimes);
    // Not through Purchase: Costs and MaxPrice have already been read with the profile, and the
    // prices would be counted twice. Repeated ids drop out here.
    for (const std::string& productId : Split(Parse(dic, "PurchasedHistory", ""), ','))
        AfterPurchase(productId);
    Log::Info(LogTag(), "购买历史记录:" + ToStr(purchasedHistory));
    otherInfo = ReadCounts(dic, "OtherInfo", otherInfo);
    // Last, since it takes purchases away.
    if (Parse(dic, "InBlacklist", InBlacklist)) AddBlacklist();
}

void UserInfo::ParseHistory(const ValueMap& dic) {
    if (const std::string week = Parse(dic, "GameContext", ""); !week.empty()) Context.LoadData(week);

    // A day already in the list isn't added again, so loading the same data twice doesn't lengthen
    // it.
    for (const std::string& piece : Split(Parse(dic, "CollectDailyRewardHistory", ""), ',')) {
        const auto day = ParseInt(piece);
        if (!day)
            Log::Error(LogTag(), "[CollectDailyRewardHistory]无效数据[{0}],已跳过", piece);
        else if (!std::ranges::count(CollectDailyRewardHistory, *day))
            CollectDailyRewardHistory.push_back(*day);
    }

    // The fallback of -1 lets text that is no number drop out together with negative numbers.
    for (const std::string& piece : Split(Parse(dic, "GuidHistory", ""), ','))
        if (const int guide = ToInt(piece, -1); guide >= 0) AfterGuid(static_cast<GuideType>(guide));
    Log::Info(LogTag(), "引导:" + ToStr(GuidHistory));

    if (const std::string today = Parse(dic, "TodayData", ""); !today.empty()) ParseToday(today);
    Log::Info(LogTag(), TodayData.ToString());
}

void UserInfo::ParseToday(const std::string& json) {
    try {
        auto saved = JSon::Deserialize<TodayContext>(json);
        // The pointers lead into the local copy, so the counters are limited in place: -5 becomes
        // 0 and 3000000 becomes 1000000, which leaves ample room to count on.
        for (int* count : {&saved.WatchRewardAdTimes, &saved.CompletedLevels, &saved.PlayKlondikeTimes,
                           &saved.FreeCoinByWatchAdTimes})
            *count = std::clamp(*count, 0, MostInADay);
        // A record from a day that is over is dropped whole, and TodayData keeps the values it
        // had.
        if (GameContext::IsNewDay(saved.Today)) return Log::Info(LogTag(), "重置今日数据");
        TodayData = saved;
    } catch (const std::exception& error) {
        // Caught here so that bad text costs only today's counters and ParseData can finish.
        // TodayData is assigned last, so a failure before that leaves it untouched.
        Log::Error(LogTag(), "解析今天存档数据失败,{0}", error.what());
    }
}

// One unreadable count costs itself alone.
UserInfo::Counts UserInfo::ReadCounts(const ValueMap& dic, const std::string& key,
                                      const Counts& otherwise) const {
    const std::string text = Parse(dic, key, "");
    // The fallback serves only for missing text. Otherwise the result starts empty: names the text
    // lacks are gone, and if no count can be read the map comes back empty.
    if (text.empty()) return otherwise;
    Counts counts;
    // Counts are parsed as 64 bits, so one too large for an int is limited instead of being taken
    // for unreadable.
    for (const auto& [name, count] : ToDic(text, std::identity(), ParseInt64)) {
        if (count)
            counts[name] = ClampToInt(*count);
        else
            Log::Error(LogTag(), "[{0}]的[{1}]数量无效,已跳过", key, name);
    }
    return counts;
}

}  // namespace Game
