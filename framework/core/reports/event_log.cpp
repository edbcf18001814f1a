/*
 * Hands events and exception reports to the subscribed handlers in list order and keeps their
 * exceptions from the callers. An event handler that throws causes an exception report; a failure
 * within a report goes to the log only, so reporting can't call itself again. Both ReportException
 * forms meet in Report.
 */
#include "framework/core/reports/event_log.h"

#include <stdexcept>

#include "engine/basics/guard.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "EventLog";

void AddNew(ValueMap& parameters, const std::string& key, Value value) {
    // Assigning at once would silently replace the caller's value.
    if (parameters.contains(key)) throw std::invalid_argument("the parameters already hold " + key);
    parameters[key] = std::move(value);
}

}  // namespace

void EventLog::Info(const EventEntity& entity) {
    try {
        // A throw ends the loop, so the handlers after it miss this event.
        for (const auto& handler : OnEvent) handler(entity);
    } catch (...) {
        ReportException(LogTag, "Upload event raised exception", {{"Content", entity.ToString()}});
    }
}

void EventLog::ReportException(std::string_view module, const std::string& title, const std::exception& ex,
                               ValueMap parameters) {
    Report(module, title, ex.what(), std::move(parameters));
}

void EventLog::ReportException(std::string_view module, const std::string& title, ValueMap parameters) {
    // Must run inside a catch block, where there is a current exception to read.
    Report(module, title, CurrentExceptionText(), std::move(parameters));
}

void EventLog::Report(std::string_view module, const std::string& title, const std::string& exception,
                      ValueMap parameters) {
    try {
        // Logged first, so that the error isn't lost when AddNew rejects the parameters and no
        // handler runs.
        Log::Error(module, "{0},{1}", title, exception);
        AddNew(parameters, "EventTime", ExtensionHelper::ToDatetimeStr(GameContext::UtcNow()));
        AddNew(parameters, "Module", module);
        for (const auto& handler : OnExceptionOccurred) handler(title, exception, parameters);
    } catch (...) {
        Log::Error(LogTag, CurrentExceptionText());
    }
}

}  // namespace Pellam
