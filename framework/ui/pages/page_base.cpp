/*
 * Carries a page through opening, showing, hiding and closing. DealBeforeOpen resets the state and
 * hands over the data, SetActive starts the derived Show or Hide, and AfterHide finishes a hide.
 */
#include "framework/ui/pages/page_base.h"

#include <stdexcept>

#include "engine/basics/clock.h"
#include "framework/ui/pages/ui_manager.h"

namespace Pellam {

COMPONENT(PageBase)

void PageBase::CheckData(const PageData& data) const {
    if (!Takes(data)) throw std::invalid_argument(Id() + " can't be opened with " + data.TypeName());
}

void PageBase::DealBeforeOpen(const PageData& data) {
    // Reset before Receive, so that a page closing itself in BeforeOpen is still seen as closing
    // by Popup::Open.
    closing = false;
    appearedAt = Clock::Current().RealSeconds();
    CanvasGroup().interactable = true;
    if (OpenTimes == 0) {
        GetNode().SetActive(true);
        BeforeFirstOpen();
    }
    ++OpenTimes;
    Receive(data);
}

void PageBase::DealBeforeClose() {
    closing = true;
    CanvasGroup().interactable = false;
    Guard(Id(), [this] { BeforeClose(); });
}

void PageBase::SetActive(bool show, bool anim) {
    // Lets AfterHide tell a hide that still counts from one overtaken by a new show, which must
    // not switch the node off.
    hiding = !show;
    if (!show) return Hide(anim);
    GetNode().SetActive(true);
    IsActive = true;
    ++DisplayTimes;
    Show(anim);
}

void PageBase::AfterHide() {
    if (!hiding) return;
    GetNode().SetActive(false);
    IsActive = false;
}

void PageBase::OnEnter() {
    CanvasGroup().alpha = 1;
    CanvasGroup().blocksRaycasts = true;
    UIManager::Instance().ShowPage(GetPageType());
}

void PageBase::OnPause() {
    CanvasGroup().blocksRaycasts = false;
}

void PageBase::OnResume() {
    CanvasGroup().blocksRaycasts = true;
}

void PageBase::OnExit() {
    CanvasGroup().alpha = 0;
    CanvasGroup().blocksRaycasts = false;
    UIManager::Instance().HidePage();
}

}  // namespace Pellam
