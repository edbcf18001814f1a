/*
 * Leads the player through the daily puzzles: a calendar to choose a day, a result page, and the
 * button that opens the calendar. Puzzles() holds the current date and the scores by day, so the
 * date has to be set there before Display draws the month. A win is counted by the handler from
 * LoadData, which puts the month's reward aside; the result page then passes its result to the
 * calendar, where ShowAnim plays the new star and hands over the reward. A day that isn't open yet
 * is opened by coins or an ad before it starts.
 */
#include "game/events/puzzle/daily_puzzle_popups.h"

#include <algorithm>

#include "engine/layout/groups.h"
#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "game/modes/level_results.h"
#include "game/modes/offer_level.h"
#include "game/rewards/owed_rewards.h"
#include "game/tripeaks/levels/tri_peaks_daily_puzzle_handler.h"

namespace Game {

COMPONENT(DailyPuzzleItem)
COMPONENT(ComplexDailyPuzzleButton)
COMPONENT(DailyPuzzleRewardItem)
COMPONENT(DailyPuzzleMainPopup)
COMPONENT(DailyPuzzleOverPopup)
COMPONENT(DailyPuzzleButton)
COMPONENT(DailyPuzzleRewardPopup)

using namespace ExtensionHelper;

namespace {

constexpr int Weeks = 6, DaysInWeek = 7;

TriPeaksDailyPuzzleHandler& Puzzles() {
    return TriPeaksDailyPuzzleHandler::Instance();
}

// What a month's stars bring, and where on the bar that stands. No month has more stars than days.
struct MonthReward {
    // Place is a share of the bar, from 0 to 1.
    int Stars, Coins;
    float Place;
};
// Must rise in both stars and place, since CalculateProgress walks from one mark to the next. The
// reward views use the same index.
constexpr MonthReward MonthRewards[]{
    {1, 15, 0.06f}, {5, 75, 0.28f}, {15, 100, 0.5f}, {30, 150, 0.72f}, {50, 500, 0.946f}};

int StarsFor(const MonthReward& reward, int days) {
    // In a month of 30 days the mark at 50 becomes 30 too, so the last two marks are reached
    // together.
    return std::min(reward.Stars, days);
}

float CalculateProgress(int stars, int days) {
    // Without this a full month of 30 days would meet the mark at 30 first and leave the bar at
    // 0.72.
    if (stars >= days) return 1;
    float from = 0, before = 0;
    for (const MonthReward& reward : MonthRewards) {
        const auto to = static_cast<float>(StarsFor(reward, days)), now = static_cast<float>(stars);
        // Goes evenly between the two marks around the stars: 10 stars lie halfway between 5 at
        // 0.28 and 15 at 0.5, which gives 0.39.
        if (now <= to) return Lerp(before, reward.Place, (now - from) / (to - from));
        from = to;
        before = reward.Place;
    }
    return 1;
}

// For the stars beyond `from`; none when they have reached nothing.
CollectReward Collect(int from, int to, int days) {
    // Adds up the marks above `from`, up to and including `to`. From 4 to 5 stars pays 75 coins;
    // from 29 to 30 in a month of 30 days passes two marks at once and pays 150 + 500 = 650.
    int coins = 0;
    for (const MonthReward& reward : MonthRewards)
        if (const int stars = StarsFor(reward, days); from < stars && stars <= to) coins += reward.Coins;
    if (coins == 0) return nullptr;
    return std::make_shared<CollectRewardContext>("Daily Puzzle", RewardType::Coin, coins,
                                                  Fmt("每日挑战收集[{0}]颗星奖励", to));
}

void Report(const std::string& what, DateTime day, const std::string& remark) {
    EventLog::Instance().Info(CommHelper::CreateEventEntity("DailyPuzzleMainPopup", EventCategory::Feedback,
                                                            what, ToDateStr(day), remark));
}

void OfferPuzzle(const std::string& source) {
    OfferLevel({.PlayMode = PlayMode::DailyPuzzle, .Source = source});
}

}  // namespace

// ---- a day

void DailyPuzzleItem::SetBlank() {
    contentContainer->SetActive(false);
    // This also keeps the cell out of the searches by date, as its Day may still be one from
    // another month.
    SetInteractable(false);
}

void DailyPuzzleItem::Initial(DateTime day, int score, std::function<void(DailyPuzzleItem&)> click) {
    Day = day;
    const DateTime today = GameContext::Today();
    contentContainer->SetActive(true);
    dayText->SetText(std::to_string(day.Day()));
    todayContainer->SetActive(day == today);
    CG().alpha = day > today ? 0.45f : 1;
    SetInteractable(day <= today);
    // The cells are used again for each month shown. Without this, one click would also call the
    // listeners of earlier months.
    RemoveAllListeners();
    AddListener([this, click = std::move(click)] { click(*this); });
    SetSelect(false);
    SetStar(score, false);
}

void DailyPuzzleItem::SetSelect(bool isSelected) {
    Node& frame = *selectedContainer;
    // The pulse below loops without end, so it has to be killed before the scale is reset, or it
    // would go on changing it.
    Tweens::Kill(frame);
    frame.SetLocalScale(1);
    frame.SetActive(isSelected);
    if (isSelected)
        Tweens::Scale(frame, 1.06f, 0.6f)
            .SetEase(Ease::InOutSine)
            .SetLoops(-1, Tween::LoopKind::ThereAndBack);
}

void DailyPuzzleItem::SetStar(int score, bool anim) {
    Node& star = *completedCotainer;
    // A negative score means that the day has no record; from 0 up, the star takes the place of
    // the number.
    star.SetActive(score >= 0);
    dayText->SetActive(score < 0);
    star.SetLocalScale(anim ? 0 : 1);
    if (anim) Tweens::Scale(star, 1, 0.3f).SetEase(Ease::OutBack);
}

// ---- the button below

void ComplexDailyPuzzleButton::SetStatus(PlayStatus status) {
    // Kept because Play later decides by it what the press costs.
    Status = status;
    freeContianer->SetActive(status == PlayStatus::Free);
    byCoinContainer->SetActive(status == PlayStatus::ByCoin);
    costCoinText->SetText(LocalizedNumber(ConfigHelper::DailyPuzzleCostCoins));
    byWatchAdContainer->SetActive(status == PlayStatus::ByWatchAd);
}

// ---- the calendar

std::string DailyPuzzleMainPopup::Id() const {
    return PageId::DailyPuzzleMainPopup;
}

void DailyPuzzleMainPopup::LoadData() {
    LevelResults::OnOver += [this](const LevelCompletedData& level) {
        if (level.PlayMode != PlayMode::DailyPuzzle || !level.IsSucess) return;
        // The month's score is taken to include this win already, so the score before it is the
        // total less the day's own.
        const int total = Puzzles().GetCurrentMonthScore();
        _MonthReward =
            Collect(total - Puzzles().GetCurrentScore(), total, DaysInMonth(Puzzles().CurrentDate));
        // Owed as well as kept: _MonthReward serves the animation, which may not come to run.
        if (_MonthReward) OwedRewards::Instance().Owe(_MonthReward);
    };
}

void DailyPuzzleMainPopup::BeforeFirstOpen() {
    playDailyPuzzleButton->AddListener([this] { Play(); });
    preButton->AddListener([this] { ChangeMonth(-1); });
    nextButton->AddListener([this] { ChangeMonth(1); });
    // Six weeks of cells, 42, are made once and hold any month; Display only fills them anew.
    for (int i = 0; i < Weeks * DaysInWeek; ++i)
        _Items.push_back(Templates::Create<DailyPuzzleItem>(itemPrefab, *calendarContainer));
    // at() throws if the layout has fewer reward views than there are marks.
    for (size_t i = 0; i < std::size(MonthRewards); ++i) rewards.at(i)->Initial(MonthRewards[i].Coins);
    Puzzles().InitialDate(_Today = GameContext::Today());
}

void DailyPuzzleMainPopup::BeforeOpen(const std::optional<DailyPuzzleResult>& result) {
    SetAnimContainerInterable(true);
    // Each day begins with its own puzzle, also after a month's end.
    if (!result && _Today != GameContext::Today()) Puzzles().InitialDate(_Today = GameContext::Today());
    Display();
    // Opened with a result, the page keeps the date that was played, and ShowAnim looks for the
    // cell of that date.
    if (result && result->Success() && Puzzles().GetCurrentScore() > 0) StartCoroutine(ShowAnim(), true);
}

void DailyPuzzleMainPopup::Display() {
    const DateTime first = FirstDateInMonth(Puzzles().CurrentDate);
    const int blanks = first.DayOfWeek(), days = DaysInMonth(first);
    // With 5 blanks and 31 days 36 cells are needed, more than the 35 of five weeks, so the sixth
    // row is in use and the rows move closer together.
    const bool isFull = blanks + days > (Weeks - 1) * DaysInWeek;
    calendarContainer->Get<GridGroup>()->spacing.y = isFull ? 12 : 36;
    titleText->SetText(
        LocalizedText("txtPuzzleMonth", CommHelper::GetMonthShortName(first.Month()), first.Year()));
    // The arrows stop at the month in which the player first opened the game and at the present
    // one.
    preButton->SetActive(first > FirstDateInMonth(UserInfo::Instance().FirstOpenDate), false);
    nextButton->SetActive(first < FirstDateInMonth(GameContext::Today()), false);
    for (int i = 0; i < Weeks * DaysInWeek; ++i) {
        // With 5 blanks, cell 5 gets 0, the first of the month. Below 0 and from `days` on, the
        // cell belongs to no day.
        const int day = i - blanks;
        if (day < 0 || day >= days) {
            _Items[i]->SetBlank();
            continue;
        }
        const DateTime date = first.AddDays(day);
        const auto& scores = Puzzles().HistoryRecords;
        const auto score = scores.find(TriPeaksDailyPuzzleHandler::GetKey(date));
        _Items[i]->Initial(date, score == scores.end() ? -1 : score->second,
                           [this](DailyPuzzleItem& item) { Click(item); });
    }
    ShowScore(Puzzles().GetCurrentMonthScore());
    // Comes last, as it searches the cells for dates that the loop has just given them.
    SelectDefaultDay();
}

void DailyPuzzleMainPopup::ShowScore(int score) {
    const int days = DaysInMonth(Puzzles().CurrentDate);
    // The score is passed in rather than read, because ShowAnim first shows the month as it was
    // before the win.
    scoreText->SetText(std::to_string(score));
    scoreImage->SetSprite(score >= 1 ? CommSprite::LightStar() : CommSprite::GrayStar());
    progressBar->SetValue(CalculateProgress(score, days), false);
    progressBar->SetText(Fmt("{0}/{1}", score, days));
    // The index serves both lists, so there may not be more views than marks.
    for (size_t i = 0; i < rewards.size(); ++i)
        rewards[i]->SetGeted(score >= StarsFor(MonthRewards[i], days));
    receiveIcon->SetActive(score >= days);
}

// The last day of the month, but never one to come.
void DailyPuzzleMainPopup::ChangeMonth(int by) {
    const DateTime first = FirstDateInMonth(Puzzles().CurrentDate);
    // Backward, the day before the first is already the last of its month. Forward from March, 31
    // March plus a day is 1 April, whose month ends on the 30th; if today is 12 April, the 12th is
    // taken.
    const DateTime last = by < 0 ? first.AddDays(-1) : LasDateInMonth(LasDateInMonth(first).AddDays(1));
    Puzzles().InitialDate(std::min(last.Date(), GameContext::Today()));
    Display();
}

void DailyPuzzleMainPopup::SelectDefaultDay() {
    DateTime day = Puzzles().CurrentDate;
    const DateTime today = GameContext::Today();
    // In the present month today comes first while it isn't completed, then the backup date if it
    // falls in this month. In other cases the current date stays chosen.
    if (FirstDateInMonth(day) == FirstDateInMonth(today)) {
        const DateTime left = Puzzles().GetBackupPuzzleDate();
        if (!Puzzles().HasCompleted(today))
            day = today;
        else if (FirstDateInMonth(left) == FirstDateInMonth(today))
            day = left;
    }
    for (const auto& item : _Items)
        if (item->Interactable() && item->Day == day) return Click(*item);
}

void DailyPuzzleMainPopup::Click(DailyPuzzleItem& item) {
    // Done before the new choice is stored, so that pressing the same day again still leaves it
    // selected.
    if (_SelectedItem) _SelectedItem->SetSelect(false);
    _SelectedItem = item;
    item.SetSelect(true);
    UpdateButton();
}

void DailyPuzzleMainPopup::UpdateButton() {
    const DateTime day = _SelectedItem->Day;
    playDailyPuzzleButton->SetActive(Puzzles().CanPlay(day), false);
    const bool hasAds = IMobileAdsHelper::Current().HasRewardedAds();
    // An open day costs nothing. For the others an ad is preferred, and coins are asked for only
    // while no ad is at hand.
    playDailyPuzzleButton->SetStatus(Puzzles().IsOpen(day) ? PlayStatus::Free
                                     : hasAds              ? PlayStatus::ByWatchAd
                                                           : PlayStatus::ByCoin);
}

void DailyPuzzleMainPopup::Play() {
    const DateTime day = _SelectedItem->Day;
    // Asked again at the press, since the button's state dates from when the day was selected.
    if (!Puzzles().CanPlay(day)) return Log::Error(Id(), ToDateStr(day) + "每日挑战不可玩");
    switch (playDailyPuzzleButton->Status) {
        case PlayStatus::Free:
            return StartDay(day);
        case PlayStatus::ByCoin:
            return Pay(day);
        case PlayStatus::ByWatchAd:
            return WatchAd(day);
    }
}

void DailyPuzzleMainPopup::WatchAd(DateTime day) {
    // The day is captured by value, so the ad pays for the one chosen at the press, whatever is
    // selected when it ends.
    CommHelper::WatchRewardAd(Id(), "DailyPuzzle", 1, [this, day](const std::optional<RewardInfo>& reward) {
        if (reward) OpenDay(day, "PlayDailyPuzzleByWatchAd", "补玩每日挑战");
    });
}

void DailyPuzzleMainPopup::Pay(DateTime day) {
    constexpr int price = ConfigHelper::DailyPuzzleCostCoins;
    UserInfo& user = UserInfo::Instance();
    if (user.Coins() < price) {
        Report("ShortOfCoinInDailyPuzzle", day, "补玩每日挑战时金币不足");
        // The calendar makes way for the offer of coins, and the callback brings it back whatever
        // its arguments say.
        Close(true);
        return CommHelper::LeadToCoins(
            [](bool, const PageData&) { PopupManager::Instance().Enqueue(PageId::DailyPuzzleMainPopup); });
    }
    // Taken before OpenDay, which asks for the save, so that the price and the opened day can be
    // saved together.
    user.AddCoins(-price);
    ICoinController::Current().RenewCoinToUI(true);
    OpenDay(day, "PlayDailyPuzzleByCoin", Fmt("花[{0}]金币补玩每日挑战", price));
}

void DailyPuzzleMainPopup::OpenDay(DateTime day, const std::string& how, const std::string& remark) {
    Puzzles().Open(day);
    SaveManager::Instance().SaveInBackground();
    Report(how, day, remark);
    // After an ad the page may be gone. The day is open and saved even so; only the start is left
    // out.
    if (IsActive) StartDay(day);
}

void DailyPuzzleMainPopup::StartDay(DateTime day) {
    // OfferPuzzle passes no date, so the chosen one has to be set here first.
    Puzzles().InitialDate(day);
    OfferPuzzle(Id());
    Close(false);
}

// The day gets its star, and the month counts it.
Routine DailyPuzzleMainPopup::ShowAnim() {
    // Input is locked until the count is done, because a change of month would swap the cells and
    // the date under the animation.
    SetAnimContainerInterable(false);
    const int score = Puzzles().GetCurrentScore(), total = Puzzles().GetCurrentMonthScore();
    const int days = DaysInMonth(Puzzles().CurrentDate);
    // Taken out of the field, so that a later opening can't hand the same reward over again.
    const CollectReward reward = std::exchange(_MonthReward, nullptr);
    // Goes back to the month before this win, though Display has already drawn the new total. With
    // 12 stars and a day worth 1, it shows 11.
    ShowScore(total - score);
    const auto day = std::ranges::find_if(
        _Items, [](const auto& item) { return item->Interactable() && item->Day == Puzzles().CurrentDate; });
    co_await Seconds(0.4f);
    // The cell isn't found when the calendar shows no selectable day for the current date; the bar
    // still plays.
    if (day != _Items.end()) (*day)->SetStar(score, true);
    co_await Seconds(0.3f);
    co_await progressBar->PlayAnim(0.5f, CalculateProgress(total, days), 0.2f,
                                   CalculateProgress(total - score, days));
    // Sets the number and the reward marks, which the bar's animation leaves at the old score.
    ShowScore(total);
    CommHelper::PlayAudio(ResPath::CompletedNewLevelAudio);
    SetAnimContainerInterable(true);
    if (!reward) co_return;
    // Its coins fly once the calendar is out of their way.
    reward->AfterCollect = [next = total >= days ? PageId::DailyPuzzleRewardPopup : Id()] {
        PopupManager::Instance().Insert(next);
    };
    // After collecting, the callback above goes on to the month's popup if the total has reached
    // the number of days, otherwise back to this calendar.
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    Close(false);
}

// ---- the result

std::string DailyPuzzleOverPopup::Id() const {
    return PageId::DailyPuzzleOverPopup;
}

void DailyPuzzleOverPopup::BeforeFirstOpen() {
    okButton->AddListener([this] { CloseButtonClick(); });
    replayButton->AddListener([this] {
        // No date is set, so the puzzle offered again is that of the current date.
        OfferPuzzle(Id());
        Close(false);
    });
}

void DailyPuzzleOverPopup::BeforeOpen(const DailyPuzzleResult& result) {
    _Data = result;
    winContainer->SetActive(result.Success());
    failedContainer->SetActive(!result.Success());
    replayButton->SetActive(!result.Success(), false);
    resultIcon->SetSprite(result.destionIcon ? result.destionIcon : CommSprite::Gem());
    resultText->SetText(Fmt("{0}/{1}", result.CurrentNumber, result.TotalNumber));
}

void DailyPuzzleOverPopup::CloseButtonClick() {
    ScreenManager::Instance().Open(PageId::HomePage);
    // The calendar needs this result: without it the page would open as usual and play no star.
    PopupManager::Instance().Insert(PageId::DailyPuzzleMainPopup, _Data);
    Close(true);
}

// ---- the button

void DailyPuzzleButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::DailyPuzzleMainPopup); });
}

void DailyPuzzleButton::Renew() {
    SetActive(UserInfo::Instance().Level() >= ConfigHelper::Instance().DailyPuzzleStartLevel, false);
    // The mark stays on until today's puzzle is completed.
    newFalg->SetActive(!Puzzles().HasCompleted(GameContext::Today()));
}

RoutineHandle DailyPuzzleButton::AfterLevel(const LevelCompletedData&) {
    // Notes the level without looking at its outcome; Offer waits for this. The empty handle means
    // that there is no animation to wait for.
    hasPlayed = true;
    return {};
}

// The calendar introduces itself, once, to somebody who has just won his way there.
bool DailyPuzzleButton::Offer() {
    constexpr auto introduced = "DailyPuzzle";
    UserInfo& user = UserInfo::Instance();
    // ActiviSelf reflects what Renew last decided from the player's level, so Renew has to run
    // before this can say yes.
    if (!hasPlayed || !ActiviSelf() || user.GetTimes(introduced) > 0) return false;
    // Counted before the popup is queued, so that a further call returns false even while the
    // calendar is still waiting.
    user.AddTimes(introduced, 1);
    PopupManager::Instance().Enqueue(PageId::DailyPuzzleMainPopup);
    return true;
}

// ---- the month

std::string DailyPuzzleRewardPopup::Id() const {
    return PageId::DailyPuzzleRewardPopup;
}

}  // namespace Game
