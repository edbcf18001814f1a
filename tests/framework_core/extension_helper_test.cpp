/*
 * Pins down how text from saves and tables becomes typed values and how values become text again.
 * Parse is lenient: a missing or unreadable entry gives the caller's fallback. The helpers that
 * split lists and fields are strict about bad numbers and wrong counts, and throw. The number
 * formats accepted by Parse depend on the target type and on the kind of map.
 */
#include "framework/core/extension_helper.h"

#include <gtest/gtest.h>

using namespace Pellam;
using namespace Pellam::ExtensionHelper;

TEST(Parse, ReadsSavedValuesLeniently) {
    // The fallback is 7, so a result of 7 means that the value was refused.
    const auto integer = [](Value value) { return Parse(ValueMap{{"k", std::move(value)}}, "k", 7); };
    EXPECT_EQ(integer(12), 12);
    EXPECT_EQ(integer(" 12 "), 12);
    // A fraction, a number too large for int, an empty text, null and a word are all refused
    // rather than cut to fit.
    for (const Value& value : {Value(3.5), Value(int64_t{1} << 40), Value(""), Value(nullptr), Value("x")})
        EXPECT_EQ(integer(value), 7);
    EXPECT_EQ(Parse(ValueMap(), "k", 7), 7);

    const ValueMap map{{"thousand", "1e3"},    {"grouped", "1,234.5"}, {"flag", " TRUE"},
                       {"date", "2024-03-05"}, {"bad", "soon"},        {"number", 5}};
    EXPECT_EQ(Parse(map, "thousand", 1.0), 1000);
    // A double understands the exponent in "1e3" but not the comma, and a Decimal the reverse.
    // Where the form isn't understood the result is 1, which is also the fallback.
    EXPECT_EQ(Parse(map, "grouped", 1.0), 1);
    EXPECT_EQ(Parse(map, "grouped", Decimal(1)).ToString(), "1234.5");
    EXPECT_EQ(Parse(map, "thousand", Decimal(1)), Decimal(1));
    EXPECT_EQ(Parse(map, "flag", false), true);
    EXPECT_EQ(Parse(map, "number", "x"), "5");
    EXPECT_EQ(Parse(map, "date", DateTime()), DateTime(2024, 3, 5));
    EXPECT_EQ(Parse(map, "bad", std::optional<DateTime>()), std::nullopt);
}

TEST(Parse, TextMapsTakeGroupedNumbers) {
    const TextMap map{{"thousand", "1e3"}, {"grouped", "1,234"}};
    // In a TextMap a double follows the opposite rule: the comma is read and the exponent isn't.
    EXPECT_EQ(Parse(map, "grouped", 1.0), 1234);
    EXPECT_EQ(Parse(map, "thousand", 1.0), 1);
}

TEST(ExtensionHelper, JoinsAndSplitsMaps) {
    const auto same = [](const std::string& key) { return key; };
    // The empty entry and the one with three parts are skipped, and of the two entries for key 1
    // the later wins.
    const auto dic = ToDic("1:2,,3:x:4,5:6,1:7", same);
    EXPECT_EQ(ToStr(dic), "1:7,5:6");
    EXPECT_TRUE(ToDic("", same).empty());
    EXPECT_THROW(ToDic("7:abc", same), std::invalid_argument);
    // The value is larger than a 32-bit int can hold.
    EXPECT_THROW(ToDic("7:3000000000", same), std::out_of_range);
    EXPECT_EQ(ToStr(std::vector{0.5f, 1e10f}, "|"), "0.5|1E+10");
    EXPECT_EQ(FileContentToRows("a\r\n\r\nb\n"), (std::vector<std::string>{"a", "b"}));
}

TEST(ExtensionHelper, SplitsFields) {
    using Fields = std::vector<std::string>;
    // Empty fields count, also the one after the last separator, so an empty text has one field.
    // The third argument below demands a number of fields.
    EXPECT_EQ(SplitFields("a##b#", '#'), (Fields{"a", "", "b", ""}));
    EXPECT_EQ(SplitFields("", '#'), Fields{""});
    EXPECT_THROW(SplitFields("a#b", '#', 3), std::invalid_argument);
}

TEST(ExtensionHelper, Dates) {
    EXPECT_EQ(LasDateInMonth(DateTime(2023, 2, 10, 8, 30)), DateTime(2023, 2, 28, 8, 30));
    EXPECT_EQ(LasDateInMonth(DateTime(2024, 1, 31)), DateTime(2024, 1, 31));
    EXPECT_EQ(FirstDateInMonth(DateTime(2024, 3, 15, 8, 30)), DateTime(2024, 3, 1, 8, 30));
    // With false the result is in milliseconds. Half a millisecond rounds up, and times before
    // 1970 are negative.
    EXPECT_EQ(GetTimeStamp(DateTime::Parse("1970-01-01 00:00:00.0005").value(), false), 1);
    EXPECT_EQ(GetTimeStamp(DateTime(1969, 12, 31, 23, 59, 59), false), -1000);
}

TEST(ExtensionHelper, ShortensLargeNumbers) {
    // Whole thousands lose their decimals, but 1001 shows them because it was rounded. Ties go to
    // the even digit: 1005 gives 1.00k and 1015 gives 1.02k.
    const std::pair<int, const char*> cases[] = {{999, "999"},    {1000, "1k"},     {1500, "1.5k"},
                                                 {1234, "1.23k"}, {1001, "1.00k"},  {1005, "1.00k"},
                                                 {1015, "1.02k"}, {-1500, "-1.5k"}, {2'500'000, "2.5m"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(ToDisplayNum(number), text);
    EXPECT_THROW(ToDisplayNum(0.0 / 0.0), std::overflow_error);
    // The difference is exactly the tolerance, which IsEqual excludes and EqualF includes.
    EXPECT_FALSE(IsEqual(0.5f, 0.25f, 0.25f));
    EXPECT_TRUE(EqualF(0.5f, 0.25f, 0.25f));
}
