/*
 * Opens the free-coin popup on a press and shows how long the break from ads still lasts. The
 * countdown is set up at the start and again on each AddNoAdsTime message, reading the end time
 * afresh from the activities.
 */
#include "shop/ads_purchases/ads/watch_ad_button.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"

namespace Game {

COMPONENT(WatchAdButton)

void WatchAdButton::OnStart() {
    AddListener([] { PopupManager::Instance().Enqueue(PageId::FreeCoinByWatchAdPopup); });
    MessageHub::Instance().AddListener(MessageId::AddNoAdsTime, [this](const Args&) { AddTimer(); });
    // A break may already be running when the button appears, and no message would tell of it.
    AddTimer();
    GetNode().SetActive(!ConfigHelper::Instance().AdmobRewardedUnitIds.empty());
}

void WatchAdButton::AddTimer() {
    IGameActivities& activities = IGameActivities::Current();
    const bool runs = activities.HasStart(GameActivityCategory::NoAds);
    countDown->SetActive(runs);
    if (runs)
        countDown->SetValue("WatchAdNoAdsTimer", activities.GetActivity(GameActivityCategory::NoAds)->EndTime,
                            [this] { countDown->SetActive(false); });
}

}  // namespace Game
