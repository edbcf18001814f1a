#pragma once

// Puts the start-up scene on the screen; everything else follows from there.
void StartGame();
