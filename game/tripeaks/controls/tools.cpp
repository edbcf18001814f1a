/*
 * Gives each tool button its activity category, and switches the wild button between a resting
 * look and a tip.
 */
#include "game/tripeaks/controls/tools.h"

#include <utility>

#include "game/data/services/activities.h"

namespace Game {

COMPONENT(AddFiveCardsButton)
COMPONENT(BackButton)
COMPONENT(WildButton)

GameActivityCategory AddFiveCardsButton::ActivityCategory() const {
    return GameActivityCategory::AddFiveCardsActivity;
}
GameActivityCategory BackButton::ActivityCategory() const {
    return GameActivityCategory::BackActivity;
}
GameActivityCategory WildButton::ActivityCategory() const {
    return GameActivityCategory::WildActivity;
}

namespace {

constexpr const char *RestAnimation = "wangnengpai_static", *TipAnimation = "wangnengpai_Tips";

}  // namespace

void WildButton::StartNew(const std::shared_ptr<ActiveLevel>& level) {
    ToolButton::StartNew(level);
    AnimUI(false);
}

void WildButton::AnimUI(bool tip) {
    // Only a step from calm to calm ends here. A repeated tip starts the jump and the shine again,
    // and calming down after a tip stops both.
    if (!std::exchange(tips, tip) && !tip) return;
    shine->Stop();
    shine->SetFactor(0);
    figure->Play(tip ? TipAnimation : RestAnimation);
    if (!tip) return;
    // Queued behind the tip, so the figure comes to rest without another call.
    figure->Queue(RestAnimation);
    shine->Play();
}

}  // namespace Game
