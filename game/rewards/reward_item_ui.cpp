/*
 * Shows a row with one cell for each kind of reward that has a positive quantity. Init collects
 * the cells the template already has under their names; Initial hides all known cells and shows
 * the needed ones again through CellOf, which makes a missing cell once and keeps it for later
 * calls.
 */
#include "game/rewards/reward_item_ui.h"

#include "engine/scene/templates.h"

namespace Game {

COMPONENT(RewardItemDetail)
COMPONENT(RewardItemUI)

void RewardItemDetail::Show(const std::string& rewardType, int quantity) {
    RewardImage->SetSprite(RewardPicture(rewardType));
    numberText->SetText(RewardNumber(rewardType, quantity));
    GetNode().SetActive(true);
}

void RewardItemUI::Init() {
    for (RewardItemDetail* cell : GetNode().GetAllInChildren<RewardItemDetail>())
        _RewardDic[cell->RewardName] = cell;
}

void RewardItemUI::Initial(const Rewards& reward) {
    for (const auto& [type, cell] : _RewardDic) cell->GetNode().SetActive(false);
    for (const auto& [type, quantity] : reward)
        if (quantity > 0) CellOf(type).Show(type, quantity);
}

// Cells stand in the order in which they were last asked for.
RewardItemDetail& RewardItemUI::CellOf(const std::string& rewardType) {
    // An unknown kind gets an empty handle here, which the next line fills.
    Handle<RewardItemDetail>& cell = _RewardDic[rewardType];
    if (!cell) cell = &Templates::Create<RewardItemDetail>(cellPrefab, cells ? *cells : GetNode());
    cell->GetNode().SetAsLastSibling();
    return *cell;
}

}  // namespace Game
