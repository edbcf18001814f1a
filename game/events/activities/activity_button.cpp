#include "game/events/activities/activity_button.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "game/data/services/activities.h"

namespace Game {

COMPONENT(ActivityButton)

void ActivityButton::SetActive(bool isActive) {
    constexpr auto event = GameActivityCategory::CollectTargetActivity;
    IGameActivities& activities = IGameActivities::Current();
    const bool show = isActive && activities.HasStart(event);
    GetNode().SetActive(show);
    if (!show) return countDownControl->RemoveTimer();
    countDownControl->SetValue("ActivityButtonTimer", activities.GetActivity(event)->EndTime, [this] {
        GetNode().SetActive(false);
        MessageHub::Instance().Broadcast(MessageId::ActivityOver);
    });
}

}  // namespace Game
