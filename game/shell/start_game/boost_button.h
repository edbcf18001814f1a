#pragma once

#include "engine/widgets/effects.h"
#include "framework/ui/yq_button.h"
#include "game/data/records/level_records.h"

namespace Game {

// Chooses how many times the entry is paid, and the winnings with it.
class BoostButton final : public UIBaseBehaviour {
public:
    std::function<void()> AfterClick;

    const BoostEntity& Multiple() const;
    void Set(int multiple);
    // Offers the rows that the player's level has opened.
    void SetActive(bool show);
    bool EnableIncrease() const { return MaxMultiple > 1; }
    void StopAllShiny();

protected:
    void Init() override;

private:
    void Step(int by);
    void UpdateUI();

    Handle<YQButton> increaseButton, decreaseButton;
    Handle<YQText> titleText, gemNumberText;
    std::vector<Handle<Node>> containers;  // one a row
    std::vector<Handle<Shine>> uiShinys;
    int _SerialNo = 1, MaxMultiple = 1;
    TEMPLATE_FIELDS(BoostButton, UIBaseBehaviour, increaseButton, decreaseButton, titleText, gemNumberText,
                    containers, uiShinys)
};

}  // namespace Game
