#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/modes/home_feature.h"
#include "game/modes/level_results.h"

namespace Game {

// The way to the pass from the home screen. The pass introduces itself once a month.
class MonthlyPassButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::MonthlyPass; }
    void Renew() override;
    bool Offer() override;
    void SetActive(bool show, bool playAnim) override;

protected:
    void Init() override;

private:
    Handle<CountDownControl> countDown;
    Handle<Node> rewardWaits;
    TEMPLATE_FIELDS(MonthlyPassButton, YQButton, countDown, rewardWaits)
};

// What a won level means for the pass.
class MonthlyPassWidget final : public UIBaseBehaviour, public ResultFeature {
public:
    void ShowResult(const LevelCompletedData& result) override { ShowUI(result.IsSucess, true); }
    void RenewUI();
    // `anim`: counts up what the last game has brought.
    void ShowUI(bool show, bool anim);

protected:
    void Init() override;

private:
    void ShowStage(int stage, int points);
    Routine CountUp(int stage, int pointsFrom, int pointsTo);
    Routine StageCompleted();

    RoutineHandle counting;
    Handle<Node> progressContainerCg, rewardWaits;
    Handle<Image> stageIcon;
    Handle<YQText> stageNum;
    Handle<ProgressBar> progressBar;
    Handle<CountDownControl> countDownTimer;
    Handle<YQButton> clickButton;
    std::vector<const Sprite*> stageSprite;  // completed, in progress
    TEMPLATE_FIELDS(MonthlyPassWidget, UIBaseBehaviour, progressContainerCg, rewardWaits, stageIcon, stageNum,
                    progressBar, countDownTimer, clickButton, stageSprite)
};

}  // namespace Game
