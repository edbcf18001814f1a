#pragma once

#include "engine/basics/named_enum.h"

namespace Game {

// Every step of the tutorial. The numbers are saved in the player's history and stand in the level table;
// those of card kinds equal the kinds' own numbers.
NAMED_ENUM(GuideType, Common = 1, Obstacle = 2, Key = 3, Lock = 4, Smaller = 5, LockAndCloud = 6,
           Connected = 7, Increase = 8, Reduce = 9, TimeBomb = 14, StepBomb = 15, Add = 19, Random = 22,
           Larger = 23, Balloon = 24, Scissors = 25, CoinCard = 91, GemCard = 92, Lottory = 93,
           CollectCard = 100, UseStockCard = 102, Streak = 103, Back = 104, UseWild = 105, UseAddFive = 106,
           Scroll = 107, PlayGame = 108, LockArea = 109, DoubleStreakReward = 110, MultiPlay2 = 111,
           MultiPlay3 = 112, RemoveThreeCards = 113, RemoveCards = 114, DeskWild = 115, GoToAssets = 116,
           RepairAssets = 117, GetFreeCoins = 118, RepariAssetTip = 119, CloseAssetPage = 120,
           ClickStoryButton = 121, ClickAssetTaskList = 122, LocateAssetDetail = 123, DoStoryTask = 124,
           FirstOpenDialogue = 125)

}  // namespace Game
