/*
 * Runs the player's rounds of a group leaderboard from opening to reward and keeps them across
 * sessions. Register restores the save and listens for finished levels; AddLevel then calls Start,
 * opens a round if one is due and counts the stars. Context.Status carries the round through
 * Unopened, Initialized, Started, Completed, WaitReward and Over, while hasStart tells whether
 * this session has taken it up. A round ends by its timer or, after a restart, when AfterInitial
 * compares EndTime with the clock. CollectReward closes it, and MayReopen decides when the next
 * may come.
 */
#include "online/leaderboards/group_leaderboard_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/flow/task_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/network_time.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/modes/home_feature.h"
#include "game/modes/level_results.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "GroupLeaderboardManager";

void Report(const char* name, int round, const std::string& remark) {
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::Feedback, name, TextOf(round), remark));
}

std::string MyKey() {
    return UserInfoEx::GetKey(UserInfo::Instance());
}

}  // namespace

// ---- starting

void GroupLeaderboardManager::Register() {
    Use(*this);
    // Restored before the listeners are added, so the first finished level meets the old round and
    // not an empty one.
    LoadSave();
    ListenToPlayer();
    LevelResults::OnOver += [this](const LevelCompletedData& level) { AddLevel(level); };
}

// Runs again for each level that brought stars, so a player who was too low or too early gets in
// later without a restart. Both the start level and the display date must be reached.
void GroupLeaderboardManager::Start() {
    const ConfigHelper& config = ConfigHelper::Instance();
    if (hasStart) return;
    if (UserInfo::Instance().Level() < config.GroupLeaderboardStartLevel ||
        GameContext::UtcNow() < config.DisplayLeaderboardDate) {
        Log::Info(LogTag, "未达到分组排行榜开启条件,等级:{0},日期:{1}", config.GroupLeaderboardStartLevel,
                  ToDateStr(config.DisplayLeaderboardDate));
        return;
    }
    Initial({.TotalUsers = config.GroupLeaderboardTotalUsers,
             .RenewInterval = config.GroupLeaderboardRenewInterval,
             .LevelInterval = config.GroupLeaderboardInterval});
}

void GroupLeaderboardManager::Initial(const GroupLeaderboardParameters& parameters) {
    if (hasStart) return Log::Info(LogTag, "已初始化");
    Parameters = parameters;
    // A finished round stays closed until MayReopen agrees. hasStart remains false until then, so
    // the next Start tries again.
    if (Context.Status == GroupLeaderBoardStatus::Over && !MayReopen()) return;
    hasStart = true;
    Log::Info(LogTag,
              "分组排行榜初始化完成,轮次:{0},状态:{1},我的名次:{2},有效时长:{3}h,起始:{4},结束:{5},"
              "上次结束时等级:{6}",
              Context.StartTimes, Context.Status, Context.MyRank, Context.ValidTime,
              ToDatetimeStr(Context.BeginTime), ToDatetimeStr(Context.EndTime), Context.LastOverLevel);
    FireBaseManager& cloud = FireBaseManager::Instance();
    // What was won already needs no cloud.
    if (cloud.IsInitialized() || Context.Status == GroupLeaderBoardStatus::WaitReward) return AfterInitial();
    Log::Info(LogTag, "等待云端初始化完成后更新数据");
    // hasStart is already true while this waits, so stars can be counted before the cloud is
    // ready.
    cloud.InitialCompletedAcion += [this] { AfterInitial(); };
}

void GroupLeaderboardManager::LoadSave() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    SaveManager::Instance().Register(*this);
    if (!saved) return;
    try {
        // Context is read first, so a list that can't be parsed leaves the restored round in
        // place. The failure is reported and the game goes on.
        Context = JSon::Deserialize<GroupLeaderboardContext>(Parse(*saved, "Context", ""));
        LeaderBoardList = JSon::Deserialize<GroupBoard>(Parse(*saved, "Entities", ""));
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化分组排行榜", error);
    }
}

std::optional<ValueMap> GroupLeaderboardManager::GetSaveData() {
    return ValueMap{{"Context", JSon::Serialize(Context)}, {"Entities", JSon::Serialize(LeaderBoardList)}};
}

bool GroupLeaderboardManager::MayReopen() {
    // The rows of the old group go even when the answer below is no, as their round is over.
    LeaderBoardList.clear();
    if (!GameContext::KnowInternetTime) {
        Log::Info(LogTag, "等待获取网络时间");
        // The rest between rounds isn't judged before a network time is known. The answer goes
        // through Start, which runs the checks again; without a time, nothing happens until Start
        // is next called.
        INetworkTime::Current().GetInternetTime([this](std::optional<DateTime> time) {
            if (time) Start();
        });
        return false;
    }
    // An EndTime too far ahead of the clock is no base for measuring a rest, so it waives the wait
    // instead of blocking the next round.
    if (!GameContext::IsTooFarAhead(Context.EndTime) &&
        !GroupRules::HasRested(Context.EndTime, GameContext::Today())) {
        Log::Info(LogTag, "未达到分组排行榜非首次开启要求(间隔天数)");
        return false;
    }
    // Added in 64 bits so that a large saved level can't overflow. After a round that ended at
    // level 40, an interval of 5 asks for level 45, unless the player is at the last level and
    // can't climb further.
    const int64_t level = int64_t(Context.LastOverLevel) + Parameters.LevelInterval;
    if (UserInfo::Instance().Level() < level && !GameData::Instance().IsAtLastLevel()) {
        Log::Info(LogTag, "未达到分组排行榜非首次开启要求(等级>={0})", level);
        return false;
    }
    Context.Status = GroupLeaderBoardStatus::Unopened;
    Log::Info(LogTag, "分组排行榜于上次会话结束,当前重置状态可以展示新一轮分组排行榜");
    return true;
}

void GroupLeaderboardManager::ListenToPlayer() {
    // Before his first round he has no place among the others.
    const auto takesPart = [this] { return hasStart && Context.Status != GroupLeaderBoardStatus::Unopened; };
    MessageHub::Instance().AddListener(MessageId::EditProfile, [=, this](const Args&) {
        if (takesPart()) SaveToCloud();
    });
    ISocialAccount::OnLoginSuccess += [=, this] {
        if (takesPart()) AfterLogin();
    };
}

// He goes on under his new key.
void GroupLeaderboardManager::AfterLogin() {
    Log::Info(LogTag, "登录成功,调整排行榜数据");
    // Rows filed under his UserId go before SaveToCloud asks Mine() for his line. The score is
    // sent separately below, since SaveToCloud carries name, image and begin time but no points.
    std::erase_if(LeaderBoardList,
                  [](const GroupLeaderBoardEntity& row) { return row.Id == UserInfo::Instance().UserId; });
    SaveToCloud();
    FireBaseManager::Instance().RenewGroupLeaderboardScore(DataPath, MyKey(), Context.Score);
}

// Goes on where the last run has left it.
void GroupLeaderboardManager::AfterInitial() {
    // Has to come before the switch: a round dropped here turns Unopened and then reaches the
    // cases that do nothing.
    ForgetFalseRound();
    // Negative while the round still runs. An end three hours ago settles the round now; from
    // ForgottenAfter days on it is dropped without a result.
    const TimeSpan past = GameContext::Now() - Context.EndTime;
    switch (Context.Status) {
        case GroupLeaderBoardStatus::Initialized:
        case GroupLeaderBoardStatus::Started:
            if (past < TimeSpan()) {
                StartTask();
                RenewData();
            } else if (past.TotalDays() >= GroupRules::ForgottenAfter) {
                Log::Info(LogTag, "排行榜结束时间距离当前超出10天,数据视为无效");
                SetStatusOver();
            } else {
                LeaderboardCompleted();
            }
            break;
        case GroupLeaderBoardStatus::Completed:
            Log::Info(LogTag, "排行榜计时结束,等待获取最新数据计算排名后发放奖励");
            RenewData();
            break;
        case GroupLeaderBoardStatus::WaitReward:
            ShowResult();
            break;
        case GroupLeaderBoardStatus::Unopened:
        case GroupLeaderBoardStatus::Over:
            break;
    }
}

// ---- a round's life

bool GroupLeaderboardManager::IsRunning() const {
    return hasStart && (Context.Status == GroupLeaderBoardStatus::Initialized ||
                        Context.Status == GroupLeaderBoardStatus::Started);
}

// Start and CheckStatus run before the stars are counted, so the level that opens a round already
// scores in it. A level without stars neither opens a round nor counts.
void GroupLeaderboardManager::AddLevel(const LevelCompletedData& level) {
    if (level.Stars <= 0) return;
    Start();
    CheckStatus();
    // The status can still say running when the time is up, so the clock is asked too and late
    // stars are left out.
    if (IsRunning() && GameContext::Now() < Context.EndTime) AddScore(level.Stars);
    if (LoadDataStatus == LoadingStatus::Error) CatchUp();
}

// The cloud may be back, and know nothing of him.
void GroupLeaderboardManager::CatchUp() {
    if (IsRunning()) SaveToCloud();
    if (IsRunning() || (hasStart && Context.Status == GroupLeaderBoardStatus::Completed)) RenewData();
}

// Begun by a clock that was ahead, it would run until that time has come.
void GroupLeaderboardManager::ForgetFalseRound() {
    const bool isOpen = IsRunning() || (hasStart && Context.Status == GroupLeaderBoardStatus::Completed);
    if (!isOpen || !GameContext::IsTooFarAhead(Context.BeginTime)) return;
    Log::Info(LogTag, "排行榜起始时间[{0}]晚于当前时间,数据视为无效", ToDatetimeStr(Context.BeginTime));
    // Back to Unopened and not to Over, with hasStart left true: neither rest nor level interval
    // applies, and CheckStatus can open a new round at once.
    Context.Status = GroupLeaderBoardStatus::Unopened;
    LeaderBoardList.clear();
    AfterOver();
}

void GroupLeaderboardManager::CheckStatus() {
    ForgetFalseRound();
    if (!hasStart || Context.Status != GroupLeaderBoardStatus::Unopened) return;
    const DateTime now = GameContext::Now();
    const double hours = GroupRules::ValidTime(now);
    // The right side is built before the assignment, so it still reads the old values. Fields not
    // named here, such as the score, fall back to their defaults; one that must outlive a round
    // has to be copied here. StartTimes goes from 3 to 4, and the 64-bit sum keeps it from
    // wrapping.
    Context = {.StartTimes = ClampToInt(int64_t(Context.StartTimes) + 1),
               .Status = GroupLeaderBoardStatus::Initialized,
               .BeginTime = now,
               .ValidTime = hours,
               .EndTime = now.AddHours(hours),
               .LasRenewTime = Context.LasRenewTime,
               .LastOverLevel = Context.LastOverLevel};
    Log::Info(LogTag, "启动第{0}轮分组排行榜,开始倒计时,有效时长:{1}h,起始:{2},结束:{3}", Context.StartTimes,
              Context.ValidTime, ToDatetimeStr(now), ToDatetimeStr(Context.EndTime));
    StartTask();
    SaveToCloud();  // the others begin with him
    Begin();
}

void GroupLeaderboardManager::StartTask() {
    TaskManager::Instance()->Add(
        TaskEntity::MultiTimes(LogTag, Context.EndTime, nullptr, [this] { LeaderboardCompleted(); }));
}

void GroupLeaderboardManager::Begin() {
    // The end is judged by this status: LeaderboardCompleted gives nothing for a round that is
    // still Initialized.
    Context.Status = GroupLeaderBoardStatus::Started;
    Context.BeginLevel = UserInfo::Instance().Level();
    Log::Info(LogTag, "第{0}轮分组排行榜开始排名", Context.StartTimes);
    Report("ShowGroupLeaderboard", Context.StartTimes, "开启分组排行榜");
    CheckNeedRenew();
}

void GroupLeaderboardManager::AddScore(int points) {
    const int before = Context.Score;
    // Summed in 64 bits and brought back to int, so a huge score doesn't wrap. A score of 12 and 3
    // stars give 15.
    Context.Score = ClampToInt(int64_t(before) + points);
    Log::Info(LogTag, "分组排行榜分数:{0}-->{1}", before, Context.Score);
    FireBaseManager::Instance().RenewGroupLeaderboardScore(DataPath, MyKey(), Context.Score);
    // _HasSave is false at the beginning of a session and after a save that reported failure, so
    // each score is also a chance to try again.
    if (!_HasSave) SaveToCloud();
    // While a load is under way the rows may be about to change, so they aren't sorted now.
    if (LoadDataStatus != LoadingStatus::Loading) Order();
}

void GroupLeaderboardManager::SaveToCloud() {
    const GroupLeaderBoardEntity& mine = Mine();
    _HasSave = FireBaseManager::Instance().SaveGroupLeaderboard(
        UserPath, {mine.Id, mine.Name, mine.Image, Context.BeginTime.ToUniversal()});
}

void GroupLeaderboardManager::LeaderboardCompleted() {
    // A round still Initialized, or one with too few rows, goes straight to Over without a prize.
    // Otherwise Completed is set and the data renewed, because the final place should rest on the
    // latest scores and not on those at hand.
    if (Context.Status == GroupLeaderBoardStatus::Initialized) {
        Log::Info(LogTag, "分组排行榜结束,用户未开启排名,无任何奖励");
        return SetStatusOver();
    }
    if (NeedReloadUserList()) {
        Log::Info(LogTag, "当前状态为计时结束但是排行榜列表数据太少,数据视为无效");
        return SetStatusOver();
    }
    Log::Info(LogTag, "排行榜计时结束");
    Context.Status = GroupLeaderBoardStatus::Completed;
    RenewData();
}

void GroupLeaderboardManager::LeaderboardOver() {
    Context.Status = GroupLeaderBoardStatus::WaitReward;
    Log::Info(LogTag, "第{0}轮分组排行榜结束,我的名次:{1}", Context.StartTimes, Context.MyRank);
    Log::Info(LogTag, "等待发放奖励:" + ToStr(GetRewards()));
    ShowResult();
}

void GroupLeaderboardManager::ShowResult() {
    // An open board presents the result itself and closes. Otherwise the board is attached to the
    // home page to show it there.
    if (PopupManager::Instance().CheckPopupIsActive(PageId::GroupLeaderboardPopup)) return;
    ScreenManager::Instance().AttachPopup(PageId::HomePage, {PageId::GroupLeaderboardPopup, nullptr, {}});
    IHomeScreen::Current().Reconsider();
}

void GroupLeaderboardManager::SetStatusOver() {
    // The order matters: listeners of AfterOver find the status already Over but HasStart() still
    // true. Clearing hasStart afterwards lets a later Start weigh the next round, with
    // LastOverLevel as the base of its level interval.
    Context.LastOverLevel = UserInfo::Instance().Level();
    Context.Status = GroupLeaderBoardStatus::Over;
    AfterOver();
    hasStart = false;
}

// ---- the reward

bool GroupLeaderboardManager::HasReward() const {
    return hasStart && Context.Status == GroupLeaderBoardStatus::WaitReward && !Context.HasReward &&
           Context.MyRank > 0;
}

// The round is over before the reward flies: a killed game owes it as it owes any other, and only once.
Game::CollectReward GroupLeaderboardManager::CollectReward() {
    if (!HasReward()) return nullptr;
    Log::Debug(LogTag, "收集奖励");
    const int rank = Context.MyRank;
    // Built before SetStatusOver, while Context still describes the round. Afterwards HasReward()
    // is false, so a second call returns null.
    const auto reward =
        std::make_shared<CollectRewardContext>("GroupLeaderboard", GetRewards(), Fmt("第{0}名", rank));
    reward->Message = LocalizedText("txtLeaderboardRewardText", rank);
    Context.HasReward = true;
    SetStatusOver();
    Report("GroupLeaderBoardOver", Context.StartTimes, Fmt("分组排行榜结束,第{0}名", rank));
    return reward;
}

// ---- the code for the player's copy in the cloud

std::string GroupLeaderboardManager::GetStatusCode() const {
    return GroupRules::StatusCode(Context.StartTimes, hasStart);
}

void GroupLeaderboardManager::Synachronize(const std::string& statusCode) {
    if (hasStart) return Log::Info(LogTag, "当前分组排行榜已初始化,不接受状态码的覆盖");
    const int code = ToInt(statusCode, -1);
    if (code < 0) return Log::Info(LogTag, "状态码[{0}]表示没有启动过分组排行榜,不做任何处理", statusCode);
    // The larger count wins, so an older copy can't set it back: 2 here and 5 in the code give 5,
    // while 4 here and 1 in the code stay 4.
    Context.StartTimes = std::max(Context.StartTimes, code);
    Log::Info(LogTag, "状态码为{0},启动次数为:{1}", code, Context.StartTimes);
}

}  // namespace Game
