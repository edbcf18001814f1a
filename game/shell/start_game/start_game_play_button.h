#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// Starts a level for its price. A ticket stands for one entry.
class StartGamePlayButton final : public YQButton {
public:
    struct Costs {
        int tickets = 0, coins = 0;
    };
    static Costs GetCosts(int levelNumber, int multiple);
    // False, and nothing taken, when the player can't pay.
    static bool Play(int levelNumber, int multiple);

    void ShowPrice(int levelNumber, int multiple);

private:
    Handle<Node> ticketImage, coinImage;
    Handle<YQText> ticketText, coinText, plusText;
    TEMPLATE_FIELDS(StartGamePlayButton, YQButton, ticketImage, coinImage, ticketText, coinText, plusText)
};

}  // namespace Game
