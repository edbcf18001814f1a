#pragma once

#include "engine/widgets/particles.h"
#include "game/tripeaks/cards/card_item.h"

namespace Game {

// A card cut in two: the same card twice, each seen on one side of the cut.
class SplitCardItem final : public UIBaseBehaviour {
public:
    void Init(const CardData& data);
    // The halves fall apart, and go back to their pool.
    void SetAnim(bool fromLeft, float seconds);

private:
    Handle<Node> up, down;
    Handle<CardItem> upCard, downCard;
    Handle<Particles> redFragmentPtcl, blackFragmentPtcl;
    TEMPLATE_FIELDS(SplitCardItem, UIBaseBehaviour, up, down, upCard, downCard, redFragmentPtcl,
                    blackFragmentPtcl)
};

}  // namespace Game
