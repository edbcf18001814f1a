#include "game/rewards/reward_item_ui.h"

namespace Game {

COMPONENT(RewardItemUI)

void RewardItemUI::Init() {
    for (const RewardItemDetail& cell : rewards) _RewardDic[cell.RewardName] = cell;
}

void RewardItemUI::Initial(const Rewards& reward) {
    for (const auto& [type, cell] : _RewardDic) {
        const auto line = reward.find(type);
        const int quantity = line == reward.end() ? 0 : line->second;
        cell.Container->SetActive(quantity > 0);
        cell.numberText->SetText(RewardNumber(type, quantity));
    }
}

}  // namespace Game
