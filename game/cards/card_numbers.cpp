/*
 * Does the longer arithmetic on card numbers: steps that wrap, short names, whole decks and the
 * neighbours of a card. It keeps no state.
 */
#include "game/cards/card_numbers.h"

namespace Game {

int CardNumbers::Add(int n, int addNum, bool inSameSuit) {
    const int count = inSameSuit ? NumberInSuit : SuitCount * NumberInSuit;
    const int before = inSameSuit ? GetCardSuitNumber(n) * NumberInSuit : 0;
    // The remainder of a negative number is negative in C++, hence the second one below. One step
    // back from 1 within the suit gives -1, then 12, and so card 13.
    const int place = (n + addNum - before - 1) % count;
    return before + 1 + (place + count) % count;
}

std::string CardNumbers::CardNumberToStr(int n) {
    if (n < 1) return std::to_string(n);
    // Numbers above 52 stay in the last suit, so that the letter exists: 53 becomes "M14".
    const int suit = std::min(GetCardSuitNumber(n), SuitCount - 1);
    const int rank = n - suit * NumberInSuit;
    const std::string letter(1, "RFBM"[suit]);
    switch (rank) {
        case 1:
            return letter + "A";
        case 11:
            return letter + "J";
        case 12:
            return letter + "Q";
        case 13:
            return letter + "K";
        default:
            return letter + std::to_string(rank);
    }
}

std::vector<int> CardNumbers::GenerateDeckNumbers(int deck) {
    std::vector<int> numbers;
    for (int i = 0; i < deck; ++i)
        for (int n = 1; n <= SuitCount * NumberInSuit; ++n) numbers.push_back(n);
    return numbers;
}

std::vector<int> CardNumbers::GetAdjacentNumbers(int n, bool sameColor) {
    const int rank = ToNumber(n);
    std::vector<int> numbers;
    // An Ace yields 13 and 2 in each suit, eight cards in all, or four when the color must match.
    for (const CardSuit suit : EnumValues<CardSuit>())
        for (const int neighbour : {Add(rank, -1, true), Add(rank, 1, true)}) {
            const int number = ToCardNumber(suit, neighbour);
            if (!sameColor || IsSameColor(number, n)) numbers.push_back(number);
        }
    return numbers;
}

}  // namespace Game
