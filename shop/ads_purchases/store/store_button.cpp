#include "shop/ads_purchases/store/store_button.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/page_id.h"

namespace Game {

COMPONENT(StoreButton)

void StoreButton::OnStart() {
    AddListener([] {
        const Popup* top = PopupManager::Instance().GetTop();
        if (top && top->Id() == PageId::StorePopup) return;
        CommHelper::OpenStore(true, [](bool cancelled, const PageData&) {
            // Whoever leaves without buying may want free coins soon: asking makes an ad load.
            if (cancelled) CommHelper::EnabledShowRewardAd();
        });
    });
}

}  // namespace Game
