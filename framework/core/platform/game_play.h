#pragma once

#include <string>

#include "framework/core/single_instance.h"

namespace Pellam::Android {

// The platform's own leaderboard. Its errors end here, in the log.
class GamePlay final : public SingleInstanceBase<GamePlay> {
public:
    bool RenewLeaderboard(const std::string& userId, int score, bool autoLogin);
    void ShowLeaderboard(const std::string& userId);
};

}  // namespace Pellam::Android
