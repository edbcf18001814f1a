#pragma once

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/modes/active_level.h"

namespace Game {

enum class GameActivityCategory : int;

// A button that spends a tool: free uses first, then coins, at a price that rises within a level. While a
// timed activity runs, the first use of each level is free. What a use does is for its view to say.
class ToolButton : public YQButton {
public:
    virtual std::string ToolType() const = 0;  // a reward name
    virtual GameActivityCategory ActivityCategory() const = 0;

    using ShortOfCoin = std::function<void(const std::string& type)>;
    using AfterUse = std::function<void(const std::string& type, int cost)>;
    // `shortOfCoin` when the player can't pay, `afterUse` with the coins paid.
    void SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse);
    std::function<bool()> EnableUse = [] { return true; };
    std::function<void()> AfterUnenableUse;

    virtual void StartNew(const std::shared_ptr<ActiveLevel>& level);
    virtual void UpdateUI();
    // As if it had been tapped.
    void TryToUse();
    // The last use comes back as it was paid, and the price with it.
    void TakeBack(int cost);
    int UseTimes = 0;  // in this level

protected:
    // Heard after a use. A tool without one is silent when it is refused as well.
    virtual const char* UseSound() const { return nullptr; }
    virtual int GetCost() const;
    virtual void UseWithCoin(int coins);
    bool HasInfinityActiv() const;
    void ShowActivity(const std::string& timerId, std::function<void()> ended);
    int FreeTimes() const;

    Handle<Node> coinContainer, freeContainer, infinityContainer;
    OptionalHandle<YQText> coinNumberText;
    Handle<YQText> freeNumberText;
    Handle<CountDownControl> countDown;

    std::shared_ptr<ActiveLevel> _Level;

private:
    void Use();
    void Used(int cost);

    ShortOfCoin _ShortOfCoin;
    AfterUse _AfterUse;
    int _CostCoinTimes = 0, _CurrentCost = 0;
    bool _FirstByActivity = false;
    TEMPLATE_FIELDS(ToolButton, YQButton, coinContainer, coinNumberText, freeContainer, freeNumberText,
                    infinityContainer, countDown)
};

}  // namespace Game
