/*
 * Computes the scores of simulated opponents on demand instead of storing them. NoteBegin keeps
 * the start of the latest round in the tree; ScoreAt reads it back and hands it to Stars. The dice
 * there are seeded from person and start, so repeated questions replay the same sittings and the
 * answer changes with the time alone.
 */
#include "online/service/round_people.h"

#include <algorithm>

#include "engine/basics/random.h"

namespace Cloud::RoundPeople {

using namespace Engine;

namespace {

const TreePath Pool{"GroupLeaderboard", "NewUser"}, LastBegin{"LastRound"};
constexpr std::string_view Prefix = "seed_";
constexpr int People = 19;

struct Length {
    double hours, stars;  // what somebody ordinary collects
};
Length LengthOf(DateTime begin) {
    constexpr int sunday = 0, saturday = 6;
    const int weekday = begin.ToLocal().DayOfWeek();
    if (weekday == sunday) return {12, 24};
    return weekday == saturday ? Length{24, 39} : Length{36, 50};
}

bool IsIn(const TreePath& path, const char* part) {
    return path.size() == 4 && path[0] == Pool[0] && path[1] == Pool[1] && path[2] == part;
}

// The same on every machine.
uint64_t Number(const std::string& text) {
    // This is 64-bit FNV-1a; std::hash may differ between libraries. The cast to unsigned gives
    // the same bytes where char is signed.
    uint64_t number = 14695981039346656037u;
    for (const char letter : text) number = (number ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    return number;
}

// From the keenest to those who hardly play.
double Eagerness(const std::string& person) {
    // The name must start with the prefix, which ScoreAt checks. "seed_1" gives 1.9, "seed_10"
    // 1.05 and "seed_19" 0.2; a name without a number counts as 1.
    const int place = std::clamp(std::atoi(person.substr(Prefix.size()).c_str()), 1, People);
    return 1.9 - 1.7 * (place - 1) / (People - 1);
}

}  // namespace

void NoteBegin(DatabaseTree& tree, const TreePath& written, const Value& members) {
    // Entries of the simulated people don't begin a round.
    if (!IsIn(written, "Users") || written[3].starts_with(Prefix)) return;
    if (const auto begin = DateTime::Parse(members["StartTime"].ToString()))
        tree.Write(LastBegin, begin->ToString("yyyy-MM-dd HH:mm:ss"));
}

std::optional<int> ScoreAt(DatabaseTree& tree, const TreePath& path, DateTime now) {
    if (!IsIn(path, "Data") || !path[3].starts_with(Prefix)) return {};
    const auto begin = DateTime::Parse(tree.Read(LastBegin).ToString());
    if (!begin) return {};
    // The stored text names no time zone, so the kind is set again here; LengthOf needs it to find
    // the local weekday.
    return Stars(path[3], begin->WithKind(DateTimeKind::Utc), now);
}

// They sit down a few times, and win level after level for a while.
int Stars(const std::string& person, DateTime begin, DateTime now) {
    // The order and number of draws must not depend on `now`, or a score could jump or fall during
    // a round.
    Random dice(Number(person + begin.ToString()));
    const Length round = LengthOf(begin);
    const double total = round.stars * Eagerness(person) * dice.Float(0.8f, 1.2f);
    const int sittings = dice.Between(2, 3 + static_cast<int>(round.hours / 12));
    const double hours = std::min((now - begin).TotalHours(), round.hours);
    double played = 0;
    for (int i = 0; i < sittings; ++i) {
        const double length = dice.Float(0.3f, 1.2f);
        // The first sitting may have begun before the round, so some people have stars at once.
        // The later ones start early enough to end within it, so that the whole total is reached.
        const double start =
            i == 0 ? dice.Float(-0.3f, 1) : dice.Float(0, static_cast<float>(round.hours - length));
        played += std::clamp((hours - start) / length, 0.0, 1.0);
    }
    // With a total of 52.5 and two sittings, one finished and one half played, this is 52.5 * 1.5
    // / 2, cut to 39.
    return static_cast<int>(total * played / sittings);
}

}  // namespace Cloud::RoundPeople
