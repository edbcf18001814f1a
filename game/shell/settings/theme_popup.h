/*
 * Declares a popup that lists themes and the button that stands for one of them. An item is given
 * its theme together with a callback that takes a theme, and the popup has a handler of the same
 * shape. The popup holds a prefab, a pool and a list of items side by side.
 */
#pragma once

#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/theme.h"
#include "game/common.h"
#include "game/data/page_id.h"

namespace Game {

// A theme with its picture, or with the level that opens it.
class ThemeListItem final : public YQButton {
public:
    void Initial(Theme& theme, std::function<void(Theme&)> clickAction);
    void RenewStatus();

private:
    // Optional, so a caller has to cope with there being no progress to show.
    std::optional<float> UnlockProgress() const;

    Handle<Image> themeImage;
    Handle<Engine::Text> themeNameText;
    Handle<Node> lockedContainer;
    Handle<Engine::Text> lockTipMsg;
    Handle<Node> selectedBorder;
    Handle<ProgressBar> progressBar;
    Handle<Image> titleBg;
    // Not owned and null at first; the theme has to outlive its use here.
    Theme* _Data = nullptr;
    TEMPLATE_FIELDS(ThemeListItem, YQButton, themeImage, themeNameText, lockedContainer, lockTipMsg,
                    selectedBorder, progressBar, titleBg)
};

// A tap on an open theme dresses the whole game in it.
class ThemePopup final : public Popup {
public:
    std::string Id() const override { return PageId::ThemePopup; }
    bool EnableShowAd() const override { return false; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    void OnThemeListItemSelected(Theme& theme);

    Prefab themeListItemPrefab;
    Handle<Node> themeListContainer, scroll;
    std::vector<ThemeListItem*> _List;
    // Empty at first, so it must be filled before items are taken from it.
    std::optional<ObjPool> themeListItemPool;
    TEMPLATE_FIELDS(ThemePopup, Popup, themeListItemPrefab, themeListContainer, scroll)
};

}  // namespace Game
