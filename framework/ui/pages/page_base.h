#pragma once

#include <memory>
#include <string>

#include "engine/basics/date_time.h"
#include "engine/input/pointer.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/ui/pages/page_data.h"

namespace Pellam {

// A page's type as an object: two of the same id are different types.
struct PageType {
    explicit PageType(std::string id) : PageId(std::move(id)) {}
    std::string ToString() const { return PageId; }
    const std::string PageId;
};
using PageTypePtr = std::shared_ptr<const PageType>;

class IPage {
public:
    virtual ~IPage() = default;
    virtual void OnEnter() = 0;
    virtual void OnPause() = 0;
    virtual void OnResume() = 0;
    virtual void OnExit() = 0;
    virtual PageTypePtr GetPageType() const = 0;
};

// Base of popups and screens. Each page is made once, when the game starts, and then shown and hidden.
// A closing page takes no input, and a new opening cancels whatever its last hide left running.
class PageBase : public UIBaseBehaviour, public IPage, public Engine::Sight {
public:
    int OpenTimes = 0;
    int DisplayTimes = 0;  // counts also what is shown again after it stood behind a popup
    DateTime BeginTime;
    TimeSpan ResidenceTime;
    bool IsInitialized = false;
    bool IsActive = false;  // until its hide has ended

    virtual std::string Id() const = 0;
    virtual bool EnableShowAd() const { return true; }
    virtual std::string _LogTag() const { return Id(); }

    virtual void Initialize() {}       // once, when it is registered
    virtual void LoadData() {}         // once, while the game starts
    virtual void BeforeFirstOpen() {}  // its node is active by then
    virtual void BeforeOpen() {}       // a page with an input derives from PopupWith or ScreenWith
    virtual void BeforeClose() {}

    void OnEnter() override;
    void OnPause() override;
    void OnResume() override;
    void OnExit() override;
    double AppearedAt() const override { return appearedAt; }
    PageTypePtr GetPageType() const override { return std::make_shared<PageType>(Id()); }

    // Throws, naming the page, when it can't be opened with this.
    void CheckData(const PageData& data) const;
    void DealBeforeOpen(const PageData& data);
    void DealBeforeClose();
    void SetActive(bool show, bool anim);
    // The end of every hide. Without effect when the page has been shown again meanwhile.
    void AfterHide();

protected:
    virtual bool Takes(const PageData& data) const { return data.Holds<std::optional<Nothing>>(); }
    virtual void Receive(const PageData&) { BeforeOpen(); }
    virtual void Show(bool anim) = 0;
    virtual void Hide(bool anim) = 0;  // must end in AfterHide
    bool IsClosing() const { return closing; }

private:
    struct Nothing {};

    bool closing = false;
    bool hiding = false;
    double appearedAt = -1e9;
    TEMPLATE_FIELDS(PageBase, UIBaseBehaviour)
};

// A page that is opened with an Input. With a std::optional one it can be opened with nothing, too.
template <class Page, class Input>
class PageWith : public Page {
public:
    virtual void BeforeOpen(const Input& input) = 0;

protected:
    bool Takes(const PageData& data) const final { return data.Holds<Input>(); }
    void Receive(const PageData& data) final { BeforeOpen(data.As<Input>()); }

private:
    void BeforeOpen() final {}
};

}  // namespace Pellam
