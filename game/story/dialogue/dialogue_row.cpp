/*
 * Spreads the roles of one side over its items and remembers which item speaks. Set first keeps
 * the items whose role stays, then gives the free ones to newcomers and hides the rest. The order
 * by role id decides the places, so they depend on who is present and not on who speaks.
 */
#include "game/story/dialogue/dialogue_row.h"

#include "framework/core/reports/log.h"

namespace Game {

COMPONENT(DialogueRow)

void DialogueRow::Initial(RolesManager& figures, Vec2 animOffset) {
    for (const auto& item : items) item->Initial(figures, animOffset);
}

float DialogueRow::PlaceOf(size_t position, size_t count) const {
    if (count < 2) return middle;
    // Three figures over a width of 400 around 0 stand at -200, 0 and 200. A single one takes the
    // middle, which also avoids dividing by zero.
    return middle + width * (static_cast<float>(position) / static_cast<float>(count - 1) - 0.5f);
}

void DialogueRow::Set(std::vector<DisplayRoleInDialogue> entities, int speaker) {
    _ActiveItem = nullptr;
    // Nobody changes places when somebody else speaks.
    std::ranges::sort(entities, {}, &DisplayRoleInDialogue::RoleId);
    const auto showing = [this](int role) -> DialogueItem* {
        for (const auto& item : items)
            if (item->Shows(role)) return item.Get();
        return nullptr;
    };
    // Collected before anything changes, so a newcomer can't take the item of somebody who stays.
    std::vector<DialogueItem*> free;
    for (const auto& item : items)
        if (std::ranges::none_of(entities, [&](const auto& entity) { return item->Shows(entity.RoleId); }))
            free.push_back(item.Get());
    for (size_t i = 0; i < entities.size(); ++i) {
        DialogueItem* item = showing(entities[i].RoleId);
        if (!item) {
            if (free.empty()) {
                Log::Error("DialogueRow", "there is no room for role {0}", entities[i].RoleId);
                // If the one left out is the speaker, ActiveItem stays null.
                continue;
            }
            item = free.front();
            free.erase(free.begin());
        }
        const bool speaks = entities[i].RoleId == speaker;
        item->GetNode().SetAsLastSibling();
        item->Set(entities[i], PlaceOf(i, entities.size()), speaks);
        if (speaks) _ActiveItem = item;
    }
    for (DialogueItem* item : free) item->Hide();
    if (!_ActiveItem) return;
    // The speaker goes last in its row, and the row last among its siblings, after the loop has
    // put the items in order.
    _ActiveItem->GetNode().SetAsLastSibling();
    GetNode().SetAsLastSibling();
}

void DialogueRow::BeginDialogue() {
    for (const auto& item : items) item->BeginDialogue();
}

void DialogueRow::EndDialogue() {
    for (const auto& item : items) item->EndDialogue();
}

}  // namespace Game
