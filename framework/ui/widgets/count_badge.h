#pragma once

#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/ui/yq_text.h"

namespace Pellam {

// How many things wait behind a button. Springs up when there are more of them, and is gone when there are
// none.
class CountBadge final : public UIBaseBehaviour {
public:
    void Show(int number);

private:
    Handle<YQText> count;
    int shown = 0;
    TEMPLATE_FIELDS(CountBadge, UIBaseBehaviour, count)
};

}  // namespace Pellam
