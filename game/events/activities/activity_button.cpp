/*
 * Runs the home screen's event button: it can begin an event, shows the time left of the hunt and
 * opens the hunt's page. Offer asks the event rules and starts the activity, while Renew reads the
 * record of the hunt alone, so a row of wins begins here without making the button appear.
 */
#include "game/events/activities/activity_button.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/events/activities/event_rules.h"

namespace Game {

COMPONENT(ActivityButton)

namespace {

constexpr auto event = GameActivityCategory::CollectTargetActivity;

// The activity starts before its page is queued, so that the page finds a running record with an
// end time. Play follows whether or not the page was cancelled.
bool Begin(GameActivityCategory category, int minutes, const char* page) {
    IGameActivities::Current().StartActivity(category, minutes);
    PopupManager::Instance().Enqueue(page, [](bool, const PageData&) { IHomeScreen::Current().Play(); });
    return true;
}

}  // namespace

void ActivityButton::Init() {
    YQButton::Init();
    AddListener([] {
        if (!IGameActivities::Current().HasStart(event)) return;
        PopupManager::Instance().Enqueue(PageId::CollectCloverRewardDetailPopup,
                                         [](bool cancelled, const PageData&) {
                                             if (!cancelled) IHomeScreen::Current().Play();
                                         });
    });
}

bool ActivityButton::Offer() {
    // The hunt is asked first. When both events could start, the row of wins has to wait for a
    // later call.
    if (EnableStartCollectCloverActivity())
        return Begin(event, ConfigHelper::Instance().CollectCloverMinutes, PageId::CollectCloverPopup);
    if (EnableStartKeepWinActivity())
        return Begin(GameActivityCategory::KeepWinActivity, ConfigHelper::Instance().KeepWinMinutes,
                     PageId::KeepWinPopup);
    return false;
}

void ActivityButton::Renew() {
    IGameActivities& activities = IGameActivities::Current();
    const bool show = activities.HasStart(event);
    GetNode().SetActive(show);
    // Leaves before GetActivity is dereferenced below; once HasStart has said yes, there is a
    // record.
    if (!show) return countDownControl->RemoveTimer();
    countDownControl->SetValue("ActivityButtonTimer", activities.GetActivity(event)->EndTime, [this] {
        GetNode().SetActive(false);
        MessageHub::Instance().Broadcast(MessageId::ActivityOver);
    });
}

}  // namespace Game
