#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/node.h"
#include "game/common.h"
#include "game/data/records/reward_type.h"

namespace Game {

// One line of a payout.
struct RewardEntity {
    std::string RewardType = Game::RewardType::Coin;
    int RewardQuantity = 0;  // minutes for the timed types
    // Where its icons fly from and to. Without them: from the middle of the screen to the counter.
    Handle<Node> AnimFromTran{}, AnimToTran{};
    std::function<void()> DuringAnimAction{};  // when the first coin, gem or star lands
};

// What a feature pays out. It is shared by the popups that show, give and fly it: open CollectRewardPopup or
// RewardBoxCollectAnimPopup with one, and the player gets it once, however those end.
struct CollectRewardContext {
    CollectRewardContext(std::string title, const Game::Rewards& rewards, std::string remark);
    CollectRewardContext(std::string title, const std::string& rewardType, int rewardQuantity,
                         std::string remark)
        : CollectRewardContext(std::move(title), Game::Rewards{{rewardType, rewardQuantity}},
                               std::move(remark)) {}

    std::string Title;     // for events; with "txtReward_" before it, the heading
    std::string SubTitle;  // the lines as text, for events
    OrderedMap<std::string, RewardEntity> Rewards;
    bool EnableParallelCollect = true;
    bool Rewarded = false;  // the player has it already
    int WatchAdCoins = 0;   // more, for whoever watches an ad
    std::string Message;    // to the player
    std::string Remark;     // for events
    int BoxStyle = 0;       // of the treasure box, from the plainest
    // Runs when the icons have landed; not after the game was closed meanwhile.
    std::function<void()> AfterCollect;

    bool EnableWatchAd() const { return WatchAdCoins > 0; }
    // Once; saves and reports nothing.
    void GiveReward();
};

using CollectReward = std::shared_ptr<CollectRewardContext>;

// "+5", "30m", or nothing when there is nothing of it.
std::string RewardNumber(const std::string& rewardType, int quantity);
// A gift stands for what has no picture.
const Sprite* RewardPicture(const std::string& rewardType);

}  // namespace Game
