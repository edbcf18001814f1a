/*
 * Offers static calls that log a message under a tag with a fixed severity. They lead to Write,
 * which works without a panel; a panel in the scene is found through the shared handle and adds
 * the line to its text.
 */
#pragma once

#include "engine/basics/console.h"
#include "engine/widgets/text.h"
#include "framework/core/behaviour/base_behaviour.h"

namespace Pellam {

// An optional panel that shows on the screen what goes wrong: reported exceptions, and what is logged through
// it.
class UILog final : public BaseBehaviour {
public:
    static void Info(std::string_view tag, std::string_view message) { Write(Severity::Plain, tag, message); }
    static void Warn(std::string_view tag, std::string_view message) {
        Write(Severity::Warning, tag, message);
    }
    static void Error(std::string_view tag, std::string_view message) {
        Write(Severity::Error, tag, message);
    }

protected:
    void Init() override;
    void OnDestroy() override;

private:
    static void Write(Severity severity, std::string_view tag, std::string_view message);
    static UILog* Instance();
    void Register();
    void Append(Severity severity, std::string line);

    static inline Handle<UILog> instance;
    // What Console::Listen returned, kept so that OnDestroy can end the listening.
    int listener = 0;
    // Without a text widget Append drops the line.
    OptionalHandle<Text> logText;
    bool enableTextColor = false;
    Color warningColor, errorColor;
    TEMPLATE_FIELDS(UILog, BaseBehaviour, logText, enableTextColor, warningColor, errorColor)
};

}  // namespace Pellam
