#pragma once

#include "game/story/buildings/asset_item_detail.h"
#include "game/story/buildings/map_area_mask.h"

namespace Game {

// A group of buildings on the map. While it is closed it lies under fog.
class AssetItemMain final : public UIBaseBehaviour {
public:
    const AssetEntity* Data = nullptr;
    AssetItemDetail* MainAsset = nullptr;
    OrderedMap<int, AssetItemDetail*> AssetDetailItems;

    void Initail(const AssetEntity& asset, const AssetItemDetail::Action& repairAction);
    // From now on the main building tells what the group brings.
    void ChangeMainAssetAction();
    void Unlock();
    void Lock() { SetInteractable(false); }
    // Has the fog made, which takes a while the first time.
    void PrepareMask();

private:
    void SetInteractable(bool enable);
    void ShowFog(bool fog, bool parts);
    Routine WaitForMask();

    Handle<Node> detailContainer;
    Handle<MapAreaMask> mask;
    RoutineHandle waiting;
    TEMPLATE_FIELDS(AssetItemMain, UIBaseBehaviour, detailContainer, mask)
};

}  // namespace Game
