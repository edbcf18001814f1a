#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/modes/home_feature.h"
#include "game/rewards/reward_item_ui.h"

namespace Game {

// The card of one day.
class DailyRewardItem final : public YQButton {
public:
    Game::Rewards Rewards;
    bool HasCollected = false;

    void Initial(int day);
    void SetToday();
    void SetCollectedFlag(bool hasCollected);

private:
    Handle<RewardItemUI> rewardItems;
    Handle<Node> commonContainer, todayContainer, collected;
    OptionalHandle<Node> mask;  // hides the rewards until they are collected
    TEMPLATE_FIELDS(DailyRewardItem, YQButton, rewardItems, commonContainer, todayContainer, collected, mask)
};

// A reward for every day that somebody comes back, seven in turn. Today's collects itself.
class DailyRewardPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void RenewDays();
    Routine Display();
    Routine Beat();  // today's card
    void Collect();

    Handle<Node> content;
    Prefab dayItem;
    Handle<DailyRewardItem> gift;
    std::vector<Handle<DailyRewardItem>> _Items;
    Handle<DailyRewardItem> _Today;
    TEMPLATE_FIELDS(DailyRewardPopup, Popup, content, dayItem, gift)
};

// The way to it. A flag says that today's waits.
class DailyRewardButton final : public YQButton, public HomeFeature {
public:
    void Renew() override;

protected:
    void Init() override;

private:
    Handle<Node> giftWaits;
    TEMPLATE_FIELDS(DailyRewardButton, YQButton, giftWaits)
};

}  // namespace Game
