#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/ui/yq_text.h"
#include "game/common.h"
#include "game/data/tables/config_helper.h"

namespace Game {

// Makes a text the name of the game, as the window bears it.
class GameTitle final : public UIBaseBehaviour {
protected:
    void Init() override { GetNode().Get<YQText>()->SetText(ConfigHelper::AppName); }
    TEMPLATE_FIELDS(GameTitle, UIBaseBehaviour)
};

COMPONENT(GameTitle)

}  // namespace Game
