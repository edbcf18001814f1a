/*
 * Sets three level tools apart on top of ToolButton: their overrides supply the tool type, the
 * activity category and, for two of them, a sound. Only the wild button adds state, a tip flag
 * that its StartNew clears.
 */
#pragma once

#include "engine/widgets/effects.h"
#include "engine/widgets/figure.h"
#include "game/data/records/reward_type.h"
#include "game/data/tables/res_path.h"
#include "game/modes/tool_button.h"

// The tools of a level.
namespace Game {

class AddFiveCardsButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::FiveCards; }
    GameActivityCategory ActivityCategory() const override;
    TEMPLATE_FIELDS(AddFiveCardsButton, ToolButton)
};

class BackButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::BackTool; }
    GameActivityCategory ActivityCategory() const override;

private:
    const char* UseSound() const override { return ResPath::UseBackToolAudio; }
    TEMPLATE_FIELDS(BackButton, ToolButton)
};

class WildButton final : public ToolButton {
public:
    std::string ToolType() const override { return RewardType::WildCard; }
    GameActivityCategory ActivityCategory() const override;
    // Runs the base start first, then ends a tip that is still on from before.
    void StartNew(const std::shared_ptr<ActiveLevel>& level) override;
    // The card on it jumps and shines, or calms down.
    void AnimUI(bool tip);

private:
    const char* UseSound() const override { return ResPath::UseWildCardAudio; }

    Handle<Figure> figure;
    Handle<Shine> shine;
    // What AnimUI was last asked for; while false, a request to calm down does nothing.
    bool tips = false;
    TEMPLATE_FIELDS(WildButton, ToolButton, figure, shine)
};

}  // namespace Game
