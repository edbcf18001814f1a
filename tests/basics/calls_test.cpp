/*
 * Checks how Guard turns exceptions into a result and a console entry, how Arg converts loosely
 * typed arguments, and that Random repeats itself for the same seed. HeardConsole collects the
 * entries, so silence can be tested as well as reports.
 */
#include <gtest/gtest.h>

#include <set>
#include <stdexcept>

#include "engine/basics/args.h"
#include "engine/basics/guard.h"
#include "engine/basics/random.h"
#include "tests/framework_core/heard_console.h"

using namespace Engine;

TEST(Guard, ReportsAndGoesOn) {
    HeardConsole console;
    EXPECT_TRUE(Guard("fine", [] {}));
    EXPECT_FALSE(Guard("tap", [] { throw std::runtime_error("no card"); }));
    // ObjectDestroyed ends the call and gives false like any failure, but is not reported, hence
    // the single entry below.
    EXPECT_FALSE(Guard("gone", [] { throw ObjectDestroyed(); }));
    ASSERT_EQ(console.entries.size(), 1u);
    EXPECT_EQ(console.entries[0].severity, Severity::Exception);
    EXPECT_EQ(console.entries[0].text, "tap: no card");
}

TEST(Args, ConvertWhatMeansTheSame) {
    enum class Suit { Hearts, Spades };
    HeardConsole console;
    const Args args{"text", int64_t{5}, Suit::Spades, 2.5f, nullptr, 1};
    EXPECT_EQ(Arg<std::string>(args, 0), "text");
    EXPECT_EQ(Arg<int>(args, 1), 5);
    EXPECT_EQ(Arg<float>(args, 1), 5);
    EXPECT_EQ(Arg<Suit>(args, 2), Suit::Spades);
    // The plain number 1 turns into the second enumerator.
    EXPECT_EQ(Arg<Suit>(args, 5), Suit::Spades);
    EXPECT_EQ(Arg<double>(args, 3), 2.5);
    // A null and an index past the end both give the default silently. Only a value that cannot be
    // converted, like the text asked for as a bool below, is also reported.
    EXPECT_EQ(Arg<int>(args, 4, 9), 9);
    EXPECT_EQ(Arg<int>(args, 99, 9), 9);
    EXPECT_TRUE(console.entries.empty());
    EXPECT_EQ(Arg<bool>(args, 0, true), true);
    EXPECT_EQ(console.entries.size(), 1u);
}

TEST(Random, RepeatsAndCoversItsRange) {
    Random a(7), b(7);
    std::set<int> seen;
    for (int i = 0; i < 1000; ++i) {
        const int number = a.Between(-1, 2);
        EXPECT_EQ(number, b.Between(-1, 2));
        seen.insert(number);
    }
    // Both ends belong to the range, so -1 to 2 has four values.
    EXPECT_EQ(seen, (std::set{-1, 0, 1, 2}));
    EXPECT_EQ(a.Between(3, 3), 3);
}
