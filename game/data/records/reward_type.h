/*
 * Names the kinds of reward as plain strings and sorts them into groups. The names serve as keys
 * in Rewards, so a quantity is looked up by one of them, as AssetTaskEntity::Cost does with Gem.
 * IsActivity lists the timed kinds, and IsTool works by exclusion on top of it: a new kind counts
 * as a tool until one of the two functions names it.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/basics/ordered_map.h"

namespace Game {

// Reward type and quantity; minutes for the timed types.
using Rewards = Engine::OrderedMap<std::string, int>;

// What can be won, bought and used up.
namespace RewardType {

// These are bare pointers, so == between two of them compares addresses. With a std::string or
// string_view on one side the text is compared, which is why the functions below take a
// string_view.
inline constexpr const char* Coin = "Coin";
inline constexpr const char* Gem = "Gem";
inline constexpr const char* Theme = "Theme";
inline constexpr const char* Star = "Star";
inline constexpr const char* Ticket = "Ticket";

inline constexpr const char* OneCard = "OneCard";
inline constexpr const char* ThreeCards = "ThreeCards";
inline constexpr const char* FiveCards = "FiveCards";
inline constexpr const char* BackTool = "BackTool";
inline constexpr const char* WildCard = "WildCard";
inline constexpr const char* RemoveThreeCards = "RemoveThreeCards";
inline constexpr const char* DeskWild = "DeskWild";
inline constexpr const char* RemoveCards = "RemoveCards";
inline constexpr const char* RedBlackWild = "RedBlackWild";
inline constexpr const char* FlipUp = "FlipUp";
inline constexpr const char* MagicTool = "MagicTool";
inline constexpr const char* ShuffleTool = "ShuffleTool";
inline constexpr const char* ReverseTool = "ReverseTool";
inline constexpr const char* HintTool = "HintTool";
inline constexpr const char* RemoveVariableCards = "RemoveVariableCards";
inline constexpr const char* RemoveCloudLock = "RemoveCloudLock";
inline constexpr const char* RemoveBomb = "RemoveBomb";

// For these a quantity is a time: 30 of InfinityTicket are thirty minutes, 30 of Ticket are thirty
// pieces.
inline constexpr const char* InfinityTicket = "InfinityTicket";
inline constexpr const char* InfinityDeskWild = "InfinityDeskWild";
inline constexpr const char* InfinityRemoveThreeCards = "InfinityRemoveThreeCards";
inline constexpr const char* InfinityRemoveCards = "InfinityRemoveCards";

// Holds every constant above and is kept by hand; one that is left out is passed over by a loop
// over All.
inline constexpr const char* All[] = {Coin,
                                      Gem,
                                      Theme,
                                      Star,
                                      Ticket,
                                      OneCard,
                                      ThreeCards,
                                      FiveCards,
                                      BackTool,
                                      WildCard,
                                      RemoveThreeCards,
                                      DeskWild,
                                      RemoveCards,
                                      RedBlackWild,
                                      FlipUp,
                                      MagicTool,
                                      ShuffleTool,
                                      ReverseTool,
                                      HintTool,
                                      RemoveVariableCards,
                                      RemoveCloudLock,
                                      RemoveBomb,
                                      InfinityTicket,
                                      InfinityDeskWild,
                                      InfinityRemoveThreeCards,
                                      InfinityRemoveCards};

inline bool IsActivity(std::string_view rewardType) {
    // A new timed kind has to be added here, or IsTool will take it for a tool and its minutes may
    // be read as pieces.
    return rewardType == InfinityTicket || rewardType == InfinityDeskWild ||
           rewardType == InfinityRemoveThreeCards || rewardType == InfinityRemoveCards;
}

// True for coins and gems as well: ask for those first.
inline bool IsTool(std::string_view rewardType) {
    // Ticket gives true as well, and so does a text that is none of the names above, even an empty
    // one. Theme and InfinityTicket give false.
    return rewardType != Theme && rewardType != Star && !IsActivity(rewardType);
}

}  // namespace RewardType

}  // namespace Game
