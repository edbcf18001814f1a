#pragma once

#include "engine/widgets/figure.h"
#include "engine/widgets/image.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/records/asset_records.h"

namespace Game {

// A line of the list of repairs. Its flag waves when the player can afford it.
class AssetTaskItem final : public UIBaseBehaviour {
public:
    const AssetTaskEntity* Data = nullptr;

    void Initial(const AssetTaskEntity& task, std::function<void(AssetTaskItem&)> choose);
    void UpdateUI();
    Node& Button() const { return showButton->RectT(); }

private:
    void SetFlagAnim(bool show);

    Handle<Image> icon;
    Handle<Node> gem;
    Handle<YQText> taskName, costText;
    Handle<YQButton> showButton;
    Handle<Figure> enableFlagSkl;
    TEMPLATE_FIELDS(AssetTaskItem, UIBaseBehaviour, icon, gem, taskName, costText, showButton, enableFlagSkl)
};

}  // namespace Game
