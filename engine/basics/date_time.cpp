/*
 * Does the calendar arithmetic behind DateTime and TimeSpan. A date is one count of ticks, which
 * the chrono calendar turns into year, month and day and back; the range is checked where ticks
 * become a DateTime, so sums pass through FromTicks. Changes of zone take their offset from the C
 * library and move the ticks by it. Parsing matches one regular expression for all forms and then
 * checks the numbers, since the expression itself lets a month 13 through.
 */
#include "engine/basics/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <regex>
#include <stdexcept>

#include "engine/basics/numbers.h"

namespace Engine {

namespace {

using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr sys_days FirstDay{std::chrono::January / 1 / 1};
// The first day lies before 1970 and its count is negative, hence the minus: 719162 days become a
// positive number of ticks.
constexpr int64_t UnixEpochTicks = -FirstDay.time_since_epoch().count() * TicksPerDay;
// The last tick of 31 December 9999, one before the year 10000 begins.
constexpr int64_t MaxTicks =
    (sys_days{std::chrono::year(10000) / 1 / 1} - FirstDay).count() * TicksPerDay - 1;

year_month_day DateOf(int64_t ticks) {
    return year_month_day{FirstDay + std::chrono::days(ticks / TicksPerDay)};
}

// Empty for days the calendar does not have, such as 30 February; ok() knows the leap years.
std::optional<int64_t> TicksOfDate(int year, int month, int day) {
    const year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (year < 1 || year > 9999 || !date.ok()) return std::nullopt;
    return (sys_days{date} - FirstDay).count() * TicksPerDay;
}

// A leap second, written as 60, is refused as well.
std::optional<int64_t> TicksOfTime(int hour, int minute, int second) {
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return std::nullopt;
    return ((hour * 60 + minute) * 60 + second) * TicksPerSecond;
}

TimeSpan FromUnits(double count, double millisecondsPerUnit) {
    const double milliseconds = std::round(count * millisecondsPerUnit);
    // At 10,000 ticks to the millisecond, 9.2e14 stays just within 64 bits. The comparison is
    // negated so that NaN, for which it is false, throws too.
    if (!(std::abs(milliseconds) < 9.2e14)) throw std::out_of_range("length of time out of range");
    return TimeSpan(static_cast<int64_t>(milliseconds) * TicksPerMillisecond);
}

// Near the ends of the calendar a change of zone stops at the end.
DateTime Shifted(DateTime time, int64_t ticks, DateTimeKind kind) {
    return DateTime::FromTicks(std::clamp(time.Ticks() + ticks, int64_t{0}, MaxTicks), kind);
}

// The place in the row of names gives the month: "Mar" is found at 6, so 6 / 3 + 1 = 3. A hit
// across two names, such as "anF" at 1, is no multiple of three and gives 0, which TicksOfDate
// refuses as a month.
int MonthByName(const std::string& name) {
    const auto at = std::string_view("JanFebMarAprMayJunJulAugSepOctNovDec").find(name);
    return at == std::string_view::npos || at % 3 ? 0 : static_cast<int>(at / 3) + 1;
}

// Date, time and zone may each be left out, so even an empty text matches; Parse turns away what
// has neither date nor time. The group numbers are used there, so a new group in the middle shifts
// them.
const std::regex& DateForms() {
    static const std::regex forms(
        R"((?:(\d{4})[-/](\d{1,2})[-/](\d{1,2}))"                       // 1-3: 2024-03-05
        R"(|(\d{1,2})/(\d{1,2})/(\d{4}))"                               // 4-6: 03/05/2024
        R"(|(?:[A-Z][a-z]{2}, )?(\d{1,2}) ([A-Z][a-z]{2}) (\d{4}))?)"   // 7-9: Tue, 05 Mar 2024
        R"([T\s]*(?:(\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:\.(\d+))?)?)?)"  // 10-13: 10:30:00.5
        R"(\s*(?:(Z|GMT)|([+-])(\d{1,2}):?(\d{2}))?)");                 // 14-17: Z, +08:00
    return forms;
}

}  // namespace

TimeSpan TimeSpan::FromDays(double days) {
    return FromUnits(days, 86'400'000);
}
TimeSpan TimeSpan::FromHours(double hours) {
    return FromUnits(hours, 3'600'000);
}
TimeSpan TimeSpan::FromMinutes(double minutes) {
    return FromUnits(minutes, 60'000);
}
TimeSpan TimeSpan::FromSeconds(double seconds) {
    return FromUnits(seconds, 1000);
}

std::string TimeSpan::ToString() const {
    char text[64];
    // The parts of a negative length are all negative; the sign is written once in front and the
    // parts without it. Minus 90 seconds has -1 minute and -30 seconds and reads "-00:01:30".
    const int days = std::abs(Days());
    const int used = std::snprintf(text, sizeof text, days ? "%s%d." : "%s", ticks < 0 ? "-" : "", days);
    std::snprintf(text + used, sizeof text - used, "%02d:%02d:%02d", std::abs(Hours()), std::abs(Minutes()),
                  std::abs(Seconds()));
    return text;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : kind(kind) {
    const auto date = TicksOfDate(year, month, day);
    const auto time = TicksOfTime(hour, minute, second);
    if (!date || !time) throw std::out_of_range("no such date and time");
    ticks = *date + *time;
}

DateTime DateTime::FromTicks(int64_t ticks, DateTimeKind kind) {
    if (ticks < 0 || ticks > MaxTicks) throw std::out_of_range("date outside the years 1 to 9999");
    DateTime time;
    time.ticks = ticks;
    time.kind = kind;
    return time;
}

DateTime DateTime::FromUnixSeconds(double seconds) {
    // Passes through AddSeconds, so fractions are rounded to the millisecond.
    return FromTicks(UnixEpochTicks, DateTimeKind::Utc).AddSeconds(seconds);
}

DateTime DateTime::Max() {
    return FromTicks(MaxTicks);
}

double DateTime::ToUnixSeconds() const {
    return double(ToUniversal().ticks - UnixEpochTicks) / TicksPerSecond;
}

int DateTime::Year() const {
    return static_cast<int>(DateOf(ticks).year());
}

int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(DateOf(ticks).month()));
}

int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(DateOf(ticks).day()));
}

int DateTime::DayOfWeek() const {
    // Day 0, 1 January of the year 1, is a Monday, hence the 1 added to make Sunday 0.
    return static_cast<int>((ticks / TicksPerDay + 1) % 7);
}

DateTime DateTime::AddMonths(int months) const {
    // Months counted through from the year 0: December 2024 plus two is 24299 + 2 = 24301, which
    // is 2025 with 1 left over, so February. A count below 12 would be a year before 1.
    const int count = Year() * 12 + Month() - 1 + months;
    const int year = count / 12, month = count % 12 + 1;
    if (count < 12 || year > 9999) throw std::out_of_range("date outside the years 1 to 9999");
    // The day is cut to the length of the new month: 31 January 2024 plus one month is 29
    // February.
    const int day = std::min(Day(), DaysInMonth(year, month));
    return FromTicks(*TicksOfDate(year, month, day) + TimeOfDay().Ticks(), kind);
}

DateTime DateTime::ToUniversal() const {
    if (kind == DateTimeKind::Utc) return *this;
    tm parts{};
    parts.tm_year = Year() - 1900;
    parts.tm_mon = Month() - 1;
    parts.tm_mday = Day();
    parts.tm_hour = Hour();
    parts.tm_min = Minute();
    parts.tm_sec = Second();
    // Leaves it to mktime to find out whether summer time holds on that date.
    parts.tm_isdst = -1;
    mktime(&parts);
    // mktime is called for the offset alone, in seconds east of universal time: at 3600, 10:00
    // becomes 09:00. Moving the ticks keeps the fraction of a second, which tm cannot hold.
    return Shifted(*this, -parts.tm_gmtoff * TicksPerSecond, DateTimeKind::Utc);
}

DateTime DateTime::ToLocal() const {
    if (kind == DateTimeKind::Local) return *this;
    const time_t seconds = (ticks - UnixEpochTicks) / TicksPerSecond;
    tm parts{};
    // Asks for the offset at this very moment, so summer time is that of the date, not of today.
    localtime_r(&seconds, &parts);
    return Shifted(*this, parts.tm_gmtoff * TicksPerSecond, DateTimeKind::Local);
}

std::optional<DateTime> DateTime::Parse(std::string_view source) {
    const std::string text(Trim(source));
    std::smatch found;
    // The limit on the length comes first and keeps the work of the regular expression small.
    if (text.size() > 64 || !std::regex_match(text, found, DateForms())) return std::nullopt;
    const auto number = [&](int group) { return ParseInt(found.str(group)).value_or(0); };

    // Zero is the minimum date and stays when the text has a time alone; a date that does not
    // exist makes this empty.
    std::optional<int64_t> date = 0;
    if (found[1].matched) date = TicksOfDate(number(1), number(2), number(3));
    if (found[4].matched) date = TicksOfDate(number(6), number(4), number(5));
    if (found[7].matched) date = TicksOfDate(number(9), MonthByName(found.str(8)), number(7));
    const bool hasDate = found[1].matched || found[4].matched || found[7].matched;
    const auto time = TicksOfTime(number(10), number(11), number(12));
    if (!date || !time || (!hasDate && !found[10].matched)) return std::nullopt;

    // Filled up or cut to seven digits, the fraction is a number of ticks: "5" becomes "5000000",
    // half a second.
    const int64_t fraction = ParseInt64((found.str(13) + "0000000").substr(0, 7)).value_or(0);
    const DateTime result = FromTicks(*date + *time + fraction);
    // Z or GMT keeps the time universal, and without a zone the kind stays unspecified. Only a
    // numeric offset, even +00:00, leads to local time below.
    if (found[14].matched) return result.WithKind(DateTimeKind::Utc);
    if (!found[15].matched) return result;
    const int64_t offset = (number(16) * 60 + number(17)) * TicksPerMinute;
    // An offset ahead of universal time is taken away: 10:30 +08:00 is 02:30 universal, which then
    // becomes local.
    return Shifted(result, found.str(15) == "-" ? offset : -offset, DateTimeKind::Utc).ToLocal();
}

std::string DateTime::ToString(std::string_view pattern) const {
    const struct {
        std::string_view letters;
        int value;
    } parts[] = {{"yyyy", Year()}, {"MM", Month()},  {"dd", Day()},         {"HH", Hour()},
                 {"mm", Minute()}, {"ss", Second()}, {"fff", Millisecond()}};
    std::string text;
    while (!pattern.empty()) {
        size_t taken = 0;
        for (const auto& part : parts) {
            if (!pattern.starts_with(part.letters)) continue;
            const std::string digits = std::to_string(part.value);
            taken = part.letters.size();
            // Zeros fill up to the number of letters: 5 for "MM" gives "05". No value may have
            // more digits than its letters, or the subtraction wraps around; the range of the
            // years keeps "yyyy" within four.
            text += std::string(taken - digits.size(), '0') + digits;
            break;
        }
        // Anything else is copied as it stands, also a single "M". Taking at least one character
        // each round is what ends the loop.
        if (taken == 0) text += pattern[taken++];
        pattern.remove_prefix(taken);
    }
    return text;
}

// The month must be 1 to 12. The year matters for February: 29 days in 2024, 28 in 2023.
int DaysInMonth(int year, int month) {
    const std::chrono::year_month_day_last last{std::chrono::year(year),
                                                std::chrono::month_day_last{std::chrono::month(month)}};
    return static_cast<int>(static_cast<unsigned>(last.day()));
}

}  // namespace Engine
