/*
 * Creates pages from templates on first use, keeps them for later and stacks the shown ones.
 * ShowPage pauses the page below and HidePage resumes it. The existence of the stack marks the
 * manager as initialized.
 */
#include "framework/ui/pages/ui_manager.h"

#include <stdexcept>

#include "engine/scene/templates.h"

namespace Pellam {

void UIManager::Initial(IAppSource& pageData) {
    // Kept as a pointer and used again in GetPage, so the source has to outlive the manager's use
    // of it.
    _PageData = &pageData;
    const auto table = pageData.GetAllPages();
    _PageDataDic = table.value_or(std::map<PageTypePtr, std::string>{});
    // Without a table no stack is made and the other calls throw. A repeated call keeps the stack
    // and the pages already made.
    if (table && !_PageStack) _PageStack.emplace();
}

void UIManager::ThrowExceptionIfUnInitial() const {
    if (!_PageStack) throw std::logic_error("Please initialize by call Initial first");
}

void UIManager::ShowPage(const PageTypePtr& pageType) {
    ThrowExceptionIfUnInitial();
    // Fetched first: if this throws, the page below hasn't been paused.
    IPage& page = GetPage(pageType);
    if (!_PageStack->empty()) _PageStack->back()->OnPause();
    _PageStack->push_back(&page);
}

void UIManager::HidePage() {
    ThrowExceptionIfUnInitial();
    if (_PageStack->empty()) return;
    // The page only leaves the stack; it stays in _PageDic for the next time.
    _PageStack->pop_back();
    if (!_PageStack->empty()) _PageStack->back()->OnResume();
}

IPage& UIManager::GetPage(const PageTypePtr& pageType) {
    ThrowExceptionIfUnInitial();
    if (const auto made = _PageDic.find(pageType); made != _PageDic.end()) return *made->second;
    const auto path = _PageDataDic.find(pageType);
    if (path == _PageDataDic.end() || path->second.empty())
        throw std::logic_error("Cann't instantitate page for type " + pageType->PageId);
    Node& node = Templates::Create(path->second, _PageData->GetRootTransfrom());
    IPage* page = node.Get<IPage>();
    if (!page) throw TemplateError(path->second + ": the template has no page at its root");
    // Stored only after the check, so a failed attempt isn't remembered.
    return *(_PageDic[pageType] = page);
}

}  // namespace Pellam
