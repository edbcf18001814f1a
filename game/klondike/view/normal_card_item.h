#pragma once

#include "game/cards/card_base_item.h"
#include "game/klondike/rules/klondike_table.h"

namespace Game {

// A card of Klondike: it can be tapped and dragged, and always wears the first skin.
class NormalCardItem final : public CardBaseItem, public DragListener {
public:
    using DragAction = std::function<void(NormalCardItem&, const PointerEvent&)>;

    // Its number on the table; the view's record follows the card there.
    int Id() const { return Data->SerialNo; }
    Vec3 Place() const { return {Data->Position[0], Data->Position[1]}; }

    void Init(CardDataPtr data);
    void SetClick(std::function<void(NormalCardItem&)> click);
    DragAction BeginDrag, Drag, EndDrag;

    bool IsAvailable() const override { return Data->Category != CardCategory::Desk || Data->IsShow; }
    // Whether it still shows the side it lay on before.
    bool HasToTurn() const { return Back().ActiveSelf() == Data->IsShow; }
    void RenewUI();
    // Ends every motion where it should have led.
    void Settle();
    void Hold();   // in the player's hand
    void Shake();  // says no
    void SetBorder(bool show) { CardBorderRect->SetActive(show); }

    void OnPointerDown(const PointerEvent& event) override { YQButton::OnPointerDown(event); }
    void OnPointerClick(const PointerEvent&) override { InvokeClick(); }
    void OnBeginDrag(const PointerEvent& event) override { Tell(BeginDrag, event); }
    void OnDrag(const PointerEvent& event) override { Tell(Drag, event); }
    void OnEndDrag(const PointerEvent& event) override { Tell(EndDrag, event); }

private:
    const CardSprites& BackSkin() const override;
    const CardSprites& FrontSkin() const override;
    void Tell(const DragAction& action, const PointerEvent& event) {
        if (action) action(*this, event);
    }

    Handle<Node> CardBorderRect;
    TEMPLATE_FIELDS(NormalCardItem, CardBaseItem, CardBorderRect)
};

// What lies under the stock. Like a card it can be tapped while others come to lie on it, and a thumb that
// slides over it taps.
class StockPlace final : public YQButton, public DragListener {
public:
    void OnBeginDrag(const PointerEvent&) override { InvokeClick(); }
    void OnDrag(const PointerEvent&) override {}
    TEMPLATE_FIELDS(StockPlace, YQButton)
};

}  // namespace Game
