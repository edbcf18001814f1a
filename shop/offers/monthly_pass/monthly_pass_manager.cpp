/*
 * Keeps the monthly pass: which month is running, the points won, the stages collected and whether
 * the gold track is bought. Start leads through Initial and Load to BeginMonth, which resets the
 * record if the month has changed and then marks the pass as started. It is tried again after each
 * level, and BeginMonth is repeated when the internet time arrives. The state lives in Context,
 * where the cells of the page look it up too. CalulateStage turns points into stages, and what can
 * be collected follows from that.
 */
#include "shop/offers/monthly_pass/monthly_pass_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "game/modes/home_feature.h"
#include "game/rewards/owed_rewards.h"
#include "online/cloud/record/fire_base_manager.h"
#include "shop/offers/missing_product.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "MonthlyPassManager";

bool IsSameMonth(DateTime a, DateTime b) {
    // The year counts too, or a player who returns after twelve months would find his old progress
    // still running.
    return a.Year() == b.Year() && a.Month() == b.Month();
}

// What is no number is left out.
std::set<int> ReadStages(const std::string& text) {
    std::set<int> stages;
    // ToInt answers -1 for what it can't read, so "0,2,x" gives 0 and 2. Negative numbers are
    // dropped the same way, and repeated ones merge in the set.
    for (const std::string& piece : Split(text, ','))
        if (const int stage = ToInt(piece, -1); stage >= 0) stages.insert(stage);
    return stages;
}

std::string StageNumbers(const std::set<int>& stages) {
    std::vector<int> numbers;
    // Counted from 1 for the log; the saved record keeps counting from 0.
    for (const int stage : stages) numbers.push_back(stage + 1);
    return ToStr(numbers);
}

}  // namespace

// ---- the month

// A month that has begun stays, though its first day comes twice: for whoever flies west, or whose clock was
// a little ahead.
DateTime MonthlyPassManager::Now() const {
    const DateTime now = GameContext::Now(), begun = Context.LastResetTime;
    // Nor does a device whose clock is behind cost the player his month.
    const bool wasWrong = GameContext::KnowInternetTime && GameContext::IsTooFarAhead(begun);
    // If the pass was reset on 1 May and the clock is back at 30 April, the later time wins and it
    // stays May. A reset too far ahead of the known internet time gives way to the clock, or the
    // pass would stand still until that month came.
    return wasWrong ? now : std::max(now, begun);
}

bool MonthlyPassManager::IsThisMonth(DateTime time) const {
    return IsSameMonth(time, Now());
}

void MonthlyPassManager::MonthlyPassContext::Start(DateTime now) {
    BeginTime = now;
    // The last second of the month: from 14 April back to 1 April, on to 1 May, less one second.
    // Adding the month to the first day avoids days that the next month lacks, as with 31 January.
    EndTime = FirstDateInMonth(BeginTime).Date().AddMonths(1).AddSeconds(-1);
}

std::string MonthlyPassManager::MonthlyPassContext::ToString() const {
    return Fmt(
        "已购买:{0},开始时间:{1},结束时间:{2}上次重置时间:{3},已开展的轮次:{4},总进度:{5},上次购买时间:{6},"
        "已收集Gold奖励阶段:{7},已收集Free奖励阶段:{8}",
        HasPurchased, ToDatetimeStr(BeginTime), ToDatetimeStr(EndTime), ToDatetimeStr(LastResetTime), Round,
        TotlaProgress, ToDatetimeStr(LastPurchaseTime), StageNumbers(GoldStageCollected),
        StageNumbers(FreeStageCollected));
}

bool MonthlyPassManager::HasStart() const {
    // Turns false by itself when the month is over, though hasStart stays true. That is what lets
    // Start and Initial go through again for the next month.
    return hasStart && GameContext::Now() <= Context.EndTime;
}

void MonthlyPassManager::Load() {
    // Initial comes here each month. A second run would double the listeners and lay the stored
    // record over the current one.
    if (std::exchange(hasLoaded, true)) return;
    Use(*this);
    LoadData();
    SaveManager::Instance().Register(*this);
    MessageHub& hub = MessageHub::Instance();
    hub.AddListener(MessageId::Purchase, [this](const Args& data) {
        if (Arg<IAP::ProductEntity>(data, 0).ProductId == GameData::GoldPassProductId) AfterPurchased();
    });
    hub.AddListener(MessageId::GetInternetTimeScucess,
                    [this](const Args&) { ThreadManager::Action([this] { AfterClockSet(); }); });
}

void MonthlyPassManager::Start() {
    if (HasStart() || !MayStart(ConfigHelper::Instance().MonthlyPassStartLevel, "未达到月度探索开启等级:{0}"))
        return;
    Initial({.ProductId = GameData::GoldPassProductId});
}

void MonthlyPassManager::Initial(const MonthlyPassParameters& parameters) {
    if (HasStart()) return Log::Info(LogTag, "已初始化");
    Context.Parameters = parameters;
    Load();
    if (!Context.Product) Context.Product = GameData::Instance().GetProduct(parameters.ProductId);
    // hasStart stays false here, so a later Start looks for the product again.
    if (!Context.Product) return ReportMissingProduct(LogTag, "MonthlyPass", parameters.ProductId);
    BeginMonth();
}

void MonthlyPassManager::BeginMonth() {
    // Has to come first: PayLeftovers compares purchase and reset times, and both must still be
    // those of the old clock. It also sets LastResetTime, on which Now and so the lines below
    // depend.
    CheckResetContextInfo();
    // What was bought by a clock that was ahead counts from now on, not only when that month comes.
    if (GameContext::KnowInternetTime && GameContext::IsTooFarAhead(Context.LastPurchaseTime))
        Context.LastPurchaseTime = GameContext::Now();
    // The purchase holds for the calendar month, not for thirty days: bought on the 30th, it ends
    // with that month. The flag isn't saved but worked out here from the date.
    Context.HasPurchased = IsThisMonth(Context.LastPurchaseTime);
    // How many days are left by a clock that is far behind, nobody knows.
    Context.Start(GameContext::IsTooFarAhead(Context.LastResetTime) ? GameContext::Now() : Now());
    hasStart = true;
    Log::Info(LogTag, "月度探索初始化完成," + Context.ToString());
}

// The pass began by the device's clock, which may have been wrong.
void MonthlyPassManager::AfterClockSet() {
    // A pass that hasn't begun has nothing to correct; it will read the right time when it starts.
    if (!hasStart) return;
    BeginMonth();
    IHomeScreen::Current().Reconsider();
}

void MonthlyPassManager::CheckResetContextInfo() {
    if (IsThisMonth(Context.LastResetTime)) return;
    // Read once, since Now depends on LastResetTime: the log and the new reset time then agree.
    const DateTime now = Now();
    Log::Info(LogTag, "重置月度探索,上次时间:{0},本次时间:{1}", ToDateStr(Context.LastResetTime),
              ToDateStr(now));
    // Must run before the points and stages are cleared, because it works out from them what was
    // left.
    PayLeftovers();
    ++Context.Round;
    Context.HasPurchased = Context.HasPopup = false;
    Context.TotlaProgress = 0;
    Context.GoldStageCollected.clear();
    Context.FreeStageCollected.clear();
    Context.LastResetTime = now;
}

// What was earned and not collected is the player's, however much later he comes back.
void MonthlyPassManager::PayLeftovers() {
    // Set for the month that is ending, because CanCollect asks this flag: gold rewards are owed
    // if the purchase fell in that month. The caller clears it afterwards.
    Context.HasPurchased = IsSameMonth(Context.LastPurchaseTime, Context.LastResetTime);
    Rewards left;
    for (const auto category : {MonthlyPassCategory::Free, MonthlyPassCategory::Gold}) {
        // The gold list is one longer: the final reward sits at index StageNum, which CanCollect
        // understands. The same kind from several stages adds up, so 100 and 50 coins become one
        // line of 150.
        const auto stages = GetRewardInfo(category);
        for (int stageIdx = 0; stageIdx < static_cast<int>(stages.size()); ++stageIdx)
            if (CanCollect(category, stageIdx))
                for (const auto& [type, quantity] : stages[stageIdx]) left[type] += quantity;
    }
    if (left.empty()) return;
    Leftovers = std::make_shared<CollectRewardContext>("Left Behind", left, "上月未领取的月度探索奖励");
    Leftovers->Message = LocalizedText("txtMonthlyPass_Leftovers");
    OwedRewards::Instance().Owe(Leftovers);
}

// ---- its record

void MonthlyPassManager::LoadData() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return Log::Info(LogTag, "没有保存的数据");
    Context.LastResetTime = Parse(*saved, "LastResetTime", Context.LastResetTime);
    Context.Round = Parse(*saved, "Round", Context.Round);
    Context.HasPopup = Parse(*saved, "HasPopup", Context.HasPopup);
    // A negative total would come out of CalulateStage as stage 1 with negative points.
    Context.TotlaProgress = std::max(0, Parse(*saved, "TotlaProgress", Context.TotlaProgress));
    Context.LastPurchaseTime = Parse(*saved, "LastPurchaseTime", Context.LastPurchaseTime);
    Context.GoldStageCollected = ReadStages(Parse(*saved, "GoldStageCollected", ""));
    Context.FreeStageCollected = ReadStages(Parse(*saved, "FreeStageCollected", ""));
}

std::optional<ValueMap> MonthlyPassManager::GetSaveData() {
    // HasPurchased is left out, as BeginMonth derives it from LastPurchaseTime.
    return ValueMap{{"Round", Context.Round},
                    {"TotlaProgress", Context.TotlaProgress},
                    {"HasPopup", Context.HasPopup},
                    {"GoldStageCollected", ToStr(Context.GoldStageCollected)},
                    {"FreeStageCollected", ToStr(Context.FreeStageCollected)},
                    {"LastResetTime", ToDateStr(Context.LastResetTime)},
                    {"LastPurchaseTime", ToDateStr(Context.LastPurchaseTime)}};
}

// ---- points and stages

void MonthlyPassManager::AddLevel(const LevelCompletedData& level) {
    Start();  // a month may have begun meanwhile
    // Start may have declined, for want of a level or a product, so HasStart is asked once more
    // before points are given.
    if (level.IsSucess && HasStart()) AddProgress(ConfigHelper::Instance().MonthlyPassPointsPerWin);
}

MonthlyPassManager::Progress MonthlyPassManager::CalulateStage(int totalProgress) {
    Progress progress{1, totalProgress};
    // If stages cost 10 and 20, a total of 25 pays for the first and gives stage 2 with 15 points;
    // exactly 10 gives stage 2 with none. The loop has no last stage of its own, so the cost must
    // at some point exceed what is left.
    for (int cost; progress.Points >= (cost = GetStageTotalProgress(progress.Stage)); ++progress.Stage)
        progress.Points -= cost;
    return progress;
}

// Just makes the mark; whoever calls it checks CanCollect first, as Claim does.
void MonthlyPassManager::SetCollectedStageInfo(MonthlyPassCategory category, int stageIdx) {
    (category == MonthlyPassCategory::Gold ? Context.GoldStageCollected : Context.FreeStageCollected)
        .insert(stageIdx);
}

bool MonthlyPassManager::HasCollected(MonthlyPassCategory category, int stageIdx) const {
    return (category == MonthlyPassCategory::Gold ? Context.GoldStageCollected : Context.FreeStageCollected)
        .contains(stageIdx);
}

// The final reward comes with the last stage.
bool MonthlyPassManager::HasPassed(int stageIdx) const {
    // The index counts from 0 and the stage from 1, so index 0 is passed once stage 2 is under
    // way. With 30 stages the final reward has index 30, is treated as 29 and opens when stage 31
    // is reached.
    return std::min(stageIdx, Context.StageNum - 1) < CalulateStage().Stage - 1;
}

bool MonthlyPassManager::CanCollect(MonthlyPassCategory category, int stageIdx) const {
    // Gold stages passed before the purchase become collectable the moment the pass is bought.
    return HasPassed(stageIdx) && !HasCollected(category, stageIdx) &&
           (category == MonthlyPassCategory::Free || Context.HasPurchased);
}

bool MonthlyPassManager::CheckHasClaimAllReward() const {
    for (int stageIdx = 0; stageIdx < Context.StageNum; ++stageIdx)
        if (CanCollect(MonthlyPassCategory::Free, stageIdx) ||
            CanCollect(MonthlyPassCategory::Gold, stageIdx))
            return false;
    // Asked separately, as the final reward exists on the gold track alone, one past the last
    // stage. Without the purchase gold rewards don't count as unclaimed.
    return !CanCollect(MonthlyPassCategory::Gold, Context.StageNum);
}

std::vector<Rewards> MonthlyPassManager::GetRewardInfo(MonthlyPassCategory category) const {
    std::vector<Rewards> rewards;
    // Stages are asked for from 1 and land from 0, so stage 1 is at index 0. The table must have
    // an entry for each stage up to StageNum.
    for (int stage = 1; stage <= Context.StageNum; ++stage) rewards.push_back(*GetRewards(category, stage));
    if (category == MonthlyPassCategory::Gold) rewards.push_back(GoldPassFinalReward());
    return rewards;
}

// ---- the gold pass

void MonthlyPassManager::AfterPurchased() {
    Context.HasPurchased = true;
    // Now, not the plain clock: if the clock has slipped back into the month before, the purchase
    // must still belong to the month the pass is in, or BeginMonth would take it away.
    Context.LastPurchaseTime = Now();
    MsgBox::LocalizationToast("txtPurchaseSuccess");
    FireBaseManager::Instance().UpdateUserInfo(
        UserInfoEx::GetKey(UserInfo::Instance()),
        {{"MonthlyPassLastPurchaseTime", ToDateStr(Context.LastPurchaseTime)}});
    // Last, so that whatever it sets off finds the purchase already entered.
    OnPurchased();
}

// Whichever copy knows of the later purchase is right.
void MonthlyPassManager::Synachronize(DateTime lastPurchaseTime) {
    Context.LastPurchaseTime = std::max(Context.LastPurchaseTime, lastPurchaseTime);
    // Follows from the date and so must be worked out again; a time from a past month doesn't
    // unlock this one.
    Context.HasPurchased = IsThisMonth(Context.LastPurchaseTime);
    Log::Info(LogTag, "同步数据成功,最近一次购买黄金令牌时间:" + ToDateStr(Context.LastPurchaseTime));
}

}  // namespace Game
