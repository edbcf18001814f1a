#pragma once

#include "game/data/services/activities.h"
#include "game/modes/tool_button.h"

// The tools of a level.
namespace Game {

class AddFiveCardsButton final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override;
    TEMPLATE_FIELDS(AddFiveCardsButton, ToolButton)
};

class BackButton final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override;
    TEMPLATE_FIELDS(BackButton, ToolButton)
};

class WildButton final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override;
    TEMPLATE_FIELDS(WildButton, ToolButton)
};

}  // namespace Game
