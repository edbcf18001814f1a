#pragma once

#include "engine/widgets/image.h"
#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/rewards/reward_item_ui.h"
#include "online/leaderboards/leaderboard_records.h"

namespace Game {

// A line of the board.
class GroupLeaderBoardItemUI final : public YQButton {
public:
    GroupLeaderBoardEntity Data;

    // `rewardClick`: somebody wants to know what the rank brings.
    void Initial(const GroupLeaderBoardEntity& row, std::function<void()> click,
                 std::function<void()> rewardClick);
    void ShowScore(int score);
    void ShowRank(int rank);  // and what it brings

private:
    void ShowReward(int rank);
    void UpdateUI();

    Handle<YQText> rankNumText, nameText, scoreText, coinText;
    Handle<Image> rankImage, headImage, rewardImage;
    Handle<YQButton> rewardContainer;
    TEMPLATE_FIELDS(GroupLeaderBoardItemUI, YQButton, rankNumText, nameText, scoreText, coinText, rankImage,
                    headImage, rewardImage, rewardContainer)
};

// The board of the running round. What has changed since the player last saw it is shown as a journey: his
// line travels from its old place to the new one.
class GroupLeaderBoardPopup final : public Popup {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;
    void BeforeClose() override;

private:
    struct Standing {
        int round = 0, rank = 0, score = 0;
    };

    void Renew();
    void ShowState();
    Routine DisplayData();
    void Fill();
    void FillRow(GroupLeaderBoardItemUI& view, const GroupLeaderBoardEntity& row);
    void ShowRewards(const GroupLeaderBoardItemUI& view);
    Routine Travel(Standing from, Standing to);

    float RowHeight() const;                        // with the gap
    float ScrollFor(int rank) const;                // so that the rank can be seen
    float PlaceOf(int rank, float scrolled) const;  // its middle, beside the list
    void ScrollTo(float scrolled);
    void PinMine();

    Handle<YQText> rankText, hintText;
    Handle<CountDownControl> countDownControl;
    Prefab commItem;
    Handle<GroupLeaderBoardItemUI> mine, traveller;
    Handle<ScrollView> scrollRect;
    Handle<Node> maskLayerContainer;
    Handle<RewardItemUI> rewards;
    Handle<YQButton> goOnButton;

    std::optional<ObjPool> itemPool;
    std::vector<Handle<GroupLeaderBoardItemUI>> _Items;
    Handle<GroupLeaderBoardItemUI> _MineInList;
    Standing seen;             // when the player last looked
    bool RankAniming = false;  // the list moves by itself
    bool isOpen = false, hasNews = false;
    bool sawTheEnd = false;  // the round was over when the page opened
    int renewing = 0;
    RoutineHandle display;
    TEMPLATE_FIELDS(GroupLeaderBoardPopup, Popup, rankText, hintText, countDownControl, commItem, mine,
                    traveller, scrollRect, maskLayerContainer, rewards, goOnButton)
};

}  // namespace Game
