/*
 * Shows the time left until the monthly pass ends, counting seconds once less than 24 hours remain
 * and days before that.
 */
#include "shop/offers/monthly_pass/pass_time.h"

#include "framework/core/platform/game_context.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"

namespace Game {

void ShowPassTime(CountDownControl& countDown, const std::string& timerId, std::function<void()> ended) {
    const DateTime end = MonthlyPassManager::Instance().Context.EndTime;
    countDown.DisplayFormat = (end - GameContext::Now()).TotalHours() < 24 ? "hh:mm:ss" : "dd:hh";
    // The control is held by reference, so it must outlive its timer.
    countDown.SetValue(timerId, end, [&countDown, ended = std::move(ended)] {
        countDown.ResetClockUI();
        if (ended) ended();
    });
}

}  // namespace Game
