/*
 * Fills the popup with the income data handed over by the tapped group.
 */
#include "game/story/buildings/asset_income_popup.h"

#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetIncomePopup)

std::string AssetIncomePopup::Id() const {
    return PageId::AssetIncomePopup;
}

void AssetIncomePopup::BeforeFirstOpen() {
    maskButton->AddListener([this] { Close(true); });
}

void AssetIncomePopup::BeforeOpen(const AssetIncomeData& data) {
    title->SetText(data.AssetName);
    rewardNum->SetText(LocalizedNumber(data.IncomeCnt));
    tipText->SetText(Fmt(" + {0}%", data.IncomeRatio * 100));
    constexpr Vec2 room{460, 400};
    ExtensionMethod::SetImageWithOriginSize(*assetBuildingIcon, data.AssetSprite, room);
    // Covers the extra share until the group is completed. Before that, the ratio shown may be a
    // first step the player hasn't reached yet.
    extraMaskIcon->GetNode().SetActive(!AssetManager::Instance().IsCompleted(data.AssetId));
}

}  // namespace Game
