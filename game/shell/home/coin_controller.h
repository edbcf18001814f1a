#pragma once

#include "engine/widgets/text.h"
#include "framework/core/behaviour/singleton_component.h"
#include "game/common.h"
#include "game/data/services/coins.h"

namespace Game {

// The player's coins at the top of the screen. More coins are counted up, fewer show at once.
class CoinController final : public SingletonComponent<CoinController>, public ICoinController {
public:
    void RenewCoinToUI(bool playAnimation) override;
    void SetCoinsText(int currentCoins, bool playAnimation);
    int Shown() const { return shown; }

protected:
    void Init() override;

private:
    static Routine DisplayCoinNumber(Handle<CoinController> counter, int from, int to);
    void Write(int coins);

    Handle<Text> coinsText;
    int shown = 0;
    RoutineHandle counting;
    TEMPLATE_FIELDS(CoinController, SingletonComponent<CoinController>, coinsText)
};

}  // namespace Game
