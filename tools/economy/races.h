#pragma once

#include <vector>

#include "engine/basics/date_time.h"
#include "game/data/records/reward_type.h"

namespace Tools {

struct Race {
    Engine::DateTime begin, end;
    int endLevel = 0;
    int stars = 0, rank = 0;
};

// Rounds against others, as the game and its service play them.
class Races {
public:
    std::vector<Race> run;

    // Games cost nothing in the first hour of a round.
    bool IsFree(Engine::DateTime now) const;
    // A level was won. Answers what a round that has ended meanwhile brings.
    Game::Rewards Add(Engine::DateTime now, int level, int stars);

private:
    Game::Rewards End(int level);
    bool goesOn = false;
};

}  // namespace Tools
