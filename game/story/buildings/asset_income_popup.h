#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

struct AssetIncomeData {
    int AssetId = 0;
    std::string AssetName;
    int IncomeCnt = 0;      // coins a harvest
    float IncomeRatio = 0;  // added to the whole harvest
    const Sprite* AssetSprite = nullptr;
};

// What a group of buildings brings.
class AssetIncomePopup final : public PopupWith<AssetIncomeData> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const AssetIncomeData& data) override;

private:
    Handle<YQText> title, rewardNum, tipText;
    Handle<Image> assetBuildingIcon, extraMaskIcon;
    Handle<YQButton> maskButton;
    TEMPLATE_FIELDS(AssetIncomePopup, Popup, title, rewardNum, tipText, assetBuildingIcon, extraMaskIcon,
                    maskButton)
};

}  // namespace Game
