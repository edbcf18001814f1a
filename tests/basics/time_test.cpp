/*
 * Checks which forms of date DateTime reads, how zones and calendar steps behave, and that the
 * clock can be replaced by a stepped one. Two tests change something global, the time zone and the
 * clock in use.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/basics/clock.h"

using namespace Engine;

TEST(DateTime, ReadsItsForms) {
    struct Case {
        const char *text, *expected;
    };
    for (const auto& [text, expected] : {
             Case{"2024-02-29", "2024-02-29 00:00:00.000"},
             {" 2024-02-29T10:30:15.25 ", "2024-02-29 10:30:15.250"},
             {"10:30", "0001-01-01 10:30:00.000"},
             {"03/05/2024 01:02:03", "2024-03-05 01:02:03.000"},
             {"Tue, 05 Mar 2024 10:20:30 GMT", "2024-03-05 10:20:30.000"},
         })
        EXPECT_EQ(DateTime::Parse(text).value().ToString("yyyy-MM-dd HH:mm:ss.fff"), expected);
    // Well-formed texts fail as well if the date does not exist: 2023 has no 29 February.
    for (const char* text : {"", "abc", "2023-02-29", "2024-13-01", "25:00", "2024-01-01 10:61", "12", "Z"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
}

TEST(DateTime, ZonesDecideTheKind) {
    // Fixes the local zone at 5:30 ahead of UTC, so the results don't depend on the machine; tzset
    // makes the change take effect.
    setenv("TZ", "Asia/Kolkata", 1);
    tzset();
    const auto universal = DateTime::Parse("2024-01-01 12:00:00Z").value();
    EXPECT_EQ(universal.Kind(), DateTimeKind::Utc);
    EXPECT_EQ(universal.ToLocal(), DateTime(2024, 1, 1, 17, 30));
    EXPECT_EQ(universal.ToLocal().ToUniversal(), universal);
    EXPECT_EQ(universal.ToUnixSeconds(), 1704110400);

    const auto offset = DateTime::Parse("2024-01-01 12:00:00+08:00").value();
    EXPECT_EQ(offset.Kind(), DateTimeKind::Local);
    // 12:00 at +08:00 is 04:00 UTC, and 5:30 later that is 09:30 local time.
    EXPECT_EQ(offset, DateTime(2024, 1, 1, 9, 30));
    // The default is the earliest time there is. Taking off 5:30 would leave the range, so it
    // stays where it is.
    EXPECT_EQ(DateTime().ToUniversal(), DateTime());
}

TEST(DateTime, CalendarParts) {
    const DateTime time(2024, 1, 31, 8, 30);
    // A day that the target month lacks becomes its last day: the 29th in 2024, the 28th in 2023.
    EXPECT_EQ(time.AddMonths(1), DateTime(2024, 2, 29, 8, 30));
    EXPECT_EQ(time.AddMonths(-11), DateTime(2023, 2, 28, 8, 30));
    // A Wednesday, counted from Sunday as 0.
    EXPECT_EQ(time.DayOfWeek(), 3);
    // Half a millisecond is rounded up to a whole one.
    EXPECT_EQ(time.AddSeconds(0.0005).Millisecond(), 1);
    EXPECT_EQ((DateTime(2024, 2, 2, 10) - time).ToString(), "2.01:30:00");
    EXPECT_THROW(DateTime().AddDays(-1), std::out_of_range);
    EXPECT_THROW(DateTime::Max().AddMonths(1), std::out_of_range);
}

TEST(Clock, CanBeStepped) {
    SteppedClock clock(DateTime(2026, 1, 5, 23, 59));
    Clock::Use(&clock);
    clock.Advance(90);
    EXPECT_EQ(Clock::Current().DeviceTime(), DateTime(2026, 1, 6, 0, 0, 30));
    // Moves the device time only. RealSeconds goes on counting the steps, 90 + 1 = 91.
    clock.SetDeviceTime(DateTime(2020, 1, 1));
    clock.Advance(1);
    EXPECT_EQ(Clock::Current().DeviceTime(), DateTime(2020, 1, 1, 0, 0, 1));
    EXPECT_EQ(Clock::Current().RealSeconds(), 91);
    // The stepped clock is a local variable, so it must be taken out of use before the test ends.
    Clock::Use(nullptr);
    EXPECT_GT(Clock::Current().DeviceTime().Year(), 2020);
}
