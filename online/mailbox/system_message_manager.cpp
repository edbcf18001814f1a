/*
 * Keeps the rewards that wait for the player, fills the list by local rules and from the cloud,
 * and remembers collected ids so that none is taken in twice. Start loads the save, adds a local
 * gift and then reads the cloud or completes without it. Complete makes NumberOfRewards report the
 * list and raises InitialCompleted. When the cloud becomes ready only later, Complete runs a
 * second time, so listeners must bear repeated calls. All lasting state lies in Context, saved as
 * one JSON text.
 */
#include "online/mailbox/system_message_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/record/fire_base_manager.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "SystemMessageManager";

// Without an EndTime such a gift never lapses. The mailbox page looks the title up to translate
// it.
SystemMessageEntity Coins(std::string id, const char* title, const std::string& describe, int coins) {
    return {.Id = std::move(id),
            .Title = title,
            .Describe = describe,
            .RewardType = RewardType::Coin,
            .RewardQuantity = coins,
            .BeginTime = {},
            .EndTime = {}};
}

SystemMessageEntity NewUserGift(std::string id, int coins) {
    return Coins(std::move(id), "NEW USER GIFT", "Here's the new user reward.", coins);
}

EventEntity Letter(const char* name, const std::string& content, const char* remark) {
    return CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, name, content, remark);
}

std::string Describe(const SystemMessageEntity& reward) {
    return Fmt("{0}个{1}", reward.RewardQuantity, reward.RewardType);
}

// What the rules give somebody who is short of coins, if anything.
std::optional<SystemMessageEntity> GiftInNeed(const UserInfo& user, DateTime now, double daysSinceLast) {
    constexpr int newcomerOpens = 5;
    // The order decides: a newcomer gets 200 even after a purchase. The id is made of the present
    // ticks, so ExistReward hardly ever stops it; the one-day gap in DealLocalReward does the
    // spacing.
    if (user.OpenGameTimes < newcomerOpens) return NewUserGift(TextOf(now.Ticks()), 200);
    if (user.LastPurchaseDate && GameContext::Since(*user.LastPurchaseDate).TotalDays() < 30)
        return Coins(TextOf(now.Ticks()), "PURCHASE GIFT", "Thank you for purchased!", 300);
    // With the last reward 2 days ago and no recent purchase nothing is given; after 3 days it is
    // 600. The date as id allows one such gift a day.
    if (daysSinceLast >= 3)
        return Coins(ToDateStr(now), "COMMON GIFT", Fmt("Thank you for playing {0}!", ConfigHelper::AppName),
                     600);
    return {};
}

}  // namespace

bool SystemMessageContext::ExistReward(const std::string& id) const {
    // A collected reward leaves the list and only its id stays, so both places must be searched.
    return HasCollectRewardIds.contains(id) ||
           std::ranges::find(Rewards, id, &SystemMessageEntity::Id) != Rewards.end();
}

// ---- starting

void SystemMessageManager::StartIfEnabled() {
    if (HasStart || _IsLoading) return;
    if (!ConfigHelper::Instance().EnableSystemMessage) return Log::Info(LogTag, "系统消息功能已关闭");
    Start();
}

void SystemMessageManager::Start() {
    if (HasStart) return Log::Info(LogTag, "已初始化");
    if (std::exchange(_IsLoading, true)) return Log::Info(LogTag, "数据在加载中...");
    SaveManager::Instance().Register(*this);
    if (!Context.HasLoadSaveData) LoadSaveData();
    // Needs the loaded Context, for the time of the last reward and the known ids decide whether a
    // gift is due.
    DealLocalReward();
    // The first gift has just been added by DealLocalReward, so the list is already filled without
    // the cloud.
    if (UserInfo::Instance().IsFirstTimeOpen()) {
        Log::Info(LogTag, "系统消息初始化完成,首次打开不加载后台系统消息");
        return Complete();
    }
    FireBaseManager& cloud = FireBaseManager::Instance();
    if (cloud.IsInitialized()) return LoadDataFromCloud();
    Complete();  // what lies here already needs no cloud
    cloud.InitialCompletedAcion += [this] { LoadDataFromCloud(); };
}

void SystemMessageManager::Complete() {
    // Both flags change before the event, because listeners ask NumberOfRewards, which answers 0
    // while HasStart is false.
    _IsLoading = false;
    HasStart = true;
    Log::Info(LogTag, "系统消息初始化完成,消息列表数量:{0}", NumberOfRewards());
    InitialCompleted();
}

void SystemMessageManager::LoadSaveData() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    try {
        // Without a save Context keeps its defaults, and text that cannot be read is reported
        // without touching it. The steps below run in either case.
        if (saved) Context = JSon::Deserialize<SystemMessageContext>(Parse(*saved, "Context", ""));
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "解析系统奖励存档数据", error);
    }
    std::erase_if(Context.Rewards, [this](const SystemMessageEntity& reward) {
        const bool isOver = reward.EndTime && *reward.EndTime <= GameContext::Now();
        if (isOver) Log::Info(LogTag, "奖励[{0}({1})]已失效,从列表移除", reward.Title, reward.Id);
        return isOver || Context.HasCollectRewardIds.contains(reward.Id);
    });
    // Set after the reading, which replaces the whole Context and this flag with it.
    Context.HasLoadSaveData = true;
    Log::Info(LogTag, "待领取奖励数:{0},已领取奖励数:{1},最后一次领取时间:{2},最近发放奖励时间:{3}",
              Context.Rewards.size(), Context.HasCollectRewardIds.size(),
              ToDatetimeStr(Context.LatestCollectTime).value_or(""), ToDatetimeStr(Context.LatestRewardTime));
}

std::optional<ValueMap> SystemMessageManager::GetSaveData() {
    return ValueMap{{"Context", JSon::Serialize(Context)}};
}

// ---- gifts by the game's own rules

void SystemMessageManager::Add(SystemMessageEntity reward) {
    Context.Rewards.push_back(std::move(reward));
    // Cloud letters pass through here too, so they hold back the local gifts for a day just as a
    // gift does.
    Context.LatestRewardTime = GameContext::Now();
}

void SystemMessageManager::DealLocalReward() {
    constexpr int fromLevel = 5, poorUpTo = 100;
    if (!ConfigHelper::Instance().EnableLocalSystemReward) return Log::Info(LogTag, "发放系统奖励功能已关闭");
    const UserInfo& user = UserInfo::Instance();
    const DateTime now = GameContext::Now();
    std::optional<SystemMessageEntity> gift;
    if (user.IsFirstTimeOpen()) {
        gift = NewUserGift(FirstGift, 50);
    } else {
        const double days = GameContext::Since(Context.LatestRewardTime).TotalDays();
        // All of these must be met: level 5 or more, a full day since the last reward, at most 100
        // coins, an empty list and no free tool. With 1.5 days and 100 coins the rules are asked;
        // with 101 coins they are not.
        if (user.Level() < fromLevel || days < 1 || user.Coins() > poorUpTo || !Context.Rewards.empty() ||
            user.HasFreeTool())
            return;
        gift = GiftInNeed(user, now, days);
    }
    if (!gift || Context.ExistReward(gift->Id)) return;
    Add(*gift);
    EventLog::Instance().Info(Letter("SystemLocalReward", Describe(*gift), "发放本地奖励"));
}

// For those who play on; no board is asked.
void SystemMessageManager::DealLeaderboardLocalReward() {
    constexpr int fromLevel = 12, poorUpTo = 1000;
    if (!ConfigHelper::Instance().EnableLocalLeaderboardReward)
        return Log::Info(LogTag, "发放本地排行榜奖励功能已关闭");
    const UserInfo& user = UserInfo::Instance();
    const bool isRecent = GameContext::Since(Context.LatestRewardTime).TotalDays() < 1;
    const bool isNew = GameContext::Since(user.FirstOpenDate).Days() <= 7;
    // Looser on coins than DealLocalReward, up to 1000, and one waiting reward is allowed; but it
    // asks for level 12 and more than 7 days since the first opening.
    if (user.Level() < fromLevel || isRecent || user.Coins() > poorUpTo || isNew ||
        Context.Rewards.size() > 1)
        return;
    // Calls that get the same Sunday make the same id, so ExistReward lets only the first of them
    // through.
    const std::string id = ToDateStr(CommHelper::GetSunDay(-1), "yyyyMMdd");
    if (Context.ExistReward(id)) return Log::Info(LogTag, "上周排行榜奖励已发放");
    const auto gift = Coins(id, "RANK GIFT", "here is a bonus based on your last week rank.", 10);
    Add(gift);
    Log::Info(LogTag, "发放上周排行榜奖励");
    EventLog::Instance().Info(Letter("SystemLocalRewardInLeaderBoard", Describe(gift), "发放上周排行榜奖励"));
}

// ---- letters from the cloud

void SystemMessageManager::LoadDataFromCloud() {
    const auto read = [this](const std::optional<std::string>& letters) {
        try {
            if (letters) TakeLetters(*letters);
        } catch (const std::exception& error) {
            EventLog::Instance().ReportException(LogTag, "解析后台的系统奖励", error);
        }
        // After the letters, since one that has just been added makes the last reward recent and
        // so rules this gift out. An error in the letters is caught above and stops neither this
        // nor Complete.
        DealLeaderboardLocalReward();
        Complete();
    };
    // The second callback and a refused request end in Complete as well; otherwise a start that
    // waits for the cloud would stay loading for good.
    if (!FireBaseManager::Instance().GetSystemMessage(read, [this] { Complete(); })) Complete();
}

void SystemMessageManager::TakeLetters(const std::string& json) {
    OrderedMap<std::string, int64_t> sums;
    std::vector<std::string> ids;
    for (const Value& value : JSon::Deserialize<ValueList>(json)) try {
            SystemMessageEntity letter;
            ReadValue(value, letter);
            // Without an id a letter could not be remembered as collected. Since letters are added
            // within the loop, an id repeated in the same answer is also caught here.
            if (letter.Id.empty() || letter.RewardQuantity < 1 || Context.ExistReward(letter.Id)) continue;
            // Measured against Today(), whereas LoadSaveData measures against Now().
            if (letter.EndTime && *letter.EndTime < GameContext::Today()) {
                Log::Info(LogTag, "奖励[{0}({1})]已失效", letter.Title, letter.Id);
                continue;
            }
            // Noted before the letter is moved away. The sums and ids serve only the event below.
            sums[letter.RewardType] += letter.RewardQuantity;
            ids.push_back(letter.Id);
            Add(std::move(letter));
        } catch (const std::exception& error) {  // one that is damaged hides no other
            Log::Warn(LogTag, error.what());
        }
    if (ids.empty()) return;
    std::vector<std::string> rewards;
    // Two letters with 100 and 50 of one type are reported as a single entry of 150.
    for (const auto& [type, quantity] : sums) rewards.push_back(Fmt("{0}个{1}", quantity, type));
    EventEntity event = Letter("CloudReward", "", "收到后台奖励");
    event.AddParameter("Rewards", ToStr(rewards));
    event.AddParameter("Ids", ToStr(ids));
    EventLog::Instance().Info(event);
}

void SystemMessageManager::CollectReward(const SystemMessageEntity& entity) {
    const std::string id = entity.Id;  // may be the one that goes
    // The id stays for good, so the same letter is refused when the cloud sends it again.
    Context.HasCollectRewardIds.insert(id);
    Context.LatestCollectTime = GameContext::Now();
    std::erase_if(Context.Rewards, [&](const SystemMessageEntity& reward) { return reward.Id == id; });
}

}  // namespace Game
