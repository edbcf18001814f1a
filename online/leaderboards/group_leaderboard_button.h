#pragma once

#include "engine/widgets/effects.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/modes/home_feature.h"

namespace Game {

// The running round on the home screen: rank, stars and the time left. It also presents a round that has
// begun.
class GroupLeaderboardButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::GroupRound; }
    void Renew() override;
    RoutineHandle AfterLevel(const LevelCompletedData& level) override;
    bool Offer() override;
    // Never before the player has been told of the round.
    void SetActive(bool show, bool playAnim) override;

    void ShowAddStarAnim(int starNum);

protected:
    void Init() override;
    void OnDeactivate() override { rankChange = 0; }

private:
    void Click();
    void RenewTimer();
    Routine ShowLevel(int stars, int climbed);
    Routine AnimRankChange(int rankChange);

    Handle<CountDownControl> countDownControl;
    Handle<YQText> rankText, scoreText, rankChangeText, addStarNumTxt;
    Handle<Node> animRankTip, rankBg, addStarContainerRect;
    Handle<Engine::Shine> cupIcon;
    bool hasBegun = false;  // a round, and the player has yet to hear of it
    int rankChange = 0;     // since the player left the home screen, where he saw his rank
    TEMPLATE_FIELDS(GroupLeaderboardButton, YQButton, countDownControl, rankText, scoreText, rankChangeText,
                    addStarNumTxt, animRankTip, rankBg, addStarContainerRect, cupIcon)
};

}  // namespace Game
