/*
 * Looks up a setting in three places, the first that knows it wins: the environment, what
 * AddShippedSettings put in, then the JSON file in the resources.
 */
#include "engine/platform/shipped_settings.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>

#include "engine/basics/guard.h"
#include "engine/basics/json.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"

namespace Engine {
namespace {

Value Load() {
    Value settings;
    const auto file = Paths::Resources() / "settings.json";
    Guard(file.string(), [&] {
        // Without a file, settings stays a default Value.
        if (const auto text = ReadWholeFile(file)) settings = ParseJson(*text);
    });
    return settings;
}

std::map<std::string, std::string>& Added() {
    static std::map<std::string, std::string> settings;
    return settings;
}

}  // namespace

void AddShippedSettings(const std::map<std::string, std::string>& settings) {
    for (const auto& [name, value] : settings) Added()[name] = value;
}

std::string ShippedSetting(const std::string& name) {
    std::string variable = "SOLITAIRE_" + name;
    std::transform(variable.begin(), variable.end(), variable.begin(),
                   [](unsigned char c) { return static_cast<char>(std::toupper(c)); });
    // "local_service_url" is asked for as SOLITAIRE_LOCAL_SERVICE_URL. A variable that is set but
    // empty counts too, which lets the environment switch a setting off.
    if (const char* value = std::getenv(variable.c_str())) return value;

    if (const auto added = Added().find(name); added != Added().end()) return added->second;
    // Read when a name first gets this far and then kept, so Paths::Resources has to be right by
    // then and later changes to the file go unnoticed.
    static const Value settings = Load();
    return settings[name].ToString();
}

}  // namespace Engine
