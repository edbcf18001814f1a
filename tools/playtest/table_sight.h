#pragma once

#include "game/tripeaks/view/tri_peaks_game.h"

// What a player sees of a TriPeaks level. It is told from what is drawn and from the rules of play, whatever
// the game would make of a touch there, so that both can be compared. What flies past is not looked at.
class TableSight {
public:
    explicit TableSight(const Game::TriPeaksGame& game);

    // Cards of the desk that lie open and fit what he has played last.
    std::vector<const Game::CardItem*> Playable() const;
    bool IsPlayable(const Game::CardItem& card) const;
    // The card of the desk that lies on top there.
    const Game::CardItem* CardAt(Engine::Vec2 place) const;
    // The top card of the fan; none while an Add card deals new ones into it.
    const Game::CardItem* StockTop() const;
    // One is about to show its face, or on its way back to the desk.
    bool CardsCome() const;
    bool StockGrows() const { return stockGrows; }

private:
    bool IsOnDesk(const Game::CardItem& card) const;
    bool IsCovered(const Game::CardItem& card) const;
    bool LiesOpen(const Game::CardItem& card) const;

    const Game::TriPeaksGame& game;
    std::vector<const Game::CardItem*> lying;  // on the desk
    bool stockGrows = false;
};
