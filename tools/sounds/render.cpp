/*
 * Turns the notes of a Sound into samples and judges the result. Render plays the notes into one
 * Stereo, adds the room, filters, then closes the loop or fades the ends. It scales last, so that
 * the loudness is measured on what will be heard. Fault expects that scaled result, since some of
 * its limits are absolute, and names the first complaint it meets.
 */
#include <algorithm>
#include <cmath>

#include "tools/sounds/filters.h"
#include "tools/sounds/reverb.h"
#include "tools/sounds/sound.h"

namespace Sounds {
namespace {

// The ear judges a short sound as a whole, and music by its fuller passages.
double Stretch(const Sound& sound) {
    return sound.loop > 0 ? 3 : 0.2;
}

template <typename Change>
void ForBoth(Stereo& sound, const Change& change) {
    for (auto* side : {&sound.left, &sound.right}) change(*side);
}

void Scale(Stereo& sound, double factor) {
    ForBoth(sound, [&](auto& side) {
        for (float& sample : side) sample *= static_cast<float>(factor);
    });
}

double Peak(const Stereo& sound) {
    float peak = 0;
    for (const auto* side : {&sound.left, &sound.right})
        for (float sample : *side) peak = std::max(peak, std::abs(sample));
    return peak;
}

void Soften(Stereo& sound) {
    ForBoth(sound, [](auto& side) {
        // The filters remember earlier samples, so each side gets a fresh pair.
        Biquad rumble = Biquad::HighPass(35), edge = Biquad::LowPass(9500);
        for (float& sample : side) sample = static_cast<float>(edge(rumble(sample)));
    });
}

// What still rings at the end of the music is heard over its beginning.
void CloseLoop(Stereo& sound, size_t length) {
    ForBoth(sound, [&](auto& side) {
        // The remainder lets a tail longer than the music wrap more than once: with a length of
        // 100, samples 100 and 200 both land on 0.
        for (size_t i = length; i < side.size(); ++i) side[i % length] += side[i];
    });
    sound.Resize(length);
}

void FadeEnds(Stereo& sound) {
    // The limit follows the peak, so trimming works before the loudness is set. In pure silence it
    // is 0, no sample lies below it, and nothing is cut.
    const double silence = Peak(sound) * 0.0015;
    size_t end = sound.Size();
    while (end > 0 && std::abs(sound.left[end - 1]) < silence && std::abs(sound.right[end - 1]) < silence)
        --end;
    sound.Resize(end);
    // A very short sound shortens the fades too. The first and last samples become exactly 0.
    const size_t in = std::min(end, Samples(0.0015)), out = std::min(end, Samples(0.025));
    ForBoth(sound, [&](auto& side) {
        for (size_t i = 0; i < in; ++i) side[i] *= static_cast<float>(i) / static_cast<float>(in);
        for (size_t i = 0; i < out; ++i) side[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(out);
    });
}

}  // namespace

Stereo Render(const Sound& sound) {
    // Seeding from the id makes the same id draw the same random numbers in every run.
    std::seed_seq seed(sound.id.begin(), sound.id.end());
    std::mt19937 random(seed);
    Stereo made;
    for (Note note : sound.notes) {
        if (note.loose > 0) {
            // The 32 random bits become a number from -1 up to, but not including, 1. A draw of
            // 3221225472 gives 0.5: the note starts half of `loose` later and is 1.125 times as
            // loud.
            const double chance = random() * 0x1p-31 - 1;
            note.start = std::max(0.0, note.start + note.loose * chance);
            note.gain *= 1 + 0.25 * chance;
        }
        Play(note, made, random);
    }
    AddRoom(made, sound.room, sound.echo);
    // Filtering comes before the loop is closed, because filters starting from rest on the folded
    // music would leave a step at the seam.
    Soften(made);
    if (sound.loop > 0) {
        CloseLoop(made, Samples(sound.loop));
    } else {
        FadeEnds(made);
    }
    // Decibels become a factor: a target of -24 against a measured -18 gives 10^(-0.3), about 0.5.
    Scale(made, std::pow(10, (sound.loudness - Loudness(made, Stretch(sound))) / 20));
    return made;
}

std::string Fault(const Sound& sound, const Stereo& made) {
    const double peak = Peak(made);
    // An empty sound also has a peak of 0 and leaves here, before front() and back() are used.
    if (peak == 0) return "is silent";
    const double seconds = static_cast<double>(made.Size()) / SampleRate;
    if (seconds < sound.shortest) return "is too short: " + std::to_string(seconds) + " s";
    if (seconds > sound.longest) return "is too long: " + std::to_string(seconds) + " s";
    if (peak > 0.95) return "is too sharp for its loudness: its peak is " + std::to_string(peak);
    for (const auto* side : {&made.left, &made.right}) {
        double sum = 0, jump = 0;
        for (size_t i = 0; i < side->size(); ++i) {
            sum += (*side)[i];
            if (i > 0) jump = std::max(jump, std::abs(double{(*side)[i]} - (*side)[i - 1]));
        }
        if (std::abs(sum / static_cast<double>(side->size())) > 0.002 * peak) return "is off centre";
        // The step from the last sample to the first may be at most half the largest step inside:
        // 0.05 where that is 0.1.
        if (sound.loop > 0 && std::abs(side->front() - side->back()) > jump / 2)
            return "clicks where it loops";
        if (sound.loop == 0 && std::abs(side->front()) + std::abs(side->back()) > 0.001)
            return "clicks at an end";
    }
    return "";
}

}  // namespace Sounds
