#pragma once

#include <string>
#include <vector>

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/ui/pages/screen.h"

namespace Pellam {

// Switches between the screens. Popups that are open stay open over the new screen.
class ScreenManager : public SingleInstanceBase<ScreenManager> {
public:
    std::string PreScreenId;              // current before the last switch
    Event<Screen&, Screen&> OnSwitching;  // the one left, the one entered
    Event<Screen&> AfterShow;
    Event<const std::string&> AfterHide;              // the id of the one left
    Event<Screen&, bool> CurrentScreenStatusChanged;  // hidden behind a popup, or shown again

    void Initial(const std::vector<Screen*>& screens);
    void LoadData();

    void Open(const std::string& screenId, const PageData& data = {});  // unless it is current
    void ForceOpen(const std::string& screenId, const PageData& data = {});

    Screen* CurrentScreen() const { return _CurrentScreen; }
    std::string CurrentScreenId() const { return _CurrentScreen ? _CurrentScreen->Id() : ""; }
    Screen* GetScreenById(const std::string& id) const;

    void AttachPopup(const std::string& screedId, const PopupExecuteInfo& info);

    // Without leaving it.
    void HideCurrentScreen();
    void ShowCurrentScreen();

private:
    void CloseCurrent(Screen& next);

    std::vector<Screen*> _Screens;
    Screen* _CurrentScreen = nullptr;
};

}  // namespace Pellam
