#pragma once

class Driver;

// Commands for whoever makes templates, texts and themes:
//   show TEMPLATE…  puts them on the screen, one over the other and nothing else
//   language NAME   every text changes, as when a player chooses it
//   theme ID
void AddLookingCommands(Driver& driver);
