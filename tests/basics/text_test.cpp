/*
 * Checks the text side of the basics: filling placeholders, enum names, parsing and printing
 * numbers, and exact decimals. Many cases are about the edges, such as placeholders that can't be
 * filled, forms that one number parser takes and another refuses, and halves that are rounded to
 * the even neighbour.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/basics/decimal.h"
#include "engine/basics/fmt.h"

using namespace Engine;

// Numbering goes on after the explicit 5, so Winter is 6.
NAMED_ENUM(Season, Spring, Summer, Autumn = 5, Winter)

TEST(Fmt, FillsPlaceholders) {
    EXPECT_EQ(Fmt("{1} {0} {1}", 1, "a"), "a 1 a");
    // A null fills its place with nothing, and so does the empty optional below.
    EXPECT_EQ(Fmt("{0},{1},{2},{3}", true, nullptr, 0.1f, Season::Winter), "True,,0.1,Winter");
    EXPECT_EQ(Fmt("{0}{1}", std::optional<int>(), std::optional<int>(3)), "3");
    EXPECT_EQ(Fmt("{0:N0}|{1:N0}|{2:F2}|{3:00}", 1234567, -999, 0.5, 7), "1,234,567|-999|0.50|07");
}

TEST(Fmt, LeavesWhatItCannotFill) {
    // With a single argument, a placeholder that is malformed or points past it stays in the text
    // as it stands.
    for (const char* text : {"{2}", "{x}", "{", "{0", "}", "{-1}", "{0:?}", "{}", "{99999999999}"})
        EXPECT_EQ(Fmt(text, 1), text);
    // Doubled braces become single ones, and the text of an argument is not searched for
    // placeholders again.
    EXPECT_EQ(Fmt("{{0}} {0}", "{0}"), "{0} {0}");
}

TEST(NamedEnum, KnowsNamesAndNumbers) {
    EXPECT_EQ(EnumName(Season::Autumn), "Autumn");
    EXPECT_EQ(ParseEnum<Season>("Winter"), Season::Winter);
    EXPECT_EQ(ParseEnum<Season>("5"), Season::Autumn);
    EXPECT_EQ(ParseEnum<Season>("autumn"), std::nullopt);
    EXPECT_EQ(EnumValues<Season>().size(), 4u);
}

TEST(Numbers, EachStyleTakesItsOwnForms) {
    // Stands for a refused text, so no case may expect -999 as a real result.
    const double nothing = -999;
    struct Case {
        const char* text;
        double integer, floating, number;
    };
    // The exponent is taken by ParseFloat alone, thousands separators and a trailing minus by
    // ParseNumber alone. 3000000000 is refused by ParseInt because it exceeds an int.
    for (const auto& [text, integer, floating, number] : {
             Case{" 12 ", 12, 12, 12},
             {"+7", 7, 7, 7},
             {"1e3", nothing, 1000, nothing},
             {"1,234.5", nothing, nothing, 1234.5},
             {"12.5-", nothing, nothing, -12.5},
             {"3.5", nothing, 3.5, 3.5},
             {"+-1", nothing, nothing, nothing},
             {"0x10", nothing, nothing, nothing},
             {"", nothing, nothing, nothing},
             {"3000000000", nothing, 3e9, 3e9},
         }) {
        EXPECT_EQ(ParseInt(text).value_or(nothing), integer) << text;
        EXPECT_EQ(ParseFloat(text).value_or(nothing), floating) << text;
        EXPECT_EQ(ParseNumber(text).value_or(nothing), number) << text;
    }
    EXPECT_EQ(ParseBool(" TRUE "), true);
    EXPECT_EQ(ParseBool("1"), std::nullopt);
}

TEST(Numbers, Texts) {
    EXPECT_EQ(FloatText(1.0f / 3), "0.3333333");
    EXPECT_EQ(FloatText(1e10f), "1E+10");
    // Negative zero loses its sign.
    EXPECT_EQ(FloatText(-0.0f), "0");
    EXPECT_EQ(ExactText(0.1), "0.1");
    EXPECT_EQ(ParseFloat(ExactText(1.0 / 3)), 1.0 / 3);
    EXPECT_EQ(RoundHalfEven(2.5), 2);
    // 0.375 lies exactly between 0.37 and 0.38, and the even last digit wins.
    EXPECT_EQ(RoundHalfEven(0.375, 2), 0.38);
    EXPECT_EQ(CeilPercent(0.004f), 1);
    EXPECT_EQ(CeilPercent(0.29f), 29);
    // 0.6f is stored slightly above 0.6, so an exact ceiling would give 61.
    EXPECT_EQ(CeilPercent(0.6f), 60);
}

TEST(Decimal, KeepsPlacesAndStaysExact) {
    const auto read = [](const char* text) { return Decimal::Parse(text).value(); };
    // The sum keeps both decimal places, where a double would print 5.
    EXPECT_EQ((read("4.99") + read("0.01")).ToString(), "5.00");
    EXPECT_EQ((read("4.99") * read("3")).ToString(), "14.97");
    EXPECT_EQ((read("1001") / read("1000")).ToString(), "1.001");
    EXPECT_EQ((read("1") / read("3")).ToString(), "0.3333333333333333333333333333");
    // Halves go to the even digit here too: 1.005 down to 1.00, 1.015 up to 1.02, whatever the
    // sign.
    EXPECT_EQ(read("-1.005").Round(2).ToString(), "-1.00");
    EXPECT_EQ(read("1.015").Round(2).ToString(), "1.02");
    EXPECT_EQ(Decimal(12.99).ToString(), "12.99");
    EXPECT_EQ(Decimal(2.5e20).ToString(), "250000000000000000000");
    // Equality goes by value, so the extra zero makes no difference.
    EXPECT_EQ(read("1,234.50"), read("1234.5"));
    EXPECT_LT(read("-0.5"), read("0.01"));
    EXPECT_FALSE(Decimal::Parse("1e3"));
    EXPECT_THROW(Decimal(std::numeric_limits<double>::quiet_NaN()), std::overflow_error);
    // The first factor is 2^96 - 1, the largest value that fits.
    EXPECT_THROW(read("79228162514264337593543950335") * read("10"), std::overflow_error);
}
