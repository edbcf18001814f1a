/*
 * Shows the reward of a building level, either as a preview or as something just earned.
 * BeforeOpen keeps the data and fills the half of the popup that fits; BeforeClose hands out an
 * earned reward, whichever way the popup is closed, and then tells the rest of the game.
 */
#include "game/story/buildings/asset_progress_reward_popup.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/reward_targets.h"

namespace Game {

COMPONENT(AssetProgressRewardPopup)

std::string AssetProgressRewardPopup::Id() const {
    return PageId::AssetProgressRewardPopup;
}

void AssetProgressRewardPopup::BeforeFirstOpen() {
    collectButton->AddListener([this] { Close(false); });
}

void AssetProgressRewardPopup::BeforeOpen(const AssetProgressData& data) {
    _AssetProgressData = data;
    Rewards rewards;
    for (const auto& [type, line] : data.RewardContext->Rewards) rewards[type] = line.RewardQuantity;
    completedContainer->SetActive(data.HasCompleted);
    unCompletedContainer->SetActive(!data.HasCompleted);
    // Level is the one being finished, so the title names the next: 1 is shown as 2.
    levelTitle->SetText(Fmt("{0} {1}", LocalizedText("txtBuildingLevel"), data.Level + 1));
    (data.HasCompleted ? rewardItemContainerCompleted : rewardItemContainerUncompl)->Initial(rewards);
    message->SetActive(data.HasCompleted && data.Level == 1);  // the first coins that he is given
    if (!data.HasCompleted) return;
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    titlePtcl->Restart();
}

void AssetProgressRewardPopup::BeforeClose() {
    // Taking the data out leaves HasCompleted false, so a second call gives nothing twice.
    const AssetProgressData data = std::exchange(_AssetProgressData, {});
    if (!data.HasCompleted) return;
    data.RewardContext->GiveReward();
    // The counters come after GiveReward, as they have to show the new amounts.
    RewardTargets::RenewCounters();
    if (data.RewardContext->AfterCollect) data.RewardContext->AfterCollect();
    MessageHub::Instance().Broadcast(MessageId::AssetProgressRewardCollected);
}

}  // namespace Game
