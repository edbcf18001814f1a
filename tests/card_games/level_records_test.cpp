/*
 * Checks the number arithmetic of cards, the text form of the level records, the test of a level
 * before play, and small reward and save rules. A record is parsed from one line by its
 * constructor and written back by Serialize; CheckPlayable then judges a LevelData that could be
 * parsed but perhaps not played. Parsing throws on a malformed line, while LevelSaveData falls
 * back to defaults for values it can't read.
 */
#include <gtest/gtest.h>

#include "framework/core/platform/game_context.h"
#include "game/cards/card_numbers.h"
#include "game/modes/card_num_seq.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/levels/level_check.h"

using namespace Game;

// Numbers run from 1 to 52 in four suits of thirteen. Within its suit, 30 is the fourth card of 27
// to 39, and 27 steps, two rounds and one more, lead to 31. Over the whole deck, 5 - 57 = -52 must
// come out as 52, not 0.
TEST(CardNumbers, Arithmetic) {
    struct Case {
        int number, add;
        bool inSameSuit;
        int sum;
    };
    for (const auto& [number, add, inSameSuit, sum] : {Case{13, 1, true, 1},
                                                       {1, -1, true, 13},
                                                       {40, -1, true, 52},
                                                       {13, 1, false, 14},
                                                       {52, 1, false, 1},
                                                       {1, -1, false, 52},
                                                       {5, -57, false, 52},
                                                       {30, 27, true, 31}})
        EXPECT_EQ(CardNumbers::Add(number, add, inSameSuit), sum) << number << " + " << add;

    // Rank 1 also lies beside rank 13, here across suits. 40 has rank 1 itself, and 26 is the last
    // number of the first colour.
    EXPECT_TRUE(CardNumbers::IsAdjacent(1, 26));
    EXPECT_FALSE(CardNumbers::IsAdjacent(1, 40));
    EXPECT_FALSE(CardNumbers::IsSameColor(26, 27));
    // Suit by suit, the lower neighbour comes before the upper; true keeps just the two suits of
    // the same colour.
    EXPECT_EQ(CardNumbers::GetAdjacentNumbers(1, false), (std::vector{13, 2, 26, 15, 39, 28, 52, 41}));
    EXPECT_EQ(CardNumbers::GetAdjacentNumbers(1, true), (std::vector{13, 2, 26, 15}));
    // 0 and 53 lie outside the deck and still give a text: 53 counts on in the last suit.
    for (const auto& [number, text] : std::vector<std::pair<int, std::string>>{
             {0, "0"}, {1, "RA"}, {10, "R10"}, {37, "BJ"}, {52, "MK"}, {53, "M14"}})
        EXPECT_EQ(CardNumbers::CardNumberToStr(number), text);
}

// Reads a line as a T and writes it again, so a field that is lost or formatted differently shows
// up as a difference.
template <class T>
std::string Rewritten(const std::string& line) {
    return T(line).Serialize();
}

TEST(LevelRecords, LinesReadAndWriteUnchanged) {
    for (const char* card :
         {"12|1|True|120#-45.5#0|0#0#0#1|1#1#1|||3#4", "0|207|False|0.1#2#0|0#0#0.5#1|1#1#1|1#2|7|"})
        EXPECT_EQ(Rewritten<CardData>(card), card);
    for (const char* level :
         {"7,0,2,2,0,2,0,0|1|True|0#0#0|0#0#0#1|1#1#1|||;1|1|True|700#0#0|0#0#0#1|1#1#1|||,1"})
        EXPECT_EQ(Rewritten<LevelData>(level), level);
    for (const char* levelTemplate : {"1,1,3,1|0|1#2#0", "4,2,6,3|0|;0|0|"})
        EXPECT_EQ(Rewritten<LevelTemplate>(levelTemplate), levelTemplate);
    for (const char* sequence : {"1,1,1,1|401|1|1:2#2:3#0:4|9,6,", "1,2,3,2|41|5|12:7#13:9|,,12:4;13:2"})
        EXPECT_EQ(Rewritten<CardNumSeqEntity>(sequence), sequence);
    // A line may leave out its last two fields; writing adds them empty.
    EXPECT_EQ(Rewritten<CardNumSeqEntity>("1,2,3,2|41|5|12:7#13:9"), "1,2,3,2|41|5|12:7#13:9|,,");
}

TEST(LevelRecords, RefuseMalformedLines) {
    // In turn: nothing at all, eight fields instead of nine, a serial number that is no number, a
    // flag that is neither True nor False, and an empty place.
    for (const char* card :
         {"", "1|1|True|0#0#0|0#0#0#1|1#1#1||", "x|1|True|0|0|1|||", "1|1|1|0|0|1|||", "1|1|True||0|1|||"})
        EXPECT_ANY_THROW(CardData(std::string_view(card))) << card;
    EXPECT_ANY_THROW(LevelData("7,0,2,2,0,2,0,,1"));
    EXPECT_ANY_THROW(LevelTemplate("1,1,3"));
    EXPECT_ANY_THROW(CardNumSeqEntity("1,1,1,1|401|1|1:2#2"));
    EXPECT_ANY_THROW(CardNumSeqDetailEntity().Serialize());
}

TEST(LevelRecords, ScrollLevelsAreWiderThanTheScreen) {
    // Set before the levels are built, so that they are judged as portrait. There 675 still counts
    // as on the screen and 675.5 doesn't.
    GameContext::Orientation = ScreenOrientation::Portrait;
    const auto scrolls = [](const char* x) {
        return LevelData(Fmt("1,0,1,1,0,1,0,0|1|True|{0}#0#0|0#0#0#1|1#1#1|||,1", x)).IsScrollLevel;
    };
    EXPECT_FALSE(scrolls("675"));
    EXPECT_TRUE(scrolls("675.5"));
}

TEST(LevelRecords, CopiesAreUndealt) {
    LevelData level("7,0,1,1,0,1,0,3|8|True|0#0#0|0#0#0#1|1#1#1|2||,1");
    CardData& card = *level.Cards.front();
    card.Number = 12;
    card.GroupNumber = 4;
    card.Id = "id";
    const LevelData copy = level.Clone();
    // Serialize leaves out the dealt values, so equal lines don't show whether the clone took them
    // over. Number and the group are therefore checked apart.
    EXPECT_EQ(copy.Serialize(), level.Serialize());
    // The clone has card objects of its own, so changing them leaves the loaded level as it was.
    EXPECT_NE(copy.Cards.front(), level.Cards.front());
    EXPECT_EQ(copy.Cards.front()->SerialNo, 3);
    EXPECT_EQ(copy.Cards.front()->Number, 0);
    EXPECT_FALSE(copy.Cards.front()->HasGroup());
}

TEST(LevelRecords, WhatWouldBreakTheBoardIsRefused) {
    // The numbers are a 0, the desk's count, then start and count of the waste and of the stock:
    // 0,2,2,0,2,0 is a desk of two cards with both piles empty. An empty result means that the
    // level passed.
    const auto fault = [](const std::string& numbers, const std::string& cards,
                          const std::string& decks = "1") {
        try {
            CheckPlayable(LevelData("1," + numbers + "," + cards + "," + decks));
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    const std::string place = "|True|0#0#0|0#0#0#1|1#1#1|";
    // The lists are the parameters and the two lists of cover links, split by bars.
    const auto card = [&](int serial, int kind, const std::string& lists) {
        return std::to_string(serial) + "|" + std::to_string(kind) + place + lists;
    };
    // Links go both ways: card 0 names 1, and card 1 names 0 back.
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 1, "|1|") + ";" + card(1, 1, "||0")), "");
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 1, "||")), "the desk needs cards 0 to 1, there are 1");
    // The last card needed is 2147483648, one above the largest int, so the end of the pile has to
    // be worked out in a wider type.
    EXPECT_EQ(fault("0,1,1,0,2147483647,2", card(0, 1, "||")),
              "the stock needs cards 2147483647 to 2147483648, there are 1");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 1, "||"), "0"), "it can't be dealt from 0 decks");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 2, "0||")), "card 0 (Obstacle): it takes 1 to 3 hits");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 3, "1||")), "card 0 (Key): the number of its pair is missing");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 7, "||")), "card 0 (Connected): its parameter is missing");
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 7, "1||") + ";" + card(1, 1, "||")),
              "card 0 (Connected) has no partner");
    // Both cards have the second parameter, which names the pair, but 1 and 2 differ.
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 3, "0#1||") + ";" + card(1, 4, "0#2||")),
              "card 0 (Key) has no partner");
    // The smallest int has no positive counterpart that fits an int.
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 8, "-2147483648||")),
              "card 0 (Increase): its number can't change that often");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 99, "||")), "card 0 (99): there is no such kind");
    // Card 1 is the desk's second card and the waste card at once.
    EXPECT_EQ(fault("0,2,1,1,0,0", card(0, 1, "||") + ";" + card(1, 1, "||")), "card 1 lies in two piles");
    // NaN can be read as a number, but comparisons such as less or greater are false for it, so a
    // check for distance alone would let it through.
    EXPECT_EQ(fault("0,1,1,0,1,0", "0|1|True|NaN#0#0|0#0#0#1|1#1#1|||"),
              "card 0 (Common): its place is no number");
    // In turn: a place far off, a rotation far from unit length, a rotation with three of its four
    // parts, and a scale with one of its three.
    for (const char* unreachable :
         {"0#2000#0|0#0#0#1|1#1#1", "0#0#0|9999#0#0#1|1#1#1", "0#0#0|0#0#1|1#1#1", "0#0#0|0#0#0#1|1"})
        EXPECT_EQ(fault("0,1,1,0,1,0", Fmt("0|1|True|{0}|||", unreachable)),
                  "card 0 (Common): nobody can reach it");
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 1, "|1|") + ";" + card(1, 1, "||")),
              "card 1 doesn't lie at card 0");
    EXPECT_EQ(fault("0,1,1,0,1,0", card(0, 1, "||7")), "card 7 doesn't lie at card 0");
    // Each of the two names the other in both lists, so neither could become free first.
    EXPECT_EQ(fault("0,2,2,0,2,0", card(0, 1, "|1|1") + ";" + card(1, 1, "|0|0")), "card 0 covers itself");
}

TEST(GameEx, TellsKindsApart) {
    const auto isNumberCard = [](CardType type) {
        CardData card;
        card.CardType = type;
        return GameEx::IsNumberCard(card);
    };
    for (const CardType type : {CardType::Common, CardType::DeskWild, CardType::Target, CardType::Balloon})
        EXPECT_TRUE(isNumberCard(type)) << EnumName(type);
    for (const CardType type : {CardType::Add, CardType::Random, CardType::Key, CardType::RemoveCards})
        EXPECT_FALSE(isNumberCard(type)) << EnumName(type);
    EXPECT_FALSE(GameEx::IsToolCard(CardType::DeskWild));
}

TEST(GameEx, RewardsGrowWithTheMultiplier) {
    ActiveLevel level(GameCategory::TriPeaks, PlayMode::Normal);
    level.Multiple.CoinMultiple = 4;
    level.Multiple.GemMultiple = 7;
    level.Config.CompletedRewardQuantity = 50;
    level.Config.CompletedExtraTargetQuantity = 2;
    level.Config.ComboRewardStart = 5;
    level.Config.ComboRewardStep = 3;
    EXPECT_EQ(GameEx::GetRewardCoins(level), 200);
    EXPECT_EQ(GameEx::GetCompletedRewardTargets(level), 14);
    // The third step of a combo brings 5 + 2 * 3 = 11, times the coin multiple 4. Gems use their
    // own multiple: 2 * 7 = 14.
    EXPECT_EQ(GameEx::GetComboRewardCoins(level, 3), 44);
}

TEST(LevelSaveData, ReadsWhatItCan) {
    // A value that can't be read becomes its default and the rest is kept. In the list, x and 0
    // are dropped and the second 3 merges with the first.
    const LevelSaveData data(ValueMap{
        {"Completed", "true"}, {"StartTimes", "x"}, {"TotalTime", "1.5"}, {"UsedTemplateIds", "3,x,0,3,7"}});
    EXPECT_TRUE(data.Completed);
    EXPECT_EQ(data.StartTimes, 0);
    EXPECT_EQ(data.TotalTime, 1.5f);
    EXPECT_EQ(data.UsedTemplateIds, (std::set{3, 7}));
    // Saving, loading and saving again must change nothing.
    EXPECT_EQ(LevelSaveData(data.Save()).Save(), data.Save());
}
