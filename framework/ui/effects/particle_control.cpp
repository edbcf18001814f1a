/*
 * Hides registered nodes by scaling them to 0; a filled `shownScale` both marks a node as hidden
 * and holds what ResumeItem restores.
 */
#include "framework/ui/effects/particle_control.h"

namespace Pellam {

COMPONENT(ParticleWidget)

void ParticleControl::HideItem() {
    std::erase_if(ptclList, [](const Decoration& decoration) { return !decoration.node; });
    for (auto& [node, shownScale] : ptclList) {
        // Without the first test a second HideItem would save 0 as the scale to restore.
        if (shownScale || !node->Active()) continue;
        shownScale = node->LocalScale();
        node->SetLocalScale(0);
    }
}

void ParticleControl::ResumeItem() {
    for (auto& [node, shownScale] : ptclList) {
        if (node && shownScale) node->SetLocalScale(*shownScale);
        shownScale.reset();
    }
}

}  // namespace Pellam
