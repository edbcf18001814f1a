#pragma once

#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

// The running round in small, for any page: place and stars, which it counts one by one.
class GroupLeaderboardCupButton final : public YQButton {
public:
    void SetActive(bool show, bool playAnim) override;
    void Renew();
    void ScoreIncrease();
    void RankChange();

protected:
    void Init() override;

private:
    void Click();
    void AnimRankChange(int rankChange);

    Handle<YQText> scoreText, rankText, rankChangeText;
    Handle<Node> cupIcon, animRankTip;
    int _AnimCount = 0;
    TEMPLATE_FIELDS(GroupLeaderboardCupButton, YQButton, scoreText, rankText, rankChangeText, cupIcon,
                    animRankTip)
};

// Without an action, the button leads to the next level.
struct RoundInvitation {
    std::function<void()> CallBack;
};

// Invites to a round that waits for its first level.
class GroupLeaderboardBeginPopup final : public PopupWith<std::optional<RoundInvitation>> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<RoundInvitation>& invitation) override;
    void BeforeClose() override;

private:
    Handle<YQButton> playButton;
    Handle<YQText> playButtonText;
    Handle<CountDownControl> countDownControl;
    Handle<Node> backGroundLight;
    std::function<void()> _CallBack;
    TEMPLATE_FIELDS(GroupLeaderboardBeginPopup, Popup, playButton, playButtonText, countDownControl,
                    backGroundLight)
};

struct RoundPrize {
    CollectReward Reward;
    int Rank = 0;
};

// Praises a place and hands over what it brings.
class GroupLeaderboardRewardPopup final : public PopupWith<RoundPrize> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const RoundPrize& prize) override;
    void BeforeClose() override;

private:
    Handle<YQButton> claimButton;
    Handle<YQText> coinText, rankText, describeText;
    Handle<Node> backGroundLight;
    CollectReward _Data;
    TEMPLATE_FIELDS(GroupLeaderboardRewardPopup, Popup, claimButton, coinText, rankText, describeText,
                    backGroundLight)
};

}  // namespace Game
