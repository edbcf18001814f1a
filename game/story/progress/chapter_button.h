#pragma once

#include "framework/ui/yq_button.h"
#include "game/common.h"
#include "game/data/records/story_records.h"

namespace Game {

// A chapter's book on the shelf.
class ChapterButton final : public YQButton {
public:
    StoryEntity Data;

    void Initial(const StoryEntity& entity, std::function<void(const StoryEntity&)> click);
    TEMPLATE_FIELDS(ChapterButton, YQButton)
};

}  // namespace Game
