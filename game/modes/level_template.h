#pragma once

#include <string_view>
#include <vector>

#include "game/common.h"

namespace Game {

// Levels weigh the first five; Guide templates are for the tutorial.
NAMED_ENUM(LevelDifficulty, VeryEase = 1, Ease, Normal, Hard, VeryHard, Guide)

// Desk cards that can be played one after another, once their key is on the waste.
struct GroupEntity {
    int GroupNumber = 0;
    int KeyPosition = 0;  // 0: the key lies in the hand; n: it comes with the n-th bought batch of cards
    std::vector<int> SerialNoList;

    GroupEntity() = default;
    explicit GroupEntity(std::string_view content);
    std::string Serialize() const;

    bool KeyInHandle() const { return KeyPosition == 0; }
};

// One way of dividing the desk cards of a layout into groups, in the order of play.
struct LevelTemplate {
    int LayoutId = 0;
    int TemplateId = 0;
    LevelDifficulty Difficulty{};
    std::vector<GroupEntity> Groups;

    LevelTemplate() = default;
    // Reads the line that Serialize writes; throws where it is malformed.
    explicit LevelTemplate(std::string_view content);
    std::string Serialize() const;
};

}  // namespace Game
