/*
 * Brings the pass to the home screen and to the level results. The home button shows itself while
 * the pass runs, and through Offer presents last month's leftovers or the pass itself. The results
 * widget works out where the player stood before the win and counts up from there in a coroutine.
 * Both read MonthlyPassManager and hide themselves when the countdown ends.
 */
#include "shop/offers/monthly_pass/monthly_pass_widgets.h"

#include "engine/motion/tween.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/page_id.h"
#include "game/data/tables/config_helper.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"
#include "shop/offers/monthly_pass/pass_time.h"

namespace Game {

COMPONENT(MonthlyPassButton)
COMPONENT(MonthlyPassWidget)

namespace {

MonthlyPassManager& Pass() {
    return MonthlyPassManager::Instance();
}

}  // namespace

// ---- home

void MonthlyPassButton::Init() {
    YQButton::Init();
    AddListener([] {
        if (Pass().HasStart()) PopupManager::Instance().Enqueue(PageId::MonthlyPassPopup);
    });
}

void MonthlyPassButton::SetActive(bool show, bool /*playAnim*/) {
    // A caller can hide the button at any time but cannot show it while the pass is not running.
    const bool runs = show && Pass().HasStart();
    GetNode().SetActive(runs);
    if (!runs) return countDown->RemoveTimer();
    ShowPassTime(*countDown, "MonthlyPassButtonTimer", [this] { SetActive(false, false); });
    rewardWaits->SetActive(!Pass().CheckHasClaimAllReward());
}

void MonthlyPassButton::Renew() {
    // Comes first because SetActive asks HasStart.
    Pass().Start();
    SetActive(true, false);
}

bool MonthlyPassButton::Offer() {
    // Leftovers go before the introduction, and the exchange empties them so that they are offered
    // once. The true returned here leaves the introduction to a later call.
    if (const CollectReward left = std::exchange(Pass().Leftovers, nullptr)) {
        PopupManager::Instance().Enqueue(PageId::CollectRewardPopup, left);
        return true;
    }
    // HasStart is tested first, so a pass that is not running does not use up its introduction.
    if (!Pass().HasStart() || std::exchange(Pass().Context.HasPopup, true)) return false;
    SaveManager::Instance().Save();  // or it would offer itself again after a crash
    PopupManager::Instance().Enqueue(PageId::MonthlyPassPopup);
    return true;
}

// ---- after a level

void MonthlyPassWidget::Init() {
    clickButton->AddListener([] {
        if (Pass().HasStart()) PopupManager::Instance().Enqueue(PageId::MonthlyPassPopup);
    });
    MessageHub::Instance().AddListener(MessageId::MonthlyPassClaimAllReward, [this](const Args&) {
        if (ScreenManager::Instance().CurrentScreenId() == PageId::LevelCompletedPage) RenewUI();
    });
}

void MonthlyPassWidget::RenewUI() {
    if (Pass().HasStart()) ShowUI(true, false);
}

void MonthlyPassWidget::ShowUI(bool show, bool anim) {
    const bool runs = show && Pass().HasStart();
    GetNode().SetActive(runs);
    // An earlier count may still be waiting on a tween and would write over the bar drawn below.
    counting.Stop();
    if (!runs) return countDownTimer->RemoveTimer();
    ShowPassTime(*countDownTimer, "MonthlyPassWidgetTimer", [this] { ShowUI(false, false); });
    // StageCompleted ends with the bar hidden and the reward mark shown; both are turned back
    // here.
    progressContainerCg->SetActive(true);
    rewardWaits->SetActive(false);

    const auto now = Pass().CalulateStage();
    const int gained = ConfigHelper::Instance().MonthlyPassPointsPerWin;
    // The win must already be in the total, as the earlier state is found by taking its points off
    // again. The floor of 0 covers a total smaller than one win.
    const auto before = MonthlyPassManager::CalulateStage(std::max(0, Pass().Context.TotlaProgress - gained));
    if (!anim || Pass().Context.StageNum < before.Stage) return ShowStage(now.Stage, now.Points);
    ShowStage(before.Stage, before.Points);
    const int goal = MonthlyPassManager::GetStageTotalProgress(before.Stage);
    // The bar counts within one stage. From 3 of 4 points in stage 5 to anywhere in stage 6 it
    // runs from 3 to 4, and reaching the goal makes CountUp go on to StageCompleted.
    counting = StartCoroutine(
        CountUp(before.Stage, before.Points, now.Stage > before.Stage ? goal : now.Points), true);
}

void MonthlyPassWidget::ShowStage(int stage, int points) {
    const int last = Pass().Context.StageNum;
    stageNum->SetText(Fmt("{0}", std::min(stage, last)));
    stageIcon->SetSprite(stageSprite.at(stage > last ? 0 : 1));
    if (stage <= last) return progressBar->SetValue(points, MonthlyPassManager::GetStageTotalProgress(stage));
    progressBar->SetValue(1.f, false);
    progressBar->SetText("");
}

Routine MonthlyPassWidget::CountUp(int stage, int pointsFrom, int pointsTo) {
    const int goal = MonthlyPassManager::GetStageTotalProgress(stage);
    co_await Seconds(0.6f);  // coins and gems come first
    co_await progressBar->TextAnim(0.5f, pointsFrom, pointsTo, goal);
    if (pointsTo == goal) co_await StageCompleted();
}

Routine MonthlyPassWidget::StageCompleted() {
    Node& progress = *progressContainerCg;
    stageIcon->SetSprite(stageSprite.at(0));
    co_await Seconds(0.3f);
    // Not awaited, so it runs together with the scaling, which takes just as long.
    Tweens::Fade(progress, 0, 0.3f).SetEase(Ease::Linear);
    co_await Tweens::Scale(progress, 0, 0.3f).SetEase(Ease::InBack);
    // Hidden first, then given back its size and opacity, so the bar does not flash up and ShowUI
    // need only activate it.
    progress.SetActive(false);
    progress.SetLocalScale(1);
    progress.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    rewardWaits->SetActive(true);
}

}  // namespace Game
