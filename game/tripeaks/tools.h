/*
 * Gives three tools of a level their identity. Each class answers two questions for its ToolButton
 * base: which reward type names the tool, and which activity category it belongs to. TriPeaksGame
 * reads the reward type when it counts free uses; how the buttons act is set there too.
 */
#pragma once

#include "game/data/reward_type.h"
#include "game/modes/tool_button.h"

// The tools of a level.
namespace Game {

class AddFiveCardsButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::FiveCards; }
    GameActivityCategory ActivityCategory() const override {
        return GameActivityCategory::AddFiveCardsActivity;
    }
    TEMPLATE_FIELDS(AddFiveCardsButton, ToolButton)
};

class BackButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::BackTool; }
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::BackActivity; }
    TEMPLATE_FIELDS(BackButton, ToolButton)
};

class WildButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::WildCard; }
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::WildActivity; }
    TEMPLATE_FIELDS(WildButton, ToolButton)
};

}  // namespace Game
