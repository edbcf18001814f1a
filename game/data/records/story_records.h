#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/data/records/reward_type.h"

// The rows of the tables that tell the story.
namespace Game {

struct IllustrationFragmentEntity {
    int FragmentId = 0;
    int IllustrationId = 0;
    int DialogueId = 0;
    int Cost = 0;  // stars
    int SerialNo = 0;
};

// A chapter's picture, which the player completes piece by piece.
struct IllustrationEntity {
    int IllustrationId = 0;
    std::vector<IllustrationFragmentEntity> Fragments;

    void Sort() { std::ranges::stable_sort(Fragments, {}, &IllustrationFragmentEntity::SerialNo); }
};

// A gift box on the way to the whole picture.
struct IllustrationTaskReward {
    int IllustrationId = 0;
    int SerialNo = 0;
    int FragmentsCount = 0;  // on top of the boxes before
    Game::Rewards Rewards;
};

struct StoryFragmentEntity {
    int StoryId = 0;
    std::string ImageId;
};

struct StoryEntity {
    int StoryId = 0;  // equals its illustration's id
    std::vector<StoryFragmentEntity> Fragments;
};

struct RoleEntity {
    int RoleId = 0;
    std::string HeadImageId;
    std::string ImageId;
};

struct EmojiEntity {
    int EmojiId = 0;
    std::string AnimationName;
};

struct DisplayRoleInDialogue {
    int RoleId = 0;
    int EmojiId = 0;
};

// One line that somebody says.
struct DialogueEntity {
    int DialogueId = 0;
    int SerialNo = 0;
    int RoleId = 0;
    int EmojiId = 0;
    std::vector<DisplayRoleInDialogue> Roles;  // who else is there
};

}  // namespace Game
