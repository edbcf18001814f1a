#pragma once

#include <cstdlib>
#include <string>
#include <vector>

#include "game/cards/card_types.h"

namespace Game {

// What a card number means: 1 to 52, suit after suit, each from Ace to King. 0 stands for no number.
struct CardNumbers {
    static constexpr int SuitCount = 4;
    static constexpr int NumberInSuit = 13;

    static int GetCardSuitNumber(int n) { return (n - 1) / NumberInSuit; }
    static CardSuit GetCardSuit(int n) { return static_cast<CardSuit>(GetCardSuitNumber(n)); }
    // The rank, 1 to 13.
    static int ToNumber(int n) { return (n - 1) % NumberInSuit + 1; }
    static int ToCardNumber(CardSuit suit, int number) {
        return number + NumberInSuit * static_cast<int>(suit);
    }

    static bool IsRedColor(int n) { return n < 27; }
    static bool IsSameColor(int a, int b) { return IsRedColor(a) == IsRedColor(b); }
    static bool IsSameSuit(int a, int b) { return GetCardSuitNumber(a) == GetCardSuitNumber(b); }
    static bool IsSameCardNumber(int a, int b) { return (a - b) % NumberInSuit == 0; }
    // One rank apart; King and Ace are neighbours, suits don't matter.
    static bool IsAdjacent(int a, int b) {
        const int distance = std::abs(a - b) % NumberInSuit;
        return distance == 1 || distance == NumberInSuit - 1;
    }

    // Wraps from King to Ace within the suit, or else through the whole deck.
    static int Add(int n, int addNum, bool inSameSuit);

    // RA, F10, BJ, MK: for logs and names.
    static std::string CardNumberToStr(int n);
    static std::vector<int> GenerateDeckNumbers(int deck);
    // The cards that can be played onto `n`.
    static std::vector<int> GetAdjacentNumbers(int n, bool sameColor);
};

}  // namespace Game
