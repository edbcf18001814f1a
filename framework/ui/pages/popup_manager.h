#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/ui/pages/popup.h"

namespace Pellam {

// A request for a popup.
struct PopupExecuteInfo {
    std::string PopupId;
    PopupClosed AfterClosed;
    PageData Data;
};

// Opens popups, at once or one after the other. Whoever asks for one is told when it has closed, before the
// next of the queue opens; requests that are refused are never told anything. Asking for a page with data
// that it can't be opened with throws.
class PopupManager : public SingleInstanceBase<PopupManager> {
public:
    Event<Popup&> BeforeOpen, AfterOpen;
    Event<Popup&> AfterClose;       // it no longer counts as open
    Event<Popup*> TopPopupChanged;  // none when nothing is open
    Event<> AfterAllClose;          // nothing is left open that blocks the queue

    void Initial(const std::vector<Popup*>& popups);
    void LoadData();

    // Now, over whatever is open.
    void Open(const std::string& id, const PageData& data = {}) { Open(id, nullptr, data); }
    void Open(const std::string& id, PopupClosed popupClosed, const PageData& data = {});
    // At the end of the queue.
    void Enqueue(const std::string& id, const PageData& data = {}) { Enqueue(id, nullptr, data); }
    void Enqueue(const std::string& id, PopupClosed popupClosed, const PageData& data = {});
    // Next in the queue.
    void Insert(const std::string& id, const PageData& data = {}) { Insert(id, nullptr, data); }
    void Insert(const std::string& id, PopupClosed popupClosed, const PageData& data = {});
    void Close(const std::string& id);

    bool HasActivePopup() const { return !_ActivePopups.empty(); }
    Popup* GetPopupById(const std::string& id) const;
    Popup* GetTop() const { return _ActivePopups.empty() ? nullptr : _ActivePopups.back(); }
    bool CheckPopupInQueue(const std::optional<std::string>& id) const;  // without an id: whether any waits
    bool CheckPopupIsActive(const std::string& id) const;
    bool HasNextPopup(const Popup& current) const;
    bool EnableShowAd() const;
    // What the open popups and those that wait in the queue were asked for with.
    std::vector<PageData> DataInUse() const;

    // Hidden popups stay open: they come back as they were.
    void HideAllPopup(const std::string& excludePopupId = "");
    void RecoveryAllPopup(const std::string& excludePopupId = "");
    void CloseAllActivePopup(const std::string& excludePopupId = "");

private:
    struct RunInfo : PopupExecuteInfo {
        bool IsRunning = false;
    };
    using Entry = std::shared_ptr<RunInfo>;

    bool CheckBeforeEnqueue(const std::string& id, const PageData& data) const;
    bool CheckEnableRunning();
    bool OpenNow(const std::string& id, PopupClosed popupClosed, const PageData& data);
    void ForgetHidden(const std::string& id);
    void EndEntry(const Entry& entry, bool cancelled, const PageData& outData);
    void DealAfterClose(Popup& popup, const std::function<void()>& tellRequester);
    bool QueueIsBlocked() const;
    std::vector<Popup*> OpenPopupsExcept(const std::string& id) const;

    std::vector<Popup*> _Popups;
    std::map<std::string, Popup*> _PopupDic;
    std::vector<Popup*> _ActivePopups;  // in the order they opened
    std::vector<Entry> _PopupQueues;    // the one that shows stays at the head until it closes
};

}  // namespace Pellam
