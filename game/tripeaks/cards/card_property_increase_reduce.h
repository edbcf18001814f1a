#pragma once

#include "engine/widgets/image.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

// Shows a number that changes with every move, like the wheel of a counter.
class CardPropertyIncreaseReduce final : public CardPropertyBase {
public:
    void Initial() override;
    void SetNum(int cardNum);
    void TurnSigns(float degrees);
    // The wheel turns up for a higher number, or down.
    void Roll(int cardNum, bool up);

private:
    struct Box {
        Handle<Node> container;
        Handle<Image> number, suit, centre;
        void Show(int cardNum) const;
        void BindFields(FieldBinder& binder) {
            binder.All("container, number, suit, centre", container, number, suit, centre);
        }
    };

    Handle<Node> gear;
    std::vector<Box> boxes;
    size_t shown = 0;
    TEMPLATE_FIELDS(CardPropertyIncreaseReduce, CardPropertyBase, gear, boxes)
};

}  // namespace Game
