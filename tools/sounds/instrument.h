#pragma once

#include <random>
#include <string>
#include <vector>

#include "tools/sounds/audio.h"

namespace Sounds {

// One ingredient of an instrument's sound. Times are in seconds; a ring is the time to fall by 60 decibels.
struct Layer {
    enum class Kind { Tone, String, Noise };

    Kind kind = Kind::Tone;
    double pitch = 1;  // tone, string: times the note's frequency; noise: the middle of its band in hertz
    double gain = 1;
    double attack = 0.001;
    double ring = 0;  // 0: sounds on for as long as the note is held
    double delay = 0;
    double bend = 0;       // tone: starts this many semitones off; noise: octaves
    double settle = 0.05;  // how fast the bend goes
    double vibrato = 0;    // depth in cents
    double pick = 0.2;     // string: where it is plucked
    double bright = 0.5;   // string: 0 felt to 1 steel
    double width = 1;      // noise: octaves
    double grain = 0;      // noise: how many times a second its strength wavers, as paper does
};

struct Instrument {
    std::string source;  // the text it was read from
    std::vector<Layer> layers;
    double pitch = 261.63;  // of a note that names none; rings are given for it, higher notes ring shorter
    double gain = 1;        // found by measuring: equal notes are equally loud on all instruments
    double release = 0;     // how fast a note falls silent when let go; 0: it rings out
    double tremolo = 0;
};

struct Note {
    const Instrument* instrument = nullptr;
    double start = 0;
    double length = 0;
    double pitch = 0;
    double gain = 1;
    double strength = 1;  // of the stroke: a gentle one is softer and duller
    double pan = 0;       // -1 left to 1 right
    double tune = 1;      // times every frequency, also those of noise
    double loose = 0;     // strays by up to so many seconds when it is played
};

// Adds the note to the sound, which grows as needed.
void Play(const Note& note, Stereo& sound, std::mt19937& random);

}  // namespace Sounds
