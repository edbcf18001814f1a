/*
 * Plays the spending side of the town: stars buy story pieces, gems buy repairs, and repairs
 * decide what a harvest brings. Improve takes totals, not balances, and compares them with what
 * the town has spent so far. Pieces come first because a repair may wait for one. Harvest and
 * Bonus only read the set of repairs.
 */
#include "tools/economy/town.h"

#include <algorithm>

#include "game/data/extension_method.h"
#include "game/data/tables/game_data.h"

namespace Tools {

using namespace Game;

void Town::Improve(int stars, int gems) {
    BuyPieces(stars);
    // Each success adds a new id to repairs, so the loop ends when nothing open can be paid.
    while (Repair(gems)) {
    }
}

void Town::BuyPieces(int stars) {
    const GameData& data = GameData::Instance();
    for (const auto& [id, picture] : data.Illustrations) {
        int owned = 0;
        for (const IllustrationFragmentEntity& piece : picture.Fragments) {
            ++owned;
            if (pieces.contains(piece.FragmentId)) continue;
            // The first piece that is too dear ends the whole round of buying, so pieces are
            // bought strictly in order. With 40 stars spent, a piece for 5 needs a total of 45.
            if (starsSpent + piece.Cost > stars) return;
            starsSpent += piece.Cost;
            pieces.insert(piece.FragmentId);
            int asked = 0;
            // Box counts add up: boxes of 3 and 4 pieces are given with the 3rd and the 7th piece.
            // Pieces owned before count in owned but never get here, so no box is given twice.
            for (const IllustrationTaskReward& box : data.IllustrationTaskRewards.at(id))
                if ((asked += box.FragmentsCount) == owned) ExtensionMethod::GiveReward(box.Rewards);
        }
    }
}

// A task is open while it is not yet done, its story piece, if it names one, is owned, and all
// tasks before it are done.
bool Town::CanRepair(const AssetTaskEntity& task) const {
    const auto piece = task.UnlockConditions.find(AssetTaskUnlockCondition::IllustrationFragment);
    return !repairs.contains(task.TaskId) &&
           (piece == task.UnlockConditions.end() || pieces.contains(piece->second)) &&
           std::ranges::all_of(task.PreTaskIds, [this](int id) { return repairs.contains(id); });
}

bool Town::Repair(int gems) {
    const GameData& data = GameData::Instance();
    for (const auto& [part, tasks] : data.AssetTasks)
        for (const AssetTaskEntity& task : tasks) {
            // Unlike a piece, a repair that is too dear is skipped, and a cheaper one further on
            // may still be paid.
            if (!CanRepair(task) || gemsSpent + task.Cost() > gems) continue;
            gemsSpent += task.Cost();
            repairs.insert(task.TaskId);
            int asked = 0;
            for (const auto& [level, step] : data.AssetUpgrade)
                if ((asked += step.Exp) == static_cast<int>(repairs.size()))
                    ExtensionMethod::GiveReward(step.Rewards);
            // One repair a call: it may open tasks that the loop has already passed, so Improve
            // starts again from the front.
            return true;
        }
    return false;
}

// Within a group only the best step counts, while groups add up. Steps of 0.25 and 0.5 in one
// group and 0.25 in another make 0.75; a harvest of 101 then gives 75, cut off, not rounded.
int Town::Bonus() const {
    float share = 0;
    for (const auto& [id, group] : GameData::Instance().Assets) {
        float best = 0;
        for (const AssetIncreaseEntity& step : group.Increases)
            if (std::ranges::all_of(step.Requires, [this](const auto& part) {
                    return repairs.contains(GameData::Instance().AssetTasks.at(part.first).front().TaskId);
                }))
                best = std::max(best, step.Increase);
        share += best;
    }
    return static_cast<int>(share * static_cast<float>(Harvest()));
}

int Town::Harvest() const {
    const GameData& data = GameData::Instance();
    int coins = 0;
    for (const auto& [id, group] : data.Assets) {
        // A part counts as repaired once the first of its tasks is done. One such part opens the
        // group, and then the others pay their lower revenue too: {5, 20} repaired and {3, 10} not
        // make 23.
        const bool isOpen = std::ranges::any_of(group.Detail, [&](const AssetDetailEntity& part) {
            return repairs.contains(data.AssetTasks.at(part.AssetDetailId).front().TaskId);
        });
        for (const AssetDetailEntity& part : group.Detail) {
            const bool isRepaired = repairs.contains(data.AssetTasks.at(part.AssetDetailId).front().TaskId);
            if (isOpen) coins += part.Revenues.at(isRepaired ? 1 : 0);
        }
    }
    return coins;
}

}  // namespace Tools
