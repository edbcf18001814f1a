#pragma once

#include "framework/core/behaviour/singleton_component.h"
#include "game/data/services/network_time.h"

namespace Game {

// Stands for the running program: it saves when the game is put aside and ends it in order.
class GameController final : public SingletonComponent<GameController>, public INetworkTime {
public:
    // Opens the home screen; done when it shows.
    Routine Run();

    void GetInternetTime(TimeAnswer completedAction = nullptr) override;

protected:
    void Init() override;

private:
    TEMPLATE_FIELDS(GameController, SingletonComponent<GameController>)
};

}  // namespace Game
