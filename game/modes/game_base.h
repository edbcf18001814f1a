#pragma once

#include <optional>

#include "framework/core/reports/event_entity.h"
#include "framework/ui/yq_button.h"
#include "game/modes/i_game_play.h"

namespace Game {

class ToolButton;

NAMED_ENUM(GameState, None, Playing, End, Pause)

// The view of a card game inside the game screen, used for one level after the other. Games derive from it;
// what all of them share is here: how a level starts, how long it is played, and the one way it ends.
class GameBase : public UIBaseBehaviour {
public:
    // ---- Called by the game screen, in this order.
    virtual void Initial() {}                   // once, when the game starts
    virtual void BeforeFirstShow();             // once
    void StartGame(const GameParameters& par);  // throws when the level can't be played
    virtual void BeforeShow();
    virtual void Show();  // the screen has opened
    virtual void BeforeHide();

    // The level begins anew, without the boosters it was started with.
    void Restart();

    Game::GameState GameState() const { return _GameState; }
    ActiveLevel& CurrentLevel() const { return *GamePlay->CurrentActiveLevel; }
    int ComboNum() const { return _ComboNum; }

    // Ends the level, once: later calls are refused. What it has brought is the player's and saved when this
    // returns; then it is shown.
    bool GameOver(GameOverReason reason);
    static void Pay(const LevelCompletedData& data);

protected:
    virtual const char* LogTag() const = 0;
    virtual std::vector<ToolButton*> GetToolButtons() = 0;
    virtual void Pause() = 0;                 // a tap on the menu button
    virtual void AdjustLayout(float height);  // by which the lower edge rises
    virtual void ShowCombo(int) {}
    virtual void ClearCombo() {}
    virtual Routine GameOverAnim(bool success) = 0;
    virtual LevelCompletedData GetCompletedData(const ActiveLevel& level, GameOverReason reason);
    virtual void GiveResult(const LevelCompletedData& data);
    virtual void AfterOver(const LevelCompletedData& data) = 0;

    // What runs for this level, and ends with it; it goes on while a page hides the game.
    RoutineHandle StartInLevel(Routine routine);
    void EndLevelRoutines();

    bool IsPlaying() const { return _GameState == Game::GameState::Playing; }
    void SetComboNum(int value);
    void AfterUseTool(const std::string& type, int cost);
    void LackOfCoinWhenUseTool(const std::string& type);
    void CheckInterstitialAd();
    // Locks table and top menu, or unlocks them unless the level is over.
    void SetUIsInteratable(bool interatable);

    // Puts the table into the shade, and the tools with it, but for those that can still help.
    void SetToolButtonMask(const std::vector<YQButton*>& excepList);
    void ClearToolButtonMask();

    Engine::CanvasGroup& TopContainerCg() const { return topContainer->GetOrAdd<Engine::CanvasGroup>(); }
    Engine::CanvasGroup& ToolButtonsContainerCg() const {
        return toolButtonsContainer->GetOrAdd<Engine::CanvasGroup>();
    }

    Handle<Node> topContainer, bottomContainer, toolButtonsContainer, toolMask;
    Handle<YQButton> menuButton;

    IGamePlay* GamePlay = nullptr;
    GameParameters _Parameters;
    std::vector<ToolButton*> _ToolButtons;
    Handle<UIBaseBehaviour> _Level;  // see StartInLevel

private:
    void SetGameState(Game::GameState value);
    void MakeRoomForBanner();
    void ShowMask(bool show);
    void SetToolButtonEnabled(const YQButton& button, bool showMask);
    void StartCountdown();
    void StopCountdown();
    Routine ShowEnd(LevelCompletedData data);
    EventEntity LevelEvent(EventCategory category, const char* remark) const;

    Game::GameState _GameState = Game::GameState::None;
    int _ComboNum = 0;
    bool isMasked = false;
    std::optional<double> playingSince;  // in real time
    TEMPLATE_FIELDS(GameBase, UIBaseBehaviour, topContainer, bottomContainer, menuButton,
                    toolButtonsContainer, toolMask)
};

}  // namespace Game
