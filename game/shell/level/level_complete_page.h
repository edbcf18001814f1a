/*
 * Declares a screen that is opened with a level's result and combines one-time setup, a reset at
 * each opening and coroutines for what takes time.
 */
#pragma once

#include "engine/widgets/particles.h"
#include "framework/ui/pages/screen.h"
#include "game/data/services/ads.h"
#include "game/events/activities/activity_widget.h"
#include "game/modes/game_parameters.h"

namespace Game {

// Tells how a level went. Opened with the level's LevelCompletedData, which it hands on to the home screen.
class LevelCompletePage final : public ScreenWith<LevelCompletedData> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const LevelCompletedData& result) override;

private:
    void ShowResult();
    Routine Display();
    Routine PopStar();
    void RequestAd();
    void RewardByWatchAd(const std::optional<RewardInfo>& reward);
    Routine CelebrateBonus(int from);
    void EnableButtons(bool enabled);
    void PlayNext();

    Handle<Node> content, successContainer, failedContainer, star, gemContainer;
    Handle<YQText> resultText, levelTitle, coinText, gemText;
    Handle<YQButton> watchAdButton, claimButton;
    Handle<Particles> confetti;
    Handle<ActivityWidget> activityWidget;

    // A copy, because the coroutines and button listeners read it after BeforeOpen has returned.
    // RewardByWatchAd adds the ad's coins to it.
    LevelCompletedData _Data;
    // Set once PlayNext has asked for the home screen.
    bool left = false;
    // Names the handles only; _Data and left are filled in BeforeOpen.
    TEMPLATE_FIELDS(LevelCompletePage, Screen, content, successContainer, failedContainer, star, gemContainer,
                    resultText, levelTitle, coinText, gemText, watchAdButton, claimButton, confetti,
                    activityWidget)
};

}  // namespace Game
