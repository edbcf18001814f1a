/*
 * Shows, hides and layers the top bar as screens and popups come and go. Screen switches settle
 * IsShow; popups can override it while they are open, and it holds again once the last one has
 * closed. Initial must run once before this, as it records both layers and subscribes to the
 * events.
 */
#include "framework/ui/widgets/top_menu.h"

#include <set>

#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(StoreButtonBase)
COMPONENT(TopMenu)

namespace {

constexpr auto gameScreen = "Game", levelCompleteScreen = "LevelCompletePage",
               flyingRewards = "RewardCollectAnimPopup";

bool StaysOver(const Popup& popup) {
    static const std::set<std::string> ids{"CollectRewardPopup",  flyingRewards,          "BuyCardSkinlPopup",
                                           "BuyBoosterToolPopup", "GetKlondikeToolPopup", "StorePopup"};
    return ids.contains(popup.Id());
}

}  // namespace

void TopMenu::Initial(int topSiblingIndex) {
    _TopLayer = topSiblingIndex;
    // Read before the bar is first moved, so hiding can put it back at this index.
    _DefaultLayer = GetNode().SiblingIndex();
    SetActive(false, true);
    ScreenManager::Instance().OnSwitching += [this](Screen&, Screen& to) { AfterSwitching(to); };
    PopupManager::Instance().AfterOpen += [this](Popup& popup) { AfterPopupOpen(popup); };
    PopupManager::Instance().AfterClose += [this](Popup& popup) { AfterPopupClose(popup); };
}

void TopMenu::SetActive(bool show, bool playAnim, const std::string& screenId) {
    Node& node = GetNode();
    if (!show) {
        node.SetActive(false);
        node.SetSiblingIndex(_DefaultLayer);
        return;
    }
    Log::Debug("TopMenu", "展示顶部菜单栏");
    // Asked before the node goes active, because a bar that is already visible must not fade in
    // again.
    const bool slidesIn = playAnim && !node.ActiveSelf();
    node.SetActive(true);
    node.SetSiblingIndex(_TopLayer);
    if (slidesIn) AnimUI();
    RenewStoreButton(screenId);
}

void TopMenu::RenewStoreButton(const std::string& screenId) {
    const std::string current = ScreenManager::Instance().CurrentScreenId();
    const Popup* top = PopupManager::Instance().GetTop();
    // Under a popup only the flying rewards leave the button usable, and not on the level-complete
    // screen. Without a popup the passed id decides, so a switch goes by the screen it leads to.
    const bool usable = top ? top->Id() == flyingRewards && current != levelCompleteScreen
                            : (screenId.empty() ? current : screenId) != levelCompleteScreen;
    storeButton->SetInteractable(usable);
    storeButton->ShowAddIcon(usable);
}

void TopMenu::SetInteractable(bool interactable) {
    auto& group = GetNode().GetOrAdd<CanvasGroup>();
    group.interactable = group.blocksRaycasts = interactable;
}

void TopMenu::AnimUI() {
    Node& node = GetNode();
    node.GetOrAdd<CanvasGroup>().alpha = 0;
    node.SetAnchoredPosition({0, 120});
    Tweens::Fade(node, 1, 0.4f).SetEase(Ease::OutSine);
    Tweens::MoveAnchored(node, {}, 0.4f).SetEase(Ease::OutBack, 1);
}

void TopMenu::AfterSwitching(const Screen& to) {
    IsShow = to.Id() != gameScreen;
    SetActive(IsShow, true, to.Id());
}

void TopMenu::AfterPopupOpen(const Popup& popup) {
    // A popup outside the list that hides the screen hides the bar too; one that leaves the screen
    // visible only sends the bar back to its default layer.
    if (StaysOver(popup) || popup.HideActiveScreen())
        SetActive(StaysOver(popup), true);
    else
        GetNode().SetSiblingIndex(_DefaultLayer);
}

// While others are open, closing a popup that had left the bar's visibility alone changes nothing;
// otherwise the new top popup decides.
void TopMenu::AfterPopupClose(const Popup& popup) {
    const Popup* top = PopupManager::Instance().GetTop();
    if (!top)
        SetActive(IsShow, true);
    else if (StaysOver(popup) || popup.HideActiveScreen())
        SetActive(StaysOver(*top), true);
}

}  // namespace Pellam
