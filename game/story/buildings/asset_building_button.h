#pragma once

#include "engine/widgets/figure.h"
#include "framework/ui/widgets/count_badge.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/modes/home_feature.h"

namespace Game {

// Leads from the home screen to the buildings, and says when there is something to harvest, and how
// many repairs can be paid.
class AssetBuildingButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::Buildings; }
    void Renew() override;
    bool Offer() override;
    void SetTimer();
    void PointAt();

protected:
    void Init() override;

private:
    void ShowHarvest(bool ready);

    Handle<CountDownControl> countDown;
    Handle<Figure> sklGraphy;
    Handle<Node> harvestContainer;
    Handle<CountBadge> affordable;
    TEMPLATE_FIELDS(AssetBuildingButton, YQButton, countDown, sklGraphy, harvestContainer, affordable)
};

}  // namespace Game
