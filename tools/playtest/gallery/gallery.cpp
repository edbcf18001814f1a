#include "tools/playtest/gallery/gallery.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/game_context.h"
#include "framework/core/task_manager.h"
#include "framework/ui/controls/page_view.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/pages/toast.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/widgets/loading_mask_layer.h"

using namespace Pellam;

namespace {

class GalleryScreen final : public Screen {
public:
    std::string Id() const override { return GetNode().name; }
    TEMPLATE_FIELDS(GalleryScreen, Screen)
};

class GalleryPopup final : public Popup {
public:
    std::string Id() const override { return GetNode().name; }
    TEMPLATE_FIELDS(GalleryPopup, Popup)
};

// On a button that is named after the page it opens, or "toast".
class GalleryDoor final : public BaseBehaviour {
protected:
    void Init() override {
        GetNode().Get<YQButton>()->AddListener([page = GetNode().name] {
            if (PopupManager::Instance().GetPopupById(page))
                PopupManager::Instance().Open(page);
            else if (page == "toast")
                MsgBox::LocalizationToast("txtCheckNetwork");
            else
                ScreenManager::Instance().Open(page);
        });
    }
    TEMPLATE_FIELDS(GalleryDoor, BaseBehaviour)
};

// The widgets at work.
class GalleryWidgets final : public Screen {
public:
    std::string Id() const override { return GetNode().name; }
    void AfterOpen() override {
        countDown->SetValue("Gallery", GameContext::Now() + TimeSpan::FromSeconds(20),
                            [this] { countDown->SetDefaultValue(); });
        StartCoroutine(percentBar->PlayAnim(2, 1, 0.5f));
        StartCoroutine(fractionBar->TextAnim(2, 3, 8, 10));
        pageView->Initial(3, nullptr);
        LoadingMaskLayer::Instance()->Show(&*waiting);
    }

private:
    Handle<CountDownControl> countDown;
    Handle<ProgressBar> percentBar, fractionBar;
    Handle<PageView> pageView;
    Handle<Node> waiting;
    TEMPLATE_FIELDS(GalleryWidgets, Screen, countDown, percentBar, fractionBar, pageView, waiting)
};

}  // namespace

void ShowGallery() {
    Node& root = Scene::Current().Root();
    std::vector<Screen*> screens;
    for (const char* name :
         {"GalleryFadeScreen", "GallerySwipeScreen", "GalleryZoomScreen", "GalleryWidgets"})
        screens.push_back(&Templates::Create<Screen>(Templates::Load(std::string("Gallery/") + name), root));
    std::vector<Popup*> popups;
    for (const char* name : {"GalleryZoom", "GalleryFade", "GalleryFall", "GallerySlide"})
        popups.push_back(&Templates::Create<Popup>(Templates::Load(std::string("Gallery/") + name), root));
    if (!Toast::Exists()) Templates::Create("Managers/Toast", root);
    if (!LoadingMaskLayer::Exists()) Templates::Create("Managers/LoadingMask", root);
    if (!TaskManager::Exists()) root.Add<TaskManager>();
    ScreenManager::Instance().Initial(screens);
    PopupManager::Instance().Initial(popups);
    for (Popup* popup : popups) popup->GetNode().SetActive(false);
    ScreenManager::Instance().ForceOpen(screens.front()->Id());
}
