#pragma once

#include "game/story/dialogue/dialogue_item.h"

namespace Game {

// All who stand on one side of the stage.
class DialogueRow final : public UIBaseBehaviour {
public:
    void Initial(RolesManager& figures, Vec2 animOffset);
    // Who stays keeps its item.
    void Set(std::vector<DisplayRoleInDialogue> entities, int speaker);
    // Of whom speaks here; none when nobody does.
    DialogueItem* ActiveItem() const { return _ActiveItem; }
    void BeginDialogue();
    void EndDialogue();

private:
    float PlaceOf(size_t position, size_t count) const;

    std::vector<Handle<DialogueItem>> items;
    float middle = 0, width = 0;  // of the room that the figures share
    DialogueItem* _ActiveItem = nullptr;
    TEMPLATE_FIELDS(DialogueRow, UIBaseBehaviour, items, middle, width)
};

}  // namespace Game
