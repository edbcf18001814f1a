#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/common.h"
#include "game/data/records/story_records.h"

namespace Game {

// The pieces a player has, by chapter, in the order in which he got them.
using UnlockedFragments = OrderedMap<int, std::vector<int>>;

// "1:-1,2:5|6|9"
std::string WriteStoryProgress(const UnlockedFragments& progress);

struct ReadStoryProgress {
    UnlockedFragments Progress;
    std::vector<std::string> Unreadable;  // pieces that were left out
};
ReadStoryProgress ParseStoryProgress(const std::string& text);

// How many pieces all gift boxes together ask for.
int CountForAllBoxes(const std::vector<IllustrationTaskReward>& boxes);
// The first box that is reached on the way from one number of pieces to another.
std::optional<size_t> ReachedBox(const std::vector<IllustrationTaskReward>& boxes, int from, int to);

}  // namespace Game
