#pragma once

namespace Engine {

// From here on Ctrl-C and a termination signal ask for an orderly quit; a second one ends the program at
// once.
void CatchQuitSignals();

bool QuitSignalled();

}  // namespace Engine
