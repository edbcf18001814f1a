/*
 * Changes the player's numbers and keeps them within range. The setters take 64 bits, so the Add
 * operations of the header can form their sum without overflow before it is limited to an int of
 * at least 0. Named counters and free tools live in maps, where a missing name reads as 0.
 */
#include "game/data/player/user_info.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/log.h"

namespace Game {

using namespace ExtensionHelper;

void UserInfo::SetScore(int64_t newScore) {
    // With a score of 5, adding -8 arrives here as -3 and is stored as 0.
    const int limited = ClampToInt(newScore, 0);
    Log::Info(LogTag(), "分数变化:{0}-->{1},变化值:{2}", Score(), limited, limited - Score());
    score.Set(limited);
}

void UserInfo::SetGems(int64_t number) {
    const int limited = ClampToInt(number, 0);
    // Logged before the new value is set, because the line reads the old one through Gems().
    Log::Info(LogTag(), "宝石变化:{0}-->{1},变化值:{2}", Gems(), limited, limited - Gems());
    gems.Set(limited);
}

void UserInfo::SetExp(int64_t exp) {
    const int limited = ClampToInt(exp, 0);
    Log::Info(LogTag(), "经验值变化:{0}-->{1},变化值:{2}", Exp, limited, int64_t(limited) - Exp);
    Exp = limited;
}

void UserInfo::AddTimes(const std::string& type, int add) {
    const int before = GetTimes(type);
    otherInfo[type] = ClampToInt(int64_t(before) + add, 0);
    Log::Info(LogTag(), "[{0}]累计次数:{1}-->{2}", type, before, GetTimes(type));
}

int UserInfo::GetTimes(const std::string& type) const {
    const auto counter = otherInfo.find(type);
    return counter == otherInfo.end() ? 0 : counter->second;
}

int UserInfo::GetFreeToolTimes(const std::string& toolType) const {
    if (toolType == RewardType::Coin) return Coins();
    const auto tool = freeToolTimes.find(toolType);
    return tool == freeToolTimes.end() ? 0 : tool->second;
}

void UserInfo::AddFreeTool(const std::string& toolType, int add) {
    int& times = freeToolTimes[toolType];
    const int before = times;
    times = ClampToInt(int64_t(before) + add);
    Log::Info(LogTag(), "道具[{0}]免费数量变化:{1}-->{2}", toolType, before, times);
    // Sent after the change, so that listeners who ask for the count get the new one.
    MessageHub::Instance().Broadcast(MessageId::FreeToolTimesChanged, {toolType});
}

bool UserInfo::HasGuid(GuideType guideType) const {
    return std::ranges::count(GuidHistory, guideType) > 0;
}

void UserInfo::AfterGuid(GuideType guideType) {
    // Keeps each guide in the list once, however often this is called.
    if (!HasGuid(guideType)) GuidHistory.push_back(guideType);
}

void UserInfo::CheckDay() {
    // The fresh record also takes today's date from its initializer, so further calls on the same
    // day leave the counts alone.
    if (GameContext::IsNewDay(TodayData.Today)) TodayData = {};
}

// Besides setting the mark, this takes back the removal of ads and forgets all recorded spending.
void UserInfo::AddBlacklist() {
    RemoveAds = false;
    InBlacklist = true;
    Costs = MaxPrice = 0;
    purchasedHistory.clear();
    Log::Info(LogTag(), "当前用户加入黑名单");
}

void UserInfo::ResetShowIntertistialTime() {
    Log::Debug(LogTag(), "重置展示插页式广告时间");
    LastShowInterstitalAdTime = GameContext::Now();
}

}  // namespace Game
