/*
 * Switches one building part between ruin, repair and new, and passes taps on to the repair action
 * it was given. Initail sets the state, SetCostTip shows or hides the price, and AfterRepair plays
 * the change.
 */
#include "game/story/buildings/asset_item_detail.h"

#include "engine/basics/numbers.h"
#include "engine/scene/templates.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetItemDetail)

namespace {
constexpr auto AnimOldSuffix = "old", AnimRepairSuffix = "old_to_new", AnimNewSuffix = "new";
}

int AssetItemDetail::DetailId() const {
    // The node's name is the part's id, so a node named "12" yields 12. A name that isn't a number
    // throws.
    if (const auto id = ParseInt(GetNode().name)) return *id;
    throw Engine::TemplateError("资产明细命名不符合要求:" + GetNode().name);
}

void AssetItemDetail::Initail(const AssetTaskEntity* task, const Action& repair) {
    Data = task;
    RemoveAllListeners();
    // A part without a task counts as new and gets no repair listener.
    const bool isRuin = task && !AssetManager::Instance().HasRepaired(task->DestionAssetDetailId);
    spineGraphic->Play(isRuin ? AnimOldSuffix : AnimNewSuffix);
    if (isRuin) AddListener([this, repair] { repair(*this); });
    costTipContainer->SetActive(false, false);
    // Initail may run again on the same part. Without clearing, one tap would fire several times.
    costTipContainer->RemoveAllListeners();
    costTipContainer->AddListener([this] { InvokeClick(); });
}

void AssetItemDetail::SetCostTip(bool show) {
    gem->SetActive(Cost() > 0);
    costText->SetText(Cost() > 0 ? LocalizedNumber(Cost()) : LocalizedText("txtFree"));
    costTipContainer->SetActive(show, false);
}

float AssetItemDetail::AfterRepair() {
    SetInteractable(false);
    CommHelper::PlayAudio(ResPath::AssetClean);
    CommHelper::PlayAudio(ResPath::AssetRepair);
    spineGraphic->Play(AnimRepairSuffix);
    // Length at the figure's own speed: 3 seconds at speed 1.5 last 2.
    return spineGraphic->Find(AnimRepairSuffix)->duration / spineGraphic->speed;
}

}  // namespace Game
