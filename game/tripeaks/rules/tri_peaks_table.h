#pragma once

#include <map>

#include "game/data/level_records.h"
#include "game/modes/active_level.h"
#include "game/tripeaks/rules/rules.h"

namespace Game {

// A level on the table without a window: every rule of play, no time. Whoever tries levels out plays here.
class TriPeaksTable {
public:
    using Cards = Rules::Cards;

    // Deals the level's numbers to copies of its cards. Every completed run of cards earns the reward of the
    // next stage; no stages, no rewards.
    TriPeaksTable(const ActiveLevel& level, Random& dice, std::vector<StreakEntity> streakStages = {});
    // With cards of its own.
    TriPeaksTable(const TriPeaksTable& other);

    const Cards& Desk() const { return desk; }
    const Cards& Waste() const { return waste; }
    const Cards& Stock() const { return stock; }  // the last card is drawn next
    const CardData* WasteTop() const { return waste.empty() ? nullptr : waste.back().get(); }

    bool IsWon() const { return desk.empty(); }
    bool IsFree(const CardData& card) const { return freeCards.at(card.SerialNo); }
    bool IsAvailable(const CardData& card) const {
        return Rules::IsAvailable(card, !IsFree(card), !scrolls || Rules::IsInView(card, viewLeft));
    }
    bool CanPlay(const CardData& card) const;
    Cards PlayableCards() const;
    bool CanDraw() const;

    void Play(CardDataPtr card);
    void Draw();
    void UseWild();

    // Moves counted so far while the card was available.
    int Steps(const CardData& card) const { return steps.at(card.SerialNo); }

private:
    // Without a clock, a time bomb waits for so many moves of a player who doesn't hurry.
    static constexpr int TimeBombMoves = 7;

    void DealDesk(const LevelData& level);
    int GetANumber();
    CardDataPtr NewStockCard(CardType type);
    bool IsPartnerAvailable(const CardData& card) const;

    void PlayOnWaste(const CardDataPtr& card, CardType type);
    void AddStep(const CardData* except);
    void TickTimeBombs();
    void Bomb(CardData& card);
    void PutOnWaste(const CardDataPtr& card);
    void DrawTop();
    void Leave(const CardDataPtr& card);
    void TakeOff(const CardDataPtr& card);
    void FeedCloud(int number);
    void Reveal(const std::vector<int>& serials);
    void FlipUp(const CardDataPtr& card);
    void RemoveKeyAndLock(const CardDataPtr& item);
    void TurnIntoStock(const CardDataPtr& addCard);
    void CountStreak(const CardData& card);
    void GiveReward(const StreakEntity& reward);

    Random* dice;
    std::vector<StreakEntity> streakStages;
    std::vector<int> numbers;  // still to deal, the next one last
    Cards desk, waste, stock;
    std::vector<char> freeCards;  // by serial number
    std::vector<int> steps, bombMoves;
    std::vector<CardSuit> cloudSuits;  // still wanted
    bool scrolls = false;
    float lastX = 0, viewLeft = 0;
    int run = 0;
    size_t stage = 0;
};

}  // namespace Game
