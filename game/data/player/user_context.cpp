/*
 * Counts score and first completions of levels by week and by day, and turns them into one line of
 * text and back. AddScore and LoadData call CheckUserContext, which starts a new week when the
 * stored beginning lies before the current Sunday. ToString and LoadData must agree on the order
 * of the fields.
 */
#include "game/data/player/user_context.h"

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_helper.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

constexpr auto LogTag = "UserContext";

// The first count of a day creates its entry at 0. The sum is formed in 64 bits and kept at 0 or
// above, so a negative `add` cannot push a day below zero.
void Count(UserContext::History& history, int add) {
    int& today = history[UserContext::Today()];
    today = ClampToInt(int64_t(today) + add, 0);
}

// Days come out in order because the map is sorted. The text must stay free of commas, which
// divide the fields in ToString.
std::string TextOfHistory(const UserContext::History& history) {
    std::vector<std::string> days;
    for (const auto& [day, count] : history) days.push_back(Fmt("{0}:{1}", ToDateStr(day), count));
    return ToStr(days, "|");
}

void ReadHistory(const std::string& text, UserContext::History& history) {
    // The history is trimmed here, on reading: if today is the 15th, the 15th of last month stays
    // and the 14th is dropped.
    const DateTime oldest = UserContext::Today().AddMonths(-1);
    for (const auto& [dayText, count] : ToDic(text, std::identity(), ParseInt, '|')) {
        const auto day = DateTime::Parse(dayText);
        if (day && count && *count >= 0 && *day >= oldest) history[*day] = *count;
    }
}

}  // namespace

std::string TodayContext::ToString() const {
    return Fmt("日期:{0},看激励视频次数:{1},完成主关卡数:{2},玩Klondike次数:{3},看激励视频得免费金币次数:{4}",
               ToDateStr(Today), WatchRewardAdTimes, CompletedLevels, PlayKlondikeTimes,
               FreeCoinByWatchAdTimes);
}

void UserContext::AddScore(int score) {
    // Must come first, or points of a new week would be added to the old sum and then wiped with
    // it.
    CheckUserContext();
    ScoreInThisWeek = ClampToInt(int64_t(ScoreInThisWeek) + score, 0);
    Count(HistoryScore, score);
    Log::Info(LogTag, "本周分数:{0}", ScoreInThisWeek);
}

void UserContext::GameLevelCompleted(bool isFirstPlay) {
    // Only the first completion of a level counts; repeats change nothing.
    if (!isFirstPlay) return;
    ++CompletedLevelsInCurrentSession;
    CompletedLevelsInThisWeek = ClampToInt(int64_t(CompletedLevelsInThisWeek) + 1);
    Count(HistoryCompletedLevels, 1);
    Log::Info(LogTag, "本周完成关卡数:{0},当前会话完成关卡数:{1}", CompletedLevelsInThisWeek,
              CompletedLevelsInCurrentSession);
}

void UserContext::CheckUserContext() {
    // A beginning in the future would pass both >= tests below and hold back the reset until the
    // clock had caught up.
    if (GameContext::IsTooFarAhead(CalculateScoreBeginTime)) CalculateScoreBeginTime = {};
    if (IsResetDataInToday()) {
        if (CalculateScoreBeginTime >= Today()) return;
        Log::Info(LogTag, "今天周日,重置本周累计分数");
        StartWeek(Today());
        return;
    }
    // On a Wednesday the coming Sunday is four days ahead, so -1 gives the one three days back. On
    // a Sunday it would give last week's, hence the branch above.
    const DateTime sunday = CommHelper::GetSunDay(-1);
    if (CalculateScoreBeginTime >= sunday) return;
    Log::Info(LogTag, "当前计分起始日期为:{0},早于{1},需要重置", ToDateStr(CalculateScoreBeginTime),
              ToDateStr(sunday));
    StartWeek(sunday);
}

void UserContext::StartWeek(DateTime sunday) {
    ScoreInThisWeek = 0;
    CalculateScoreBeginTime = sunday;
}

void UserContext::LoadData(const std::string& data) {
    Log::Info(LogTag, "游戏存档数据:" + data);
    const auto pieces = SplitFields(data, ',');
    // The fifth field, the history of levels, may be absent; fewer than four change nothing.
    if (pieces.size() < 4) {
        Log::Error(LogTag, "无法识别的游戏存档数据:" + data);
        return;
    }
    try {
        // -1 stands for unreadable text, and the present value is then kept.
        if (const int score = ToInt(pieces[0], -1); score >= 0) ScoreInThisWeek = score;
        if (const int levels = ToInt(pieces[1], -1); levels >= 0) CompletedLevelsInThisWeek = levels;
        CalculateScoreBeginTime = ToDateTime(pieces[2], CalculateScoreBeginTime);
        ReadHistory(pieces[3], HistoryScore);
        if (pieces.size() > 4) ReadHistory(pieces[4], HistoryCompletedLevels);
        // The loaded score may belong to a week that is over, so this has to follow the reading.
        CheckUserContext();
        Log::Info(LogTag, "本周完成关卡数:{0},本周分数:{1},计分起始日期:{2}", CompletedLevelsInThisWeek,
                  ScoreInThisWeek, ToDateStr(CalculateScoreBeginTime));
    } catch (const std::exception& error) {
        Log::Error(LogTag, "加载游戏存档数据异常:{0}", error.what());
    }
}

std::string UserContext::ToString() const {
    return Fmt("{0},{1},{2},{3},{4}", ScoreInThisWeek, CompletedLevelsInThisWeek,
               ToDateStr(CalculateScoreBeginTime), TextOfHistory(HistoryScore),
               TextOfHistory(HistoryCompletedLevels));
}

}  // namespace Game
