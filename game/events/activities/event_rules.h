#pragma once

namespace Game {

// Whether the home screen may begin an event now. After its end it rests for some days; whoever comes back
// after a break gets it sooner.
bool EnableStartCollectCloverActivity();
bool EnableStartKeepWinActivity();

}  // namespace Game
