#pragma once

namespace Game {

// Starts the purchase service. Whatever is bought from then on is granted here, and so is what earlier runs
// have paid for and not received. The offers must have started.
void InitialIAP();

}  // namespace Game
