#include "tools/playtest/gallery/gallery.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/pages/toast.h"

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

}  // namespace

void ShowGallery() {
    Node& root = Scene::Current().Root();
    std::vector<Screen*> screens;
    for (const char* name : {"GalleryFadeScreen", "GallerySwipeScreen", "GalleryZoomScreen"})
        screens.push_back(&Templates::Create<Screen>(Templates::Load(std::string("Gallery/") + name), root));
    std::vector<Popup*> popups;
    for (const char* name : {"GalleryZoom", "GalleryFade", "GalleryFall", "GallerySlide"})
        popups.push_back(&Templates::Create<Popup>(Templates::Load(std::string("Gallery/") + name), root));
    if (!Toast::Exists()) Templates::Create("Managers/Toast", root);
    ScreenManager::Instance().Initial(screens);
    PopupManager::Instance().Initial(popups);
    for (Popup* popup : popups) popup->GetNode().SetActive(false);
    ScreenManager::Instance().ForceOpen(screens.front()->Id());
}
