/*
 * Builds sample pages and popups from templates and opens the first, so that transitions and
 * controls can be tried by hand. ShowGallery puts the pages under the scene's layers, hands them
 * to the screen and popup managers and opens one. From there a door on a button leads on: it opens
 * what its own node is named after. Pages report their node's name as their Id, so the names in
 * the templates have to match those on the buttons. The widget and effect pages start their
 * controls from the opening callbacks.
 */
#include "tools/playtest/gallery/gallery.h"

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/platform/game_context.h"
#include "framework/ui/controls/expandable_list.h"
#include "framework/ui/controls/page_view.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/effects/anim_control.h"
#include "framework/ui/effects/frame_animation.h"
#include "framework/ui/pages/message_popups.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/screen_manager.h"
#include "framework/ui/widgets/count_down_control.h"
#include "framework/ui/widgets/loading_mask_layer.h"

using namespace Pellam;

namespace {

class GalleryScreen final : public Screen {
public:
    std::string Id() const override { return GetNode().name; }
    TEMPLATE_FIELDS(GalleryScreen, Screen)
};
COMPONENT(GalleryScreen)

class GalleryPopup final : public Popup {
public:
    std::string Id() const override { return GetNode().name; }
    TEMPLATE_FIELDS(GalleryPopup, Popup)
};
COMPONENT(GalleryPopup)

// On a button that is named after what it opens.
class GalleryDoor final : public BaseBehaviour {
protected:
    void Init() override {
        // The name is copied when Init runs, so renaming the node later doesn't change what the
        // button opens.
        GetNode().Get<YQButton>()->AddListener([page = GetNode().name] { Open(page); });
    }

private:
    // The order of the cases matters. A toast is no page, and the two message popups need texts,
    // so they are sorted out by name first. What the popup manager knows opens as a popup, and
    // whatever remains goes to the screen manager, an unknown name too.
    static void Open(const std::string& page) {
        if (page == "toast")
            MsgBox::LocalizationToast("txtCheckNetwork");
        else if (page == "TipMsgPopup")
            PopupManager::Instance().Open(
                page, MsgData{LocalizedText("txtCongratulations"), LocalizedText("txtPurchaseSuccess"),
                              LocalizedText("txtContinue"), nullptr});
        else if (page == "MessagePopup")
            PopupManager::Instance().Open(page, MessageData{LocalizedText("txtPurchaseSuccess")});
        else if (PopupManager::Instance().GetPopupById(page))
            PopupManager::Instance().Open(page);
        else
            ScreenManager::Instance().Open(page);
    }
    TEMPLATE_FIELDS(GalleryDoor, BaseBehaviour)
};
COMPONENT(GalleryDoor)

// The widgets at work.
class GalleryWidgets final : public Screen {
public:
    std::string Id() const override { return GetNode().name; }
    void AfterOpen() override {
        // The end is reckoned from the game's own clock, so whenever this runs the count starts
        // again 20 seconds ahead.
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
COMPONENT(GalleryWidgets)

class GalleryRow final : public ExpandableListItem<std::string> {
public:
    void Initialize(const std::string&) override {
        // The listener is added here and not in Renew, which just changes the text. Added again
        // with a new text, it would toggle the row twice for one tap. IsExpanded is read at the
        // tap, so one button both opens and closes.
        GetNode().Get<YQButton>()->AddListener([this] { IsExpanded ? Collapse(false) : Expand(true); });
    }
    void Initialize() override {}
    void Renew(const std::string& text) override { heading->SetText(text); }
    float GetExpandHeigh() override { return 200; }

private:
    Handle<Text> heading;
    TEMPLATE_FIELDS(GalleryRow, UIBaseBehaviour, heading)
};
COMPONENT(GalleryRow)

// What decorates pages, and the rarer controls.
class GalleryEffects final : public Screen {
public:
    std::string Id() const override { return GetNode().name; }
    void BeforeFirstOpen() override {
        flyButton->AddListener([this] {
            // Three entries with the same node: the list gives the starting points, and here they
            // coincide.
            const std::vector<Node*> from{&film->GetNode(), &film->GetNode(), &film->GetNode()};
            AnimControl::Instance()->Animate(100, 130, from, "collect_coins");
        });
        std::vector<std::string> rows;
        for (int i = 1; i <= 30; ++i) rows.push_back("Row " + std::to_string(i));
        // The handler needs the list and the row template, which a constructor couldn't give it
        // yet, hence the optional. For the same reason it isn't among the TEMPLATE_FIELDS below.
        expanding.emplace(rows, Templates::Load("Gallery/ExpandingRow"), *list);
        expanding->Initial();
    }
    void AfterOpen() override { film->Play(0); }

private:
    Handle<YQButton> flyButton;
    Handle<FrameAnimation> film;
    Handle<ScrollView> list;
    std::optional<ExpandableListHandler<std::string>> expanding;
    TEMPLATE_FIELDS(GalleryEffects, Screen, flyButton, film, list)
};
COMPONENT(GalleryEffects)

}  // namespace

void ShowGallery() {
    // The layer must already stand in the current scene, as the new node becomes its child. The
    // name "GalleryZoom" loads the template "Gallery/GalleryZoom".
    const auto make = [](const std::string& name, const char* layer) -> Node& {
        return Templates::Create("Gallery/" + name, *Scene::Current().Root().FindDeep(layer));
    };
    std::vector<Screen*> screens;
    // The order counts: the first name is the page that opens at the end. Get<Screen> finds the
    // component by its base class, so plain and special pages share one list.
    for (const char* name :
         {"GalleryFadeScreen", "GallerySwipeScreen", "GalleryZoomScreen", "GalleryWidgets", "GalleryEffects"})
        screens.push_back(make(name, "rootContainer").Get<Screen>());
    std::vector<Popup*> popups;
    for (const char* name : {"GalleryZoom", "GalleryFade", "GalleryFall", "GallerySlide"})
        popups.push_back(make(name, "PopupContainer").Get<Popup>());
    // Both managers get their pages before the first one opens, because a door asks the popup
    // manager whether it knows a name.
    ScreenManager::Instance().Initial(screens);
    PopupManager::Instance().Initial(popups);
    ScreenManager::Instance().ForceOpen(screens.front()->Id());
}
