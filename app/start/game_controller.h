#pragma once

#include <functional>
#include <optional>

#include "framework/core/behaviour/singleton_component.h"
#include "game/common.h"

namespace Game {

// Stands for the running program: it saves when the game is put aside and ends it in order.
class GameController final : public SingletonComponent<GameController> {
public:
    // Opens the home screen; done when it shows.
    Routine Run();

    // Asks web servers for the time and sets the game's clock by it. Answers the local time, or nothing when
    // no server knows it.
    using TimeAnswer = std::function<void(std::optional<DateTime>)>;
    void GetInternetTime(TimeAnswer completedAction = nullptr);

protected:
    void Init() override;

private:
    TEMPLATE_FIELDS(GameController, SingletonComponent<GameController>)
};

}  // namespace Game
