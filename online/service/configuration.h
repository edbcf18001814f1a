#pragma once

#include <filesystem>
#include <string>

#include "engine/basics/date_time.h"
#include "engine/basics/value.h"

namespace Cloud {

// A file that comes with the service: "seed", or a remote configuration.
Engine::Value ReadServiceData(const std::string& name);

// The remote configuration chosen in the service's folder, all values as texts. Packages that are sold for
// some days name them counted from today, since only those may be offered that begin today or later.
Engine::ValueMap ReadConfiguration(const std::filesystem::path& folder, Engine::DateTime now);

}  // namespace Cloud
