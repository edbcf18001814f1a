/*
 * Fills one line of the repair list from its task: name, picture, price and a flag that shows
 * whether the gems suffice.
 */
#include "game/story/buildings/asset_task_item.h"

#include "game/data/player/user_info.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetTaskItem)

void AssetTaskItem::Initial(const AssetTaskEntity& task, std::function<void(AssetTaskItem&)> choose) {
    // Only the address is kept, so the task has to outlive the line.
    Data = &task;
    // Lines come from a pool and are filled again; an old listener would still choose for its
    // former use.
    showButton->RemoveAllListeners();
    if (choose) showButton->AddListener([this, choose] { choose(*this); });
    UpdateUI();
}

void AssetTaskItem::UpdateUI() {
    const int cost = Data->Cost();
    taskName->SetText(LocalizedText(Fmt("txt_asset_task_name_{0}", Data->TaskId)));
    gem->SetActive(cost > 0);
    costText->SetText(cost < 1 ? LocalizedText("txtFree") : LocalizedNumber(cost));
    icon->SetSprite(AssetManager::Instance().GetTaskIcon(*Data));
    SetFlagAnim(UserInfo::Instance().Gems() >= cost);
}

void AssetTaskItem::SetFlagAnim(bool show) {
    enableFlagSkl->GetNode().SetActive(show);
    if (show) enableFlagSkl->Play(enableFlagSkl->Animations().front().name, FigureMode::Loop);
}

}  // namespace Game
