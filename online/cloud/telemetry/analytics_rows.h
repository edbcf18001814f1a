#pragma once

#include "framework/core/reports/event_entity.h"
#include "game/common.h"

// What the table t_game_log holds: who did what, how far he was, and on which device.
namespace Game::AnalyticsRows {

ValueMap OfEvent(const EventEntity& entity, int serialNo);
// `exception` is its text, empty when there was none.
ValueMap OfException(const std::string& title, const std::string& exception, const ValueMap& parameters,
                     int serialNo);

}  // namespace Game::AnalyticsRows
