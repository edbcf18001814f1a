/*
 * Chooses the cards for each game of Klondike and counts the starts that the choice depends on.
 * LoadLevelData fills SolvableLevels from a text resource; StartPlay then raises StartTimes and
 * lets GenerateCardNumers pick the fixed first deal, a shuffled deck or the next loaded deal. The
 * count has to be set before the pick, which reads it back from the level.
 */
#include "game/klondike/klondike_normal_handler.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/resource_helper.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

namespace {

constexpr const char* Tag = "KlondikeNormalHandler";
constexpr int DeckSize = CardNumbers::SuitCount * CardNumbers::NumberInSuit;

KlondikeNormalHandler::Deal ReadDeal(const std::string& row) {
    KlondikeNormalHandler::Deal deal;
    for (const std::string& entry : ExtensionHelper::Split(row, ',')) {
        // An entry that gives the fallback -1 fails the range test like any other bad number.
        // Reading stops at the first bad entry, and a deal cut short by it is turned down in
        // ReadDeals.
        const int number = ExtensionHelper::ToInt(entry, -1);
        const bool isRepeated = std::find(deal.begin(), deal.end(), number) != deal.end();
        if (number >= 1 && number <= DeckSize && !isRepeated) {
            deal.push_back(number);
            continue;
        }
        Log::Error(Tag, isRepeated ? "数值[{0}]重复" : "[{0}]不符合要求", entry);
        break;
    }
    return deal;
}

}  // namespace

// The numbers are in dealing order: the first 28 go to the columns, the other 24 to the stock.
const KlondikeNormalHandler::Deal& KlondikeNormalHandler::FirstDeal() {
    static const Deal deal{48, 10, 7,  17, 42, 43, 6,  50, 16, 40, 39, 15, 41, 38, 14, 46, 21, 9,
                           36, 49, 13, 19, 37, 29, 45, 26, 52, 32, 25, 33, 3,  30, 20, 27, 22, 11,
                           28, 35, 1,  2,  51, 47, 23, 4,  31, 5,  18, 12, 24, 8,  44, 34};
    return deal;
}

std::vector<KlondikeNormalHandler::Deal> KlondikeNormalHandler::ReadDeals(const std::string& text) {
    std::vector<Deal> deals;
    for (const std::string& row : ExtensionHelper::FileContentToRows(text)) {
        Deal deal = ReadDeal(row);
        if (deal.size() != DeckSize) {
            Log::Error(Tag, "数据不符合要求,{0}", row);
            break;
        }
        deals.push_back(std::move(deal));
    }
    return deals;
}

bool KlondikeNormalHandler::LoadLevelData() {
    try {
        const std::string path = std::string(ResPath::LevelDataRootDir) + "Klondike/Normal/klondike";
        const auto file = ResourceHelper::LoadTextAsset(path);
        if (!file || file->Value.empty()) {
            Log::Error(Tag, "读取Klondike关卡数据失败或数据为空");
            return false;
        }
        // Few or no deals still count as loaded: below EnoughLevels, GenerateCardNumers shuffles a
        // deck instead.
        SolvableLevels = ReadDeals(file->Value);
        Log::Info(Tag, "Klondike预置关卡数:{0}", SolvableLevels.size());
        return true;
    } catch (...) {
        EventLog::Instance().ReportException(Tag, "加载Klondike关卡");
        return false;
    }
}

LevelData KlondikeNormalHandler::GetLevelData() {
    LevelData level;
    level.LevelNumber = 1;
    return level;
}

std::shared_ptr<ActiveLevel> KlondikeNormalHandler::StartPlay(const GameParameters& parameters) {
    const LevelSaveData* last = CurrentActiveLevel ? &*CurrentActiveLevel->SaveData
                                : BackupLevelData  ? &*BackupLevelData->SaveData
                                                   : nullptr;
    // Taken before GamePlayBase::StartPlay runs, so it is the count of the earlier run; without
    // one it is 0.
    const int starts = last ? last->StartTimes : 0;
    auto level = GamePlayBase::StartPlay(parameters);
    level->SaveData->StartTimes = starts + 1;  // the deals go on where the last run has stopped
    level->CardNumbers = GenerateCardNumers(*level);
    return level;
}

// Whoever has not won the last game gets the deal that a beginner wins.
KlondikeNormalHandler::Deal KlondikeNormalHandler::GenerateCardNumers(const ActiveLevel& level) const {
    // The start has been counted all the same, so the loaded deal of that turn is passed over.
    if (!level.SaveData->Completed) {
        Log::Info(Tag, "第一关卡数据处理");
        return FirstDeal();
    }
    const int count = static_cast<int>(SolvableLevels.size()), starts = level.SaveData->StartTimes;
    if (count < EnoughLevels) {
        Deal deck = CardNumbers::GenerateDeckNumbers(1);
        CommHelper::RandomSort(deck);
        return deck;
    }
    // Start 1 takes deal 0, and with 150 deals start 151 comes back to deal 0. A count below 1
    // would give a negative index, so chance picks instead.
    const int chosen = starts >= 1 ? (starts - 1) % count : Dice().Between(0, count - 1);
    Log::Debug(Tag, "选取预置关卡:{0}", chosen + 1);
    return SolvableLevels[chosen];
}

}  // namespace Game
