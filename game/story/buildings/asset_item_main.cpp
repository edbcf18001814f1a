/*
 * Ties a group's data to its parts on the map and switches the group between open and fogged.
 * Initail comes first, since it sets Data and finds the parts; after that Unlock or Lock can be
 * called as often as needed. The main part changes its role once its repair is done, from
 * something to repair to something that shows the income.
 */
#include "game/story/buildings/asset_item_main.h"

#include "engine/basics/numbers.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/story/buildings/asset_income_popup.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetItemMain)

void AssetItemMain::Initail(const AssetEntity& asset, const AssetItemDetail::Action& repairAction) {
    Data = &asset;
    MainAsset = nullptr;
    // The parts are looked up once and kept, keyed by the id in their node names.
    if (AssetDetailItems.empty())
        for (AssetItemDetail* part : detailContainer->GetAllInChildren<AssetItemDetail>())
            AssetDetailItems[part->DetailId()] = part;
    const AssetManager& assets = AssetManager::Instance();
    for (const AssetDetailEntity& detail : asset.Detail) {
        // Throws if the table names a part that has no node in this group.
        AssetItemDetail& part = *AssetDetailItems.at(detail.AssetDetailId);
        const AssetTaskEntity* task = assets.GetTask(detail.AssetDetailId);
        part.Initail(task, repairAction);
        if (!part.IsMainAssetDetail) continue;
        MainAsset = &part;
        if (task && assets.HasCompleted(*task)) ChangeMainAssetAction();
    }
}

void AssetItemMain::ChangeMainAssetAction() {
    if (!MainAsset) return;
    // Takes away the repair listener, so that a tap on the main part only opens the income popup.
    MainAsset->RemoveAllListeners();
    MainAsset->AddListener([this] {
        const AssetIncreaseEntity* step = AssetManager::Instance().CalculateAssetIncrease(*Data);
        // No step has been reached yet, so the first one is shown as what can be gained. A group
        // without steps shows 0.
        if (!step && !Data->Increases.empty()) step = &Data->Increases.front();
        PopupManager::Instance().Open(
            PageId::AssetIncomePopup,
            AssetIncomeData{.AssetId = Data->AssetId,
                            .AssetName = LocalizedText(Fmt("txt_asset_name_{0}", Data->AssetId)),
                            .IncomeCnt = AssetManager::Instance().GetAssetTotalIncome(*Data),
                            .IncomeRatio = step ? step->Increase : 0,
                            .AssetSprite = MainAsset->Icon});
    });
}

void AssetItemMain::Unlock() {
    // Everything is switched on first, then the parts that aren't next are switched off again. The
    // main part stays tappable even so, because it can open the income popup.
    SetInteractable(true);
    for (const auto& [id, part] : AssetDetailItems) {
        const bool isNext = part->Data && AssetManager::Instance().IsActive(*part->Data);
        part->SetCostTip(isNext);
        if (!isNext && part != MainAsset) part->SetInteractable(false);
    }
}

// ---- fog

void AssetItemMain::PrepareMask() {
    // The id comes from the name, not from Data, so this works before Initail. It also has to be
    // set before the mask is loaded.
    mask->Id = ParseInt(GetNode().name).value_or(0);
    mask->LoadCompleted();
}

void AssetItemMain::SetInteractable(bool enable) {
    for (const auto& [id, part] : AssetDetailItems) part->SetInteractable(enable);
    // A wait left from an earlier Lock would otherwise lay the fog over a group that has been
    // opened since.
    waiting.Stop();
    if (enable) return ShowFog(false, true);
    const bool ready = mask->LoadCompleted();
    // Until the mask is ready neither fog nor parts are shown, so the closed buildings are never
    // seen bare.
    ShowFog(ready, ready);
    if (!ready) waiting = StartCoroutine(WaitForMask());
}

void AssetItemMain::ShowFog(bool fog, bool parts) {
    mask->SetActive(fog);
    detailContainer->SetActive(parts);
}

Routine AssetItemMain::WaitForMask() {
    co_await NextFrame();
    while (!mask->LoadCompleted()) co_await Seconds(0.5f);
    ShowFog(true, true);
    // Starts invisible and fades in over 0.4 seconds, so the late group doesn't pop up.
    CanvasGroup().alpha = 0;
    Tweens::Fade(GetNode(), 1, 0.4f);
}

}  // namespace Game
