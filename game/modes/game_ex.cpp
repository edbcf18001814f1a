/*
 * Works out card kinds and level rewards from the arguments and the game tables, and changes
 * neither. The card questions go by CardType, some of them by ranges of it, so the order of that
 * enum matters. The rewards multiply a value of the level's Config by its coin or gem multiple.
 */
#include "game/modes/game_ex.h"

#include <algorithm>
#include <stdexcept>

#include "game/cards/card_numbers.h"
#include "game/data/tables/game_data.h"

namespace Game::GameEx {

bool IsToolCard(CardType cardType) {
    // Any type placed between these two in the enum counts as a tool.
    return cardType >= CardType::Wild && cardType <= CardType::RemoveCards;
}

bool IsWildCard(CardType cardType) {
    return cardType >= CardType::Wild && cardType <= CardType::BlackWild;
}

bool IsNumberCard(const CardData& cardData) {
    switch (cardData.CardType) {
        case CardType::Key:
        case CardType::Lock:
        case CardType::LockAndCloud:
        case CardType::Add:
        case CardType::Random:
            return false;
        default:
            // A type not listed above is a number card unless it is a tool, so a new type becomes
            // one by default.
            return !IsToolCard(cardData.CardType);
    }
}

bool IsNumberChangableCard(const CardData& cardData) {
    return cardData.CardType == CardType::Increase || cardData.CardType == CardType::Reduce;
}

int HitsToTake(const CardData& cardData) {
    switch (cardData.CardType) {
        case CardType::Obstacle:
            // An obstacle with parameter 3 takes three hits; 0 or less still takes one.
            return std::max(cardData.Param(), 1);
        case CardType::TimeBomb:
        case CardType::StepBomb:
            return 1;
        default:
            return 0;
    }
}

bool NeedEliminateMulitiTimes(const CardData& cardData) {
    // Balloons are named separately because HitsToTake gives 0 for them.
    return HitsToTake(cardData) > 0 || cardData.CardType == CardType::Balloon;
}

std::string NumberStr(const CardData& cardData) {
    return CardNumbers::CardNumberToStr(cardData.Number);
}

int GetCardCoins(const ActiveLevel& level) {
    return level.Config.TotalCoins * level.Multiple.CoinMultiple;
}

int GetTotalTartgets(const ActiveLevel& level) {
    return level.Config.TotalTargets * level.Multiple.GemMultiple;
}

int GetRewardCoins(const ActiveLevel& level) {
    return level.Config.CompletedRewardQuantity * level.Multiple.CoinMultiple;
}

int GetCompletedRewardTargets(const ActiveLevel& level) {
    return level.Config.CompletedExtraTargetQuantity * level.Multiple.GemMultiple;
}

int GetComboRewardCoins(const ActiveLevel& level, int combo) {
    // Combos count from 1: with start 10, step 5 and multiple 2, the third brings 2 * (10 + 5 * 2)
    // = 40.
    return level.Multiple.CoinMultiple *
           (level.Config.ComboRewardStart + level.Config.ComboRewardStep * (combo - 1));
}

std::pair<int, int> GetRemainCardsReward(const ActiveLevel& level) {
    return {level.Config.RemainCardRewardStart * level.Multiple.CoinMultiple,
            level.Config.RemainCardRewardStep * level.Multiple.CoinMultiple};
}

StreakEntity GetStreakInfo(const ActiveLevel& level, int stage) {
    const std::vector<int>& ids = level.Config.StreakIds;
    if (ids.empty()) throw std::runtime_error(Fmt("找不到关卡[{0}]的连击配置", level.LevelNumber()));
    // With three ids, stages 0, 1 and 2 take them in turn, and stage 5 takes the third again.
    const int id = ids[std::min<size_t>(stage, ids.size() - 1)];
    const auto row = GameData::Instance().StreakConfig.find(id);
    if (row == GameData::Instance().StreakConfig.end())
        throw std::runtime_error(Fmt("找不到连击配置(Id:{0})", id));
    // A copy, so that scaling the coins leaves the table row as it is; rewards of other types
    // aren't scaled.
    StreakEntity streak = row->second;
    if (streak.RewardType == RewardType::Coin) streak.RewardQuantity *= level.Multiple.CoinMultiple;
    return streak;
}

const GroupEntity* GetGroup(const CardNumSeqDetailEntity& seqDetail, const LevelTemplate& levelTemplate) {
    for (const GroupEntity& group : levelTemplate.Groups)
        if (group.GroupNumber == seqDetail.GroupNumber) return &group;
    return nullptr;
}

}  // namespace Game::GameEx
