#pragma once

#include <map>
#include <optional>
#include <vector>

#include "framework/core/single_instance.h"
#include "framework/ui/pages/page_base.h"

namespace Pellam {

// Where the pages of the UI manager come from.
class IAppSource {
public:
    virtual ~IAppSource() = default;
    // Template paths by page type; nothing when there is no table.
    virtual std::optional<std::map<PageTypePtr, std::string>> GetAllPages() = 0;
    virtual Node& GetRootTransfrom() = 0;
};

// A stack of pages that are made when first shown: a new one pauses the one below, which goes on when the new
// one is hidden. Screens and popups have managers of their own.
class UIManager : public SingleInstanceBase<UIManager> {
public:
    void Initial(IAppSource& pageData);
    void ShowPage(const PageTypePtr& pageType);
    void HidePage();
    IPage& GetPage(const PageTypePtr& pageType);
    void ThrowExceptionIfUnInitial() const;

private:
    std::map<PageTypePtr, std::string> _PageDataDic;
    std::map<PageTypePtr, IPage*> _PageDic;
    std::optional<std::vector<IPage*>> _PageStack;  // the shown page last
    IAppSource* _PageData = nullptr;
};

}  // namespace Pellam
