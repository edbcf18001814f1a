#pragma once

#include "engine/basics/random.h"
#include "tools/levels/design.h"

namespace Tools {

// A deal as the game makes it: every rank turned by `offset`.
Game::ActiveLevel Deal(const Game::LevelData& layout, const Game::LevelTemplate& plan,
                       const Game::CardNumSeqEntity& sequence, int offset, Engine::Random& dice);

// Games won, and played.
struct Score {
    int won = 0, played = 0;

    void Add(bool hasWon) {
        won += hasWon;
        ++played;
    }
    float Rate() const { return played == 0 ? 0 : static_cast<float>(won) / played; }
};

struct Trial {
    Score intended, careless, careful, ordinary;
    Score close;  // of the ordinary player's lost games, those with few cards left
};

// Everybody plays every turn of the ranks `rounds` times.
void Try(Trial& trial, const Game::LevelData& layout, const Game::LevelTemplate& plan,
         const Game::CardNumSeqEntity& sequence, const std::vector<Game::StreakEntity>& streaks, int rounds,
         Engine::Random& dice);

// The same with all deals of a level; it always goes the same way.
Trial TryLevel(const DesignedLevel& level, const std::vector<Game::StreakEntity>& streaks, int rounds);

}  // namespace Tools
