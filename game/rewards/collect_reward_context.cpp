/*
 * Turns a list of won types and quantities into the context that popups share, pays it out at most
 * once, and supplies the text and picture for showing a reward.
 */
#include "game/rewards/collect_reward_context.h"

#include "engine/graphics/pictures.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/ui/localization_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/extension_method.h"
#include "game/data/tables/res_path.h"

namespace Game {

CollectRewardContext::CollectRewardContext(std::string title, const Game::Rewards& rewards,
                                           std::string remark)
    : Title(std::move(title)), SubTitle(ExtensionHelper::ToStr(rewards)), Remark(std::move(remark)) {
    // The type is kept both as the key and inside the line, so that a line can be handed to a cell
    // alone.
    for (const auto& [type, quantity] : rewards)
        Rewards[type] = {.RewardType = type, .RewardQuantity = quantity};
}

void CollectRewardContext::GiveReward() {
    // The flag is raised before anything is paid, so a second call, from whichever popup holds the
    // context, only logs.
    if (std::exchange(Rewarded, true)) return Log::Info("CollectRewardContext", "奖励已发放,仅展示动画");
    Game::Rewards rewards;
    for (const auto& [type, line] : Rewards) rewards[type] = line.RewardQuantity;
    ExtensionMethod::GiveReward(rewards);
}

std::string RewardNumber(const std::string& rewardType, int quantity) {
    if (quantity < 1) return "";
    if (RewardType::IsActivity(rewardType)) return LocalizedText("txtMinutes", quantity);
    return ResPath::RewardNumberPrefix + LocalizedNumber(quantity);
}

const Sprite* RewardPicture(const std::string& rewardType) {
    const Sprite* picture = CommSprite::GetRewardSprite(rewardType);
    return picture ? picture : Pictures::Find("Images/Home/GiftPackage");
}

}  // namespace Game
