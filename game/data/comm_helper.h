#pragma once

#include "engine/basics/random.h"
#include "engine/motion/routine.h"
#include "game/common.h"

// What features use everywhere. Events, ads and what leads out of the game have headers of their own beside
// this.
namespace Game::CommHelper {

// ---- Sounds
void PlayAudio(const std::string& id, int playTime = 1);
// `num` times, `interval` seconds apart; goes on when the caller's view is hidden.
RoutineHandle LoopPlayAudio(const std::string& id, float interval, int num, float delayStart = 0);

// What belongs to the current screen.
void ChangeBackgroundMusic();
// The home music resumes where it was left, all other starts anew.
void ChangeBackgroundMusicById(const std::string& id);
void StopBackgroundMusic();

// The player's switches; they answer how they stand now.
bool SwitchMusic();
bool SwitchSound();

// ---- Small things
// A Sunday counted from the coming one, or from today if it is one: -1 began the running week, except on a
// Sunday.
DateTime GetSunDay(int n);
std::string GetMonthShortName(int month);

template <class List>
void RandomSort(List& list) {
    Dice().Shuffle(list);
}

}  // namespace Game::CommHelper
