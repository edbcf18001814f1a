/*
 * Pins down the map that keeps its insertion order and the JSON reader and writer built on the
 * same values. The JSON tests cover the exact text written, the way back, the number types chosen
 * when reading, and the inputs and depths that are refused.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/basics/json.h"

using namespace Engine;

TEST(OrderedMap, KeepsTheOrderOfFirstAdding) {
    OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}, {"c", 3}};
    // Assigning to a present key keeps its place, while "a", erased and added again, moves to the
    // end. That gives b, c, a.
    map["b"] = 4;
    map.erase("a");
    map["a"] = 5;
    const auto copy = map;
    map["c"] = 0;
    std::string text;
    for (const auto& [key, value] : copy) text += key + std::to_string(value);
    EXPECT_EQ(text, "b4c3a5");
    EXPECT_EQ(copy.at("c"), 3);
    EXPECT_THROW(copy.at("x"), std::out_of_range);
}

TEST(Json, WritesItsConventions) {
    const ValueMap map{
        {"z", nullptr},
        {"text", "a\"\\<\n\x7F存😀"},
        {"numbers", ValueList{1, int64_t{1} << 53, (int64_t{1} << 53) + 1, 0.1f, 1.0 / 3, std::nan("")}},
        {"money", Decimal::Parse("4.90").value()},
        {"empty", ValueMap()},
        {"flag", true},
        {"date", DateTime(2024, 3, 5, 1, 2, 3)},
    };
    // Characters outside ASCII are escaped, the emoji as a surrogate pair. 2^53 + 1 is written as
    // text because a double cannot hold it exactly, NaN becomes null, and the decimal keeps its
    // last zero.
    EXPECT_EQ(WriteJson(map),
              R"({"z":null,"text":"a\"\\\u003C\n\u007F\u5B58\uD83D\uDE00",)"
              R"("numbers":[1,9007199254740992,"9007199254740993",0.1,0.33333333333333331,null],)"
              R"("money":4.90,"empty":{},"flag":true,"date":"03/05/2024 01:02:03"})");
    // None of the three last bytes forms a whole UTF-8 character, and each is replaced separately.
    EXPECT_EQ(WriteJson("a\xFF\xE5\xAD"), R"("a\uFFFD\uFFFD\uFFFD")");
}

TEST(Json, ReadsBackWhatItWrote) {
    const ValueMap map{{"name", "存\u0001😀<"},
                       {"list", ValueList{1, -2.5, false, nullptr, ValueMap{{"", 7}}}}};
    EXPECT_EQ(ParseJson(WriteJson(map)), Value(map));
}

TEST(Json, NumbersTakeTheSmallestKind) {
    EXPECT_TRUE(ParseJson("-2147483648").If<int>());
    // One more than the largest int. The longer number below would fit into 64 bits, yet it is
    // read as a double.
    EXPECT_TRUE(ParseJson("2147483648").If<int64_t>());
    EXPECT_TRUE(ParseJson("1234567890123456789").If<double>());
    EXPECT_TRUE(ParseJson("1.0").If<double>());
}

TEST(Json, RefusesWhatIsNone) {
    for (const char* text : {"", "{", "[1,]", "{\"a\"}", "[1 2]", "01", "-", "1.", "\"a", "\"\\x\"", "nul",
                             "{} x", "1e999", "\"\\u12\"", "{a:1}"})
        EXPECT_THROW(ParseJson(text), JsonError) << text;
    // Depth has to end in a JsonError, not in a stack overflow.
    EXPECT_THROW(ParseJson(std::string(100000, '[')), JsonError);

    Value nested = ValueList();
    // The loop adds 24 lists around the first. These 25 levels are written as 50 brackets; one
    // more is refused.
    for (int i = 1; i < 25; ++i) nested = ValueList{nested};
    EXPECT_EQ(WriteJson(nested).size(), 50u);
    EXPECT_THROW(WriteJson(ValueList{nested}), JsonError);
    try {
        ParseJson("{\n  \"a\": 1,\n  b\n}");
        FAIL();
    } catch (const JsonError& error) {
        // Lines and columns count from 1: the bare b follows two spaces on the third line.
        EXPECT_TRUE(std::string(error.what()).starts_with("line 3, column 3: ")) << error.what();
    }
}
