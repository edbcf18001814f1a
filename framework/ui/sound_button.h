#pragma once

#include "framework/ui/yq_button.h"

namespace Game {

// Shows whether music or sound is on; whoever owns the switch flips it at the click.
class SoundButton final : public Pellam::YQButton {
public:
    void SetStatus(bool on);

private:
    Engine::Handle<Engine::Node> onContainer;
    Engine::Handle<Engine::Node> offContainer;
    TEMPLATE_FIELDS(SoundButton, YQButton, onContainer, offContainer)
};

}  // namespace Game
