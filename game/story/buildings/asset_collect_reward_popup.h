/*
 * Declares the harvest popup, whose ad path and direct path share one amount and one way of
 * paying.
 */
#pragma once

#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/common.h"

namespace Game {

// The harvest of all buildings. What whole groups add comes once in eight hours.
class AssetCollectRewardPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    // Takes whether any extra share exists, not whether it counts now; that depends on the running
    // wait.
    void ShowBonusTimer(bool hasBonus);
    void SetButtonsInteractable(bool interactable);
    void WatchAd();
    void Collect();

    Handle<YQText> extraIncreaseText, assetIncomeText, totalIncomeText, watchAdTotalText;
    Handle<YQButton> watchButton, collectButton, maskButton;
    Handle<CountDownControl> countDown;
    Handle<Engine::CanvasGroup> extraIncomeMaskCg;
    // Coins still to be paid in this opening. Set anew by BeforeOpen and back to 0 once Collect
    // has paid.
    int _CurrentRewardCnt = 0;
    TEMPLATE_FIELDS(AssetCollectRewardPopup, Popup, extraIncreaseText, assetIncomeText, totalIncomeText,
                    watchAdTotalText, watchButton, collectButton, maskButton, countDown, extraIncomeMaskCg)
};

}  // namespace Game
