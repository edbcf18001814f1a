#pragma once

#include <optional>
#include <string>

#include "framework/core/common.h"

namespace Pellam {

// A manager that keeps something from one run to the next.
class ISaveable {
public:
    virtual ~ISaveable() = default;
    // The constant name of its record.
    virtual std::string SaveId() const = 0;
    // What it holds now; nothing when there is nothing to keep.
    virtual std::optional<ValueMap> GetSaveData() = 0;
};

}  // namespace Pellam
