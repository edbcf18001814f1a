#pragma once

#include <functional>
#include <string>

#include "engine/widgets/text.h"
#include "framework/core/behaviour/ui_base_behaviour.h"

namespace Pellam {

NAMED_ENUM(CountDownDisplay, Single = 1, Multi)

// Shows the time left until an end, in one text or in several, and tells its owner when it has come. It runs
// as a timed task under an id that the owner chooses: of two widgets with the same id only the later one
// runs.
class CountDownControl final : public UIBaseBehaviour {
public:
    // "hh:mm:ss", "dd:hh:mm", "dd:hh", "mm:ss" or "m:ss"
    std::string DisplayFormat = "hh:mm:ss";

    // False when the end has already passed; then `taskCompleted` has run.
    bool SetValue(const std::string& timerId, DateTime endTime,
                  std::function<void()> taskCompleted = nullptr);
    void RenewTimer(DateTime endTime);
    void SetDefaultValue();  // what shows once the time is up; owners call it
    void RemoveTimer();
    void SetActive(bool isActive);  // hiding a shown one stops its task

    void ResetClockUI();
    void RotateClock();

    void BindFields(FieldBinder& binder) override;

private:
    void ShowSingle(TimeSpan left);
    void ShowMulti(TimeSpan left);

    CountDownDisplay displayType = CountDownDisplay::Single;
    OptionalHandle<Text> contentText, dayText, hourText, minuteText, secondText;
    std::string completedContent;
    OptionalHandle<Node> clockNeedle, clockBkg;
    std::string _TimerId;
    TEMPLATE_NAME(CountDownControl)
};

}  // namespace Pellam
