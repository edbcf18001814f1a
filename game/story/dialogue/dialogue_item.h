/*
 * Declares one place for a speaker: Set fills it, ShowText types into it and Hide empties it.
 * Whether it is taken depends on `figure` alone, and the figure belongs to the RolesManager, which
 * gets it back through GiveBack.
 */
#pragma once

#include "engine/motion/tween.h"
#include "framework/ui/yq_text.h"
#include "game/data/records/story_records.h"
#include "game/story/dialogue/roles_manager.h"

namespace Game {

// A place on the stage: a figure, and what it says.
class DialogueItem final : public UIBaseBehaviour {
public:
    // `animOffset` is the way out, past the edge of the screen.
    void Initial(RolesManager& figures, Vec2 animOffset);
    // `role` keeps its old value after GiveBack, so the figure has to be tested as well.
    bool Shows(int roleId) const { return figure && role.RoleId == roleId; }
    bool IsFree() const { return !figure; }

    void Set(const DisplayRoleInDialogue& entity, float place, bool isActive);
    void ShowText(const std::string& content);
    bool IsTyping() const { return typing.Running(); }
    void CompletedTextAnim() { typing.Finish(); }
    void Hide();
    void BeginDialogue();
    void EndDialogue();

private:
    void Place(const DisplayRoleInDialogue& entity, bool isActive);
    void GiveBack();

    Handle<Node> personContainer, contentContainer, goOnArrow;
    Handle<YQText> personName, dialogueContent;
    Handle<RolesManager> roles;
    Handle<Figure> figure;
    DisplayRoleInDialogue role;
    // `_PersonPos` is where the figure rests; the way out is `_PersonPos + _AnimOffset`.
    Vec2 _PersonPos, _AnimOffset;
    Tween typing, moving;
    TEMPLATE_FIELDS(DialogueItem, UIBaseBehaviour, personContainer, contentContainer, goOnArrow, personName,
                    dialogueContent)
};

}  // namespace Game
