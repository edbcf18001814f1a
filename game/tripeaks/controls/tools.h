#pragma once

#include "engine/widgets/effects.h"
#include "engine/widgets/figure.h"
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
    void SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse) override;
    TEMPLATE_FIELDS(BackButton, ToolButton)
};

class WildButton final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override;
    void SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse) override;
    void StartNew(const std::shared_ptr<ActiveLevel>& level) override;
    // The card on it jumps and shines, or calms down.
    void AnimUI(bool tip);

private:
    Handle<Figure> figure;
    Handle<Shine> shine;
    bool tips = false;
    TEMPLATE_FIELDS(WildButton, ToolButton, figure, shine)
};

}  // namespace Game
