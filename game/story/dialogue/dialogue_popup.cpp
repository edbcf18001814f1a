/*
 * Plays a dialogue from the tables, one line at a time. BeforeOpen copies the lines and empties
 * both rows, BeginDialogue brings in the figures of the first line, and from then on RenewDialogue
 * runs at each tap. When the lines are used up, or on skip, Leave shuts out further taps and
 * CloseDialogue takes the figures out before the popup closes.
 */
#include "game/story/dialogue/dialogue_popup.h"

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/data/page_id.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(DialoguePopup)

namespace {

// This role stands on the left, everybody else on the right.
constexpr int _PersonLeftId = 1;
constexpr float MoveTime = 0.5f, WayOut = 300;

std::string Content(const DialogueEntity& line) {
    const std::string text =
        LocalizedText(Fmt("txt_dialogue_content_{0}_{1}", line.DialogueId, line.SerialNo));
    return text.empty() ? "NULL" : text;
}

}  // namespace

std::string DialoguePopup::Id() const {
    return PageId::DialoguePopup;
}

void DialoguePopup::BeforeFirstOpen() {
    maskButton->AddListener([this] { RenewDialogue(); });
    skipButton->AddListener([this] { Leave(); });
    rolesContainer->Initial();
    left->Initial(*rolesContainer, {-WayOut, 0});
    right->Initial(*rolesContainer, {WayOut, 0});
}

void DialoguePopup::BeforeOpen(const DialogueRequest& request) {
    Log::Debug(Id(), "对话ID:{0}", request.DialogueId);
    const auto& dialogues = GameData::Instance().Dialogues;
    const auto dialogue = dialogues.find(request.DialogueId);
    _Data = dialogue == dialogues.end() ? std::vector<DialogueEntity>{} : dialogue->second;
    _DialogueIndex = 0;
    // No roles means that every item is hidden, which also gives back the figures that the last
    // dialogue left borrowed.
    left->Set({}, 0);
    right->Set({}, 0);
    skipButton->CG().alpha = 1;
    // With lines to show, input waits until the entrance is over. Without any it stays open, and
    // the first tap leads straight to Leave.
    SetAnimContainerInterable(_Data.empty());
    if (_Data.empty())
        Log::Error(Id(), "对话数据为空");
    else
        StartCoroutine(BeginDialogue(), true);
}

// Whoever is there at first comes in, then the talk begins.
Routine DialoguePopup::BeginDialogue() {
    // The rows need their figures and places before they can animate them. `_DialogueIndex` is
    // still 0, so RenewDialogue below shows this same line again, now with its text.
    ShowFigures(_Data.front());
    left->BeginDialogue();
    right->BeginDialogue();
    skipButton->CG().alpha = 0;
    Tweens::Fade(skipButton->RectT(), 1, MoveTime);
    co_await Seconds(MoveTime);
    SetAnimContainerInterable(true);
    RenewDialogue();
}

void DialoguePopup::RenewDialogue() {
    if (DialogueItem* speaker = Speaker(); speaker && speaker->IsTyping())
        return speaker->CompletedTextAnim();
    if (_DialogueIndex >= _Data.size()) return Leave();
    const DialogueEntity& line = _Data[_DialogueIndex++];
    ShowFigures(line);
    // Asked anew, because ShowFigures may have changed who speaks.
    if (DialogueItem* speaker = Speaker()) speaker->ShowText(Content(line));
}

void DialoguePopup::ShowFigures(const DialogueEntity& line) {
    std::vector<DisplayRoleInDialogue> onLeft, onRight;
    const auto add = [&](const DisplayRoleInDialogue& role) {
        // The left side holds one figure at most: a later entry replaces the earlier one.
        if (role.RoleId == _PersonLeftId)
            onLeft = {role};
        else
            onRight.push_back(role);
    };
    add({line.RoleId, line.EmojiId});
    for (const DisplayRoleInDialogue& role : line.Roles) add(role);
    left->Set(onLeft, line.RoleId);
    right->Set(onRight, line.RoleId);
}

void DialoguePopup::Leave() {
    SetAnimContainerInterable(false);
    StartCoroutine(CloseDialogue(), true);
}

Routine DialoguePopup::CloseDialogue() {
    left->EndDialogue();
    right->EndDialogue();
    Tweens::Fade(skipButton->RectT(), 0, MoveTime);
    co_await Seconds(MoveTime);
    // The popup may have been closed during the wait.
    if (IsActive) Close(true);
}

}  // namespace Game
