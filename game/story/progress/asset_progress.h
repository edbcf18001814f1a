#pragma once

#include <string>
#include <vector>

#include "game/common.h"

namespace Game {

NAMED_ENUM(AssetStatus, UnLock = 1, Completed = 2)

// "1:1,4:1#7,9": groups of buildings that are open, and repairs that are done, in their order.
struct AssetProgress {
    OrderedMap<int, AssetStatus> UnlockAssets;
    std::vector<int> CompletedTaskIds;

    std::string ToText() const;
    // An empty half changes nothing. False when something in it can't be read; the rest is taken.
    bool Read(const std::string& text);
};

}  // namespace Game
