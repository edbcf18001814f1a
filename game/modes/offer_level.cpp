#include "game/modes/offer_level.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"

namespace Game {

void OfferLevel(GameParameters level) {
    PopupManager::Instance().Enqueue(PageId::StartGamePopup, StartGameRequest{.Level = std::move(level)});
}

}  // namespace Game
