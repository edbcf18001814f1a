/*
 * Declares the popups that explain the game, together with the requests that open them. A request
 * only carries the choice of what to show; the popup applies it in BeforeOpen to widgets it
 * already has, so the same popup can be opened again with other contents.
 */
#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"

namespace Game {

struct PlayHelpRequest {
    bool BoostersFirst = false;
};

// How to play, on two pages: the rules, and the boosters.
class PlayHelpPopup final : public PopupWith<std::optional<PlayHelpRequest>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<PlayHelpRequest>& request) override {
        // Without a request, or with BoostersFirst left false, the rules are shown first.
        SetSelected(!request || !request->BoostersFirst);
    }

private:
    void SetSelected(bool selectPlay);

    Handle<YQButton> playTitle, propsTitle;
    Handle<Node> playContainer, propsContainer;
    TEMPLATE_FIELDS(PlayHelpPopup, Popup, playTitle, propsTitle, playContainer, propsContainer)
};

// One slot of BoostersHelpPopup. It keeps no booster of its own, so Show can be called again with
// another type.
class BoosterHelpItem final : public UIBaseBehaviour {
public:
    void Show(const std::string& boosterType);

private:
    Handle<Image> img;
    Handle<YQText> title, describe;
    TEMPLATE_FIELDS(BoosterHelpItem, UIBaseBehaviour, img, title, describe)
};

struct BoostersHelpRequest {
    // Shown in this order, one for each slot.
    std::vector<std::string> Types;
};

// What some boosters do.
class BoostersHelpPopup final : public PopupWith<BoostersHelpRequest> {
public:
    std::string Id() const override;
    void BeforeOpen(const BoostersHelpRequest& request) override;

private:
    // The number of slots limits how many boosters fit; BeforeOpen adds none.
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
