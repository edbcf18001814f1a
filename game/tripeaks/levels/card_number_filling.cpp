/*
 * Turns a sequence of ranks into one list of card numbers: the desk first, then the hand, then
 * whatever is left, shuffled. All steps draw from the shared pool `source`, and a drawn card
 * leaves it, so the order of the steps decides who chooses first. FillNumbers overwrites the ranks
 * in the sequence with card numbers, and the later steps rely on that. Along the way the level's
 * cards receive their group, index and key marks.
 */
#include <algorithm>

#include "framework/core/reports/log.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/levels/card_number_generator.h"
#include "game/tripeaks/levels/deal_log.h"

// How the generator turns a sequence of ranks into the cards to deal.
namespace Game {

namespace {

constexpr const char* LogTag = "CardNumberGenerator";
constexpr int NumberInSuit = CardNumbers::NumberInSuit;

void Append(std::vector<int>& list, const std::vector<int>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

}  // namespace

// The steps build on each other: Statics copies the numbers that FillNumbers has chosen into
// dealtNumbers, and GenerateNumbers reads them there. The sequence is changed in place and holds
// card numbers afterwards, so it can't go through here as ranks a second time.
std::vector<int> CardNumberGenerator::Generate(CardNumSeqEntity& sequence, bool fillUnvalidNumbers) {
    Log::Debug(LogTag, "偏移量:{0},自动填充废牌:{1}", sequence.Offset, fillUnvalidNumbers);
    FillNumbers(sequence);
    Print(sequence);
    Statics(sequence);
    return GenerateNumbers(sequence, fillUnvalidNumbers);
}

// Takes a card of the given rank out of the pool. The colour is a wish and no promise: if the rank
// has no card of that colour left, the first one is taken. 0 for `sameColorAs` means no wish.
int CardNumberGenerator::SelectCardNumberFromSource(int rank, int sameColorAs) {
    std::vector<int>& numbers = source.at(rank);
    // The search counts ranks before the offset is added and leaves fillers out, so a rank can
    // still run dry here.
    if (numbers.empty()) throw DealError(Fmt("数字{0}对应的卡牌数字已全部用完", rank));
    auto chosen = numbers.begin();
    if (sameColorAs > 0) {
        chosen = std::find_if(numbers.begin(), numbers.end(),
                              [&](int number) { return CardNumbers::IsSameColor(number, sameColorAs); });
        if (chosen == numbers.end()) chosen = numbers.begin();
    }
    // Read before the erase, which makes the iterator invalid.
    const int number = *chosen;
    numbers.erase(chosen);
    return number;
}

// Collects pointers to the ranks in the sequence, grouped into runs, and then replaces each rank
// by a card. The pointers stay good because no list in the sequence changes its size meanwhile.
void CardNumberGenerator::FillNumbers(CardNumSeqEntity& sequence) {
    // Ranks whose cards must have one colour: a Smaller card plays only onto its own, and takes no other.
    std::vector<std::vector<int*>> runs;
    // All checks are done before the first card is drawn, so a rank that is too high leaves the
    // pool whole.
    const auto check = [](const std::vector<int>& ranks, const char* error, int group) {
        for (const int rank : ranks)
            if (rank > NumberInSuit) throw DealError(Fmt(error, group, NumberInSuit, Joined{ranks, ","}));
    };
    const auto addFillers = [&](std::vector<int>& ranks) {
        // Fillers have no colour to match, so each forms a run of its own.
        for (int& rank : ranks) runs.push_back({&rank});
    };
    for (CardNumSeqDetailEntity& detail : sequence.Detail) {
        const int group = detail.GroupNumber;
        check({detail.KeyNumber}, "组[{0}]的Key牌数字大于{1}", group);
        check(detail.Numbers, "组[{0}]的桌牌数字大于{1},{2}", group);
        check(detail.UnvalidNumbers, "组[{0}]的废牌数字大于{1},{2}", group);
        runs.push_back({&detail.KeyNumber});
        // The key counts as not Smaller, so a Smaller first card joins the run that the key has
        // just opened.
        bool wasSmaller = false;
        for (size_t i = 0; i < detail.CardSerialNos.size(); ++i) {
            const bool isSmaller = IsSmaller(detail.CardSerialNos[i]);
            // A new run starts only where neither this card nor the one before is Smaller. With S
            // as the Smaller card, key K and cards a, S, b, c give the runs {K}, {a, S, b} and
            // {c}.
            if (!isSmaller && !wasSmaller) runs.emplace_back();
            runs.back().push_back(&detail.Numbers.at(i));
            wasSmaller = isSmaller;
        }
        addFillers(detail.UnvalidNumbers);
    }
    check(sequence.TailUnvalidNumbers, "尾部废牌数字大于{1},{2}", 0);
    addFillers(sequence.TailUnvalidNumbers);

    // Those choose first, while there is every card.
    std::stable_partition(runs.begin(), runs.end(), [](const auto& run) { return run.size() > 1; });
    // The first card of a run chooses freely, and each later one asks for the colour of its
    // predecessor. The offset moves all ranks alike and wraps round: with offset 3, rank 12
    // becomes 2, and the steps between the cards stay the same.
    for (const auto& run : runs) {
        int previous = 0;
        for (int* number : run)
            previous = *number =
                SelectCardNumberFromSource(CardNumbers::Add(*number, sequence.Offset, true), previous);
    }
}

// A serial number that isn't on the desk counts as not Smaller; Statics throws for it afterwards.
bool CardNumberGenerator::IsSmaller(int serialNo) const {
    const auto card = deskCards.find(serialNo);
    return card != deskCards.end() && card->second->CardType == CardType::Smaller;
}

void CardNumberGenerator::Print(const CardNumSeqEntity& sequence) const {
    for (const CardNumSeqDetailEntity& detail : sequence.Detail)
        Log::Debug(LogTag, "组[{0}]包含的牌:{1},Key:{2},序列:{3}", detail.GroupNumber,
                   Joined{detail.CardSerialNos, ";"}, CardTexts{{detail.KeyNumber}},
                   CardTexts{detail.Numbers});
}

void CardNumberGenerator::Statics(const CardNumSeqEntity& sequence) {
    // Both are filled from nothing, so no entries of an earlier run are left among the new ones.
    level.KeysInAddStockCard.clear();
    dealtNumbers.clear();
    for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
        for (size_t i = 0; i < detail.CardSerialNos.size(); ++i) {
            const int serial = detail.CardSerialNos[i];
            const auto found = deskCards.find(serial);
            if (found == deskCards.end())
                throw DealError(Fmt("分组[{0}]找不到序号为[{1}]的桌牌", detail.GroupNumber, serial));
            CardData& card = *found->second;
            dealtNumbers[serial] = detail.Numbers[i];
            card.GroupNumber = detail.GroupNumber;
            // Counted from 1, in the order of the sequence.
            card.GroupIndex = static_cast<int>(i) + 1;
            const auto extra = sequence.ExtraParameters.find(serial);
            if (extra == sequence.ExtraParameters.end() || !GameEx::IsNumberChangableCard(card)) continue;
            // front() needs an element to write to.
            if (card.NodeParams.empty()) card.NodeParams.push_back(0);
            card.NodeParams.front() = extra->second;
        }
        const GroupEntity* group = GameEx::GetGroup(detail, *level.Template);
        if (!group) throw DealError(Fmt("the template has no group {0}", detail.GroupNumber));
        // Keys outside the hand are filed under their group's position. Groups that share a
        // position keep their order in the sequence.
        if (!group->KeyInHandle()) level.KeysInAddStockCard[group->KeyPosition].push_back(detail.KeyNumber);
    }
}

// Uses the group without a null check. Statics has to run first, as it throws when the template
// lacks a group.
bool CardNumberGenerator::KeyInHandle(const CardNumSeqDetailEntity& detail) const {
    return GameEx::GetGroup(detail, *level.Template)->KeyInHandle();
}

std::vector<int> CardNumberGenerator::GenerateNumbers(const CardNumSeqEntity& sequence,
                                                      bool fillUnvalidNumbers) {
    // Runs parallel to keyPositions: both walk sequence.Detail in order and skip the same groups,
    // so entry i means the same key in each.
    std::vector<int> keyGroups;
    for (const CardNumSeqDetailEntity& detail : sequence.Detail)
        if (KeyInHandle(detail)) keyGroups.push_back(detail.GroupNumber);
    // This also keeps the number of free places in HandWithChosenFillers from going below zero.
    if (handCards.size() < keyGroups.size()) throw DealError("数据错误,Key牌数超过手牌数");

    // A hand of nothing but keys has no place for the sequence's fillers.
    const bool onlyKeys = !keyGroups.empty() && handCards.size() == keyGroups.size();
    std::vector<int> keyPositions;
    const std::vector<int> hand = fillUnvalidNumbers || onlyKeys
                                      ? HandWithChosenFillers(sequence, keyPositions)
                                      : HandWithOwnFillers(sequence, keyPositions);
    for (size_t i = 0; i < keyPositions.size(); ++i) {
        // The sequence's own fillers may be more than the hand has room for, which can push a key
        // past the end.
        if (keyPositions[i] >= static_cast<int>(handCards.size()))
            throw DealError(Fmt("the key of group {0} lies beyond the hand", keyGroups[i]));
        CardData& card = *handCards[keyPositions[i]];
        card.IsKeyCard = true;
        card.GroupNumber = keyGroups[i];
    }
    Log::Debug(LogTag, "手牌堆中Key牌数:{0},Key牌位置:{1},手牌数:{2},手牌填充:{3}", keyGroups.size(),
               Joined{keyPositions, ";"}, handCards.size(), CardTexts{hand});

    // Comes after the hand is built: the second numbers of Larger cards are drawn only from what
    // the fillers have left.
    std::vector<int> result = DeskNumbers();
    Append(result, hand);
    std::vector<int> rest;
    // Has to be the last look at the pool; a card drawn after this would be in the result twice.
    for (const std::vector<int>& numbers : source) Append(rest, numbers);
    dice.Shuffle(rest);
    Append(result, rest);
    return result;
}

std::vector<int> CardNumberGenerator::DeskNumbers() {
    std::vector<int> numbers;
    for (const auto& [serial, number] : dealtNumbers) {
        numbers.push_back(number);
        // The board deals a Larger card two numbers.
        if (deskCards.at(serial)->CardType != CardType::Larger) continue;
        const int second = SelectCardNumber();
        // With an empty pool the second number is rolled freely, and may repeat a card that is
        // already dealt.
        numbers.push_back(second > 0 ? second : dice.Between(1, CardNumbers::SuitCount * NumberInSuit));
    }
    Log::Debug(LogTag, "桌牌填充:{0}", CardTexts{numbers});
    return numbers;
}

// Puts each group's fillers in front of its key and the tail at the end. With 2 fillers for the
// first key and 3 for the second, the keys lie at positions 2 and 6.
std::vector<int> CardNumberGenerator::HandWithOwnFillers(const CardNumSeqEntity& sequence,
                                                         std::vector<int>& keyPositions) const {
    std::vector<int> hand;
    for (const CardNumSeqDetailEntity& detail : sequence.Detail) {
        if (!KeyInHandle(detail)) continue;
        Append(hand, detail.UnvalidNumbers);
        keyPositions.push_back(static_cast<int>(hand.size()));
        hand.push_back(detail.KeyNumber);
    }
    Append(hand, sequence.TailUnvalidNumbers);
    return hand;
}

// Spreads the free places of the hand as gaps in front of the keys and fills them with cards
// picked here, not with those of the sequence. What the gaps don't use goes behind the last key.
std::vector<int> CardNumberGenerator::HandWithChosenFillers(const CardNumSeqEntity& sequence,
                                                            std::vector<int>& keyPositions) {
    std::vector<const CardNumSeqDetailEntity*> details;
    for (const CardNumSeqDetailEntity& detail : sequence.Detail)
        if (KeyInHandle(detail)) details.push_back(&detail);
    const int keyCount = static_cast<int>(details.size());
    if (keyCount == 0) throw DealError("no group has its key in the hand");

    std::vector<int> hand;
    int remaining = static_cast<int>(handCards.size()) - keyCount;
    // The first gap is kept short. For 20 hand cards and 5 keys it is 0 to 2; for 6 cards and 5
    // keys it is 0.
    int gap = dice.Between(0, std::max(1, std::min(3, static_cast<int>(handCards.size()) / keyCount)) - 1);
    int smallestGap = 0;
    for (int i = 0; i < keyCount; ++i) {
        const int count = std::min(gap, remaining);
        if (count < 1) {
            // Each key that follows without a filler raises the least size of later gaps by one,
            // up to 3, so keys don't keep coming back to back.
            smallestGap = std::min(smallestGap + 1, 3);
        } else {
            const auto fillers = SelectNonAdjacentCardNumber(*details[i], count);
            Log::Debug(LogTag, "选取了废牌:{0}", Joined{fillers, ","});
            Append(hand, fillers);
            // Counts what was really found, which may be fewer than asked for.
            remaining -= static_cast<int>(fillers.size());
        }
        keyPositions.push_back(static_cast<int>(hand.size()));
        hand.push_back(details[i]->KeyNumber);
        // Holds back one filler for each key still to come, and stops at 5. After the first of 5
        // keys, 6 free places allow a gap of at most 6 - 4 = 2. The outer max keeps the range from
        // turning upside down.
        const int largestGap = std::max(smallestGap, std::min(remaining + i + 1 - keyCount, 5));
        gap = remaining >= 1 ? dice.Between(smallestGap, largestGap) : 0;
    }
    const auto tail = SelectNonAdjacentCardNumber(*details.back(), remaining);
    Append(hand, tail);
    // If too few suitable cards exist, any card will do. Once the pool is empty the hand simply
    // stays shorter.
    for (int missing = remaining - static_cast<int>(tail.size()); missing > 0; --missing)
        if (const int number = SelectCardNumber(); number > 0) hand.push_back(number);
    return hand;
}

// Cards that don't continue the group.
std::vector<int> CardNumberGenerator::SelectNonAdjacentCardNumber(const CardNumSeqDetailEntity& detail,
                                                                  int count) {
    // The numbers are cards by now, so ToNumber brings back their ranks. For ranks 5 and 6 the
    // loop bars 4 to 7, and the step after it adds 3 and 8, which leaves 1, 2 and 9 to 13.
    std::set<int> excluded;
    for (const int number : detail.Numbers)
        for (const int add : {-1, 0, 1})
            excluded.insert(CardNumbers::Add(CardNumbers::ToNumber(number), add, true));
    if (!excluded.empty()) {
        const int lowest = *excluded.begin(), highest = *excluded.rbegin();
        excluded.insert({CardNumbers::Add(lowest, -1, true), CardNumbers::Add(highest, 1, true)});
    }
    Log::Debug(LogTag, "排除数字:{0}", Joined{excluded, ","});

    std::vector<int> ranks;
    for (int rank = 1; rank <= NumberInSuit; ++rank)
        if (!excluded.contains(rank)) ranks.push_back(rank);
    dice.Shuffle(ranks);

    std::vector<int> numbers;
    // Uses up one rank before going on to the next, so several fillers may share a rank. The
    // result is shorter than `count` when the permitted ranks run out.
    for (const int rank : ranks)
        while (static_cast<int>(numbers.size()) < count && !source[rank].empty())
            numbers.push_back(SelectCardNumberFromSource(rank));
    if (static_cast<int>(numbers.size()) < count)
        Log::Debug(LogTag, "选取组[{0}]不相邻数字失败,期望数:{1},实际选取数:{2}", detail.GroupNumber, count,
                   numbers.size());
    return numbers;
}

// Any card that is left, 0 when there is none.
int CardNumberGenerator::SelectCardNumber() {
    // Starts at a random rank and visits each rank once, wrapping round: from 11 it goes 12, 13, 1
    // and on to 10.
    const int start = dice.Between(1, NumberInSuit);
    for (int i = 0; i < NumberInSuit; ++i) {
        const int rank = CardNumbers::Add(start, i, true);
        if (!source[rank].empty()) return SelectCardNumberFromSource(rank);
    }
    return 0;
}

}  // namespace Game
