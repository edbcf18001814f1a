#pragma once

#include "engine/widgets/effects.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/data/records/reward_type.h"
#include "game/data/services/activities.h"

namespace Game {

// What BuyBoosterToolPopup is opened with.
struct BoosterOffer {
    std::string ToolType;
    int Price = 0;  // of one
    int Count = 1;
};

// A booster to take along into a level. It costs as many free uses as the chosen multiplier says; a timed
// activity gives it for nothing.
class BoosterTool : public YQButton {
public:
    virtual std::string ToolType() const = 0;
    virtual GameActivityCategory ActivityCategory() const = 0;

    // `purchase` when the player wants it and has too few.
    void SetPurchase(std::function<void(BoosterTool&)> purchase);
    void SetMultiple(int multiple);
    void UpdateUI();
    void ShowShiny(bool show);
    bool HasInfinityActiv() const { return IGameActivities::Current().HasStart(ActivityCategory()); }
    int FreeTimes() const;
    int UnlockLevel() const;
    bool IsLock() const;

    bool IsSelected = false;

private:
    void Tap();
    void ShowActivity(bool runs);

    std::function<void(BoosterTool&)> purchase;
    int Multiple = 1;
    Handle<Node> lockContainer, selected, coinContainer, freeContainer;
    Handle<YQText> freeNumberText;
    Handle<CountDownControl> countDown;
    Handle<Shine> shiny;
    TEMPLATE_FIELDS(BoosterTool, YQButton, lockContainer, selected, coinContainer, freeContainer,
                    freeNumberText, countDown, shiny)
};

class RemoveThreeCardsTool final : public BoosterTool {
public:
    std::string ToolType() const override { return RewardType::RemoveThreeCards; }
    GameActivityCategory ActivityCategory() const override {
        return GameActivityCategory::RemoveThreeCardsActivity;
    }
    TEMPLATE_FIELDS(RemoveThreeCardsTool, BoosterTool)
};

class RemoveCardsTool final : public BoosterTool {
public:
    std::string ToolType() const override { return RewardType::RemoveCards; }
    GameActivityCategory ActivityCategory() const override {
        return GameActivityCategory::RemoveCardsActivity;
    }
    TEMPLATE_FIELDS(RemoveCardsTool, BoosterTool)
};

class DeskWildTool final : public BoosterTool {
public:
    std::string ToolType() const override { return RewardType::DeskWild; }
    GameActivityCategory ActivityCategory() const override { return GameActivityCategory::DeskWildActivity; }
    TEMPLATE_FIELDS(DeskWildTool, BoosterTool)
};

}  // namespace Game
