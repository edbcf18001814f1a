#pragma once

#include "game/data/services/activities.h"
#include "game/modes/tool_button.h"

// The tools below the Klondike table. Hint and undo are free; the others are bought three at a time.
namespace Game {

class KlondikePaidTool : public ToolButton {
protected:
    void UseWithCoin(int coins) override;
    TEMPLATE_FIELDS(KlondikePaidTool, ToolButton)
};

class MagicTool final : public KlondikePaidTool {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::MagicActivity; }

    Handle<Node> AnimIcon;  // the wand
    TEMPLATE_FIELDS(MagicTool, KlondikePaidTool, AnimIcon)
};

class ShuffleTool final : public KlondikePaidTool {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::ShuffleActivity; }
    TEMPLATE_FIELDS(ShuffleTool, KlondikePaidTool)
};

class HintTool final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::None; }
    TEMPLATE_FIELDS(HintTool, ToolButton)
};

// Held down, it takes back one move after the other.
class ReverseTool final : public ToolButton {
public:
    std::string ToolType() const override;
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::None; }
    void OnPointerDown(const PointerEvent& event) override;
    void LongPress() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    Routine RepeatWhileDown();
    int press = 0;
    bool wasHeld = false;  // at the last press
    TEMPLATE_FIELDS(ReverseTool, ToolButton)
};

}  // namespace Game
