#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

// How to play, on two pages: the rules, and the boosters. Opened with anything, it shows the boosters first.
class PlayHelpPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& data) override { SetSelected(data.empty()); }

private:
    void SetSelected(bool selectPlay);

    Handle<YQButton> playTitle, propsTitle;
    Handle<Node> playContainer, propsContainer;
    TEMPLATE_FIELDS(PlayHelpPopup, Popup, playTitle, propsTitle, playContainer, propsContainer)
};

class BoosterHelpItem final : public UIBaseBehaviour {
public:
    void Show(const std::string& boosterType);

private:
    Handle<Image> img;
    Handle<YQText> title, describe;
    TEMPLATE_FIELDS(BoosterHelpItem, UIBaseBehaviour, img, title, describe)
};

// What some boosters do. Opened with the list of their types.
class BoostersHelpPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeOpen(const Args& data) override;

private:
    std::vector<Handle<BoosterHelpItem>> items;
    TEMPLATE_FIELDS(BoostersHelpPopup, Popup, items)
};

// What a higher entry brings.
class BoostInstructionPopup final : public Popup {
public:
    std::string Id() const override;
    TEMPLATE_FIELDS(BoostInstructionPopup, Popup)
};

}  // namespace Game
