#pragma once

#include "game/klondike/view/normal_card_item.h"
#include "tools/playtest/driver.h"

// `klondike` starts a game, `klondike cards` prints it, `klondike open` follows the hints until the
// rest plays itself, `klondike play` to the end, and `klondike soak N` plays N games at random: some are
// given up, some left in the middle of a flight.
void AddKlondikeCommands(Driver& driver);

// Where the card can be touched, also when others lie on it.
Engine::Vec2 SpotOf(const Game::NormalCardItem& card);
