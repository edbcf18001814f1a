#pragma once

#include "game/modes/active_level.h"
#include "game/tripeaks/rules/changes.h"
#include "game/tripeaks/rules/rules.h"

namespace Game {

// A level on the table, without a window: the one place where moves are carried out. Each answers with what
// it changed, and counts at once. Views, players without a window and tools all play here.
class TriPeaksTable {
public:
    struct Streak {
        int Stage = 0;             // full rows so far
        std::vector<int> Numbers;  // in the row now
    };

    // Deals the level's numbers to copies of its cards. Every full row of cards earns the reward of the next
    // stage; no stages, no rewards.
    TriPeaksTable(const ActiveLevel& level, Random& dice, std::vector<StreakEntity> streakStages = {});
    // With cards of its own, and nothing to take back.
    TriPeaksTable(const TriPeaksTable& other);
    // From now on moves can be taken back.
    void KeepHistory() { keepsHistory = true; }

    // ---- What lies there
    const Cards& Desk() const { return now.desk; }
    const Cards& Waste() const { return now.waste; }
    const Cards& Stock() const { return now.stock; }  // the last card is drawn next
    const CardData* WasteTop() const { return now.waste.empty() ? nullptr : now.waste.back().get(); }

    bool IsWon() const { return now.desk.empty(); }
    bool IsFree(const CardData& card) const { return now.marks.at(card.SerialNo).isFree; }
    bool IsInView(const CardData& card) const { return !scrolls || Rules::IsInView(card, now.viewLeft); }
    bool IsAvailable(const CardData& card) const {
        return Rules::IsAvailable(card, card.Category == CardCategory::Desk && !IsFree(card), IsInView(card));
    }
    float ViewLeft() const { return now.viewLeft; }  // of a board wider than the screen

    // ---- What counts
    int Combo() const { return now.combo; }
    const Streak& CurrentStreak() const { return now.streak; }
    int StarProgress() const { return now.starProgress; }
    // Moves, or a time bomb's seconds, counted while the card was available.
    int Steps(const CardData& card) const;
    int Coins(const CardData& card) const { return purses.at(card.SerialNo).coins; }
    int Gems(const CardData& card) const { return purses.at(card.SerialNo).gems; }
    // The suits that lift the cloud, and which of them have been played.
    const std::vector<CardSuit>& CloudSuits() const { return cloudSuits; }
    const std::vector<bool>& CloudCollected() const { return now.cloudCollected; }
    // Cleared so far, by suit.
    const OrderedMap<CardSuit, int>& ClearedSuits() const { return clearedSuits; }

    // ---- Moves
    bool CanPlay(const CardData& card) const;
    Cards PlayableCards() const;
    bool CanDraw() const;
    bool CanUseWild() const;

    Changes Play(CardDataPtr card);
    Changes Draw();
    // A second has passed for the time bombs.
    Changes PassSecond();

    // ---- Tools
    Changes UseWild(int cost = 0);
    // With the keys that the deal keeps for this purchase.
    Changes AddStockCards(int count);

    // ---- Boosters, before the first move
    Changes GiveThreeCards();
    Changes RemoveThreeCards();
    Changes MakeWild();
    // Who hasn't drawn many of them finds it right under the stock's top card.
    Changes PlaceRemoveCards(int timesUsed);

    // ---- Undo
    // Some moves can't be taken back, nor anything before them.
    bool CanUndo() const { return !history.empty(); }
    TakenBack Undo();

private:
    struct Mark {
        bool isFree = false;
        int steps = 0;
    };
    struct Purse {
        int coins = 0, gems = 0;
    };
    // What an undo brings back.
    struct State {
        Cards desk, waste, stock;
        std::vector<Mark> marks;   // by serial number
        std::vector<int> numbers;  // still to deal, the next one last
        std::vector<bool> cloudCollected;
        float viewLeft = 0;
        int combo = 0, starProgress = 0;
        Streak streak;
    };
    // What moves change on a card.
    struct Face {
        CardType type{};
        CardCategory category{};
        bool isShow = false;
        int number = 0, param = 0;

        explicit Face(const CardData& card);
        void PutOn(CardData& card) const;
        bool operator==(const Face&) const = default;
    };
    struct Step {
        State state;
        std::vector<std::pair<CardDataPtr, Face>> faces;
        CardOperatorType operation{};
        int cost = 0;
    };

    // ---- The deal (tri_peaks_table_deal.cpp)
    void DealDesk(const LevelData& level);
    void DealCoins(int coins);
    void DealGems(int gems);
    int GetANumber();
    CardDataPtr NewStockCard(CardType type);

    // ---- Moves (tri_peaks_table.cpp)
    bool IsPartnerAvailable(const CardData& card) const;
    Changes Answer() { return std::exchange(changes, {}); }
    void AddStep(const CardData* except);
    void TakeHit(const CardDataPtr& card, CardType was);
    void Clear(const CardDataPtr& card, int number, Cleared::Way how);
    void ClearPartner(const CardData& card, Cleared::Way how);
    const StreakEntity* CountStreak(Cleared& cleared);
    void GiveReward(const StreakEntity& reward);
    void CutBalloons();
    void PutOnWaste(const CardDataPtr& card);
    void DrawTop();
    void TakeOff(const CardDataPtr& card);

    // ---- What kinds do (tri_peaks_table_kinds.cpp)
    void Reveal(const std::vector<int>& serials);
    void TurnUp(const CardDataPtr& card);
    void FeedCloud(int number);
    void LiftCloud();
    void RemoveKeyAndLock(const CardDataPtr& item);
    void TurnIntoStock(const CardDataPtr& addCard);
    void Bomb(const CardDataPtr& card);

    // ---- Tools and boosters (tri_peaks_table_tools.cpp)
    void RemoveOpenCards(const CardDataPtr& toolCard);
    CardDataPtr ChooseOutermost(bool leftFirst) const;
    void SlipIntoStock(const Cards& cards);

    // ---- Undo (tri_peaks_table_history.cpp)
    using Places = std::vector<std::pair<CardDataPtr, CardCategory>>;
    Places WhereCardsLie() const;
    void Remember(CardOperatorType operation = CardOperatorType::Common, int cost = 0);
    void Forget() { history.clear(); }
    // Cards that were bought stay, whatever is taken back.
    void KeepInHistory(const Cards& bought);
    void KeepHarmless(const CardData& bomb);

    Random* dice;
    std::vector<StreakEntity> streakStages;
    State now;
    std::vector<Step> history;
    bool keepsHistory = false;
    Changes changes;  // of the move being made

    // No undo touches these.
    std::vector<Purse> purses;  // by serial number
    std::vector<int> seconds;
    int paidRows = 0;  // a row that is filled again after an undo brings no coins again
    OrderedMap<CardSuit, int> clearedSuits;
    std::vector<CardSuit> cloudSuits;
    std::map<int, std::vector<int>> keysForSale;  // by purchase
    int purchases = 0;
    int fate = 0;  // what Random cards hide doesn't change when they are turned again
    bool scrolls = false;
    float lastX = 0;
};

}  // namespace Game
