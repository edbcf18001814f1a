#include "shop/ads_purchases/prompts/rate.h"

#include "engine/platform/open_url.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/message_popups.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_outside.h"

namespace Pellam::Android {

// The desktop asks nobody for a review. It says so, and where the stars stay.
void Rate::Do(bool inApp, std::function<void()> afterCompleted) {
    const auto after = [afterCompleted = std::move(afterCompleted)](bool, const PageData&) {
        if (afterCompleted) afterCompleted();
    };
    const std::string store = Game::CommHelper::StorePage();
    if (!inApp && !store.empty()) {
        OpenUrl(store);
        return after(false, {});
    }
    PopupManager::Instance().Open("MessagePopup", after, MessageData{LocalizedText("txtRateThanks")});
}

}  // namespace Pellam::Android
