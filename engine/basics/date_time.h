#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

inline constexpr int64_t TicksPerMillisecond = 10'000;
inline constexpr int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
inline constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
inline constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
inline constexpr int64_t TicksPerDay = 24 * TicksPerHour;

// A length of time in ticks of 100 ns. Hours(), Minutes() … are the parts as a clock shows them,
// TotalHours() … the whole length in that unit.
class TimeSpan {
public:
    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : ticks(ticks) {}
    // Fractions are kept to the millisecond.
    static TimeSpan FromDays(double days);
    static TimeSpan FromHours(double hours);
    static TimeSpan FromMinutes(double minutes);
    static TimeSpan FromSeconds(double seconds);

    constexpr int64_t Ticks() const { return ticks; }
    constexpr int Days() const { return static_cast<int>(ticks / TicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(ticks / TicksPerMillisecond % 1000); }
    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return double(ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr double TotalMilliseconds() const { return double(ticks) / TicksPerMillisecond; }

    std::string ToString() const;  // 1.02:03:04

    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks + b.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.ticks - b.ticks); }
    constexpr TimeSpan operator-() const { return TimeSpan(-ticks); }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    int64_t ticks = 0;
};

enum class DateTimeKind { Unspecified, Utc, Local };

// A date and time of day: ticks of 100 ns since the year 1. The kind says whose clock it is; comparing and
// subtracting look at the ticks alone. Sums outside the years 1 to 9999 throw std::out_of_range.
class DateTime {
public:
    constexpr DateTime() = default;  // the minimum: 1 January of the year 1
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);
    static DateTime FromTicks(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
    static DateTime FromUnixSeconds(double seconds);  // universal
    static DateTime Max();

    // Reads "2024-03-05", "2024-03-05 10:30:00.5", with 'T', zone or offset; "03/05/2024 10:30:00"; the date
    // line of web answers; a time alone, which lies on the minimum date.
    static std::optional<DateTime> Parse(std::string_view text);

    int64_t Ticks() const { return ticks; }
    DateTimeKind Kind() const { return kind; }
    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // Sunday is 0
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    TimeSpan TimeOfDay() const { return TimeSpan(ticks % TicksPerDay); }
    DateTime Date() const { return FromTicks(ticks - ticks % TicksPerDay, kind); }

    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddMonths(int months) const;  // 31 January plus one month is the end of February

    // An unspecified time counts as local when it becomes universal, and the other way round.
    DateTime ToUniversal() const;
    DateTime ToLocal() const;
    DateTime WithKind(DateTimeKind newKind) const { return FromTicks(ticks, newKind); }
    double ToUnixSeconds() const;

    // Letters: yyyy MM dd HH mm ss fff.
    std::string ToString(std::string_view pattern = "MM/dd/yyyy HH:mm:ss") const;

    friend DateTime operator+(DateTime a, TimeSpan b) { return FromTicks(a.ticks + b.Ticks(), a.kind); }
    friend DateTime operator-(DateTime a, TimeSpan b) { return FromTicks(a.ticks - b.Ticks(), a.kind); }
    friend TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.ticks - b.ticks); }
    friend bool operator==(DateTime a, DateTime b) { return a.ticks == b.ticks; }
    friend auto operator<=>(DateTime a, DateTime b) { return a.ticks <=> b.ticks; }

private:
    int64_t ticks = 0;
    DateTimeKind kind = DateTimeKind::Unspecified;
};

int DaysInMonth(int year, int month);

}  // namespace Engine
