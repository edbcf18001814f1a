/*
 * Asks whether the player really wants to leave. The buttons get their listeners once, and each
 * closes the popup with its own flag, true for staying. At every opening both are hidden first and
 * then zoom in, the stay button 0.1 s before the other.
 */
#include "game/shell/boot/quit_tip_popup.h"

#include "framework/ui/anim_helper.h"
#include "game/data/page_id.h"

namespace Game {

COMPONENT(QuitTipPopup)

namespace {

Routine ShowInTurn(Handle<YQButton> first, Handle<YQButton> second) {
    for (const auto& button : {first, second}) {
        co_await Seconds(0.1f);
        button->RectT().SetActive(true);
        AnimHelper::AnimShowByZoom(button->RectT());
    }
}

}  // namespace

std::string QuitTipPopup::Id() const {
    return PageId::QuitTipPopup;
}

void QuitTipPopup::BeforeFirstOpen() {
    stayButton->AddListener([this] { Close(true); });
    quitButton->AddListener([this] { Close(false); });
}

void QuitTipPopup::BeforeOpen() {
    stayButton->RectT().SetActive(false);
    quitButton->RectT().SetActive(false);
    StartCoroutine(ShowInTurn(stayButton, quitButton), true);
}

}  // namespace Game
