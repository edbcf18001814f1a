/*
 * Declares a play button that shows either a price or a free game, with static functions to work
 * out, check and take that price. A caller gets the costs, tests them with CanPay and hands the
 * same value to Pay.
 */
#pragma once

#include <optional>

#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/yq_button.h"
#include "game/common.h"

namespace Game {

// Starts a level for its price. A ticket stands for one entry.
class StartGamePlayButton final : public YQButton {
public:
    struct Costs {
        // Both zero: the entry is free.
        int tickets = 0, coins = 0;
    };
    static Costs GetCosts(int levelNumber, int multiple);
    static bool CanPay(const Costs& costs);
    static void Pay(const Costs& costs);

    void ShowPrice(const Costs& costs);
    void ShowFree(std::optional<DateTime> until = {});

private:
    Handle<Node> price, freePlay, ticketImage, coinImage;
    Handle<CountDownControl> freePlayLeft;
    Handle<YQText> ticketText, coinText, plusText;
    TEMPLATE_FIELDS(StartGamePlayButton, YQButton, price, freePlay, freePlayLeft, ticketImage, coinImage,
                    ticketText, coinText, plusText)
};

}  // namespace Game
