#pragma once

#include "engine/widgets/image.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

// Holds its card until scissors cut it off.
class CardPropertyBalloon final : public CardPropertyBase {
public:
    void Initial() override;
    void Cut();

private:
    Handle<Node> scissorsContainer, scissorsLeft;
    Handle<Image> balloon;
    TEMPLATE_FIELDS(CardPropertyBalloon, CardPropertyBase, scissorsContainer, scissorsLeft, balloon)
};

}  // namespace Game
