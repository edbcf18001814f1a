#pragma once

#include "engine/widgets/image.h"
#include "game/cards/card_types.h"
#include "game/tripeaks/cards/card_property_base.h"

namespace Game {

// Holds a part of the board under its cloud until a card of each wanted suit has been played.
class CardPropertyCloudLock final : public CardPropertyBase {
public:
    void Initial() override;
    void SetSuits(const std::vector<CardSuit>& suits);
    // Those that have been played stand out.
    void SetCollected(const std::vector<bool>& collected);
    Node& LockTop() const { return *lockTop; }

private:
    Handle<Node> lockTop;
    std::vector<Handle<Image>> sockets;
    std::vector<bool> shown;
    TEMPLATE_FIELDS(CardPropertyCloudLock, CardPropertyBase, lockTop, sockets)
};

}  // namespace Game
