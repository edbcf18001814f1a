/*
 * Holds the registered screens and which one is current. A switch in ForceOpen checks the target,
 * closes the current screen, makes the target current and opens it, raising events on the way.
 * Popups attached through it wait in their screen, or go to the popup queue at once if that screen
 * is current and wants it.
 */
#include "framework/ui/pages/screen_manager.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"

namespace Pellam {

namespace {
constexpr auto LogTag = "ScreenManager";
}

void ScreenManager::Initial(const std::vector<Screen*>& screens) {
    _Screens.insert(_Screens.end(), screens.begin(), screens.end());
    for (Screen* screen : screens) {
        Guard(screen->Id(), [&] { screen->Initialize(); });
        screen->IsInitialized = true;
        // Every screen starts hidden, also one whose Initialize failed.
        screen->SetActive(false, false);
    }
}

void ScreenManager::LoadData() {
    for (Screen* screen : _Screens) Guard(screen->Id(), [&] { screen->LoadData(); });
}

void ScreenManager::Open(const std::string& screenId, const PageData& data) {
    // Asking for the current screen does nothing, so new data for it is dropped; ForceOpen closes
    // and reopens it.
    if (screenId != CurrentScreenId()) ForceOpen(screenId, data);
}

void ScreenManager::ForceOpen(const std::string& screenId, const PageData& data) {
    Log::Debug(LogTag, "打开页面[" + screenId + "]");
    Screen* target = GetScreenById(screenId);
    if (!target) return;
    // An unknown id or data that throws ends the switch here, with the current screen still open.
    target->CheckData(data);
    if (_CurrentScreen) CloseCurrent(*target);
    // Set before Open, which may itself switch to another screen.
    _CurrentScreen = target;
    target->BeginTime = GameContext::Now();
    target->Open(data);
    // If opening has led elsewhere, the inner switch has raised AfterShow for its own screen and
    // this one is passed over.
    if (_CurrentScreen == target) AfterShow(*target);
}

void ScreenManager::CloseCurrent(Screen& next) {
    Screen& left = *_CurrentScreen;
    left.Close();
    Log::Debug(LogTag, "关闭页面[" + left.Id() + "]");
    // Listeners of AfterHide still find the older PreScreenId; those of OnSwitching find it and
    // ResidenceTime up to date. For both, _CurrentScreen is still the one being left.
    AfterHide(left.Id());
    PreScreenId = left.Id();
    left.ResidenceTime = GameContext::Now() - left.BeginTime;
    OnSwitching(left, next);
}

Screen* ScreenManager::GetScreenById(const std::string& id) const {
    for (Screen* screen : _Screens)
        if (screen->Id() == id) return screen;
    Log::Error(LogTag, "页面[" + id + "]不存在");
    return nullptr;
}

void ScreenManager::AttachPopup(const std::string& screedId, const PopupExecuteInfo& info) {
    Screen* screen = GetScreenById(screedId);
    if (!screen) return;
    screen->AttachPopup(info);
    if (screen == _CurrentScreen && screen->AutoCheckAfterAttach()) screen->CheckPopup();
}

void ScreenManager::HideCurrentScreen() {
    // Returns unless something changes, so CurrentScreenStatusChanged isn't raised twice for the
    // same state.
    if (!_CurrentScreen || !_CurrentScreen->IsActive) return;
    Log::Debug(LogTag, "隐藏页面[" + _CurrentScreen->Id() + "]");
    _CurrentScreen->SetActive(false, false);
    CurrentScreenStatusChanged(*_CurrentScreen, false);
}

void ScreenManager::ShowCurrentScreen() {
    if (!_CurrentScreen || _CurrentScreen->IsActive) return;
    Log::Debug(LogTag, "恢复页面[" + _CurrentScreen->Id() + "]");
    _CurrentScreen->SetActive(true, false);
    CurrentScreenStatusChanged(*_CurrentScreen, true);
}

}  // namespace Pellam
