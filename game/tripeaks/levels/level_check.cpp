/*
 * Refuses layouts, templates and number sequences that a game can't be played with, stopping at
 * the first fault with a std::invalid_argument that tells what is wrong. CheckPlayable goes from
 * the coarse to the fine: the ranges of the piles, then each card by itself, then the desk cards
 * among each other. That order is needed, since later steps read parameters and look up serial
 * numbers that earlier ones have proved to be there. The CheckFits overloads hold a template or a
 * sequence against the desk of a layout. DesignFault is milder and returns its finding as text.
 */
#include "game/tripeaks/levels/level_check.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>
#include <stdexcept>

#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"

namespace Game {

namespace {

constexpr int MaxDecks = 10;
constexpr int MaxCards = 52 * MaxDecks;
constexpr int MaxAddedCards = 52;
constexpr int MaxChanges = 1000;  // of a number that rises or falls

// Callers hand over the finished text, so it is built even when the check holds; what goes into it
// must be readable in both cases.
void Require(bool holds, const std::string& fault) {
    if (!holds) throw std::invalid_argument(fault);
}

// Both ends belong to the range. NaN lies in no range, because every comparison with it is false.
template <class T>
bool IsWithin(T value, T least, T most) {
    return value >= least && value <= most;
}

// An enum that was read from a number can hold a value without an enumerator, so it is looked up
// among the listed ones.
template <class E>
bool IsKnown(E value) {
    const std::vector<E> known = EnumValues<E>();
    return std::find(known.begin(), known.end(), value) != known.end();
}

// An empty list passes; IsReachable tests the sizes.
bool AllFinite(const std::vector<float>& values) {
    for (const float value : values)
        if (!std::isfinite(value)) return false;
    return true;
}

// On the board, which may go on to the right, turned by a unit quaternion, and of a size to be seen.
bool IsReachable(const CardData& card) {
    constexpr float left = -675, right = 10000, halfHeight = 960;
    constexpr float smallest = 0.1f, largest = 10, inexact = 0.01f;
    const auto square = [](float sum, float value) { return sum + value * value; };
    // The square of the quaternion's length, which is 1 exactly when the length is, so no root is
    // taken. (0, 0, 0, 1) gives 1; (0, 0, 0, 2) gives 4 and is refused.
    const float length = std::accumulate(card.Rotation.begin(), card.Rotation.end(), 0.0f, square);
    // Each size is tested before its elements are read, and && stops at the first that fails.
    return card.Position.size() >= 2 && IsWithin(card.Position[0], left, right) &&
           IsWithin(card.Position[1], -halfHeight, halfHeight) && card.Rotation.size() == 4 &&
           IsWithin(length, 1 - inexact, 1 + inexact) && card.Scale.size() >= 2 &&
           IsWithin(card.Scale[0], smallest, largest) && IsWithin(card.Scale[1], smallest, largest);
}

void CheckCard(const CardData& card) {
    const auto require = [&](bool holds, const char* fault) {
        Require(holds, Fmt("card {0} ({1}): {2}", card.SerialNo, card.CardType, fault));
    };
    require(IsKnown(card.CardType), "there is no such kind");
    require(AllFinite(card.Position) && AllFinite(card.Rotation) && AllFinite(card.Scale),
            "its place is no number");
    require(IsReachable(card), "nobody can reach it");
    switch (card.CardType) {
        case CardType::Obstacle:
            require(IsWithin(card.Param(), 1, 3), "it takes 1 to 3 hits");
            break;
        case CardType::Key:
        case CardType::Lock:
            // HasPartner compares Param(1), the second parameter, so both must be there before it
            // runs.
            require(card.NodeParams.size() >= 2, "the number of its pair is missing");
            break;
        case CardType::Connected:
            require(!card.NodeParams.empty(), "its parameter is missing");
            break;
        case CardType::Increase:
        case CardType::Reduce:
            // Throws before the next line reads Param(), so the range is tested on a parameter
            // that exists.
            require(!card.NodeParams.empty(), "its parameter is missing");
            require(IsWithin(card.Param(), 0, MaxChanges), "its number can't change that often");
            break;
        case CardType::Add:
            require(!card.NodeParams.empty() && IsWithin(card.Param(), 0, MaxAddedCards),
                    "it can't add that many cards");
            break;
        default:
            break;
    }
}

using CardsBySerial = std::map<int, const CardData*>;

// Without its partner such a card can never be played.
bool HasPartner(const CardsBySerial& cards, const CardData& card) {
    if (card.CardType == CardType::Connected) {
        // The parameter is the partner's serial number, and the link must hold both ways: if card
        // 4 names 9, card 9 must be connected too and name 4.
        const auto partner = cards.find(card.Param());
        return partner != cards.end() && partner->second->CardType == CardType::Connected &&
               partner->second->Param() == card.SerialNo;
    }
    if (card.CardType != CardType::Key && card.CardType != CardType::Lock) return true;
    // One card of the opposite kind with the same pair number is enough; several keys may carry
    // the number of one lock.
    return std::any_of(cards.begin(), cards.end(), [&](const auto& entry) {
        const CardData& other = *entry.second;
        return other.CardType == (card.CardType == CardType::Key ? CardType::Lock : CardType::Key) &&
               other.Param(1) == card.Param(1);
    });
}

bool Names(const std::vector<int>& serials, int serial) {
    return std::find(serials.begin(), serials.end(), serial) != serials.end();
}

// Both cards must know that one lies on the other.
void CheckMutual(const CardsBySerial& cards, const CardData& card) {
    // `back` is the list in which the other card must name this one: with 9 in the UpNodes of card
    // 5, card 9 needs 5 in its BottomNodes. This also proves that both lists name desk cards only,
    // which CheckCovering relies on when it calls at().
    const auto check = [&](const std::vector<int>& others, std::vector<int> CardData::*back) {
        for (const int serial : others) {
            const auto other = cards.find(serial);
            Require(other != cards.end() && Names(other->second->*back, card.SerialNo),
                    Fmt("card {0} doesn't lie at card {1}", serial, card.SerialNo));
        }
    };
    check(card.UpNodes, &CardData::BottomNodes);
    check(card.BottomNodes, &CardData::UpNodes);
}

// `path` holds the cards passed on the way up.
void CheckCovering(const CardsBySerial& cards, const CardData& card, std::set<int>& path,
                   std::set<int>& checked) {
    // Reaching a card again by another way is no circle. Skipping it here also saves walking once
    // more through everything above a card that several others share.
    if (checked.contains(card.SerialNo)) return;
    // The insert fails when the way up comes back to a card still on it. If 1 lies under 2 and 2
    // under 1, the path grows to {1, 2} and the second visit to 1 throws.
    Require(path.insert(card.SerialNo).second, Fmt("card {0} covers itself", card.SerialNo));
    for (const int serial : card.UpNodes) CheckCovering(cards, *cards.at(serial), path, checked);
    path.erase(card.SerialNo);
    checked.insert(card.SerialNo);
}

void RequireOnDesk(const LevelData& layout, int serial) {
    const auto desk = layout.GetDeskCards();
    Require(std::any_of(desk.begin(), desk.end(), [&](const auto& card) { return card->SerialNo == serial; }),
            Fmt("layout {0} has no desk card {1}", layout.LevelNumber, serial));
}

}  // namespace

void CheckPlayable(const LevelData& level) {
    const auto total = static_cast<int64_t>(level.Cards.size());
    Require(total <= MaxCards, Fmt("{0} cards are too many", total));
    std::set<int64_t> dealt;
    // Takes 64-bit values, so the sum of an int pointer and an int count can't overflow before it
    // is compared with the total.
    const auto checkRange = [&](const char* pile, int64_t pointer, int64_t count) {
        Require(
            pointer >= 0 && count >= 0 && pointer + count <= total,
            Fmt("the {0} needs cards {1} to {2}, there are {3}", pile, pointer, pointer + count - 1, total));
        // `dealt` is shared by the three piles. With a desk of cards 0 to 27, a waste that starts
        // at 27 fails at card 27. The range test above also keeps this loop within the cards there
        // are.
        for (int64_t i = pointer; i < pointer + count; ++i)
            Require(dealt.insert(i).second, Fmt("card {0} lies in two piles", i));
    };
    checkRange("desk", level.DesktopNodePointer, level.DesktopNodeCount);
    checkRange("waste", level.WasteNodePointer, level.WasteNodeCount);
    checkRange("stock", level.StockNodePointer, level.StockNodeCount);
    // Waste and stock may have no cards, the desk may not.
    Require(level.DesktopNodeCount > 0, "the desk is empty");
    Require(level.InitialDeck >= 1 && level.InitialDeck <= MaxDecks,
            Fmt("it can't be dealt from {0} decks", level.InitialDeck));
    // Goes over all cards of the level, in a pile or not, and before HasPartner, which reads the
    // parameters tested here.
    for (const CardDataPtr& card : level.Cards) CheckCard(*card);

    const auto desk = level.GetDeskCards();
    CardsBySerial cards;
    for (const CardDataPtr& card : desk)
        Require(cards.emplace(card->SerialNo, card.get()).second,
                Fmt("two desk cards have the number {0}", card->SerialNo));
    for (const auto& [serial, card] : cards) {
        Require(HasPartner(cards, *card), Fmt("card {0} ({1}) has no partner", serial, card->CardType));
        CheckMutual(cards, *card);
    }
    // Starts only when CheckMutual has passed for the whole desk, as the walk soon leaves the card
    // it began with. `checked` is kept from one start to the next, so each card's covers are
    // followed once.
    std::set<int> path, checked;
    for (const auto& [serial, card] : cards) CheckCovering(cards, *card, path, checked);
}

// Reports the first fault found. A face-down Random card is tested before the general rule for
// cards without a number, so that it gets its own text.
std::string DesignFault(const CardData& card) {
    const auto fault = [&](const char* text) { return Fmt(text, card.SerialNo); };
    if (!card.IsShow && card.CardType == CardType::Random)
        return fault("桌牌[{0}]为随机元素牌,必须为翻开状态");
    if (!card.IsShow && !GameEx::IsNumberCard(card))
        return fault("桌牌[{0}]为非数字牌,初始状态必须是翻开状态");
    if (card.CardType == CardType::Obstacle && !IsWithin(card.Param(), 1, 3))
        return fault("桌牌[{0}]为障碍牌,必须有附加参数且取值在[1,3]之间");
    if ((card.CardType == CardType::Key || card.CardType == CardType::Lock) && card.NodeParams.size() < 2)
        return fault("桌牌[{0}]为钥匙或锁牌,必须有两个附加参数");
    // Narrower than CheckCard, which takes 0 to 52: a card that adds 6 can be played, but is
    // reported here.
    if (card.CardType == CardType::Add && !IsWithin(card.Param(), 1, 5))
        return fault("桌牌[{0}]为加N牌,必须有附加参数且取值在[1,5]之间");
    return {};
}

void CheckFits(const LevelTemplate& levelTemplate, const LevelData& layout) {
    Require(IsKnown(levelTemplate.Difficulty), "there is no such difficulty");
    for (const GroupEntity& group : levelTemplate.Groups)
        for (const int serial : group.SerialNoList) RequireOnDesk(layout, serial);
}

void CheckFits(const CardNumSeqEntity& sequence, const LevelData& layout) {
    // Ranks start at 1, so a 0 left in for a missing number is refused, while an empty list
    // passes.
    const auto checkRanks = [](const std::vector<int>& ranks) {
        for (const int rank : ranks)
            Require(IsWithin(rank, 1, CardNumbers::NumberInSuit), Fmt("no card has the rank {0}", rank));
    };
    for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
        checkRanks({detail.KeyNumber});
        checkRanks(detail.Numbers);
        checkRanks(detail.UnvalidNumbers);
        for (const int serial : detail.CardSerialNos) RequireOnDesk(layout, serial);
    }
    checkRanks(sequence.TailUnvalidNumbers);
    // The same limit that CheckCard sets for the changes of Increase and Reduce cards.
    for (const auto& [serial, changes] : sequence.ExtraParameters)
        Require(IsWithin(changes, 0, MaxChanges), Fmt("card {0} can't change that often", serial));
}

}  // namespace Game
