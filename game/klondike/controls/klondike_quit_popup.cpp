#include "game/klondike/controls/klondike_quit_popup.h"

#include "game/data/extension_method.h"
#include "game/data/page_id.h"

namespace Game {

COMPONENT(KlondikeQuitPopup)

std::string KlondikeQuitPopup::Id() const {
    return PageId::KlondikeQuitPopup;
}

void KlondikeQuitPopup::BeforeFirstOpen() {
    backButton->AddListener([this] { Close(true); });
    cancelButton->AddListener([this] { Close(false); });
}

void KlondikeQuitPopup::BeforeOpen(const KlondikeQuitQuestion& question) {
    // A game that has cost more than it brought pays nothing, and takes nothing.
    const bool earned = question.Coins > 0;
    coins->SetActive(earned);
    message->SetActive(earned);
    nothing->SetActive(!earned);
    if (earned) ExtensionMethod::SetRewardNumber(*coinText, question.Coins);
}

}  // namespace Game
