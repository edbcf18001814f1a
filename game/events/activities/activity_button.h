#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/modes/home_feature.h"

namespace Game {

// The way to the hunt for clovers while it lasts, with the time left. Events begin here.
class ActivityButton final : public YQButton, public HomeFeature {
public:
    HomeTurn Turn() const override { return HomeTurn::Event; }
    void Renew() override;
    bool Offer() override;

protected:
    void Init() override;

private:
    Handle<CountDownControl> countDownControl;
    TEMPLATE_FIELDS(ActivityButton, YQButton, countDownControl)
};

}  // namespace Game
