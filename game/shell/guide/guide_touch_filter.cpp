#include "game/shell/guide/guide_touch_filter.h"

#include "engine/input/pointer.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup.h"

namespace Game {

COMPONENT(GuideTouchFilter)

// On the target, so that what this lies on can't be pulled away from under the guide.
class GuideTouchFilter::NoDrag final : public Engine::Component,
                                       public Engine::DragListener,
                                       public Engine::WheelListener {
    void OnDrag(const PointerEvent&) override {}
    void OnWheel(const PointerEvent&, float) override {}
};

void GuideTouchFilter::LetTap(Node& newTarget) {
    LetNothing();
    target = newTarget;
    noDrag = newTarget.Add<NoDrag>();
}

void GuideTouchFilter::LetNothing() {
    if (noDrag) target->Remove(*noDrag);
    target = nullptr;
    noDrag = nullptr;
}

bool GuideTouchFilter::Meets(Vec2 point) const {
    return !target || !CanTap(*target, GetNode().LocalToWorld(point));
}

bool GuideTouchFilter::CanTap(const Node& node, Vec2 place) const {
    const Engine::DrawList list(Scene::Current().Root());
    const auto* touched = list.Touched(place, &GetNode().GetInParents<Popup>()->GetNode());
    return touched && touched->interactable && touched->graphic->GetNode().IsInside(node);
}

// Only another popup hides it: much of what is pointed at takes no touch itself.
bool GuideTouchFilter::CanSee(const Node& node, Vec2 place) const {
    const Engine::DrawList list(Scene::Current().Root());
    const auto* touched = list.Touched(place, &GetNode().GetInParents<Popup>()->GetNode());
    const Popup* over = touched ? touched->graphic->GetNode().GetInParents<Popup>() : nullptr;
    return !over || over == node.GetInParents<Popup>();
}

}  // namespace Game
