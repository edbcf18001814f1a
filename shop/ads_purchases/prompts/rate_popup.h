#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"

namespace Game {

// One to five stars. Five go to the store; with fewer, the player can tell what he misses.
class RatePopup final : public PopupWith<RateRequest> {
public:
    std::string Id() const override { return PageId::RatePopup; }
    void BeforeFirstOpen() override;
    void BeforeOpen(const RateRequest& request) override;
    void BeforeClose() override;

private:
    void ShowStars(int num);
    void UpdateButton(int star);
    Routine FillStars(int num);
    Routine FirstTime();
    void GoToRate();

    std::vector<Handle<YQButton>> starList;
    Handle<YQButton> rateButton;
    const Sprite* selectedSprite = nullptr;
    const Sprite* unSelectedSprite = nullptr;
    Handle<Image> handlImage;  // points at the stars of who has never rated
    int startNum = 0;          // stars chosen
    bool HasClickRate = false;
    bool InApp = true;
    RoutineHandle showing;
    TEMPLATE_FIELDS(RatePopup, Popup, starList, rateButton, selectedSprite, unSelectedSprite, handlImage)
};

}  // namespace Game
