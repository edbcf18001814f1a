/*
 * Merges another copy of the player's record into the one in play, and applies a ban.
 * RenewUserInfo overwrites level, coins, score, gems and experience with the copy's values, lets
 * costs and tool counts only rise, and fills in profile fields only where they are blank. Assets,
 * story, leaderboard and monthly pass then take their own parts of the copy. The guides are marked
 * after that, since they depend on the resulting progress, and the save comes last so that it
 * holds all of it.
 */
#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/extension_method.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/coins.h"
#include "game/data/services/features.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"
#include "online/cloud/record/firebase_entity.h"

// What becomes of the player's record when another copy of it, or a ban, arrives.
namespace Game::UserInfoEx {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "UserInfoEx";

void TakeProgress(UserInfo& user, const FirebaseEntity& entity) {
    user.SetLevel(entity.Level);
    user.SetCoins(entity.Coins);
    user.SetScore(entity.Score);
    user.SetGems(entity.Diamond);
    user.SetExp(entity.Exp);
    // The result is at least 2 and no less than either record says: 1 here and 0 in the copy give
    // 2, 5 and 9 give 9.
    user.OpenGameTimes = std::max({2, user.OpenGameTimes, entity.OpenGameTimes});
    const DateTime opened = entity.LastOpenTime;
    // A copy opened before today's universal date says nothing about today, and a time that lies
    // too far ahead isn't used either. Otherwise today goes into the reward history, once only, so
    // taking the same copy again adds no second entry.
    if (opened.Date() < GameContext::UtcToday() || GameContext::IsTooFarAhead(opened)) return;
    const int today = ExtensionMethod::ToInt(GameContext::Today());
    if (!std::ranges::count(user.CollectDailyRewardHistory, today))
        user.CollectDailyRewardHistory.push_back(today);
}

void FillProfile(UserInfo& user, const FirebaseEntity& entity) {
    const auto fill = [](std::string& own, const std::string& other) {
        if (own.empty()) own = other;
    };
    fill(user.HeadImage, entity.HeadImage);
    fill(user.UserName, entity.Name);
    fill(user.CountryCode, entity.CountryCode);
    // 0 is treated as not rated yet. The clamp turns a mark of 9 in the copy into 5 and one of -1
    // into 0.
    if (user.RateStar == 0) user.RateStar = std::clamp(entity.MarkScore, 0, 5);
}

// Some of the free tools may have been paid for: whoever has more of a kind keeps them.
void TakeTools(UserInfo& user, const std::string& tools) {
    // Entries look like `type:count`, and one without a colon is skipped. Only the difference to
    // what the player already has is added, so a tool named twice ends at its larger number: with
    // 3 owned, `x:5,x:4` adds 2 and then nothing.
    for (const std::string& entry : Split(tools, ',')) {
        const size_t colon = entry.find(':');
        if (colon == entry.npos) continue;
        const std::string type = entry.substr(0, colon);
        const int more = ToInt(entry.substr(colon + 1)) - user.GetFreeToolTimes(type);
        // TakeProgress has already set coins and gems from the copy, so an entry for either must
        // not add to them here.
        const bool isTool = RewardType::IsTool(type) && type != RewardType::Coin && type != RewardType::Gem;
        if (isTool && more > 0) user.AddFreeTool(type, more);
    }
}

void TakePurchases(UserInfo& user, const FirebaseEntity& entity) {
    // The greater sum stays and the two are not added up: 5 and 8 give 8. In the same way, a copy
    // without RemoveAds doesn't bring the ads back.
    user.Costs = std::max(user.Costs, entity.Costs);
    if (entity.RemoveAds) CommHelper::RemoveAds();
    TakeTools(user, entity.Remark);
    if (entity.PurchasedIds.empty()) return;
    for (const std::string& id : Split(entity.PurchasedIds, ',')) user.AfterPurchase(id);
    // Done once after all ids are in, so that whoever hears the message finds the final list.
    GameData::Instance().RemoveUnpurchasableProduct();
    MessageHub::Instance().Broadcast(MessageId::ProductInfoChanged);
}

void TakeStory(const std::string& extension) {
    Log::Debug(LogTag, "扩展信息:" + extension);
    // Assets stand before the semicolon and the story after it. A text with only the first part
    // leaves the story untouched.
    const auto pieces = SplitFields(extension, ';');
    AssetManager::Instance().SynchronizeData(pieces[0]);
    if (pieces.size() > 1) StoryManager::Instance().SynchronizeData(pieces[1]);
}

}  // namespace

void RenewUserInfo(UserInfo& user, const FirebaseEntity& entity) {
    TakeProgress(user, entity);
    FillProfile(user, entity);
    TakePurchases(user, entity);
    GameData::Instance().CheckData();
    if (!entity.Extension.empty()) TakeStory(entity.Extension);
    ICoinController::Current().RenewCoinToUI(false);
    IGroupLeaderboardManager::Current().Synachronize(entity.LeaderboardStatus);
    IMonthlyPassManager::Current().Synachronize(entity.MonthlyPassLastPurchaseTime);
    // Has to follow TakeStory, because it reads the tasks and illustrations that the copy may just
    // have brought.
    RenewGuidStatus(user);

    // Where saving was off, it comes on only now that the record is whole, and before the Save()
    // below.
    if (!SaveManager::Instance().EnableSave) {
        SaveManager::Instance().EnableSave = true;
        Log::Info(LogTag, "同步数后允许保存");
    }
    SaveManager::Instance().Save();
    Log::Info(LogTag, "更新了用户信息,更新后:" + user.ToString());
}

void RenewGuidStatus(UserInfo& user) {
    using enum GuideType;
    // The first guide counts as known for everyone who gets here. The others need proof: a
    // completed task for the asset guides, at least one unlocked illustration for the story
    // guides. A story whose entry is empty proves nothing.
    std::vector<GuideType> known{FirstOpenDialogue};
    if (!AssetManager::Instance().CompletedTaskIds().empty())
        known.insert(known.end(), {GoToAssets, RepairAssets, RepariAssetTip, CloseAssetPage,
                                   ClickAssetTaskList, LocateAssetDetail});
    const auto& stories = StoryManager::Instance().UnLockIllustrations;
    if (std::ranges::any_of(stories, [](const auto& story) { return !story.second.empty(); }))
        known.insert(known.end(), {ClickStoryButton, DoStoryTask});
    Log::Info(LogTag, "等级:{0},置引导状态为True,具体包含引导:{1}", user.Level(), ToStr(known));
    for (const GuideType guide : known) user.AfterGuid(guide);
}

void AddToBlacklist(UserInfo& user) {
    user.AddBlacklist();
    // Cuts a larger balance down to the default and leaves a smaller one alone: were the default
    // 100, 250 would become 100 and 40 would stay.
    user.SetCoins(std::min(user.Coins(), GameData::DefaultCoins));
    ICoinController::Current().RenewCoinToUI(false);
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity("UserInfo", EventCategory::Feedback, "Blacklist", "Add", "加入黑名单"));
}

}  // namespace Game::UserInfoEx
