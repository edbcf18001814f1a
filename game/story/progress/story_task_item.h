#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/records/asset_records.h"
#include "game/data/records/story_records.h"

namespace Game {

// A line of the story's list: a piece to buy, or a repair that a piece has made possible.
class StoryTaskItem final : public UIBaseBehaviour {
public:
    IllustrationFragmentEntity Data;        // for a repair: what makes it possible
    const AssetTaskEntity* Task = nullptr;  // the repair

    // `click` buys the piece, or shows where the repair waits.
    void Initial(const IllustrationFragmentEntity& entity, const AssetTaskEntity* task,
                 std::function<void(StoryTaskItem&)> click);
    void UpdateUI();
    Routine AnimOpened();  // the repair has yet to be made

    bool IsAssetTask() const { return Task != nullptr; }
    bool EnableDo() const;
    bool HasUnlock() const;
    // The repair can be looked for on the map.
    bool WaitsOnMap() const;
    // The piece is there, but its buildings are still closed.
    bool OpensBuildings() const;
    Node& Button() const { return doButton->RectT(); }

private:
    Handle<Image> icon;
    Handle<YQText> taskName;
    Handle<Node> completed;
    Handle<YQButton> doButton, showButton;
    TEMPLATE_FIELDS(StoryTaskItem, UIBaseBehaviour, icon, taskName, completed, doButton, showButton)
};

}  // namespace Game
