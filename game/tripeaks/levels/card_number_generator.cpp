/*
 * Searches for ranks that let every group of a template be played along one of its routes. The
 * constructor sorts the level's cards and the shuffled deck into lookup tables. Search then goes
 * through the groups in order: TryNextRoute gives a group its next route and ranks, Valid tests
 * them against the groups before, and a group without routes left sends the search back by one.
 * The pool is only counted here, not drawn from. Progress is kept in the groups, so a later Search
 * goes on from there.
 */
#include "game/tripeaks/levels/card_number_generator.h"

#include <algorithm>

#include "framework/core/reports/log.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/levels/deal_log.h"

// How the generator prepares itself and searches for a sequence; card_number_filling.cpp deals it.
namespace Game {

namespace {

constexpr const char* LogTag = "CardNumberGenerator";
// How far a group's first candidate key lies above the rank it is measured from, in the group
// before.
constexpr int MinIntervalInGroup = 2;
constexpr int NumberInSuit = CardNumbers::NumberInSuit;
// Steps for one call of Search, forward and back together; each call starts with the full number.
constexpr int SearchBudget = 2000;

int RouteAdd(int start, int add) {
    return CardNumbers::Add(start, add, true);
}

}  // namespace

// The second card of a connected pair comes along whatever its number: it and the cards after it may be
// shifted against the route.
struct CardNumberGenerator::RelationCardInfo {
    // Place of the pair's second card in the group's list; the shift begins with this card.
    int GroupDetailIndex = 0;
    // The shift for the next attempt. It is raised right after use, so it runs one ahead of the
    // numbers in the group.
    int Offset = 0;
    int TryTimes = 0;
    // One attempt for each rank, since a shift by a whole suit leads back to the same rank.
    int TotalTimes = NumberInSuit;

    bool IsExhausted() const { return TryTimes >= TotalTimes; }
    void Reset() {
        Offset -= TryTimes;
        TryTimes = TotalTimes;
    }
};

bool CardNumberGenerator::GroupInfo::HasRelationCard() const {
    return std::any_of(List.begin(), List.end(), [](const auto& detail) { return detail.HasRelationCard(); });
}

void CardNumberGenerator::GroupInfo::Reset(bool resetRouteIndex) {
    KeyNumber = 0;
    for (GroupInfoDetail& detail : List) detail.Number = 0;
    // Without this the group goes on with the route after the failed one; with it, the group
    // starts over at its first route.
    if (resetRouteIndex) SelectedRouteIndex = -1;
}

CardNumberGenerator::CardNumberGenerator(ActiveLevel& level, Random& dice) : level(level), dice(dice) {
    const LevelData& data = level.LevelData;
    for (const CardDataPtr& card : data.GetDeskCards()) deskCards[card->SerialNo] = card;
    // Each pile is a copy, so sorting leaves the level's own order alone. The waste pile comes
    // first, then the stock, each from the highest SiblingIndex down; an index into handCards is
    // therefore a position in the hand.
    for (auto pile : {data.GetWasteCards(), data.GetStockCards()}) {
        std::stable_sort(pile.begin(), pile.end(), [](const CardDataPtr& a, const CardDataPtr& b) {
            return a->SiblingIndex > b->SiblingIndex;
        });
        handCards.insert(handCards.end(), pile.begin(), pile.end());
    }
    auto numbers = CardNumbers::GenerateDeckNumbers(data.InitialDeck);
    // Shuffling before the split by rank makes it a matter of chance which suit lies first under
    // each rank.
    dice.Shuffle(numbers);
    for (const int number : numbers) source[CardNumbers::ToNumber(number)].push_back(number);
    Log::Debug(LogTag, "卡牌数:{0},手牌数:{1},使用[{2}]副牌,备用数字总数:{3}",
               deskCards.size() + handCards.size(), handCards.size(), data.InitialDeck, numbers.size());
}

CardNumSeqEntity CardNumberGenerator::GenerateSeq(const Routes& routes) {
    Groups groups = GenerateGroupInfo(routes);
    if (groups.empty()) throw DealError("the template has no groups");
    Search(groups);
    // There is a result to take: Search throws if it has found nothing so far. The clone keeps the
    // changes below out of `results`.
    CardNumSeqEntity sequence = results.front().Clone();
    sequence.SerialNo = 0;
    // The search gives the first key rank 1. The offset, added when the numbers are filled in,
    // varies that: with offset 4 the deal begins at rank 5.
    sequence.Offset = dice.Between(0, NumberInSuit - 1);
    Print(sequence);
    return sequence;
}

std::vector<CardNumSeqEntity> CardNumberGenerator::GenerateSeqs(const Routes& routes) {
    Groups groups = GenerateGroupInfo(routes);
    // Ends when a search finds nothing more, uses up its budget or meets a sequence that is
    // already stored.
    while (Search(groups)) {
    }
    return results;
}

CardNumberGenerator::Groups CardNumberGenerator::GenerateGroupInfo(const Routes& routes) const {
    Groups groups;
    for (const GroupEntity& source : level.Template.value().Groups) {
        GroupInfo group;
        // The groups point into the template and into what `routes` returns, so both have to
        // outlive the search.
        group.Source = &source;
        for (const int serial : source.SerialNoList) {
            const auto card = deskCards.find(serial);
            if (card == deskCards.end())
                throw DealError(Fmt("分组[{0}]找不到序号为[{1}]的桌牌", source.GroupNumber, serial));
            // Cards without a number take no step of a route, and so don't appear in the sequence
            // either.
            if (!GameEx::IsNumberCard(*card->second)) continue;
            const bool isConnected = card->second->CardType == CardType::Connected;
            group.List.push_back({serial, 0, isConnected ? card->second->Param() : -1});
        }
        // One more than the cards, for the key: five number cards need routes of length 6.
        group.AllRoutes = &routes(static_cast<int>(group.List.size()) + 1);
        groups.push_back(std::move(group));
    }
    return groups;
}

// Finds the next solution after the one the groups hold. Where there is none, throws if there never was one.
bool CardNumberGenerator::Search(Groups& groups) {
    const auto fail = [&](const char* message) {
        // Running out is an error only before the first result; afterwards it just ends the
        // series.
        if (results.empty()) throw DealError(message);
        return false;
    };
    // A repeated call begins at the first group again, with the route after the one it holds.
    int index = 0;
    for (int budget = SearchBudget;; --budget) {
        if (index >= static_cast<int>(groups.size())) {
            Log::Debug(LogTag, "填数成功,循环次数:{0}", budget);
            return SaveResult(groups);
        }
        if (index < 0) return fail("填数失败,当前分组无法完成填数");
        if (budget <= 1) return fail("填数失败,超出最大尝试次数");

        GroupInfo& group = groups[index];
        const int routeCount = static_cast<int>(group.AllRoutes->size());
        const int number = group.Source->GroupNumber;
        // Reached when the search steps back to a group that was already on its last route.
        if (group.SelectedRouteIndex + 1 >= routeCount) {
            Log::Debug(LogTag, "组[{0}]所有牌路都已无法满足填数要求,回退上一组重试", number);
            group.Reset(true);
            --index;
            continue;
        }
        const bool isValid = TryNextRoute(groups, index);
        // Read only after TryNextRoute, which moves the index on; before the first attempt it is
        // -1.
        const Joined route{group.SelectedRoute().Routes, ","};
        if (isValid) {
            Log::Debug(LogTag, "组[{0}]选择了牌路[{1}]", number, route);
            ++index;
            continue;
        }
        const bool allFailed = group.SelectedRouteIndex + 1 >= routeCount;
        Log::Debug(LogTag,
                   allFailed ? "组[{0}]牌路[{1}]填数失败,所有牌路都填数失败,回退上一组重试"
                             : "组[{0}]牌路[{1}]填数失败,使用下一个牌路重试",
                   number, route);
        // After the last route the group is set back to its start, so that it can try them all
        // again once the group before has changed.
        group.Reset(allFailed);
        if (allFailed) --index;
    }
}

bool CardNumberGenerator::TryNextRoute(Groups& groups, int index) {
    GroupInfo& group = groups[index];
    ++group.SelectedRouteIndex;
    const std::vector<int>& offsets = group.SelectedRoute().Routes;
    group.KeyNumber = index == 0 ? 1 : CalculateNextKeyNumber(groups[index - 1], group);
    // Entry 0 of a route belongs to the key, so card i takes entry i + 1. For key 1 and a route 0,
    // 1, 2, 1 the cards get ranks 2, 3 and 2.
    for (size_t i = 0; i < group.List.size(); ++i)
        group.List[i].Number = RouteAdd(group.KeyNumber, offsets.at(i + 1));
    return Valid(groups, index);
}

int CardNumberGenerator::CalculateNextKeyNumber(const GroupInfo& pre, const GroupInfo& current) {
    const CombinationRouteEntity& route = current.SelectedRoute();
    const char* special = pre.HasRelationCard() ? "上一组{0}包含关联牌,起始值特殊处理"
                          : pre.SelectedRoute().IsFullRoute() ? "上一组{0}为全牌路,起始值特殊处理"
                          : route.IsFullRoute() ? "当前组{1}为全牌路,起始值特殊处理"
                                                : nullptr;
    // Here ranks may repeat between the groups, so no free start is searched for: the key goes two
    // above the last card before, for example from 7 to 9.
    if (special) {
        Log::Debug(LogTag, special, pre.Source->GroupNumber, current.Source->GroupNumber);
        return RouteAdd(pre.List.empty() ? pre.KeyNumber : pre.List.back().Number, MinIntervalInGroup);
    }

    // Takes the first start whose ranks keep clear of the group before. If that group holds 1, 2
    // and 3, then 13 and 4 are barred too; a route 0, 1 fails from 3 and 4 and fits from 5.
    for (int step = 0; step < NumberInSuit; ++step) {
        const int candidate = RouteAdd(pre.KeyNumber, MinIntervalInGroup + step);
        std::vector<int> numbers;
        for (const int offset : route.Routes) numbers.push_back(RouteAdd(candidate, offset));
        if (!HasSameNumber(pre, numbers)) return candidate;
    }
    // No start keeps clear; ValidCore has the last word on this one.
    return RouteAdd(pre.KeyNumber, MinIntervalInGroup);
}

bool CardNumberGenerator::HasSameNumber(const GroupInfo& group, const std::vector<int>& list) {
    std::set<int> taken{group.KeyNumber};
    for (const GroupInfoDetail& detail : group.List) taken.insert(detail.Number);
    const int lowest = *taken.begin(), highest = *taken.rbegin();
    // The neighbours at both ends count as taken, so that a card of one group doesn't continue the
    // other.
    taken.insert({RouteAdd(lowest, -1), RouteAdd(highest, 1)});
    return std::any_of(list.begin(), list.end(), [&](int number) { return taken.contains(number); });
}

bool CardNumberGenerator::Valid(Groups& groups, int endIndex) {
    const std::vector<GroupInfoDetail>& list = groups[endIndex].List;
    if (!groups[endIndex].HasRelationCard()) return ValidCore(groups, endIndex);

    std::vector<RelationCardInfo> pairs;
    for (size_t i = 0; i + 1 < list.size(); ++i) {
        if (!list[i].HasRelationCard()) continue;
        // Moves on to the partner, so that it isn't taken for the first card of another pair.
        ++i;
        if (!list[i].HasRelationCard()) {
            Log::Error(LogTag, "组[{0}]的关联牌数据错误,关联牌必须成对出现且相邻",
                       groups[endIndex].Source->GroupNumber);
            // The pairing doesn't depend on the route, so every other route of this group fails
            // here as well.
            return false;
        }
        // A random first shift, so that the same route doesn't lead to the same ranks each time.
        pairs.push_back({static_cast<int>(i), dice.Between(0, NumberInSuit - 1)});
    }
    return DealRelationCardGroup(groups, endIndex, pairs);
}

bool CardNumberGenerator::DealRelationCardGroup(Groups& groups, int endIndex,
                                                std::vector<RelationCardInfo>& pairs) const {
    GroupInfo& group = groups[endIndex];
    const std::vector<int>& offsets = group.SelectedRoute().Routes;
    const auto assignNumbers = [&] {
        // Shifts add up along the group: with pairs at 2 and 5 and offsets 3 and 4, cards 2 to 4
        // move by 3 and the cards from 5 on by 7.
        int shift = 0;
        for (size_t i = 0; i < group.List.size(); ++i) {
            for (const RelationCardInfo& pair : pairs)
                if (pair.GroupDetailIndex == static_cast<int>(i)) shift += pair.Offset;
            group.List[i].Number = RouteAdd(group.KeyNumber, offsets.at(i + 1) + shift);
        }
    };
    const int count = static_cast<int>(pairs.size());
    for (int k = 0; k >= 0;) {
        if (k == count) {
            --k;
        } else if (!pairs[k].IsExhausted()) {
            // The numbers are set before the offset is raised. On success the group keeps exactly
            // the numbers that were tested.
            assignNumbers();
            ++pairs[k].Offset;
            ++pairs[k].TryTimes;
            if (ValidCore(groups, endIndex)) return true;
            ++k;
        } else {
            pairs[k].Reset();
            --k;
        }
    }
    return false;
}

bool CardNumberGenerator::ValidCore(const Groups& groups, int endIndex) const {
    // Indexed by rank from 1 to 13; slot 0 stays unused.
    std::array<size_t, 14> counts{};
    for (int i = 0; i <= endIndex; ++i) {
        ++counts[groups[i].KeyNumber];
        for (const GroupInfoDetail& detail : groups[i].List) ++counts[detail.Number];
    }
    // Counts the groups up to this one against the pool: if it has four cards of a rank, a fifth
    // use fails at once, before later groups are tried.
    for (int rank = 1; rank <= NumberInSuit; ++rank)
        if (counts[rank] > source[rank].size()) return false;
    if (endIndex == 0) return true;

    const GroupInfo &pre = groups[endIndex - 1], &group = groups[endIndex];
    const auto mayRepeat = [](const GroupInfo& g) {
        return g.HasRelationCard() || g.SelectedRoute().IsFullRoute();
    };
    // Groups with connected pairs or a full route may share ranks with their neighbour, so for
    // them only the supply counts.
    if (mayRepeat(pre) || mayRepeat(group)) return true;
    std::vector<int> numbers{group.KeyNumber};
    for (const GroupInfoDetail& detail : group.List) numbers.push_back(detail.Number);
    return !HasSameNumber(pre, numbers);
}

bool CardNumberGenerator::SaveResult(const Groups& groups) {
    CardNumSeqEntity sequence;
    sequence.LayoutId = level.Template->LayoutId;
    sequence.TemplateId = level.Template->TemplateId;
    // Counted from 1 in the order of discovery.
    sequence.SerialNo = static_cast<int>(results.size()) + 1;
    for (const GroupInfo& group : groups) {
        CardNumSeqDetailEntity& detail = sequence.Detail.emplace_back();
        detail.GroupNumber = group.Source->GroupNumber;
        detail.CombinationRouteId = group.SelectedRoute().CombinationRouteId;
        detail.KeyNumber = group.KeyNumber;
        for (const GroupInfoDetail& card : group.List) {
            detail.CardSerialNos.push_back(card.SerialNo);
            detail.Numbers.push_back(card.Number);
        }
    }
    std::string code = sequence.Code();
    // A repeat isn't stored and reads as a failed search, which ends GenerateSeqs.
    if (!resultCodes.insert(code).second) {
        Log::Debug(LogTag, "已存在相同序列");
        return false;
    }
    // Only for the log; the set has already kept the code with its commas.
    std::replace(code.begin(), code.end(), ',', '|');
    Log::Debug(LogTag, "已生成序列数:{0}", code);
    results.push_back(std::move(sequence));
    return true;
}

}  // namespace Game
