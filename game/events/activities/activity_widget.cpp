#include "game/events/activities/activity_widget.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/config_helper.h"
#include "game/data/page_id.h"

namespace Game {

COMPONENT(ActivityWidget)

void ActivityWidget::Init() {
    watchAdDiscount->SetText(Fmt("-{0}%", ConfigHelper::TicketDiscountRatio * 100));
    watchAdButton->AddListener([] {
        PopupManager& popups = PopupManager::Instance();
        popups.Insert(PageId::WatchAdForDiscountPopup, [](bool, const PageData&) {
            PopupManager::Instance().Enqueue(PageId::StartGamePopup);
        });
        popups.Close(PageId::StartGamePopup);
    });
    keepWinButton->AddListener([] { PopupManager::Instance().Open(PageId::KeepWinPopup); });
}

void ActivityWidget::Show(GameActivityCategory category, bool show) {
    GetNode().SetActive(true);
    if (category == GameActivityCategory::None) return watchAdContainer->SetActive(show);
    if (category != GameActivityCategory::KeepWinActivity) return;
    keepWinContainer->SetActive(show);
    if (!show) return;
    countdown->SetValue("StartGamePage_" + EnumName(category),
                        IGameActivities::Current().GetActivity(category)->EndTime,
                        [this] { keepWinContainer->SetActive(false); });
}

void ActivityWidget::Hide() {
    for (const auto& part : {watchAdContainer, keepWinContainer}) part->SetActive(false);
    GetNode().SetActive(false);
}

}  // namespace Game
