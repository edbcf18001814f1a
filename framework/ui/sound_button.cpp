/*
 * Shows one of two nodes and hides the other.
 */
#include "framework/ui/sound_button.h"

namespace Game {

COMPONENT(SoundButton)

void SoundButton::SetStatus(bool on) {
    onContainer->SetActive(on);
    offContainer->SetActive(!on);
}

}  // namespace Game
