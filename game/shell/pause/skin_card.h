#pragma once

#include "engine/widgets/image.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/cards/card_manager.h"

namespace Game {

// A card in any skin, whether the player owns it or not.
class SkinCard final : public UIBaseBehaviour {
public:
    void ShowBack(const CardSprites& skin);
    void ShowFace(const CardSprites& skin, int number);

private:
    Handle<Node> face;
    Handle<Image> plate, rank, suit, centre;
    TEMPLATE_FIELDS(SkinCard, UIBaseBehaviour, face, plate, rank, suit, centre)
};

}  // namespace Game
