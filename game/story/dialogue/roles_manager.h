#pragma once

#include <map>

#include "engine/widgets/figure.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "game/common.h"

namespace Game {

// The figures of those who speak. There is one of each: who shows it borrows it.
class RolesManager final : public UIBaseBehaviour {
public:
    // Finds every role's figure by the name that the table gives it.
    void Initial();
    Figure* GetRole(int roleId) const;
    // The animation that shows a mood; none if the figure hasn't got it.
    const FigureAnimation* GetAnimation(int roleId, int emojiId) const;
    void Back(Node& roleObj) { roleObj.SetParent(GetNode()); }

private:
    std::map<int, Handle<Figure>> _Roles;
    TEMPLATE_FIELDS(RolesManager, UIBaseBehaviour)
};

}  // namespace Game
