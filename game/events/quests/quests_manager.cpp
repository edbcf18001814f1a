/*
 * Keeps the player's quests: loads and saves them, deals out the daily ones, starts them with a
 * time limit, feeds them progress and drops them once they are over. Daily quests fall into two
 * groups by id, levels and streaks, and a new one starts only when its group has none active.
 * Start leads to Initial, which loads the save before CheckQuests compares the saved time with
 * today. Until hasStart is set, AddProgress and AddLevel do nothing. Completion, expiry and
 * collection are announced through StatusChangedAction.
 */
#include "game/events/quests/quests_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/task_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_events.h"
#include "game/data/extension_method.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"

namespace Game {

namespace {

constexpr auto LogTag = "QuestsManager";
constexpr int FirstOfStreaks = 20;

bool IsOfLevels(const QuestEntity& quest) {
    return quest.Id < FirstOfStreaks;
}

// The name ties a timer to its quest: what AddTimerToQuest adds is removed under the same name by
// QuestCompleted and RemoveDailyQuests.
std::string TimerOf(const QuestEntity& quest) {
    return Fmt("Manager_DailyQuest_{0}", quest.Id);
}

// The first entry whose limit is not below the stage, or the last.
int ByStage(int stage, const std::initializer_list<std::pair<int, int>>& numbers) {
    // The search stops before the last entry, so its limit is not looked at and the 0 written
    // there has no effect.
    const auto last = std::prev(numbers.end());
    return std::find_if(numbers.begin(), last, [&](const auto& entry) { return stage <= entry.first; })
        ->second;
}

}  // namespace

// Stage 7 is above the limit 5 but not above 10, so it asks for 7; stage 201 is past the limits
// and asks for 25.
int QuestsManager::CalculateStageNumber(int stage) {
    if (stage < 0) return 5;
    return ByStage(stage, {{0, 2}, {1, 3}, {5, 5}, {10, 7}, {50, 10}, {100, 15}, {200, 20}, {0, 25}});
}

// Stages 0 and 1 ask for 9, stages 2 and 3 for 12, and from 301 on it is 45.
int QuestsManager::CollectStarNumber(int stage) {
    return ByStage(stage, {{1, 9}, {3, 12}, {30, 15}, {50, 20}, {100, 25}, {200, 30}, {300, 35}, {0, 45}});
}

// ---- starting

void QuestsManager::Start() {
    const ConfigHelper& config = ConfigHelper::Instance();
    if (hasStart || !ExtensionMethod::HasReached(config.QuestStartLevel, "未达到任务开启等级:{0}")) return;
    Initial({.EnabledDailyQuest = true, .RenewInterval = config.DailyQuestRenewInterval});
}

void QuestsManager::Initial(const QuestsParameters& parameters) {
    if (hasStart) return Log::Info(LogTag, "已初始化");
    LoadSave();
    SaveManager::Instance().Register(*this);
    enabledDailyQuest = parameters.EnabledDailyQuest;
    CheckQuests();
    // With an empty list this stays false, so a later Start can try again.
    hasStart = !Quests.empty();
    if (hasStart)
        Log::Info(LogTag, "任务初始化完成");
    else
        Log::Error(LogTag, "任务列表为空");
}

void QuestsManager::LoadSave() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    Context.LastTime = ExtensionHelper::Parse(*saved, "LastTime", DateTime());
    Context.LastIndex = ExtensionHelper::Parse(*saved, "LastIndex", -1);
    Context.HasPopup = ExtensionHelper::Parse(*saved, "HasPopup", false);
    Context.LevelsRanOut = ExtensionHelper::Parse(*saved, "LevelsRanOut", false);
    Context.StreaksRanOut = ExtensionHelper::Parse(*saved, "StreaksRanOut", false);
    try {
        // This catch is for a list that can't be parsed as a whole; ReadQuests deals with single
        // bad entries. Either way the game goes on with what was read.
        ReadQuests(ExtensionHelper::Parse(*saved, "Quests", ""));
    } catch (const std::exception& error) {
        EventLog::Instance().ReportException(LogTag, "初始化任务", error);
    }
    Log::Info(LogTag, "我的任务总数:{0}", Quests.size());
}

// A quest that can't be read costs only itself.
void QuestsManager::ReadQuests(const std::string& json) {
    for (const Value& saved : JSon::Deserialize<ValueList>(json)) {
        try {
            auto quest = std::make_shared<QuestEntity>();
            ReadValue(saved, *quest);
            Quests.push_back(quest);
        } catch (const std::exception& error) {
            EventLog::Instance().ReportException(LogTag, "初始化任务", error);
        }
    }
}

std::optional<ValueMap> QuestsManager::GetSaveData() {
    // The keys must match those that LoadSave parses, or a value falls back to its default at the
    // next start.
    return ValueMap{{"LastTime", ExtensionHelper::ToDatetimeStr(Context.LastTime)},
                    {"LastIndex", Context.LastIndex},
                    {"HasPopup", Context.HasPopup},
                    {"LevelsRanOut", Context.LevelsRanOut},
                    {"StreaksRanOut", Context.StreaksRanOut},
                    {"Quests", JSon::Serialize(Quests)}};
}

// A new day, or a start on a day whose quests are all over, brings new ones.
void QuestsManager::CheckQuests() {
    const auto isDaily = [](const Quest& quest) { return quest->IsDaily(); };
    const bool isToday = !GameContext::IsNewDay(Context.LastTime);
    // Comes before the search for daily quests below: it removes those that ran out while the game
    // was closed, and if none is left, new ones are dealt on the same day.
    if (isToday) ResumeQuests();
    if (!enabledDailyQuest) {
        Log::Info(LogTag, "不可添加今日任务");
        RemoveDailyQuests();
    } else if (!isToday || std::ranges::none_of(Quests, isDaily)) {
        NewDailyQuests();
    }
    Log::Info(LogTag, "上次完成任务时间:{0},弹窗展示:{1},任务总数:{2},今日任务数:{3}",
              ExtensionHelper::ToDatetimeStr(Context.LastTime), Context.HasPopup, Quests.size(),
              std::ranges::count_if(Quests, isDaily));
}

void QuestsManager::ResumeQuests() {
    // Goes through a copy, because QuestExpired erases from Quests. Timers are set again here, as
    // the save holds only the end times.
    for (const Quest& quest : std::vector(Quests))
        if (quest->IsOver())
            QuestExpired(quest);
        else if (quest->IsActive && quest->EndTime && !quest->CanCollect())
            AddTimerToQuest(quest);
}

void QuestsManager::NewDailyQuests() {
    RemoveDailyQuests();
    const bool isVeryEasy = UserInfoEx::GetUserProperty(UserInfo::Instance()) == UserType::VeryEasy;
    for (const Quest& quest : SelectTodayQuest(GameContext::Today(), isVeryEasy)) Quests.push_back(quest);
    // LastTime marks the day as dealt, so CheckDay stays quiet until the next one. LastIndex is
    // carried over; the remaining fields return to their defaults, which clears yesterday's popup
    // and ran-out flags.
    Context = {.LastTime = GameContext::Now(), .LastIndex = Context.LastIndex};
}

void QuestsManager::RemoveDailyQuests() {
    std::erase_if(Quests, [](const Quest& quest) {
        // A quest whose reward waits outlives the change of day. The others lose their timers too,
        // which would otherwise still fire for a quest that is gone.
        if (!quest->IsDaily() || quest->CanCollect()) return false;
        TaskManager::Instance()->Remove(TimerOf(*quest));
        return true;
    });
}

void QuestsManager::CheckDay() {
    if (hasStart && GameContext::IsNewDay(Context.LastTime)) CheckQuests();
}

// Its own, or that of what feeds it.
const Sprite* QuestsManager::GetSprite(const QuestEntity& quest) {
    // An image of its own wins over the trigger's picture; a trigger without an entry gives null.
    if (!quest.ImageName.empty()) return CommSprite::GetQuestIcon(quest.ImageName);
    static const std::map<int, const char*> pictures{
        {TriggerId::Login, "Login"},
        {TriggerId::CollectStars, "CollectStars"},
        {TriggerId::CompletedLevels, "CompletedLevels"},
        {TriggerId::EliminateRedCards, "EliminateRedCards"},
        {TriggerId::EliminateSquareCards, "EliminateSquareCards"},
        {TriggerId::CollectDiamonds, "CollectDiamonds"},
        {TriggerId::EliminateBlackCards, "EliminateBlackCards"},
        {TriggerId::CollectCoins, "CollectCoins"},
        {TriggerId::CompleteStreaks, "CompleteStreaks"}};
    const auto picture = pictures.find(quest.TrigerId);
    return picture == pictures.end() ? nullptr : CommSprite::GetQuestIcon(picture->second);
}

// ---- a quest's life

Quest QuestsManager::Find(int id) const {
    const auto quest = std::ranges::find(Quests, id, [](const Quest& quest) { return quest->Id; });
    return quest == Quests.end() ? nullptr : *quest;
}

// A quest whose reward waits is still active, so it holds back the next one of its group until it
// leaves the list.
Quest QuestsManager::Active(bool ofLevels) const {
    for (const Quest& quest : Quests)
        if (quest->IsDaily() && quest->IsActive && IsOfLevels(*quest) == ofLevels) return quest;
    return nullptr;
}

bool QuestsManager::ActiveDailyQuest() {
    CheckDay();
    // Both calls are made before the results are joined; writing them inside the || would skip the
    // streaks whenever a level quest starts.
    const bool ofLevels = ActivateNext(true), ofStreaks = ActivateNext(false);
    return ofLevels || ofStreaks;
}

bool QuestsManager::ActivateNext(bool ofLevels) {
    if (Active(ofLevels)) return false;
    Quest next;
    // The lowest id goes first, whatever the order in the list. The time limit runs from this
    // moment: with a ValidTime of 2, a quest activated at 10:00 ends at 12:00.
    for (const Quest& quest : Quests)
        if (quest->IsDaily() && IsOfLevels(*quest) == ofLevels && (!next || quest->Id < next->Id))
            next = quest;
    if (!next) return false;
    next->IsActive = true;
    next->EndTime = GameContext::Now().AddHours(next->ValidTime);
    AddTimerToQuest(next);
    Log::Info(LogTag, "激活任务:{0}({1})", next->Name, next->Id);
    return true;
}

bool QuestsManager::AddProgress(int triggerId, int value) {
    if (!hasStart) return false;
    bool hasCompleted = false;
    // A copy again, since listeners to StatusChangedAction may change the list while it is being
    // walked.
    for (const Quest& quest : std::vector(Quests)) {
        if (quest->TrigerId != triggerId || !quest->IsActive || quest->IsOver()) continue;
        // A quest with its last stage done but its reward not collected isn't over, hence the
        // separate check for completion.
        if (quest->StageDetail.IsCompleted() || !quest->AddProgress(value)) continue;
        hasCompleted = true;
        QuestCompleted(quest);
        EventLog::Instance().Info(
            CommHelper::CreateEventEntity(LogTag, EventCategory::QuestCompleted, quest->Name,
                                          std::to_string(quest->StageDetail.CurrentStage), "完成任务"));
    }
    return hasCompleted;
}

bool QuestsManager::AddLevel(const LevelCompletedData& level) {
    if (!hasStart || UserInfo::Instance().Level() < ConfigHelper::Instance().DailyQustStartLevel)
        return false;
    if (level.Category != GameCategory::TriPeaks || level.PlayMode != PlayMode::Normal) return false;
    // Activation comes before the counting below, so this level already counts towards a quest it
    // has just started. The answer is true when a quest started and HasPopup isn't set, or when a
    // stage gets completed.
    bool isDue = ActiveDailyQuest() && !Context.HasPopup;
    const auto add = [&](int triggerId, int value) {
        if (value > 0 && AddProgress(triggerId, value)) isDue = true;
    };
    // The condition counts as 1 or 0, so a level that is replayed or lost adds nothing. Coins and
    // gems below count even for a lost level.
    add(TriggerId::CompletedLevels, level.IsSucess && level.IsFirstCompleted);
    add(TriggerId::CollectCoins, level.RewardCoins);
    add(TriggerId::CollectDiamonds, level.RewardGems);
    if (!level.IsSucess) return isDue;
    add(TriggerId::CompleteStreaks, level.CompleteStreaks);
    for (const auto& [suit, count] : level.EliminateDeskCards) {
        const bool isRed = suit == CardSuit::Heart || suit == CardSuit::Diamond;
        add(isRed ? TriggerId::EliminateRedCards : TriggerId::EliminateBlackCards, count);
        // Diamonds feed two triggers: 3 of them add 3 to the red cards and 3 to the square ones.
        if (suit == CardSuit::Diamond) add(TriggerId::EliminateSquareCards, count);
    }
    return isDue;
}

// Its reward waits as long as the player likes.
void QuestsManager::QuestCompleted(const Quest& quest) {
    if (quest->IsDaily()) TaskManager::Instance()->Remove(TimerOf(*quest));
    StatusChangedAction(quest);
}

void QuestsManager::AddTimerToQuest(const Quest& quest) {
    // EndTime must be set, as it is dereferenced here. The callback holds the quest by shared
    // pointer, so it stays valid even if the list has dropped it by then.
    TaskManager::Instance()->Add(TaskEntity::MultiTimes(TimerOf(*quest), *quest->EndTime, nullptr,
                                                        [this, quest] { QuestExpired(quest); }));
}

bool& QuestsManager::RanOut(const QuestEntity& quest) {
    return IsOfLevels(quest) ? Context.LevelsRanOut : Context.StreaksRanOut;
}

void QuestsManager::QuestExpired(const Quest& quest) {
    // Remembers for the group whether its last quest ran out unfinished. A quest with a reward
    // waiting isn't over, so neither the flag nor the list changes for it.
    if (quest->IsDaily() && quest->IsOver()) RanOut(*quest) = !quest->StageDetail.IsCompleted();
    if (RemoveIfOver(quest)) Log::Info(LogTag, "任务{0}过期,剩余任务数:{1}", quest->Name, Quests.size());
    StatusChangedAction(quest);
}

void QuestsManager::AfterCollectReward(const Quest& quest) {
    // Collecting clears the mark of a failed quest. A quest with stages left and time to go stays
    // in the list.
    RanOut(*quest) = false;
    if (RemoveIfOver(quest)) Log::Info(LogTag, "任务{0}结束,剩余任务数:{1}", quest->Name, Quests.size());
    StatusChangedAction(quest);
}

bool QuestsManager::RemoveIfOver(const Quest& quest) {
    // The argument must not refer to an element of Quests itself: erasing shifts the elements, and
    // the callers still use the quest afterwards for the log and the announcement.
    return quest->IsOver() && std::erase(Quests, quest) > 0;
}

}  // namespace Game
