/*
 * Declares the lottery page, with the views of its wheel and the state of a single spin. Each
 * opening brings a request that names the group of prizes and what to call after the draw; the
 * rest of the state is reset or filled from it.
 */
#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_inputs.h"
#include "game/data/records/lottery_entity.h"
#include "game/data/services/ads.h"

namespace Game {

// A wheel that is spun once, and pays what its pointer shows.
class LotteryPopup final : public PopupWith<LotteryRequest> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const LotteryRequest& request) override;

private:
    // A slot's view on the wheel.
    struct LotteryItem {
        Handle<Image> RewardIcon;
        Handle<YQText> RewardNumberText;
        void BindFields(FieldBinder& binder) {
            // The names in the string stand in the same order as the fields after it; a new field
            // needs both.
            binder.All("RewardIcon, RewardNumberText", RewardIcon, RewardNumberText);
        }
    };

    void GenerateReward(int groupId);
    void UpdateUI();
    void EnableButtons(bool enabled);
    void WatchAd();
    void RaiseReward(const RewardInfo& watched);
    void Spin();
    Routine PlayAnim(size_t index);
    void ShowResult(const LotteryEntity& prize);

    Handle<Node> topBannerRect, lotteryTrans, buttonContainerRect, resultContainer;
    Handle<YQButton> spinButton, raiseButton, getButton;
    // Its size limits how many rewards take part.
    std::vector<LotteryItem> items;
    Handle<Image> rewardIcon;
    Handle<YQText> rewardCnt;
    float _TopBannerOriginPosY = 0, _ButtonContainerOriginW = 0;
    // This opening's own copy, index for index with items.
    std::vector<LotteryEntity> _Rewards;
    std::function<void()> afterDraw;
    // True from the start of a spin until the next opening.
    bool isDrawn = false;
    TEMPLATE_FIELDS(LotteryPopup, Popup, topBannerRect, lotteryTrans, buttonContainerRect, resultContainer,
                    spinButton, raiseButton, getButton, items, rewardIcon, rewardCnt)
};

}  // namespace Game
