#pragma once

#include <variant>

#include "game/data/records/asset_records.h"
#include "game/data/records/level_records.h"
#include "game/data/records/story_records.h"

namespace Game {

// What was just achieved on the story's page, for the home screen to show. Sent with CompleteStoryTask.
struct StoryCompleteContext {
    AdditionalType Type{};
    std::variant<std::monostate, IllustrationFragmentEntity, AssetTaskEntity> Parmeter{};
    bool NeedOpen = false;  // the story's page has something else to show afterwards
};

}  // namespace Game
