/*
 * Takes records with nested, optional and container fields to JSON and back, then checks how
 * forgiving the reading is. Quest and Stage list their fields in RECORD, and ToValue and ReadValue
 * work from that list, in its order.
 */
#include "engine/basics/record.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <set>

#include "engine/basics/json.h"

using namespace Engine;

namespace {

NAMED_ENUM(Mood, Calm, Merry)

struct Stage {
    int Total = 1;
    std::optional<DateTime> End;
    RECORD(Total, End)
};

struct Quest {
    std::string Id;
    Mood QuestMood = Mood::Calm;
    std::shared_ptr<Stage> Detail;
    std::vector<Stage> Stages;
    std::set<int> Days;
    std::map<int, float> Shares;
    bool Active = true;
    RECORD(Id, QuestMood, Detail, Stages, Days, Shares, Active)
};

}  // namespace

TEST(Record, GoesToJsonAndBack) {
    // The days are given as 2, 1 but written as 1, 2, since a std::set sorts them. The int key of
    // Shares becomes the text "3", and an empty End is written as null.
    Quest quest{"q",    Mood::Merry, std::make_shared<Stage>(), {Stage{5, DateTime(2024, 3, 7, 14, 5, 9)}},
                {2, 1}, {{3, 0.1f}}};
    const std::string json = WriteJson(ToValue(quest));
    EXPECT_EQ(
        json,
        R"({"Id":"q","QuestMood":"Merry","Detail":{"Total":1,"End":null},)"
        R"("Stages":[{"Total":5,"End":"03/07/2024 14:05:09"}],"Days":[1,2],"Shares":{"3":0.1},"Active":true})");
    Quest copy;
    ReadValue(ParseJson(json), copy);
    // Comparing the texts compares what Detail points to, not the pointers, which differ.
    EXPECT_EQ(WriteJson(ToValue(copy)), json);
}

TEST(Record, ReadsLenientlyAndNamesWhatDoesNotFit) {
    Quest quest;
    // An unknown key is skipped, and values of another kind are converted: 7 to text, 1 to the
    // second mood, "false" to a bool and "4" to an int.
    ReadValue(ParseJson(R"({"Unknown":1,"Id":7,"QuestMood":1,"Active":"false","Detail":null,"Days":["4"]})"),
              quest);
    EXPECT_EQ(quest.Id, "7");
    EXPECT_EQ(quest.QuestMood, Mood::Merry);
    EXPECT_FALSE(quest.Active);
    EXPECT_EQ(quest.Days, std::set{4});
    try {
        ReadValue(ParseJson(R"({"Detail":{"Total":3.5}})"), quest);
        FAIL();
    } catch (const CastError& error) {
        // The message carries the path of field names from the outside in, as 3.5 has no exact
        // int.
        EXPECT_STREQ(error.what(), "Detail: Total: \"3.5\" does not fit");
    }
    EXPECT_THROW(ReadValue(ParseJson("[]"), quest), CastError);
}
