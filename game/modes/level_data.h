#pragma once

#include "game/cards/card_data.h"

namespace Game {

// The layout of a level: its card records, of which ranges make up desk, waste and stock.
struct LevelData {
    int LevelNumber = 0;  // in a level file the layout's number, afterwards that of the level being played
    int DesktopNodePointer = 0, DesktopNodeCount = 0;
    int WasteNodePointer = 0, WasteNodeCount = 0;
    int StockNodePointer = 0, StockNodeCount = 0;
    std::vector<CardDataPtr> Cards;
    int InitialDeck = 1;         // decks that the numbers are dealt from
    bool IsScrollLevel = false;  // wider than the screen

    LevelData() = default;
    // Reads the line that Serialize writes; throws where it is malformed.
    explicit LevelData(std::string_view content);
    std::string Serialize() const;
    // With card records of its own.
    LevelData Clone() const;
    std::string ToString() const;

    std::vector<CardDataPtr> GetDeskCards() const { return Slice(DesktopNodePointer, DesktopNodeCount); }
    std::vector<CardDataPtr> GetWasteCards() const { return Slice(WasteNodePointer, WasteNodeCount); }
    std::vector<CardDataPtr> GetStockCards() const { return Slice(StockNodePointer, StockNodeCount); }

    // A card further right makes a level scroll.
    static float ScrollWidthThreshold();

private:
    std::vector<CardDataPtr> Slice(int pointer, int count) const {
        return {Cards.begin() + pointer, Cards.begin() + pointer + count};
    }
};

}  // namespace Game
