#pragma once

namespace Engine {

// From here on Ctrl-C and a termination signal ask for an orderly quit; a second one ends the program at
// once. Calls to the front are heard, too.
void CatchQuitSignals();

bool QuitSignalled();

// Another start of the game asks this one to show itself. A program that doesn't listen is not disturbed.
void CallToFront(int process);
bool TakeCallToFront();  // true once for each call

}  // namespace Engine
