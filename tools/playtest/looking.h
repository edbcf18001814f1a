#pragma once

class Driver;

// Commands for whoever makes templates, texts and themes:
//   show TEMPLATE   puts it on the screen, alone
//   language NAME   every text changes, as when a player chooses it
//   theme ID
void AddLookingCommands(Driver& driver);
