#pragma once

#include "framework/ui/pages/popup.h"
#include "framework/ui/sound_button.h"
#include "game/shell/pause/card_skin_item.h"

namespace Game {

// The menu of a level: help, sounds, and the card skins. Closed as not cancelled when the player has had
// enough of the level.
class PauseInGamePopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    using Skins = std::vector<Handle<CardSkinItem>>;

    void SetSelected(bool selectCardBack);
    void Display();
    CardSkinItem& AddSkin(Node& list, const CardSprites& skin, bool isFront);
    void Click(CardSkinItem& cardSkin);

    Handle<YQButton> helpButton, feedbackButton, endLevelButton, shareButton, cardBackTitle, cardFrontTitle;
    Handle<SoundButton> musicButton, soundButton;
    Handle<Node> cardBackContainer, cardFrontContainer, cardBackItemsContainer, cardFrontItemsContainer;
    Prefab itemPrefab;
    Skins _CardBackItems, _CardFrontItems;
    TEMPLATE_FIELDS(PauseInGamePopup, Popup, helpButton, feedbackButton, endLevelButton, shareButton,
                    cardBackTitle, cardFrontTitle, musicButton, soundButton, cardBackContainer,
                    cardFrontContainer, cardBackItemsContainer, cardFrontItemsContainer, itemPrefab)
};

}  // namespace Game
