/*
 * Sends a tagged message to the console and, when the scene holds a panel, appends the same line
 * to its text. The panel is looked up on demand and kept in a shared handle. Once registered, it
 * also listens to the console for exceptions, which reach the text through ThreadManager.
 */
#include "framework/core/reports/ui_log.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/scene/scene.h"
#include "framework/core/flow/thread_manager.h"

namespace Pellam {

COMPONENT(UILog)

namespace {

// Eight hex digits in the order red, green, blue, alpha, plus the terminator. Colour (1, 0.5, 0,
// 1) becomes FF8000FF, since 0.5 * 255 = 127.5 rounds to 128.
std::string Hex(const Color& color) {
    char digits[9];
    const auto channel = [](float value) {
        return static_cast<int>(std::lround(std::clamp(value, 0.f, 1.f) * 255));
    };
    std::snprintf(digits, sizeof digits, "%02X%02X%02X%02X", channel(color.r), channel(color.g),
                  channel(color.b), channel(color.a));
    return digits;
}

}  // namespace

void UILog::Write(Severity severity, std::string_view tag, std::string_view message) {
    const std::string line = Fmt("[{0}] {1}", tag, message);
    Console::Write(severity, line);
    if (UILog* panel = Instance()) panel->Append(severity, line);
}

UILog* UILog::Instance() {
    if (!instance)
        if (UILog* found = Scene::Current().FindFirst<UILog>()) found->Register();
    return instance.Get();
}

void UILog::Init() {
    if (instance) return Console::Warning("[Logger] There is more than one Logger in the scene.");
    Register();
}

void UILog::Register() {
    instance = this;
    // Exceptions are reported from any thread.
    listener = Console::Listen([panel = Handle<UILog>(this)](const ConsoleEntry& entry) {
        // Write appends its own lines and never uses this severity, so letting the others through
        // would show them twice.
        if (entry.severity != Severity::Exception) return;
        ThreadManager::Action(
            [panel, text = entry.text] { panel->Append(Severity::Exception, text + "\n"); });
    });
}

void UILog::OnDestroy() {
    Console::StopListening(listener);
}

void UILog::Append(Severity severity, std::string line) {
    if (!logText) return;
    // Errors and exceptions share errorColor; plain lines stay untagged.
    if (enableTextColor && severity != Severity::Plain)
        line = Fmt("<color=#{0}>{1}</color>", Hex(severity == Severity::Warning ? warningColor : errorColor),
                   line);
    logText->SetText(logText->GetText() + "\n" + line);
}

}  // namespace Pellam
