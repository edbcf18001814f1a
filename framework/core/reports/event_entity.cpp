/*
 * Stamps an event with universal time when it is created and merges its parameters and fields into
 * one map.
 */
#include "framework/core/reports/event_entity.h"

#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"

namespace Pellam {

EventEntity::EventEntity() : Time(GameContext::UtcNow()) {}

ValueMap EventEntity::GetAllParameters() const {
    ValueMap all = parameters;
    // These assignments follow the copy, so an added parameter named "Remark" gives way to the
    // field.
    all["UserId"] = UserId;
    all["SubCategory"] = SubCategory;
    all["ThirdCategory"] = ThirdCategory;
    all["EventTimeStamp"] = ExtensionHelper::GetTimeStamp(Time, false);
    all["EventTime"] = Time;
    all["Remark"] = Remark;
    all["Module"] = Module;
    return all;
}

std::string EventEntity::ToString() const {
    return Fmt("EventType:{0},Parameters:{1}", EventCategory, ExtensionHelper::ToStr(parameters));
}

}  // namespace Pellam
