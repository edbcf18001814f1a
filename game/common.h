#pragma once

#include "framework/core/common.h"

namespace Game {

using namespace Engine;
using namespace Pellam;

}  // namespace Game
