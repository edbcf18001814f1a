/*
 * Keeps a designer's edits to one card apart from the card's own data until they are accepted.
 * Init copies the editable fields out, Check tries them on a copy of the data, and RenewDataFromUI
 * writes them back together with the node's place.
 */
#include "game/tripeaks/editor/card_item_in_level_editor.h"

#include "framework/ui/pages/msg_box.h"
#include "game/tripeaks/levels/level_check.h"

namespace Game {

COMPONENT(CardItemInLevelEditor)

void CardItemInLevelEditor::Init(CardDataPtr data) {
    // Has to come before the move below, which may leave `data` empty.
    editorData = CardDataInEditor::Construct(*data);
    card->Init(std::move(data));
    SetSelected(false);
}

void CardItemInLevelEditor::SetSelected(bool value) {
    selected = value;
    selectedContainer->SetActive(value);
}

bool CardItemInLevelEditor::Check() const {
    CardData edited = *card->Data;
    edited.CardType = editorData.cardType;
    edited.IsShow = editorData.isShow;
    edited.NodeParams = editorData.nodeParams;
    const std::string fault = DesignFault(edited);
    if (!fault.empty()) MsgBox::Toast(fault);
    return fault.empty();
}

void CardItemInLevelEditor::RenewDataFromUI() {
    const Node& node = GetNode();
    CardData& data = *card->Data;
    // Place, turn and scale have no copy in editorData; they are read from the node itself.
    const Vec3 place = node.LocalPosition(), scale = node.LocalScale();
    const auto turn = node.LocalRotation();
    data.CardType = editorData.cardType;
    data.IsShow = editorData.isShow;
    data.NodeParams = editorData.nodeParams;
    data.Position = {place.x, place.y, place.z};
    data.Rotation = {turn.x, turn.y, turn.z, turn.w};
    data.Scale = {scale.x, scale.y, scale.z};
}

}  // namespace Game
