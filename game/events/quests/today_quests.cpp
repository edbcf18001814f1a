/*
 * Builds a day's daily quests from a fixed table: ids 10 to 14 count cards, diamonds and coins,
 * ids 20 to 25 count streaks. Every call makes new, inactive entities with a single stage, in
 * table order. The date changes two of the rewards, and isVeryEasy changes the targets of the
 * first group.
 */
#include "game/events/quests/quests_manager.h"

namespace Game {

// Whoever has plenty is asked for more in a level, but not for more streaks. A level brings about five gems.
std::vector<Quest> SelectTodayQuest(DateTime today, bool isVeryEasy) {
    using namespace RewardType;
    using namespace TriggerId;
    constexpr auto streaks = "Complete {0} Streaks";
    // Goes by the day of the month. On the 14th quest 21 gives InfinityDeskWild 20 and quest 22
    // two WildCard; on the 15th they give five Ticket and InfinityRemoveThreeCards 30. The 31st
    // and the 1st after it are both odd, so the rewards repeat there.
    const bool isOdd = today.Day() % 2 == 1;
    // clang-format off
    const struct {
        int id;
        const char *name, *describe;
        int triggerId, target, targetForVeryEasy;
        Rewards reward;
    } rows[] = {
        {10, "EliminateRedCards", "Eliminate {0} red cards", EliminateRedCards, 20, 60, {{Coin, 1000}}},
        {11, "SquareCard", "Eliminate {0} square cards", EliminateSquareCards, 50, 150, {{Ticket, 3}}},
        {12, "CollectDiamonds", "Win {0} diamonds", CollectDiamonds, 25, 50, {{WildCard, 1}}},
        {13, "EiminateBlackCards", "Eliminate {0} black cards", EliminateBlackCards, 60, 180, {{BackTool, 2}}},
        {14, "CollectCoins", "Win {0} coins", CollectCoins, 20000, 60000, {{FiveCards, 1}}},
        {20, "CompleteStreaks5", streaks, CompleteStreaks, 5, 5, {{FiveCards, 1}}},
        {21, "CompleteStreaks10", streaks, CompleteStreaks, 10, 10,
         isOdd ? Rewards{{Ticket, 5}} : Rewards{{InfinityDeskWild, 20}}},
        {22, "CompleteStreaks15", streaks, CompleteStreaks, 15, 15,
         isOdd ? Rewards{{InfinityRemoveThreeCards, 30}} : Rewards{{WildCard, 2}}},
        {23, "CompleteStreaks20", streaks, CompleteStreaks, 20, 20, {{BackTool, 5}}},
        {24, "CompleteStreaks30", streaks, CompleteStreaks, 30, 30, {{Coin, 3000}}},
        {25, "CompleteStreaks60", streaks, CompleteStreaks, 60, 60, {{FiveCards, 5}}}};
    // clang-format on
    std::vector<Quest> quests;
    for (const auto& row : rows) {
        const auto quest = std::make_shared<QuestEntity>();
        quest->QuestType = QuestType::Daily;
        quest->Id = row.id;
        quest->Name = row.name;
        // Stored with its {0} still open; the number that belongs there is the Benchmark.
        quest->Describe = row.describe;
        quest->TrigerId = row.triggerId;
        quest->IsActive = false;
        quest->StageDetail.TotalStage = 1;
        // Quest 12 asks for 25 diamonds, or 50 with isVeryEasy; quest 24 asks for 30 streaks
        // either way.
        quest->StageDetail.Benchmark = isVeryEasy ? row.targetForVeryEasy : row.target;
        quest->StageDetail.Reward = row.reward;
        quests.push_back(quest);
    }
    return quests;
}

}  // namespace Game
