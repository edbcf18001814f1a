/*
 * Keeps the coin text in step with the player's coins. Both ways in end in SetCoinsText, which
 * either writes the number or starts a routine that counts up to it; Write keeps `shown` equal to
 * the text.
 */
#include "game/shell/home/coin_controller.h"

#include "engine/basics/clock.h"
#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info.h"

namespace Game {

COMPONENT(CoinController)

namespace {
constexpr double CountSeconds = 0.5;
}

void CoinController::Init() {
    SingletonComponent::Init();
    ICoinController::Use(*this);
}

void CoinController::RenewCoinToUI(bool playAnimation) {
    // With 500 coins and 80 of them under way, 420 are shown.
    SetCoinsText(std::max(0, UserInfo::Instance().Coins() - UnderWay), playAnimation);
}

void CoinController::SetCoinsText(int currentCoins, bool playAnimation) {
    // Two running counts would overwrite each other's numbers. The new one starts from what is
    // seen now, even halfway through the old one.
    counting.Stop();
    if (playAnimation && shown < currentCoins)
        counting = StartCoroutine(DisplayCoinNumber(this, shown, currentCoins), true);
    else
        Write(currentCoins);
}

void CoinController::Write(int coins) {
    shown = coins;
    coinsText->SetText(LocalizedNumber(coins));
}

Routine CoinController::DisplayCoinNumber(Handle<CoinController> counter, int from, int to) {
    const double end = Clock::Current().RealSeconds() + CountSeconds;
    for (double left; (left = end - Clock::Current().RealSeconds()) > 0;) {
        const double part = 1 - left / CountSeconds;
        // From 10 to 20 it begins at 11 and reads 15 at half time; the exact end is written after
        // the loop.
        counter->Write(from + static_cast<int>(1 + (double(to) - from - 1) * part));
        co_await NextFrame();
    }
    counter->Write(to);
}

}  // namespace Game
