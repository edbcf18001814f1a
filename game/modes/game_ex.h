#pragma once

#include <utility>

#include "game/cards/card_data.h"
#include "game/modes/active_level.h"

// Small questions about cards and levels.
namespace Game::GameEx {

bool IsToolCard(CardType cardType);
bool IsWildCard(CardType cardType);
bool IsNumberCard(const CardData& cardData);
bool IsNumberChangableCard(const CardData& cardData);
// So many plays hit the card before one removes it.
int HitsToTake(const CardData& cardData);
// What hits these takes their kind from them, not them from the desk.
bool NeedEliminateMulitiTimes(const CardData& cardData);
std::string NumberStr(const CardData& cardData);

inline bool Success(GameOverReason reason) {
    return reason == GameOverReason::CompletedTarget;
}

// Rewards, scaled by the multiplier chosen for the level.
int GetCardCoins(const ActiveLevel& level);
int GetTotalTartgets(const ActiveLevel& level);
int GetRewardCoins(const ActiveLevel& level);
int GetCompletedRewardTargets(const ActiveLevel& level);
int GetComboRewardCoins(const ActiveLevel& level, int combo);
// For the cards left in the stock: the first one's coins, and how much more each further one brings.
std::pair<int, int> GetRemainCardsReward(const ActiveLevel& level);

// The streak to complete after `stage` others; the last one comes again and again. Throws when the level has
// none.
StreakEntity GetStreakInfo(const ActiveLevel& level, int stage);

// Null when the template has no such group.
const GroupEntity* GetGroup(const CardNumSeqDetailEntity& seqDetail, const LevelTemplate& levelTemplate);

}  // namespace Game::GameEx
