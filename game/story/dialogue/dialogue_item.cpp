/*
 * Shows one figure on the stage, moves it in and out, and types what it says. Set decides between
 * sliding the figure that is already here and swapping it for another; both ways end in Place,
 * which borrows the figure from the RolesManager and picks its animation. A figure stays borrowed
 * until Place swaps it or Hide gives it back; EndDialogue only takes it out of sight. Initial has
 * to run before the rest.
 */
#include "game/story/dialogue/dialogue_item.h"

#include "framework/ui/localization_manager.h"

namespace Game {

COMPONENT(DialogueItem)

namespace {
constexpr Color _PersonMaskColor{0.6f, 0.6f, 0.6f, 1};
constexpr float EnterTime = 0.5f, SwitchTime = 0.2f, CharactersPerSecond = 30;
}  // namespace

void DialogueItem::Initial(RolesManager& figures, Vec2 animOffset) {
    roles = figures;
    _AnimOffset = animOffset;
    _PersonPos = personContainer->AnchoredPosition();
    Hide();
}

void DialogueItem::Set(const DisplayRoleInDialogue& entity, float place, bool isActive) {
    typing.Kill();
    // The old movement ends before `_PersonPos` changes, since its callback reads that field when
    // it runs.
    moving.Finish();
    _PersonPos.x = place;
    contentContainer->SetActive(isActive);
    dialogueContent->SetText("");
    if (isActive) personName->SetText(LocalizedText(Fmt("txt_role_name_{0}", entity.RoleId)));
    // A figure that stays slides from its old place to the new one. A free item is put at the new
    // place first, so its movement covers no distance and the figure is simply there.
    if (Shows(entity.RoleId) || IsFree()) {
        if (IsFree()) personContainer->SetAnchoredPosition(_PersonPos);
        Place(entity, isActive);
        moving = Tweens::MoveAnchored(*personContainer, _PersonPos, SwitchTime);
        return;
    }
    // One goes, the other comes.
    Tweens::Fade(*personContainer, 0, SwitchTime);
    // The swap waits until the old figure is out. `entity` is captured as a copy, because the
    // caller's object may be gone by then.
    moving = Tweens::MoveAnchored(*personContainer, _PersonPos + _AnimOffset, SwitchTime)
                 .OnComplete([this, entity, isActive] {
                     Place(entity, isActive);
                     Tweens::Fade(*personContainer, 1, SwitchTime);
                     moving = Tweens::MoveAnchored(*personContainer, _PersonPos, SwitchTime);
                 });
}

void DialogueItem::Place(const DisplayRoleInDialogue& entity, bool isActive) {
    // GiveBack comes before the new loan, so an item never holds two figures. The same role with
    // another mood keeps its figure and only changes animation.
    if (!Shows(entity.RoleId)) {
        GiveBack();
        figure = roles->GetRole(entity.RoleId);
    }
    role = entity;
    if (!figure) return;
    Node& node = figure->GetNode();
    if (node.Parent() != personContainer.Get()) node.SetParent(*personContainer);
    node.SetLocalPosition({});
    figure->SetColor(isActive ? Color{} : _PersonMaskColor);
    const FigureAnimation* mood = roles->GetAnimation(entity.RoleId, entity.EmojiId);
    if (!mood) return;
    const std::string talking = mood->name + "_talk";
    // A speaker whose mood is "happy" plays "happy_talk" if the figure has it. Listeners, and
    // figures without it, play "happy".
    figure->Play(isActive && figure->Find(talking) ? talking : mood->name);
}

void DialogueItem::ShowText(const std::string& content) {
    Engine::Text& text = *dialogueContent->TextUI();
    text.SetText(content);
    text.SetVisibleCharacters(0);
    const auto count = static_cast<float>(text.CharacterCount());
    // Both callbacks outlive this method, so they share the value on the heap.
    const auto shown = std::make_shared<float>(0.f);
    // 60 characters take 60 / 30 = 2 seconds. The cast rounds down, so a character appears once
    // its whole number is reached.
    typing = Tweens::Float(
                 text.GetNode(), [shown] { return *shown; },
                 [shown, &text](float value) {
                     *shown = value;
                     text.SetVisibleCharacters(static_cast<size_t>(value));
                 },
                 count, count / CharactersPerSecond)
                 .SetEase(Ease::Linear);
}

void DialogueItem::GiveBack() {
    if (figure) roles->Back(figure->GetNode());
    figure = nullptr;
}

void DialogueItem::Hide() {
    typing.Kill();
    // Killed, not finished: a swap that is under way must not bring its figure in afterwards. The
    // fade is stopped too, and alpha goes back to 1 for whoever comes next.
    moving.Kill();
    Tweens::Kill(*personContainer);
    personContainer->GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    contentContainer->SetActive(false);
    GiveBack();
}

void DialogueItem::BeginDialogue() {
    if (IsFree()) return;
    moving.Finish();
    // Starts from the way out, so Set must have given the item its place before.
    personContainer->SetAnchoredPosition(_PersonPos + _AnimOffset);
    personContainer->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    Tweens::Fade(*personContainer, 1, EnterTime);
    moving = Tweens::MoveAnchored(*personContainer, _PersonPos, EnterTime);
}

void DialogueItem::EndDialogue() {
    moving.Finish();
    contentContainer->SetActive(false);
    Tweens::Fade(*personContainer, 0, EnterTime);
    moving = Tweens::MoveAnchored(*personContainer, _PersonPos + _AnimOffset, EnterTime);
}

}  // namespace Game
