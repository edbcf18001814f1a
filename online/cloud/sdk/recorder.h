#pragma once

#include <string>

#include "engine/basics/value.h"

namespace Pellam {

// Stands for the kits that only take things in: analytics, crash reports, attribution. What they are told is
// kept on this computer, a line of JSON for each call, in "sdk/KIT.jsonl" of the player's folder. A file that
// has grown large gives way to a new one, and only the last before it is kept.
class Recorder {
public:
    // From any thread; nobody waits for the disk.
    static void Record(const std::string& kit, const std::string& call, Engine::ValueMap details = {});
};

}  // namespace Pellam
