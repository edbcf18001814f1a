#pragma once

#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/services/ads.h"

namespace Game {

// Coins for an ad, as often as the day allows. Every fifth one brings a wild card and a break from ads.
class FreeCoinByWatchAdPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void WatchAd();
    void AfterAd(const RewardInfo& reward);

    static constexpr int N = 5;
    Handle<ProgressBar> progressBar;
    Handle<YQText> remark;
    Handle<YQButton> watchaAd;
    TEMPLATE_FIELDS(FreeCoinByWatchAdPopup, Popup, progressBar, remark, watchaAd)
};

}  // namespace Game
