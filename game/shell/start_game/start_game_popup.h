#pragma once

#include "framework/core/obj_pool.h"
#include "framework/ui/pages/popup.h"
#include "game/modes/game_parameters.h"
#include "game/shell/start_game/boost_button.h"
#include "game/shell/start_game/booster_tool.h"
#include "game/shell/start_game/start_game_play_button.h"

namespace Game {

// Offers the next level. Opened with GameParameters; with a flag and a booster's type after a purchase, to
// choose that booster; with nothing to show again what it showed last.
class StartGamePopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const Args& data) override;

private:
    int LevelNumber() const;
    void ReadRequest(const Args& data);
    void UpdateButtons();
    void ShowKinds();
    void ShowKind(const CardData& card);
    void ShowBoosters();
    void GuidePlayer();
    bool GuideTo(GuideType guide);
    bool GuideToBooster(GuideType guide);
    void Play();
    std::vector<BoosterTool*> ChosenBoosters() const;
    void BuyTool(BoosterTool& tool);
    void OfferCoins();

    Handle<YQText> levelText;
    Handle<Node> kindsContainer, kinds, boosterToolsContainer;
    Prefab kindPrefab;
    Handle<RemoveThreeCardsTool> removeThreeCardsToolTool;
    Handle<RemoveCardsTool> removeCardsTool;
    Handle<DeskWildTool> deskWildTool;
    Handle<StartGamePlayButton> playButton;
    Handle<YQButton> helpButton, instructionButton;
    Handle<BoostButton> boostButton;

    GameParameters _Parameters;
    OrderedMap<std::string, BoosterTool*> _BoosterToolDic;
    TEMPLATE_FIELDS(StartGamePopup, Popup, levelText, kindsContainer, kinds, boosterToolsContainer,
                    kindPrefab, removeThreeCardsToolTool, removeCardsTool, deskWildTool, playButton,
                    helpButton, instructionButton, boostButton)
};

}  // namespace Game
