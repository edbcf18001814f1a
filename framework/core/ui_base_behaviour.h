#pragma once

#include "engine/scene/canvas_group.h"
#include "framework/core/base_behaviour.h"

namespace Pellam {

// Base of every component of the user interface: pages, rows, widgets.
class UIBaseBehaviour : public BaseBehaviour {
public:
    Node& RectT() const { return GetNode(); }
    // Added when the node has none.
    Engine::CanvasGroup& CanvasGroup() const { return GetNode().GetOrAdd<Engine::CanvasGroup>(); }

    TEMPLATE_FIELDS(UIBaseBehaviour, BaseBehaviour)
};

}  // namespace Pellam
