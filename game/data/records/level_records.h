#pragma once

#include <set>
#include <string>
#include <vector>

#include "game/common.h"

// The rows of the tables that describe a level before it is played.
namespace Game {

enum class GuideType : int;

struct LevelEntity {
    int LevelNumber = 0;
    int ChapterNumber = 0;
    std::vector<std::string> Tools;  // boosters offered before the level
    int Cost = 0;
    // Prices in the level: the base by multiplier row, the factor by how often the tool has been bought.
    std::vector<int> FiveCardsCost;
    std::vector<float> FiveCardsMulti;
    std::vector<int> BackCost;
    std::vector<float> BackMulti;
    std::vector<int> WildCardCost;
    std::vector<float> WildCardMulti;
    int CompletedRewardQuantity = 0;       // coins
    int CompletedExtraTargetQuantity = 0;  // gems
    int RemainCardRewardStart = 0;
    int RemainCardRewardStep = 0;
    int TotalTargets = 0;  // gems on cards
    int TotalCoins = 0;    // coins on cards
    int LayoutId = 0;
    std::vector<int> Difficulties;  // weights of the difficulties, the easiest first
    std::vector<int> StreakIds;
    int ComboRewardStart = 0;
    int ComboRewardStep = 0;
    std::vector<GuideType> GuideTypeList;
    int GameResourceId = 0;

    bool HasGuide() const { return !GuideTypeList.empty(); }
};

NAMED_ENUM(AdditionalType, UnlockIllustration = 1, RewardLevel = 2, Dialogue = 3, UnlockFragment = 4,
           UnlockDecoration = 5, UnlockStory = 6, IncreaseStoreGrade = 7, IncreaseToolGrade = 8,
           ChapterReward = 9)

// Something that waits on the level map after a level.
struct AdditionalEntity {
    int LevelNumber = 0;
    AdditionalType Type{};
    int RelationId = 0;  // the related row, or the new grade
};

struct GameResourceEntity {
    int GameResourceId = 0;
    std::string BackgroudMusic;
    std::string BackgroundImage;
};

// A row of cards to clear without a miss, and what it brings.
struct StreakEntity {
    int StreakId = 0;
    int Total = 0;
    std::string RewardType;
    int RewardQuantity = 0;
    std::string Extra;

    std::string ToString() const {
        return Fmt("Id:{0}, Total:{1}, Reward:{2}, Quantity:{3}, Extra:{4}", StreakId, Total, RewardType,
                   RewardQuantity, Extra);
    }
};

// A higher entry for higher winnings.
struct BoostEntity {
    int SerialNo = 1;
    int Multiple = 1;
    int BoosterMultiple = 1;
    int CoinMultiple = 1;
    int GemMultiple = 1;
    int UnlockLevel = 1;

    std::string ToString() const {
        return Fmt("门票:{0}|增强道具:{1}|奖励金币:{2}|奖励宝石:{3}", Multiple, BoosterMultiple, CoinMultiple,
                   GemMultiple);
    }
};

// A way through neighbouring ranks that clears a group of cards.
struct CombinationRouteEntity {
    int CombinationRouteId = 0;
    int CardCount = 0;  // the key card included
    int SerialNo = 0;
    int Range = 0;
    std::vector<int> Routes;  // rank offsets, the key's own first

    bool IsFullRoute() const {
        return Range >= 13 && Routes.size() >= 13 && std::set(Routes.begin(), Routes.end()).size() == 13;
    }
};

}  // namespace Game
