#pragma once

namespace Game {

// Once, when the player's record and the catalogue are there. Whether an offer begins is decided later; what
// was bought or earned counts from now on.
void InitialOffers();

}  // namespace Game
