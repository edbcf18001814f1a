#include "game/data/hurry.h"

#include "engine/input/pointer.h"
#include "engine/scene/game_time.h"

namespace Game {

Routine HurryOnTouch() {
    constexpr float grace = 0.3f, faster = 4;
    co_await Seconds(grace);  // the touch that led here means nothing
    co_await Until([] { return Pointer::Instance().WentDownThisFrame(); });
    GameTime::SetScale(faster);
}

}  // namespace Game
