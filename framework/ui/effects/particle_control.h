#pragma once

#include <vector>

#include "framework/core/behaviour/base_behaviour.h"
#include "framework/core/single_instance.h"

namespace Pellam {

// Hides all decorations while a popup covers the screen, and brings them back as they were.
class ParticleControl final : public SingleInstanceBase<ParticleControl> {
public:
    void AddPtcl(Node& node) { ptclList.push_back({node, {}}); }
    void HideItem();
    void ResumeItem();

private:
    struct Decoration {
        Handle<Node> node;
        std::optional<Vec3> shownScale;  // while it is hidden
    };
    std::vector<Decoration> ptclList;
};

// Marks a decoration that is to be hidden with the others.
class ParticleWidget final : public BaseBehaviour {
protected:
    void Init() override { ParticleControl::Instance().AddPtcl(GetNode()); }
    TEMPLATE_FIELDS(ParticleWidget, BaseBehaviour)
};

}  // namespace Pellam
