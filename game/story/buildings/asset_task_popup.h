#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "game/story/buildings/asset_task_item.h"

namespace Game {

struct ChosenRepair {
    const AssetTaskEntity* Task = nullptr;
    bool IsGuided = false;  // by somebody who has yet to see how it goes on
};

// All repairs that can be done now. Closes with the one that the player wants to see on the map.
class AssetTaskPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void InitialTasks();
    Routine CheckGuide();

    Handle<YQText> gemText, emptyText;
    Handle<ScrollView> scrollRect;
    Prefab itemPrefab;
    std::optional<ObjPool> _ItemPool;
    std::vector<AssetTaskItem*> _Tasks;
    bool guided = false;
    TEMPLATE_FIELDS(AssetTaskPopup, Popup, gemText, emptyText, scrollRect, itemPrefab)
};

}  // namespace Game
