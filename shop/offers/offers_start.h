#pragma once

namespace Game {

// Once, when the player's record and the catalogue are there: what was bought or earned counts from now on.
void InitialOffers();
// Later, those begin whose time has come.
void StartOffers();

}  // namespace Game
