/*
 * Shows a countdown that a repeating task keeps up to date. SetValue adds the task under the
 * timer's id, and each round calls RenewTimer, which works out the time left afresh from the end
 * and the game's clock, so late rounds add up to no error. The result goes into one text or
 * several, depending on displayType, and the clock needle gets a turn.
 */
#include "framework/ui/widgets/count_down_control.h"

#include "engine/motion/tween.h"
#include "framework/core/flow/task_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/ui/localization_manager.h"

namespace Pellam {

COMPONENT(CountDownControl)

namespace {

std::string TwoDigits(int number) {
    return Fmt("{0:00}", number);
}

std::string ToDisplay(TimeSpan left, std::string format) {
    // Makes the format's case irrelevant. The cast matters, since tolower is undefined for
    // negative char values.
    for (char& c : format) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    // Totals carry the larger units: with 1 day, 2 hours and 5 minutes left, "hh:mm:ss" gives
    // 26:05:00 and "mm:ss" gives 1565:00.
    const int allHours = static_cast<int>(left.TotalHours()),
              allMinutes = static_cast<int>(left.TotalMinutes());
    const std::string hours = TwoDigits(left.Hours()), minutes = TwoDigits(left.Minutes()),
                      seconds = TwoDigits(left.Seconds());
    if (format == "dd:hh:mm") return Fmt("{0} days {1} hrs {2} mins", left.Days(), hours, minutes);
    if (format == "dd:hh") return LocalizedText("txtDaysAndHours", left.Days(), hours);
    if (format == "mm:ss") return TwoDigits(allMinutes) + ":" + seconds;
    if (format == "m:ss") return std::to_string(allMinutes) + ":" + seconds;
    // An unknown format ends up here as well.
    return TwoDigits(allHours) + ":" + minutes + ":" + seconds;
}

void Show(const OptionalHandle<Text>& text, const std::string& value) {
    if (text) text->SetText(value);
}

}  // namespace

void CountDownControl::BindFields(FieldBinder& binder) {
    UIBaseBehaviour::BindFields(binder);
    binder.All(
        "displayType, displayFormat, contentText, dayText, hourText, minuteText, secondText, "
        "completedContent, clockNeedle, clockBkg",
        displayType, DisplayFormat, contentText, dayText, hourText, minuteText, secondText, completedContent,
        clockNeedle, clockBkg);
}

bool CountDownControl::SetValue(const std::string& timerId, DateTime endTime,
                                std::function<void()> taskCompleted) {
    const bool isOver = endTime <= GameContext::Now();
    // Must come before the new id is stored, because RemoveTimer goes by the stored one.
    if (_TimerId != timerId || isOver) RemoveTimer();
    _TimerId = timerId;
    if (isOver) {
        // An end equal to now leaves nothing, so the finished state is drawn. No task is added,
        // and the callback runs before SetValue returns.
        RenewTimer(GameContext::Now());
        if (taskCompleted) taskCompleted();
        return false;
    }
    const auto renew = [self = Handle<CountDownControl>(this), endTime] { self->RenewTimer(endTime); };
    TaskManager::Instance()->Add(TaskEntity::MultiTimes(timerId, endTime, renew, std::move(taskCompleted)));
    // Draws the first value now instead of waiting for the task's first round.
    RenewTimer(endTime);
    // Follows the renewal, which has just set the needle turning; this stops it and puts it back
    // at zero.
    ResetClockUI();
    return true;
}

void CountDownControl::RenewTimer(DateTime endTime) {
    // A round that comes after the end would otherwise show a negative time.
    const TimeSpan left = std::max(TimeSpan(), endTime - GameContext::Now());
    // At zero a single text shows zeros in its format, while several texts go over to the default
    // content.
    if (displayType == CountDownDisplay::Single)
        ShowSingle(left);
    else if (left > TimeSpan())
        ShowMulti(left);
    else
        SetDefaultValue();
    RotateClock();
}

void CountDownControl::ShowSingle(TimeSpan left) {
    Show(contentText, ToDisplay(left, DisplayFormat));
}

void CountDownControl::ShowMulti(TimeSpan left) {
    // With a day text, 1 day, 2 hours and 5 minutes read 1, 2, 5. Without one, the days are folded
    // into the hours and the numbers padded: 26, 05.
    const auto digits = [&](int number) { return dayText ? std::to_string(number) : TwoDigits(number); };
    Show(dayText, std::to_string(left.Days()));
    Show(hourText, digits(dayText ? left.Hours() : static_cast<int>(left.TotalHours())));
    Show(minuteText, digits(left.Minutes()));
    Show(secondText, digits(left.Seconds()));
}

void CountDownControl::SetDefaultValue() {
    // The completed content is a localization key and takes precedence over the zeros.
    if (!completedContent.empty()) return Show(contentText, LocalizedText(completedContent));
    if (displayType == CountDownDisplay::Single) return Show(contentText, "00:00:00");
    for (const auto* text : {&dayText, &hourText, &minuteText, &secondText})
        Show(*text, dayText ? "0" : "00");
}

void CountDownControl::RemoveTimer() {
    if (!_TimerId.empty()) TaskManager::Instance()->Remove(_TimerId);
}

void CountDownControl::SetActive(bool isActive) {
    // Asked before the node changes, so hiding a hidden control leaves its task alone. Showing it
    // again starts no task; that takes another SetValue.
    if (!isActive && GetNode().ActiveSelf()) RemoveTimer();
    GetNode().SetActive(isActive);
}

// ---- the clock beside the text

void CountDownControl::ResetClockUI() {
    if (!clockNeedle || !clockBkg) return;
    // A turn still running would go on changing the angle set below.
    Tweens::Kill(*clockNeedle);
    clockNeedle->SetLocalEuler({});
}

void CountDownControl::RotateClock() {
    // Both parts must be set, though only the needle turns, and a hidden clock starts no turn.
    if (!clockNeedle || !clockBkg || !GetNode().Active()) return;
    Tweens::Spin(*clockNeedle, {0, 0, -90}, 0.7f).SetEase(Ease::OutBack, 1.2f);
}

}  // namespace Pellam
