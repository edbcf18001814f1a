/*
 * Describes the machine from three sources: uname for its name and system, the locale variables
 * for language and country, and stored settings for two random ids. KeptId makes each id once and
 * reads it back later, while uname and the locale are asked anew at each call. Settings must
 * therefore be usable before an id is asked for.
 */
#include "engine/platform/device.h"

#include <sys/utsname.h>

#include <cctype>
#include <cstdlib>
#include <string_view>
#include <utility>

#include "engine/basics/random.h"
#include "engine/platform/settings.h"

namespace Engine::Device {
namespace {

std::string KeptId(const std::string& key, std::string (*make)()) {
    Settings& kept = Settings::OfDevice();
    if (kept.Has(key)) return kept.GetText(key);
    Settings& player = Settings::Instance();  // where the ids lay before
    const std::string id = player.Has(key) ? player.GetText(key) : make();
    // The old copy goes only after the new one is on the disk, so a failed write doesn't lose the
    // id.
    if (kept.SetText(key, id)) player.Remove(key);
    return id;
}

utsname System() {
    utsname system = {};
    uname(&system);
    return system;
}

// As the C library finds it: LC_ALL counts before LC_MESSAGES, that before LANG.
std::string Locale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (value && *value) return value;
    }
    return "C";
}

}  // namespace

std::string NewId() {
    std::string id;
    while (id.size() < 32) id += "0123456789abcdef"[Dice().Between(0, 15)];
    return id;
}

std::string Id() {
    return KeptId("device_id", NewId);
}

std::string AdvertisingId() {
    return KeptId("advertising_id", [] {
        std::string id = NewId();
        // Each place counts the dashes already put in, so the order matters: 32 digits become
        // groups of 8, 4, 4, 4 and 12, 36 characters in all.
        for (const int place : {8, 13, 18, 23}) id.insert(place, "-");
        return id;
    });
}

std::string Name() {
    return System().nodename;
}

std::string Model() {
    return "PC";
}

std::string OperatingSystem() {
    const utsname system = System();
    // Keeps the first two numbers: in "6.1.0-13" the search starts behind the dot at 2 and stops
    // at 3, which leaves "6.1". Without a dot, npos + 1 is 0 and the first number remains.
    const std::string release = system.release;
    const std::string version =
        release.substr(0, release.find_first_not_of("0123456789", release.find('.') + 1));
    return std::string(system.sysname) + " " + version + " / " + system.machine;
}

std::string Language() {
    static constexpr std::pair<std::string_view, const char*> names[] = {
        {"zh_TW", "ChineseTraditional"},
        {"zh_HK", "ChineseTraditional"},
        {"zh_CN", "ChineseSimplified"},
        {"zh_SG", "ChineseSimplified"},
        {"zh", "Chinese"},
        {"it", "Italian"},
        {"fr", "French"},
        {"de", "German"},
        {"ja", "Japanese"},
        {"es", "Spanish"},
        {"ko", "Korean"},
        {"pt", "Portuguese"},
        {"ru", "Russian"},
        {"id", "Indonesian"},
    };
    const std::string locale = Locale();
    for (const auto& [code, name] : names) {
        // The first match wins, so zh_TW has to stand before zh. The character after the code must
        // not be a letter: "de_DE" is German, but a three-letter code that begins with "de" is
        // not. For a bare "de" the index hits the string's closing zero, which is allowed.
        if (locale.starts_with(code) && !std::isalpha(locale[code.size()])) return name;
    }
    return "English";
}

std::string Country() {
    const std::string locale = Locale();
    const auto start = locale.find('_');
    // "de_DE.UTF-8" gives "DE"; "C" has no underscore and gives an empty text.
    return start == locale.npos ? "" : locale.substr(start + 1, 2);
}

}  // namespace Engine::Device
