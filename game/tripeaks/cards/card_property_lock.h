#pragma once

#include "engine/widgets/image.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

// The key's way into its lock.
class CardPropertyLock final : public CardPropertyBase {
public:
    void Initial() override;
    // Both cards are transparent when `opened` runs.
    void Open(Node& keyCard, Node& lockCard, std::function<void()> opened);

private:
    void Turn(Node& lockCard, float side, std::function<void()> opened);

    Handle<Image> keyIcon;
    TEMPLATE_FIELDS(CardPropertyLock, CardPropertyBase, keyIcon)
};

}  // namespace Game
