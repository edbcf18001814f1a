#pragma once

#include <array>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/basics/random.h"
#include "game/data/records/level_records.h"
#include "game/modes/active_level.h"

namespace Game {

// A deal that can't be made from its template.
struct DealError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Makes the numbers of one deal: finds ranks with which every group of the level's template can be played
// from its key, and turns a sequence of ranks into cards. Built for one start of a level; throws DealError at
// a dead end.
class CardNumberGenerator {
public:
    // The routes for groups of so many cards, key included.
    using Routes = std::function<const std::vector<const CombinationRouteEntity*>&(int cardCount)>;

    // The level must have its template. It lives longer than the generator.
    explicit CardNumberGenerator(ActiveLevel& level, Random& dice = Dice());

    // A new sequence for the template.
    CardNumSeqEntity GenerateSeq(const Routes& routes);
    // As many different ones as one search after the other finds.
    std::vector<CardNumSeqEntity> GenerateSeqs(const Routes& routes);

    // The card numbers to deal: desk, hand, rest. Uses `sequence` up and marks groups and keys in the level.
    // The cards of the hand between the keys come from the sequence, or are chosen here.
    std::vector<int> Generate(CardNumSeqEntity& sequence, bool fillUnvalidNumbers);

private:
    struct GroupInfoDetail {
        int SerialNo = 0;
        int Number = 0;
        int RelationSerialNo = -1;  // the partner of a connected card

        bool HasRelationCard() const { return RelationSerialNo >= 0; }
    };
    struct GroupInfo {
        const GroupEntity* Source = nullptr;
        int KeyNumber = 0;
        std::vector<GroupInfoDetail> List;
        const std::vector<const CombinationRouteEntity*>* AllRoutes = nullptr;
        int SelectedRouteIndex = -1;

        const CombinationRouteEntity& SelectedRoute() const { return *AllRoutes->at(SelectedRouteIndex); }
        bool HasRelationCard() const;
        void Reset(bool resetRouteIndex);
    };
    using Groups = std::vector<GroupInfo>;
    struct RelationCardInfo;

    // The search for a sequence.
    Groups GenerateGroupInfo(const Routes& routes) const;
    bool Search(Groups& groups);
    bool TryNextRoute(Groups& groups, int index);
    static int CalculateNextKeyNumber(const GroupInfo& pre, const GroupInfo& current);
    bool Valid(Groups& groups, int endIndex);
    bool DealRelationCardGroup(Groups& groups, int endIndex, std::vector<RelationCardInfo>& pairs) const;
    bool ValidCore(const Groups& groups, int endIndex) const;
    static bool HasSameNumber(const GroupInfo& group, const std::vector<int>& list);
    bool SaveResult(const Groups& groups);

    // From the sequence to the cards.
    void FillNumbers(CardNumSeqEntity& sequence);
    void Print(const CardNumSeqEntity& sequence) const;
    void Statics(const CardNumSeqEntity& sequence);
    std::vector<int> GenerateNumbers(const CardNumSeqEntity& sequence, bool fillUnvalidNumbers);
    std::vector<int> DeskNumbers();
    std::vector<int> HandWithOwnFillers(const CardNumSeqEntity& sequence,
                                        std::vector<int>& keyPositions) const;
    std::vector<int> HandWithChosenFillers(const CardNumSeqEntity& sequence, std::vector<int>& keyPositions);
    int SelectCardNumberFromSource(int rank, int sameColorAs = 0);
    int SelectCardNumber();
    std::vector<int> SelectNonAdjacentCardNumber(const CardNumSeqDetailEntity& detail, int count);
    bool KeyInHandle(const CardNumSeqDetailEntity& detail) const;
    bool IsSmaller(int serialNo) const;

    ActiveLevel& level;
    Random& dice;
    std::map<int, CardDataPtr> deskCards;     // by serial number
    std::vector<CardDataPtr> handCards;       // in the order in which they are dealt
    std::array<std::vector<int>, 14> source;  // what is left of the decks, by rank
    std::map<int, int> dealtNumbers;          // by serial number
    std::vector<CardNumSeqEntity> results;
    std::set<std::string> resultCodes;
};

}  // namespace Game
