/*
 * Ties the pages of the Klondike help to a row of dots, whose number sets the number of pages.
 */
#include "game/klondike/controls/klondike_help_popup.h"

#include "game/data/page_id.h"

namespace Game {

COMPONENT(KlondikeHelpPopup)

std::string KlondikeHelpPopup::Id() const {
    return PageId::KlondikeHelpPopup;
}

void KlondikeHelpPopup::BeforeFirstOpen() {
    pageView->Initial(static_cast<int>(dots.size()), [this](int page) { ShowPage(page); });
}

void KlondikeHelpPopup::ShowPage(int page) {
    // Sets every dot, so the page left behind needs no remembering.
    for (int i = 0; i < static_cast<int>(dots.size()); ++i)
        dots[i]->SetSprite(i == page ? selectedSprite : unSelectedSprite);
}

}  // namespace Game
