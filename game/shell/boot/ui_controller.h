#pragma once

#include "engine/basics/record.h"
#include "engine/widgets/image.h"
#include "framework/core/behaviour/singleton_component.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/common.h"

namespace Game {

// A page that the game cannot do without is missing.
struct UIBootError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Owns the layers of the screen, makes every page when the game starts, and opens the first one.
class UIController final : public SingletonComponent<UIController> {
public:
    // Makes all pages, the loading page first. Throws UIBootError.
    Routine BeforeStart();
    // Ends the loading page and opens the home screen.
    Routine Initial();

    Node& SpecialContainer() const { return *specialContainer; }
    // The picture behind all screens; the story builds its own under it.
    Node& BkgContainer() const { return backgroundImage->GetNode(); }

    // Told of every tap on the home screen: where, and what lies on top there.
    Event<Vec2, Node*> MouseDown;
    void Click();

protected:
    void Init() override;

private:
    struct UIEntity {
        std::string Name;  // of the template
        bool IsPopup = false;
        bool IsSpecial = false;  // always there, over everything else
        bool IsShow = false;
        RECORD(Name, IsPopup, IsSpecial, IsShow)
        std::string Path() const;
    };

    static std::vector<UIEntity> ReadUIList();
    void InitialGameContext();
    void FitLayout();
    void AskForIP(int failures);
    Node& Create(const UIEntity& entity, Node& parent);
    void Register(const UIEntity& entity, Node& page);

    static void ListenToPages();
    static void WelcomeNewPlayer();

    Handle<Node> rootTransform, rootContainer, PopupContainer, specialContainer;
    Handle<Image> backgroundImage;
    Handle<Node> loaderPage;
    double InitialBeginTime = 0;
    std::vector<Screen*> screens;
    std::vector<Popup*> popups;
    TEMPLATE_FIELDS(UIController, SingletonComponent<UIController>, rootTransform, rootContainer,
                    PopupContainer, specialContainer, backgroundImage)
};

}  // namespace Game
