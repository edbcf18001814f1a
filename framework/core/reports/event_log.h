#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/reports/event_entity.h"
#include "framework/core/single_instance.h"

namespace Pellam {

// Passes analytics events and exception reports to whoever has subscribed at start-up; keeps nothing itself.
// Never fails towards its callers.
class EventLog : public SingleInstanceBase<EventLog> {
public:
    // `exception` is the exception's whole text.
    using ExceptionHandler = std::function<void(const std::string& title, const std::string& exception,
                                                const ValueMap& parameters)>;

    std::vector<std::function<void(const EventEntity&)>> OnEvent;
    std::vector<ExceptionHandler> OnExceptionOccurred;

    void Info(const EventEntity& entity);

    // Parameters that already hold "EventTime" or "Module" make the report fail.
    void ReportException(std::string_view module, const std::string& title, const std::exception& ex,
                         ValueMap parameters = {});
    // Reports the exception being handled, whatever it is.
    void ReportException(std::string_view module, const std::string& title, ValueMap parameters = {});

private:
    void Report(std::string_view module, const std::string& title, const std::string& exception,
                ValueMap parameters);
};

}  // namespace Pellam
