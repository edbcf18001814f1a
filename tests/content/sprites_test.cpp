/*
 * Checks the shipped pictures against the types and names that the game asks for. The first test
 * walks reward names, boosters and enum values through CommSprite, so a new value without a
 * picture fails here. The second compares textures, since sprites from different atlases cannot
 * share a draw call.
 */
#include <gtest/gtest.h>

#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "game/cards/comm_sprite.h"
#include "game/data/records/product_records.h"
#include "tests/platform/temporary_folder.h"

using namespace Game;

// Everything that can be won, met in a level or chosen has its picture.
TEST(CommSprite, IsComplete) {
    const TemporaryFolder player;
    Paths::SetPersistent(player / "");
    Pictures::Open(Paths::Resources() / "pictures");

    for (const char* reward : RewardType::All) EXPECT_TRUE(CommSprite::GetRewardSprite(reward)) << reward;
    for (const char* booster : {RewardType::DeskWild, RewardType::FlipUp, RewardType::RedBlackWild,
                                RewardType::RemoveCards, RewardType::RemoveThreeCards})
        EXPECT_TRUE(CommSprite::GetBoosterHelpSprite(booster)) << booster;
    for (const AdditionalType type : EnumValues<AdditionalType>())
        EXPECT_TRUE(CommSprite::GetLevelAdditionalSprite(type)) << EnumName(type);
    for (const CardSuit suit : EnumValues<CardSuit>())
        EXPECT_TRUE(CommSprite::CardSuitImage(suit)) << EnumName(suit);

    const std::map<CardType, size_t> severalPictures{
        {CardType::Obstacle, 3}, {CardType::TimeBomb, 3}, {CardType::StepBomb, 3}, {CardType::Balloon, 4}};
    // These types are expected to have no property image at all.
    const std::set drawnByTheirViews{CardType::Common, CardType::Connected, CardType::UnKnow,
                                     CardType::Increase, CardType::Reduce};
    for (const CardType type : EnumValues<CardType>()) {
        const auto several = severalPictures.find(type);
        // The negated bool becomes 1 or 0 as a count: an obstacle needs 3 pictures, a key 1 and a
        // common card 0.
        const size_t expected =
            several != severalPictures.end() ? several->second : !drawnByTheirViews.contains(type);
        EXPECT_EQ(CommSprite::GetCardPropertyImage(type).size(), expected) << EnumName(type);
    }

    EXPECT_GE(CommSprite::GetInnerHeaImages().size(), 12u);
    EXPECT_TRUE(CommSprite::GetInnerHeaImage("Inner:07"));
    // An unknown name has to give null rather than some other face.
    EXPECT_FALSE(CommSprite::GetInnerHeaImage("Inner:nobody"));
    for (const Sprite* sprite :
         {CommSprite::Star(), CommSprite::LightStar(), CommSprite::GrayStar(), CommSprite::Gem(),
          CommSprite::TargetIcon(), CommSprite::IapHotIcon(), CommSprite::IapMostIcon()})
        EXPECT_TRUE(sprite);
    for (int index = 0; index < 3; ++index) {
        const TreasureBoxImage& box = CommSprite::TreasureBox(index);
        EXPECT_TRUE(box.boxClosed && box.boxUp && box.boxDown && box.boxOpened) << index;
    }
    // An index past the end gives the last box; comparing addresses shows that it is the same
    // object.
    EXPECT_EQ(&CommSprite::TreasureBox(9), &CommSprite::TreasureBox(2));
}

// A table of cards is drawn in a few calls only while all their parts lie in one atlas.
TEST(CardPictures, LieTogether) {
    Pictures::Open(Paths::Resources() / "pictures");
    const Sprite* shadow = Pictures::Find("Images/Cards/Shadow");
    // An assertion, not an expectation, because the loop below reads the texture through this
    // pointer.
    ASSERT_TRUE(shadow);
    for (const char* folder : {"Images/Cards", "Images/SpriteSheets/Cards1"})
        for (const Sprite* part : Pictures::InFolder(folder))
            EXPECT_EQ(part->texture, shadow->texture) << part->name;
}
