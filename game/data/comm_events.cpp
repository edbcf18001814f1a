/*
 * Builds an event from the caller's categories and adds what is known of the player and the frame
 * rate. Sending it is left to the caller.
 */
#include "game/data/comm_events.h"

#include "framework/ui/widgets/fps_script.h"
#include "game/data/player/user_info.h"

namespace Game::CommHelper {

EventEntity CreateEventEntity(const std::string& module, EventCategory eventCategory,
                              const std::string& eventSubCategory, const std::string& thirdCategory,
                              const std::string& remark, EventPriority eventPriority) {
    const UserInfo& user = UserInfo::Instance();
    EventEntity event;
    event.EventPriority = eventPriority;
    event.EventCategory = eventCategory;
    event.SubCategory = eventSubCategory;
    event.ThirdCategory = thirdCategory;
    event.Remark = remark;
    event.UserId = user.UserId;
    event.Module = module;
    // The script may not exist yet, so it is tested before use, and 0 is reported instead.
    event.AddParameter("FPS", FPSScript::Exists() ? FPSScript::Instance()->FPS : 0);
    // The parameter is left out, not sent empty, when there is no id.
    if (!user.FacebookId.empty()) event.AddParameter("FacebookId", user.FacebookId);
    return event;
}

}  // namespace Game::CommHelper
