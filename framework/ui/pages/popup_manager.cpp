/*
 * Keeps two lists: the popups that count as open, in opening order, and a queue of requests. Open
 * shows a popup over the others, while Enqueue and Insert add a request and let CheckEnableRunning
 * start the head once no open popup blocks it. Both ways meet in OpenNow, which hooks
 * DealAfterClose to the popup's closing; from there the requester is told and the next request
 * starts. Ids are resolved through what Initial registered, so it has to run before any request.
 */
#include "framework/ui/pages/popup_manager.h"

#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"

namespace Pellam {

namespace {
constexpr auto LogTag = "PopupManager";
}

void PopupManager::Initial(const std::vector<Popup*>& popups) {
    _Popups.insert(_Popups.end(), popups.begin(), popups.end());
    for (Popup* popup : popups) {
        Guard(popup->Id(), [&] { popup->Initialize(); });
        // Reached even when Initialize fails inside Guard, so the popup is registered either way.
        // With a repeated id the later popup takes the place in _PopupDic, while _Popups keeps
        // both for LoadData.
        popup->IsInitialized = true;
        _PopupDic[popup->Id()] = popup;
    }
}

void PopupManager::LoadData() {
    for (Popup* popup : _Popups) Guard(popup->Id(), [&] { popup->LoadData(); });
}

// ---- opening

void PopupManager::Open(const std::string& id, PopupClosed popupClosed, const PageData& data) {
    Popup* popup = GetPopupById(id);
    if (!popup) return Log::Error(LogTag, "弹窗[" + id + "]不存在");
    // Checked before any list is touched: data that throws leaves the open popups and the queue as
    // they were.
    popup->CheckData(data);
    // A popup of the queue that was hidden and is now opened anew no longer answers the queue's request.
    if (CheckPopupIsActive(id) && !popup->IsActive && !_PopupQueues.empty()) {
        // A copy of the shared pointer, because EndEntry erases the element from the vector and
        // still needs the entry afterwards.
        const Entry head = _PopupQueues.front();
        if (head->IsRunning && head->PopupId == id) EndEntry(head, true, {});
    }
    OpenNow(id, std::move(popupClosed), data);
}

// Answers whether the popup could be opened.
bool PopupManager::OpenNow(const std::string& id, PopupClosed popupClosed, const PageData& data) {
    // Not tested for null: Open and CheckBeforeEnqueue have already refused unknown ids.
    Popup* popup = GetPopupById(id);
    // In the list and IsActive means really showing. In the list without IsActive means hidden,
    // and such a popup may be opened anew.
    if (CheckPopupIsActive(id) && popup->IsActive) {
        Log::Info(LogTag, "弹窗[" + id + "]不可重复展示");
        popup->WhenOpenFailed(data);
        return false;
    }
    ForgetHidden(id);
    popup->BeginTime = GameContext::Now();
    // Listed before the popup opens, so that it counts as open for the listeners of BeforeOpen,
    // and so that DealAfterClose finds it if it closes while still opening.
    _ActivePopups.push_back(popup);
    Log::Debug(LogTag, id + "入队");
    BeforeOpen(*popup);
    // Has to be set before popup->Open, which may already end in a close.
    popup->AfterClose = [this, popup](const auto& tellRequester) { DealAfterClose(*popup, tellRequester); };
    if (!Guard(id, [&] { popup->Open(data, std::move(popupClosed)); })) popup->Close(true);
    // Still true, since the request was carried out: on false CheckEnableRunning would drop the
    // entry and go on to the next one itself.
    if (!CheckPopupIsActive(id)) return true;  // closed already
    TopPopupChanged(popup);
    AfterOpen(*popup);
    return true;
}

void PopupManager::ForgetHidden(const std::string& id) {
    const auto count = std::erase_if(_ActivePopups, [&](const Popup* popup) { return popup->Id() == id; });
    if (count == 0) return;
    Log::Warn(LogTag, "弹窗[{0}]虽然在队列(出现次数:{1})但是当前状态已关闭,从队列移除且允许再次展示", id,
              count);
}

// ---- the queue

bool PopupManager::CheckBeforeEnqueue(const std::string& id, const PageData& data) const {
    const Popup* popup = GetPopupById(id);
    if (!popup) {
        Log::Error(LogTag, "弹窗[" + id + "]不存在");
        return false;
    }
    popup->CheckData(data);
    if (popup->EnableRepeatInQueue()) return true;
    // Hidden popups and the running head count too, so an id is refused until its popup has
    // closed, unless the popup allows repeats.
    if (!CheckPopupInQueue(id) && !CheckPopupIsActive(id)) return true;
    Log::Warn(LogTag, "弹窗[" + id + "]已在队列,不可重复添加");
    return false;
}

void PopupManager::Enqueue(const std::string& id, PopupClosed popupClosed, const PageData& data) {
    if (!CheckBeforeEnqueue(id, data)) return;
    Log::Debug(LogTag, "弹窗[" + id + "]加入队列末尾");
    // Each request is an object of its own and is later found by pointer, so two requests for the
    // same id are never mixed up.
    _PopupQueues.push_back(std::make_shared<RunInfo>(RunInfo{{id, std::move(popupClosed), data}}));
    CheckEnableRunning();
}

void PopupManager::Insert(const std::string& id, PopupClosed popupClosed, const PageData& data) {
    if (!CheckBeforeEnqueue(id, data)) return;
    // Used as an offset of 0 or 1. With A running in [A, B], inserting C gives [A, C, B]; with A
    // still waiting it gives [C, A, B]. Of two inserts in a row the later one comes first.
    const bool second = !_PopupQueues.empty() && _PopupQueues.front()->IsRunning;
    Log::Debug(LogTag, "弹窗[" + id + (second ? "]插入队列第二位" : "]插入队列首位"));
    _PopupQueues.insert(_PopupQueues.begin() + second,
                        std::make_shared<RunInfo>(RunInfo{{id, std::move(popupClosed), data}}));
    CheckEnableRunning();
}

// Starts the head of the queue when nothing holds it back, and answers whether one was started.
bool PopupManager::CheckEnableRunning() {
    Log::Debug(LogTag, "激活窗口数:{0},队列数:{1}", _ActivePopups.size(), _PopupQueues.size());
    // A running head stops the loop even if its popup doesn't block the queue: requests of the
    // queue show one at a time.
    while (!QueueIsBlocked() && !_PopupQueues.empty() && !_PopupQueues.front()->IsRunning) {
        const Entry head = _PopupQueues.front();
        // Marked before opening, because a listener may add a request during OpenNow and come back
        // here; the head would then be started twice.
        head->IsRunning = true;
        const auto closed = [this, head](bool cancelled, const PageData& outData) {
            EndEntry(head, cancelled, outData);
        };
        if (OpenNow(head->PopupId, closed, head->Data)) return true;
        // Refused because the popup is already showing. The entry goes without its requester being
        // told, and the loop tries the next.
        std::erase(_PopupQueues, head);
    }
    return false;
}

void PopupManager::EndEntry(const Entry& entry, bool cancelled, const PageData& outData) {
    // Whoever erases the entry is the one who reports it, so a second call for the same entry does
    // nothing and the requester hears of it once at most. It is gone before the callback runs,
    // which therefore sees the queue without it.
    if (std::erase(_PopupQueues, entry) == 0) return;
    if (entry->AfterClosed) Guard(LogTag, [&] { entry->AfterClosed(cancelled, outData); });
    Log::Debug(LogTag, "关闭{0},剩余数量:{1}", entry->PopupId, _PopupQueues.size());
}

bool PopupManager::QueueIsBlocked() const {
    // One blocking popup is enough, and a hidden one still blocks. With nothing open the queue is
    // free.
    return std::any_of(_ActivePopups.begin(), _ActivePopups.end(),
                       [](const Popup* popup) { return popup->BlockInQueue(); });
}

// ---- closing

void PopupManager::DealAfterClose(Popup& popup, const std::function<void()>& tellRequester) {
    // Taken off the list first, so that the listeners and the requester may ask for the same popup
    // again. If it was no longer listed, nothing is reported twice, but the queue is still looked
    // at.
    if (std::erase(_ActivePopups, &popup) > 0) {
        popup.ResidenceTime = GameContext::Now() - popup.BeginTime;
        Log::Debug(LogTag, popup.Id() + "出队");
        AfterClose(popup);
        Guard(LogTag, tellRequester);
    }
    // A popup that was started has announced itself as the top one in OpenNow, so only the other
    // case is announced below.
    if (CheckEnableRunning()) return;
    TopPopupChanged(GetTop());
    if (!QueueIsBlocked()) AfterAllClose();
}

void PopupManager::Close(const std::string& id) {
    Popup* popup = GetPopupById(id);
    if (!popup) return;
    // Hidden popups end here as well: they count as open but aren't active.
    if (!popup->IsActive) return Log::Warn(LogTag, "弹窗[" + id + "]未打开,操作无效");
    popup->Close(false);
}

void PopupManager::CloseAllActivePopup(const std::string& excludePopupId) {
    // Walks a copy, since closing erases from _ActivePopups and may start the next of the queue.
    // Popups started that way aren't in the copy and stay open.
    for (const Popup* popup : OpenPopupsExcept(excludePopupId)) {
        Log::Debug(LogTag, "关闭弹窗[" + popup->Id() + "]");
        Close(popup->Id());
    }
}

void PopupManager::HideAllPopup(const std::string& excludePopupId) {
    for (Popup* popup : OpenPopupsExcept(excludePopupId)) {
        Log::Debug(LogTag, "隐藏页面[" + popup->Id() + "]");
        popup->SetActive(false, false);
    }
}

void PopupManager::RecoveryAllPopup(const std::string& excludePopupId) {
    for (Popup* popup : OpenPopupsExcept(excludePopupId)) {
        Log::Debug(LogTag, "恢复页面[" + popup->Id() + "]");
        popup->SetActive(true, false);
    }
}

// ---- questions

Popup* PopupManager::GetPopupById(const std::string& id) const {
    const auto found = _PopupDic.find(id);
    return found == _PopupDic.end() ? nullptr : found->second;
}

bool PopupManager::CheckPopupInQueue(const std::optional<std::string>& id) const {
    return std::any_of(_PopupQueues.begin(), _PopupQueues.end(),
                       [&](const Entry& entry) { return !id || entry->PopupId == *id; });
}

bool PopupManager::CheckPopupIsActive(const std::string& id) const {
    return std::any_of(_ActivePopups.begin(), _ActivePopups.end(),
                       [&](const Popup* popup) { return popup->Id() == id; });
}

bool PopupManager::HasNextPopup(const Popup& current) const {
    // Compares ids, so neither the entry of the current popup nor a repeat of it counts as a next
    // one.
    return std::any_of(_PopupQueues.begin(), _PopupQueues.end(),
                       [&](const Entry& entry) { return entry->PopupId != current.Id(); });
}

bool PopupManager::EnableShowAd() const {
    // True when nothing is open; otherwise a single popup can forbid it.
    return std::all_of(_ActivePopups.begin(), _ActivePopups.end(),
                       [](const Popup* popup) { return popup->EnableShowAd(); });
}

std::vector<PageData> PopupManager::DataInUse() const {
    std::vector<PageData> data;
    for (const Popup* popup : _ActivePopups) data.push_back(popup->OpenedWith());
    // A running entry is left out because its popup has already been asked above.
    for (const Entry& entry : _PopupQueues)
        if (!entry->IsRunning) data.push_back(entry->Data);
    return data;
}

std::vector<Popup*> PopupManager::OpenPopupsExcept(const std::string& id) const {
    std::vector<Popup*> popups;
    for (Popup* popup : _ActivePopups)
        if (popup->Id() != id) popups.push_back(popup);
    return popups;
}

}  // namespace Pellam
