#pragma once

#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"
#include "online/cloud/social/score_button.h"

namespace Game {

// A card that shows how far the player is. Shared, it becomes a picture among the player's own.
class SharePopup final : public Popup {
public:
    std::string Id() const override { return PageId::SharePopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    Routine Display();
    Routine Share();
    void Post();

    Handle<Text> levelText, nameText;
    Handle<Image> headPicture;
    Handle<ScoreButton> scoreButton;
    Handle<YQButton> shareButton, helpButton;
    Handle<Node> shareRect;
    RoutineHandle display;
    TEMPLATE_FIELDS(SharePopup, Popup, levelText, nameText, headPicture, scoreButton, shareButton, helpButton,
                    shareRect)
};

}  // namespace Game
