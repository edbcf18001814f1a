#pragma once

#include <string>

#include "framework/core/behaviour/singleton_component.h"
#include "framework/ui/pages/screen_manager.h"

namespace Pellam {

// The way to the coin store, as the top bar knows it. The store's own button derives from it.
class StoreButtonBase : public YQButton {
public:
    Node& CoinIconRect() const { return *coinIcon; }
    void ShowAddIcon(bool show) { addIcon->SetActive(show); }

private:
    Handle<Node> coinIcon, addIcon;
    TEMPLATE_FIELDS(StoreButtonBase, YQButton, coinIcon, addIcon)
};

// The bar at the top of the screen. It follows screens and popups: it slides in where it belongs, and lies
// over the few popups from which coins fly into it.
class TopMenu final : public SingletonComponent<TopMenu> {
public:
    bool IsShow = true;  // whether it belongs on the current screen; so it is once the last popup has closed

    YQButton& StoreButton() const { return *storeButton; }
    Node& CoinRect() const { return storeButton->CoinIconRect(); }

    // Once the pages are registered; `topSiblingIndex` is that of the popups' container.
    void Initial(int topSiblingIndex);
    // By the rules of `screenId`, or of the current screen.
    void SetActive(bool show, bool playAnim, const std::string& screenId = "");
    void SetInteractable(bool interactable);

private:
    void AnimUI();
    void RenewStoreButton(const std::string& screenId);
    void AfterSwitching(const Screen& to);
    void AfterPopupOpen(const Popup& popup);
    void AfterPopupClose(const Popup& popup);

    Handle<StoreButtonBase> storeButton;
    int _DefaultLayer = 0, _TopLayer = 0;
    TEMPLATE_FIELDS(TopMenu, BaseBehaviour, storeButton)
};

}  // namespace Pellam
