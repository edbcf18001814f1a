#pragma once

#include "engine/input/pointer.h"
#include "game/tripeaks/cards/card_item.h"

namespace Game {

// What a level editor changes on a card.
struct CardDataInEditor {
    CardType cardType{};
    bool isShow = false;
    std::vector<int> nodeParams;

    static CardDataInEditor Construct(const CardData& data) {
        return {data.CardType, data.IsShow, data.NodeParams};
    }
};

// A card of a layout that is being designed: chosen, dragged about, and checked before it is kept.
class CardItemInLevelEditor final : public UIBaseBehaviour, public DragListener {
public:
    using DragAction = std::function<void(CardItemInLevelEditor&, const PointerEvent&)>;

    CardDataInEditor editorData;
    DragAction BeginDrag, Drag, EndDrag;

    void Init(CardDataPtr data);
    bool IsSelected() const { return selected; }
    void SetSelected(bool value);
    // Tells what is wrong.
    bool Check() const;
    // Keeps what was changed.
    void RenewDataFromUI();

    void OnBeginDrag(const PointerEvent& event) override { Tell(BeginDrag, event); }
    void OnDrag(const PointerEvent& event) override { Tell(Drag, event); }
    void OnEndDrag(const PointerEvent& event) override { Tell(EndDrag, event); }

private:
    void Tell(const DragAction& action, const PointerEvent& event) {
        if (selected && action) action(*this, event);
    }

    bool selected = false;
    Handle<CardItem> card;  // on the same node
    Handle<Node> selectedContainer;
    TEMPLATE_FIELDS(CardItemInLevelEditor, UIBaseBehaviour, card, selectedContainer)
};

}  // namespace Game
