#pragma once

#include "game/common.h"

namespace Game {

// The kind of a card. The numbers stand in level files, the names in logs.
NAMED_ENUM(CardType, Common = 1, Obstacle = 2, Key = 3, Lock = 4, Smaller = 5, LockAndCloud = 6,
           Connected = 7, Increase = 8, Reduce = 9, UnKnow = 12, TimeBomb = 14, StepBomb = 15, Add = 19,
           Random = 22, Larger = 23, Balloon = 24, Scissors = 25, Coin = 105, Target = 106, Wild = 201,
           RedWild = 202, BlackWild = 203, RemoveThreeCards = 204, FlipUp = 205, RemoveCards = 206,
           DeskWild = 207)

// The pile a card lies in.
NAMED_ENUM(CardCategory, Desk, Waste, Stock, ExplicitStock)

NAMED_ENUM(CardSuit, Heart, Diamond, Spade, Club)

// What an undo takes back.
NAMED_ENUM(CardOperatorType, Common = 1, UseWild, RemoveDeskCards, RemoveStockCards, AddStockCards)

}  // namespace Game
