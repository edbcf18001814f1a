#pragma once

#include <string>

namespace Game {

// One slot of a lottery wheel.
struct LotteryEntity {
    int GroupId = 0;
    std::string RewardType;
    int Probability = 0;  // a weight
    int RewardQuantity = 0;
};

}  // namespace Game
