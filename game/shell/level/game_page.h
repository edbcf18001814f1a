#pragma once

#include "framework/core/storage/i_saveable.h"
#include "framework/ui/pages/screen.h"
#include "game/modes/game_base.h"

namespace Game {

// The screen in which every level is played. Holds a view for each card game, and keeps what the play
// handlers know of levels that were left.
class GamePage final : public ScreenWith<GameParameters>, public ISaveable {
public:
    std::string Id() const override;
    void Initialize() override;
    void LoadData() override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const GameParameters& request) override;
    void AfterOpen() override;
    void BeforeClose() override;

    void Restart();

    std::string SaveId() const override { return "GameData"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    struct GamePageData {
        Handle<GameBase> View;
        std::vector<IGamePlay*> Handlers;  // one for each mode
    };
    void Pair(const OptionalHandle<GameBase>& view, std::vector<IGamePlay*> handlers);
    std::vector<IGamePlay*> Handlers() const;
    IGamePlay* Find(GameCategory category, PlayMode mode) const;
    void LoadSaveData();

    OptionalHandle<GameBase> tripeaks, klondike;
    std::vector<GamePageData> _GameList;
    Handle<GameBase> _ActiveGame;  // none when the level could not start
    TEMPLATE_FIELDS(GamePage, Screen, tripeaks, klondike)
};

}  // namespace Game
