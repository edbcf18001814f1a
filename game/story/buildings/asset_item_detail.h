#pragma once

#include "engine/widgets/figure.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/records/asset_records.h"

namespace Game {

// A part of a building on the map, as a ruin or as new. What can be repaired shows its price.
class AssetItemDetail final : public YQButton {
public:
    using Action = std::function<void(AssetItemDetail&)>;

    const Sprite* Icon = nullptr;
    bool IsMainAssetDetail = false;  // stands for its group
    const AssetTaskEntity* Data = nullptr;

    void Initail(const AssetTaskEntity* task, const Action& repair);
    void SetCostTip(bool show);
    // Shows the repair, and says how many seconds it takes.
    float AfterRepair();

    int DetailId() const;
    int Cost() const { return Data ? Data->Cost() : 0; }
    Node& CostTipRectTran() const { return costTipContainer->RectT(); }

private:
    Handle<Figure> spineGraphic;
    Handle<YQButton> costTipContainer;
    Handle<Node> gem;
    Handle<YQText> costText;
    TEMPLATE_FIELDS(AssetItemDetail, YQButton, Icon, IsMainAssetDetail, spineGraphic, costTipContainer, gem,
                    costText)
};

}  // namespace Game
