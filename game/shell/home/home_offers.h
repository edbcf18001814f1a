#pragma once

#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/modes/home_feature.h"

namespace Game {

// Points at the play button where the table of levels asks for it.
class FirstLevelsGuide final : public UIBaseBehaviour, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::FirstLevels; }
    bool Offer() override;
    TEMPLATE_FIELDS(FirstLevelsGuide, UIBaseBehaviour)
};

}  // namespace Game
