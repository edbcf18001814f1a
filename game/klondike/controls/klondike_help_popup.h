/*
 * Declares the paged help of Klondike, with a dot for each page.
 */
#pragma once

#include "framework/ui/controls/page_view.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// The rules of Klondike, a page each.
class KlondikeHelpPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    // Every opening starts at the first page, wherever the player left off.
    void BeforeOpen() override { pageView->ChangePage(0, false); }

private:
    void ShowPage(int page);

    Handle<PageView> pageView;
    // In page order, as ShowPage compares the index with the page.
    std::vector<Handle<Image>> dots;
    const Sprite *selectedSprite = nullptr, *unSelectedSprite = nullptr;
    TEMPLATE_FIELDS(KlondikeHelpPopup, Popup, pageView, dots, selectedSprite, unSelectedSprite)
};

}  // namespace Game
