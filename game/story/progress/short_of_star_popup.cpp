/*
 * Answers a player who lacks stars by offering a level.
 */
#include "game/story/progress/short_of_star_popup.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/modes/offer_level.h"

namespace Game {

COMPONENT(ShortOfStarPopup)

std::string ShortOfStarPopup::Id() const {
    return PageId::ShortOfStarPopup;
}

void ShortOfStarPopup::BeforeFirstOpen() {
    playButton->AddListener([this] {
        Close(false);
        OfferLevel({.Source = Id()});
        // The story's page opened this dialogue and would otherwise remain beneath the offered
        // level.
        PopupManager::Instance().Close(PageId::StoryMainPopup);
    });
}

}  // namespace Game
