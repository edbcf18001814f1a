#pragma once

#include "framework/ui/pages/popup.h"
#include "game/story/dialogue/dialogue_row.h"

namespace Game {

struct DialogueRequest {
    int DialogueId = 0;
};

// The people of the story talk. A tap completes the line that is being typed, the next one goes on.
class DialoguePopup final : public PopupWith<DialogueRequest> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const DialogueRequest& request) override;

private:
    Routine BeginDialogue();
    Routine CloseDialogue();
    void RenewDialogue();
    void ShowFigures(const DialogueEntity& line);
    void Leave();
    DialogueItem* Speaker() const { return left->ActiveItem() ? left->ActiveItem() : right->ActiveItem(); }

    Handle<DialogueRow> left, right;
    Handle<RolesManager> rolesContainer;
    Handle<YQButton> maskButton, skipButton;
    std::vector<DialogueEntity> _Data;
    size_t _DialogueIndex = 0;  // of the next line
    TEMPLATE_FIELDS(DialoguePopup, Popup, left, right, rolesContainer, maskButton, skipButton)
};

}  // namespace Game
