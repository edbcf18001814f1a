#pragma once

#include <optional>

#include "game/data/records/level_records.h"
#include "game/modes/card_num_seq.h"
#include "game/modes/game_types.h"
#include "game/modes/level_data.h"
#include "game/modes/level_template.h"

namespace Game {

class IGamePlay;

// What a level is started with. Whoever starts it leaves empty what the play handler shall choose.
struct GameParameters {
    GameCategory Category = GameCategory::TriPeaks;
    Game::PlayMode PlayMode = Game::PlayMode::Normal;
    std::optional<LevelData> Data{};
    std::optional<LevelTemplate> Template{};
    std::optional<CardNumSeqEntity> CardNumSeq{};
    std::string Source;                    // id of the page it was started from
    OrderedMap<std::string, int> Tools{};  // boosters taken along
    BoostEntity Multiple{};
    IGamePlay* GamePlay = nullptr;  // set by the game screen
    bool HasWatchAds = false;       // the entry was paid by an ad
};

// StartGamePopup: offers a level.
struct StartGameRequest {
    std::optional<GameParameters> Level{};  // without one, what it showed last
    std::string BoughtBooster{};            // is chosen at once
};

// The result of a level.
struct LevelCompletedData {
    GameCategory Category = GameCategory::TriPeaks;
    Game::PlayMode PlayMode = Game::PlayMode::Normal;
    LevelData Level;
    bool IsSucess = true;
    bool IsFirstCompleted = false;
    int Score = 0;
    float PlayTime = 0;       // seconds, over all plays of the level
    int RewardCoins = 0;      // all coins of the level …
    int NeedRewardCoins = 0;  // … and how many of them its end brings
    int RewardGems = 0;
    int Stars = 0;
    GameOverReason OverReason{};
    OrderedMap<CardSuit, int> EliminateDeskCards;
    int CompleteStreaks = 0;
};

// A star for every level of the main game that is won for the first time.
inline bool EarnsStar(const LevelCompletedData& data) {
    return data.Category == GameCategory::TriPeaks && data.PlayMode == PlayMode::Normal && data.IsSucess &&
           data.IsFirstCompleted;
}

}  // namespace Game
