/*
 * Fills the help popups when they open. PlayHelpPopup switches between two containers through
 * SetSelected, which both its title buttons and its opening call. BoostersHelpPopup hands one
 * booster type to each of its slots, and the slot looks up picture, name and description by that
 * type.
 */
#include "game/shell/help/help_popups.h"

#include "framework/ui/localization_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/page_id.h"

namespace Game {

COMPONENT(PlayHelpPopup)
COMPONENT(BoosterHelpItem)
COMPONENT(BoostersHelpPopup)
COMPONENT(BoostInstructionPopup)

// ---- how to play

std::string PlayHelpPopup::Id() const {
    return PageId::PlayHelpPopup;
}

// Adding the listeners in BeforeOpen instead would add them again with every opening.
void PlayHelpPopup::BeforeFirstOpen() {
    playTitle->AddListener([this] { SetSelected(true); });
    propsTitle->AddListener([this] { SetSelected(false); });
}

void PlayHelpPopup::SetSelected(bool selectPlay) {
    playTitle->RectT().Find("onContainer")->SetActive(selectPlay);
    propsTitle->RectT().Find("onContainer")->SetActive(!selectPlay);
    playContainer->SetActive(selectPlay);
    propsContainer->SetActive(!selectPlay);
}

// ---- boosters

void BoosterHelpItem::Show(const std::string& boosterType) {
    img->SetSprite(CommSprite::GetBoosterHelpSprite(boosterType));
    // The type is part of the text's key, so a new booster needs both a _Name and a _Desc entry
    // spelled exactly like its type.
    title->SetText(LocalizedText("txtTool_" + boosterType + "_Name"));
    describe->SetText(LocalizedText("txtTool_" + boosterType + "_Desc"));
}

std::string BoostersHelpPopup::Id() const {
    return PageId::BoostersHelpPopup;
}

void BoostersHelpPopup::BeforeOpen(const BoostersHelpRequest& request) {
    const auto& types = request.Types;
    for (size_t i = 0; i < items.size(); ++i) {
        const bool used = i < types.size();
        // Set both ways, so that a slot hidden by a short request comes back for a longer one.
        // Types beyond the last slot aren't shown.
        items[i]->GetNode().SetActive(used);
        if (used) items[i]->Show(types[i]);
    }
}

std::string BoostInstructionPopup::Id() const {
    return PageId::BoostInstructionPopup;
}

}  // namespace Game
