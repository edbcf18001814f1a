/*
 * Maps progress from 0 to 1 onto the slider, or onto the filled image when there is no slider. The
 * SetValue overloads show a value at once, while MoveBar and CountUp are coroutines that write an
 * interpolated value frame by frame, timed by the real clock. CheckInitial has to come before the
 * first Write of a value, because it finds the slider offset and resets the bar to 0.
 */
#include "framework/ui/controls/progress_bar.h"

#include "engine/basics/clock.h"
#include "framework/ui/localization_manager.h"

namespace Pellam {

COMPONENT(ProgressBar)

namespace {

float Ratio(int numerator, int denominator) {
    // Avoids dividing by zero: 3/0 shows a full bar and 0/0 an empty one.
    if (denominator == 0) return numerator > 0 ? 1 : 0;
    return std::clamp(static_cast<float>(numerator) / static_cast<float>(denominator), 0.f, 1.f);
}

// How much of a run is over; all of it when it takes no time.
float Elapsed(double begin, float duration) {
    if (duration <= 0) return 1;
    return std::clamp(static_cast<float>((Clock::Current().RealSeconds() - begin) / duration), 0.f, 1.f);
}

}  // namespace

void ProgressBar::CheckInitial() {
    if (std::exchange(initialed, true)) return;
    // Progress fills the last 1 of the slider's range: a maximum of 1.1 gives an offset of 0.1, so
    // progress 0 shows as 0.1 and progress 1 as 1.1.
    if (slider) _SliderMinProgressValue = std::max(0.f, slider->MaxValue() - 1);
    Write(0);
}

void ProgressBar::Write(float value) {
    if (slider)
        slider->SetValue(value + _SliderMinProgressValue);
    else
        fillImage->SetFillAmount(value);
    if (sliderFillArea) sliderFillArea->SetActive(value > 0);
}

void ProgressBar::SetValue(float progress, bool renewText) {
    CheckInitial();
    const float value = std::clamp(progress, 0.f, 1.f);
    if (renewText) SetText(Fmt("{0}%", CeilPercent(value)));
    Write(value);
}

void ProgressBar::SetValue(int numerator, int denominator) {
    _Numerator = numerator;
    _Denominator = denominator;
    // Passes false so that no percentage is written; the fraction takes its place.
    SetValue(Ratio(numerator, denominator), false);
    ShowFraction(numerator, denominator);
}

void ProgressBar::SetText(const std::string& text) {
    if (progressText) progressText->SetText(text);
}

void ProgressBar::ShowFraction(int numerator, int denominator) {
    SetText(Fmt("{0}/{1}", LocalizedNumber(numerator), LocalizedNumber(denominator)));
}

std::optional<std::pair<int, int>> ProgressBar::GetProgressText() const {
    // Both are 0 until a fraction is set, so 0/0 counts as having none.
    if (_Numerator == 0 && _Denominator == 0) return std::nullopt;
    return std::pair(_Numerator, _Denominator);
}

Routine ProgressBar::MoveBar(Handle<ProgressBar> bar, float duration, float to, float delay, float from,
                             std::string renewText, std::function<void()> afterCompleted) {
    bar->CheckInitial();
    // Taken before the delay, so a new run ends the loop of an earlier one even while it is still
    // waiting itself. The earlier run then goes on to its own text and callback.
    const int run = ++bar->lastRun;
    if (delay > 0) co_await Seconds(delay);
    const double begin = Clock::Current().RealSeconds();
    while (run == bar->lastRun) {
        const float t = Elapsed(begin, duration);
        bar->Write(Lerp(from, to, t));
        // Tested after the write, so the bar gets its end value before the loop stops.
        if (t >= 1) break;
        co_await NextFrame();
    }
    if (!renewText.empty()) bar->SetText(renewText);
    if (afterCompleted) afterCompleted();
}

Routine ProgressBar::CountUp(Handle<ProgressBar> bar, float duration, int from, int to, int denominator,
                             std::string renewText, float delay, std::function<void()> afterCompleted) {
    bar->CheckInitial();
    if (delay > 0) co_await Seconds(delay);
    // The final fraction is stored before counting starts, so GetProgressText gives the goal and
    // not the number on show.
    bar->_Numerator = to;
    bar->_Denominator = denominator;
    const double begin = Clock::Current().RealSeconds();
    while (bar->progressText) {
        const float t = Elapsed(begin, duration);
        bar->Write(Lerp(Ratio(from, denominator), Ratio(to, denominator), t));
        // The cast drops the fraction: from 0 to 10 at t = 0.55 shows 5.
        bar->ShowFraction(from + static_cast<int>(static_cast<float>(to - from) * t), denominator);
        if (t >= 1) break;
        co_await NextFrame();
    }
    if (!renewText.empty()) bar->SetText(renewText);
    if (afterCompleted) afterCompleted();
}

}  // namespace Pellam
