/*
 * Runs device names through CleanDeviceName and compares the results with what should be left.
 */
#include "game/shell/boot/device_name.h"

#include <gtest/gtest.h>

TEST(DeviceName, KeepsWhatReportsCanCarry) {
    struct Case {
        std::string name, clean;
    };
    const std::string fifty(50, 'a');
    // The ü, the double quotes and the line break go while the apostrophe stays. An emoji before
    // fifty letters costs none of them, so the limit of 50 applies to what is left.
    for (const auto& [name, clean] : {Case{"Anna's PC", "Anna's PC"},
                                      {"über <b> \"x\"\n", "ber <b> x"},
                                      {"小明的电脑 😀!", "小明的电脑 !"},
                                      {fifty + "bcd", fifty},
                                      {"😀" + fifty, fifty},
                                      {"", ""}})
        EXPECT_EQ(Game::CleanDeviceName(name), clean) << name;
}
