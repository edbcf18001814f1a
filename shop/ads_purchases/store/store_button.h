#pragma once

#include "framework/ui/widgets/top_menu.h"
#include "game/common.h"

namespace Game {

// The player's coins in the top bar, and the way to more.
class StoreButton final : public StoreButtonBase {
protected:
    void OnStart() override;

private:
    TEMPLATE_FIELDS(StoreButton, StoreButtonBase)
};

}  // namespace Game
