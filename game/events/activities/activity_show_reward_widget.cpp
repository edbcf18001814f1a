/*
 * Shows one reward over a page and holds the calling routine until the claim button is pressed.
 * ShowUI clears old state through HideUI, fills the cells, fades in and then waits for _IsClaimed,
 * which the button's listener sets. It only displays; giving the reward is left to the caller.
 */
#include "game/events/activities/activity_show_reward_widget.h"

#include "framework/ui/localization_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/services/activities.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(ActivityShowRewardWidget)

void ActivityShowRewardWidget::Init() {
    claimButton->AddListener([this] {
        claimButton->SetInteractable(false);
        _IsClaimed = true;
    });
}

Routine ActivityShowRewardWidget::ShowUI(CollectReward reward) {
    HideUI();
    Fill(*reward);
    GetNode().SetActive(true);
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    co_await Tweens::Fade(GetNode(), 1, 0.5f);
    // The button stays off during the fade, so nobody can claim what is not yet fully visible.
    claimButton->SetInteractable(true);
    co_await Until([this] { return _IsClaimed; });
    HideUI();
}

void ActivityShowRewardWidget::HideUI() {
    // A fade that still runs would raise alpha again after it is set to 0 below.
    Tweens::Kill(GetNode());
    GetNode().SetActive(false);
    CanvasGroup().alpha = 0;
    claimButton->SetInteractable(false);
    _IsClaimed = false;
    for (const auto& cells : {largeRewards, smallRewards})
        for (const auto& cell : cells) {
            cell->StopLight();
            cell->GetNode().SetActive(false);
        }
}

// One thing is large, and says for how long it lasts; several are small.
void ActivityShowRewardWidget::Fill(CollectRewardContext& reward) {
    const bool isOne = reward.Rewards.size() == 1;
    largeContainer->SetActive(isOne);
    smallContainer->SetActive(!isOne);
    const auto& cells = isOne ? largeRewards : smallRewards;
    size_t next = 0;
    // Rewards beyond the number of cells are not drawn.
    for (auto& [type, line] : reward.Rewards)
        if (next < cells.size()) cells[next++]->SetRewardUi(line);
    remark->SetText("");
    // Needs at least one reward, as begin() is dereferenced without a check.
    const RewardEntity& first = reward.Rewards.begin()->second;
    if (isOne && RewardType::IsActivity(first.RewardType))
        remark->SetText(
            LocalizedText("txt" + EnumName(ExtensionMethod::ParseActivityCategory(first.RewardType)),
                          Fmt("<color=#FFCF25>{0}</color>", first.RewardQuantity)));
}

}  // namespace Game
