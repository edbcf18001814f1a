#include "game/shell/start_game/short_of_gem_popup.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/shell/start_game/start_game_popup.h"

namespace Game {

COMPONENT(ShortOfGemPopup)

std::string ShortOfGemPopup::Id() const {
    return PageId::ShortOfGemPopup;
}

void ShortOfGemPopup::BeforeFirstOpen() {
    playButton->AddListener([this] {
        Close(false);
        PopupManager::Instance().Open(PageId::StartGamePopup,
                                      StartGameRequest{.Level = GameParameters{.Source = Id()}});
    });
}

}  // namespace Game
