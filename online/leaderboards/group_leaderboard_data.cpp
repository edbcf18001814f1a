// Where a round's board comes from.

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/network_time.h"
#include "online/leaderboards/group_leaderboard_manager.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "GroupLeaderboardManager";

std::vector<std::string> HeadImages() {
    std::vector<std::string> names;
    for (const auto& [name, sprite] : UserInfoEx::InnerHeadImages()) names.push_back(name);
    return names;
}

}  // namespace

bool GroupLeaderboardManager::NeedReloadUserList() const {
    return LeaderBoardList.size() < GroupRules::FewestRows;
}

bool GroupLeaderboardManager::CheckNeedRenew() {
    // A negative age means that the clock was set back since the last renewal; without the test
    // for it the board would stay stale until the clock caught up. An empty board is renewed at
    // any age.
    const double age = (GameContext::Now() - Context.LasRenewTime).TotalMinutes();
    if (!LeaderBoardList.empty() && age >= 0 && age < Parameters.RenewInterval) return false;
    // The result is true even if RenewData returns at once because a load is already running.
    RenewData();
    return true;
}

void GroupLeaderboardManager::RenewData() {
    // Loading is the lock against a second load, so each way out of a load has to set another
    // status, or no renewal would start again.
    if (LoadDataStatus == LoadingStatus::Loading) return Log::Info(LogTag, "数据正在加载中");
    LoadDataStatus = LoadingStatus::Loading;
    Log::Info(LogTag, "正在更新分组排行榜数据...");
    // Names are fetched again only for a group kept from before, while its round runs; LoadUsers
    // brings fresh ones itself.
    if (NeedReloadUserList())
        LoadUsers();
    else
        LoadScores(Context.Status == GroupLeaderBoardStatus::Started);
}

void GroupLeaderboardManager::LoadUsers() {
    Log::Info(LogTag, "正在从后台加载符合要求的用户...");
    FireBaseManager::Instance().GetGroudLeaderboardUsers(UserPath,
                                                         [this](const FireBaseManager::PoolUsers& users) {
                                                             if (!users || users->empty()) {
                                                                 LoadDataStatus = LoadingStatus::Error;
                                                                 return;
                                                             }
                                                             FormGroup(users);
                                                             LoadScores(false);
                                                         });
}

// Those who began last, and some who are invented.
void GroupLeaderboardManager::FormGroup(const FireBaseManager::PoolUsers& users) {
    const UserInfo& user = UserInfo::Instance();
    // Leaves places for the invented players and for the player: a total of 50 with 9 invented
    // would leave 40. max keeps a small total from going negative and then becoming a huge size_t.
    const size_t most = std::max(0, Parameters.TotalUsers - GroupRules::VirtualUserCount - 1);
    const std::string key = UserInfoEx::GetKey(user);
    // The player may be in the pool under the key or the UserId. Mine adds his row, so both are
    // dropped here.
    std::erase_if(*users, [&](const GroupLeaderboardDTO& other) {
        return other.Id == key || other.Id == user.UserId || other.Id.starts_with("vu_");
    });
    std::ranges::stable_sort(*users, std::greater(), &GroupLeaderboardDTO::StartTime);
    if (users->size() > most) users->resize(most);

    LeaderBoardList.clear();
    for (const GroupLeaderboardDTO& other : *users)
        LeaderBoardList.push_back({.Id = other.Id, .Name = other.Name, .Image = other.Image});
    Log::Info(LogTag, "从后台获取分组排行榜列表找到满足条件用户数:{0},上限:{1}", users->size(), most);
    GroupRules::AddVirtualUser(LeaderBoardList, GroupRules::VirtualUserCount, HeadImages());
}

void GroupLeaderboardManager::LoadScores(bool renewNames) {
    // The player's own row is left out because Mine sets its score from Context, and invented ones
    // because TakeScores ignores scores for them. A group with nobody else in it ends as an error.
    std::vector<std::string> ids;
    const std::string key = UserInfoEx::GetKey(UserInfo::Instance());
    for (const GroupLeaderBoardEntity& row : LeaderBoardList)
        if (!row.IsVirtual && row.Id != key) ids.push_back(row.Id);
    if (ids.empty()) {
        LoadDataStatus = LoadingStatus::Error;
        return Log::Error(LogTag, "排行榜用户列表为空");
    }
    Log::Info(LogTag, "正在从后台加载用户分数,用户数:{0},用户Id:{1}", LeaderBoardList.size(), ToStr(ids));
    FireBaseManager::Instance().QueryGroupLeaderboardScore(
        DataPath, ids, [this, ids, renewNames](const FireBaseManager::PoolScores& scores) {
            if (!scores || scores->empty()) {
                LoadDataStatus = LoadingStatus::Error;
                return Log::Warn(LogTag, "从后台加载用户分数失败");
            }
            Log::Info(LogTag, "从后台加载用户分数返回了{0}条记录", scores->size());
            TakeScores(scores);
            if (renewNames) RenewNames(ids);
            RenewDataCompleted();
        });
}

void GroupLeaderboardManager::TakeScores(const FireBaseManager::PoolScores& scores) {
    // Rows missing from the answer keep their last score. Advance gets the hours since the round
    // began, not since the last renewal.
    for (GroupLeaderBoardEntity& row : LeaderBoardList)
        if (const auto score = scores->find(row.Id); !row.IsVirtual && score != scores->end())
            row.Score = score->second;
    GroupRules::Advance(LeaderBoardList, (GameContext::Now() - Context.BeginTime).TotalHours(),
                        Context.ValidTime);
}

void GroupLeaderboardManager::RenewNames(const std::vector<std::string>& ids) {
    // The completion doesn't wait for this answer, so new names appear when the board is next
    // read. Rows are looked up by id because Order may have moved them by then. Empty names and
    // pictures don't replace known ones.
    FireBaseManager::Instance().QueryUserInfo(
        ids, [this](const OrderedMap<std::string, FirebaseEntity>& found) {
            Log::Info(LogTag, "从后台加载用户基础信息返回了{0}条记录", found.size());
            for (GroupLeaderBoardEntity& row : LeaderBoardList) {
                const auto player = found.find(row.Id);
                if (row.IsVirtual || player == found.end()) continue;
                if (!player->second.Name.empty()) row.Name = player->second.Name;
                if (!player->second.HeadImage.empty()) row.Image = player->second.HeadImage;
            }
        });
}

void GroupLeaderboardManager::RenewDataCompleted() {
    Context.LasRenewTime = GameContext::Now();
    // Set before the events, so that a listener finds the load finished. Order in turn runs before
    // AfterStart, so that the rank is known.
    LoadDataStatus = LoadingStatus::LoadCompleted;
    Order();
    // AfterStart is repeated at each renewal of a started round until HasPopup is set.
    if (Context.Status == GroupLeaderBoardStatus::Started && !Context.HasPopup) AfterStart();
    // A completed round leaves AfterRenewData to CheckEnd, which calls it once the network time
    // has been asked for and answered.
    if (Context.Status == GroupLeaderBoardStatus::Completed) return CheckEnd();
    AfterRenewData();
}

// The player's own clock may be wrong.
void GroupLeaderboardManager::CheckEnd() {
    Log::Info(LogTag, "正在获取网络时间检测排行榜是否结束");
    INetworkTime::Current().GetInternetTime([this](std::optional<DateTime> time) {
        // The answer comes later, and the round may have moved on by then.
        if (Context.Status != GroupLeaderBoardStatus::Completed) return;
        if (!time) {
            LoadDataStatus = LoadingStatus::Error;  // the next level tries again
            Log::Error(LogTag, "获取网络时间失败,无法判断排行榜是否结束");
        } else if (*time >= Context.EndTime) {
            LeaderboardOver();
        } else {
            Log::Error(LogTag, "检测到时间存在问题,网络时间:{0},结束时间:{1}", ToDatetimeStr(*time),
                       ToDatetimeStr(Context.EndTime));
            GoOn();
        }
        AfterRenewData();
    });
}

// The clock was ahead, if only by a moment, and has been set right.
void GroupLeaderboardManager::GoOn() {
    ForgetFalseRound();
    // ForgetFalseRound may have changed the status; only a round that is still completed is set
    // running again.
    if (Context.Status != GroupLeaderBoardStatus::Completed) return;
    Context.Status = GroupLeaderBoardStatus::Started;
    StartTask();
}

// ---- the board

GroupLeaderBoardEntity& GroupLeaderboardManager::Mine() {
    const UserInfo& user = UserInfo::Instance();
    const std::string key = UserInfoEx::GetKey(user);
    // Without this the row under the old key would stay, and the player would stand on the board
    // twice.
    if (const std::string before = std::exchange(myKey, key); before != key)  // signed in or out
        std::erase_if(LeaderBoardList, [&](const GroupLeaderBoardEntity& row) { return row.Id == before; });
    auto mine = std::ranges::find(LeaderBoardList, key, &GroupLeaderBoardEntity::Id);
    if (mine == LeaderBoardList.end()) {
        Log::Info(LogTag, "添加我的信息");
        LeaderBoardList.emplace_back().Id = key;
        mine = std::prev(LeaderBoardList.end());
    }
    mine->Name = user.Name();
    mine->Image = user.HeadImage;
    mine->Score = Context.Score;
    return *mine;
}

const GroupBoard& GroupLeaderboardManager::GetData() {
    Order();
    return LeaderBoardList;
}

void GroupLeaderboardManager::Order() {
    const int before = Context.MyRank;
    // Puts the current score into the player's row before sorting. The second call looks the row
    // up again, since sorting moves it and a reference from before could point to someone else.
    Mine();
    GroupRules::Order(LeaderBoardList);
    Context.MyRank = Mine().Rank;
    Log::Info(LogTag, "排行榜总人数:{0},我的当前排名:{1},起始等级:{2},当前分数:{3}", LeaderBoardList.size(),
              Context.MyRank, Context.BeginLevel, Context.Score);
    // Comes last, so that listeners find the new rank in Context; a climb from 8 to 5 passes 8 and
    // 5.
    if (Context.MyRank != before) AfterRankChanged(before, Context.MyRank);
}

}  // namespace Game
