#pragma once

#include "framework/core/reports/event_entity.h"
#include "game/common.h"

namespace Game::CommHelper {

// `module` is the name of the class that reports; send the event with EventLog.
EventEntity CreateEventEntity(const std::string& module, EventCategory eventCategory,
                              const std::string& eventSubCategory, const std::string& thirdCategory,
                              const std::string& remark, EventPriority eventPriority = EventPriority::Normal);

}  // namespace Game::CommHelper
