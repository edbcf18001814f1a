/*
 * Declares the popup that offers a level and takes the player's choices before it starts. It opens
 * with an optional StartGameRequest, so the code behind it has to cope with an opening that brings
 * none. The play mode kept in _Parameters decides whether the popup counts as the daily puzzle.
 */
#pragma once

#include "framework/ui/pages/popup.h"
#include "game/events/activities/activity_widget.h"
#include "game/modes/game_parameters.h"
#include "game/shell/start_game/boost_button.h"
#include "game/shell/start_game/booster_tool.h"
#include "game/shell/start_game/level_preview.h"
#include "game/shell/start_game/start_game_play_button.h"

namespace Game {

// Offers the next level.
class StartGamePopup final : public PopupWith<std::optional<StartGameRequest>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<StartGameRequest>& request) override;
    void BeforeClose() override;

private:
    // Derived from _Parameters at each call, so the answer is only as current as the parameters
    // last stored there.
    bool IsPuzzle() const { return _Parameters.PlayMode == PlayMode::DailyPuzzle; }
    std::string Goal() const;
    int LevelNumber() const;
    StartGamePlayButton::Costs Price() const;
    void ReadRequest(const StartGameRequest& request);
    void ShowPrice();
    void UpdateButtons();
    void ShowBoosters();
    void ShowActivities();
    void FollowPrice();
    void GuidePlayer();
    bool GuideTo(GuideType guide);
    bool GuideToBooster(GuideType guide);
    void Play();
    std::vector<BoosterTool*> ChosenBoosters() const;
    void BuyTool(BoosterTool& tool);

    Handle<YQText> levelText, goal;
    Handle<LevelPreview> preview;
    Handle<Node> boosterToolsContainer;
    Handle<RemoveThreeCardsTool> removeThreeCardsToolTool;
    Handle<RemoveCardsTool> removeCardsTool;
    Handle<DeskWildTool> deskWildTool;
    Handle<StartGamePlayButton> playButton;
    Handle<YQButton> helpButton, instructionButton;
    Handle<BoostButton> boostButton;
    Handle<ActivityWidget> activityWidget;

    GameParameters _Parameters;
    // Plain pointers, so the map doesn't own the tools and must not outlive them.
    OrderedMap<std::string, BoosterTool*> _BoosterToolDic;
    // Lists the handles only. _Parameters and _BoosterToolDic are runtime state and stay out.
    TEMPLATE_FIELDS(StartGamePopup, Popup, levelText, goal, preview, boosterToolsContainer,
                    removeThreeCardsToolTool, removeCardsTool, deskWildTool, playButton, helpButton,
                    instructionButton, boostButton, activityWidget)
};

}  // namespace Game
