#pragma once

#include "game/story/buildings/asset_item_main.h"

namespace Game {

// The valley with all its buildings.
class AssetMap final : public UIBaseBehaviour {
public:
    std::vector<AssetItemMain*> Assets;

    void Initial(const AssetItemDetail::Action& repair);
    void UpdateUI();
    void PrepareMasks();
    // Has its large pictures read, so that the map can open without a halt; or lets them go.
    void PreparePictures() const;
    void ReleasePictures() const;

private:
    std::vector<Image*> LargePictures() const;

    Handle<Node> ground, container;
    TEMPLATE_FIELDS(AssetMap, UIBaseBehaviour, ground, container)
};

}  // namespace Game
