#pragma once

#include "engine/basics/fmt.h"
#include "engine/basics/value.h"

namespace Pellam {

using namespace Engine;

}  // namespace Pellam
