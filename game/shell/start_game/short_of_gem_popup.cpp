/*
 * Wires the play button: a tap closes this popup and then offers a level, naming this popup as the
 * source.
 */
#include "game/shell/start_game/short_of_gem_popup.h"

#include "game/data/page_id.h"
#include "game/modes/offer_level.h"

namespace Game {

COMPONENT(ShortOfGemPopup)

std::string ShortOfGemPopup::Id() const {
    return PageId::ShortOfGemPopup;
}

void ShortOfGemPopup::BeforeFirstOpen() {
    playButton->AddListener([this] {
        Close(false);
        OfferLevel({.Source = Id()});
    });
}

}  // namespace Game
