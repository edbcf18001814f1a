/*
 * Renders one note into a stereo sound. Play goes through the instrument's layers: an Envelope
 * says how long and how loud a layer is, AddTone, AddString or AddNoise adds it to a silent mono
 * part, and the parts are summed into one voice. The voice is then panned and added to what the
 * sound already holds. Random numbers come from the caller's generator, so the order of notes and
 * layers shapes the result.
 */
#include "tools/sounds/instrument.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>

#include "tools/sounds/filters.h"

namespace Sounds {
namespace {

constexpr double Pi = std::numbers::pi;
constexpr size_t Step = 16;  // samples between two looks at pitch and envelope

double Decay(double seconds, double ring) {
    return std::pow(10, -3 * seconds / ring);
}
double Uniform(std::mt19937& random) {
    return random() * 0x1p-31 - 1;
}

// How loud a layer is as time goes by.
class Envelope {
public:
    Envelope(const Layer& layer, const Note& note) : layer(layer), note(note) {
        const double higher = note.pitch / note.instrument->pitch;
        ring = layer.kind == Layer::Kind::Noise ? layer.ring : layer.ring / std::sqrt(higher);
        release = note.instrument->release;
        // With neither ring nor release the layer would break off at full strength; a short
        // release lets it fade instead.
        if (ring == 0 && release == 0) release = 0.05;
    }

    double At(double time) const {
        const bool fading = ring > 0 && time > layer.attack;
        return Touch(time) * (fading ? Decay(time - layer.attack, ring) : 1);
    }

    // Only what the player does: striking and letting go.
    double Touch(double time) const {
        // An attack of 0 does not reach the division, as time is not negative.
        const double rise = time < layer.attack ? 0.5 - 0.5 * std::cos(Pi * time / layer.attack) : 1;
        // Time counts from the layer's start, so its delay is taken off the note's length.
        const double held = note.length - layer.delay;
        return release > 0 && time > held ? rise * Decay(time - held, release) : rise;
    }

    double End() const {
        // 1.3 times 60 decibels are 78; what is left by then is cut off.
        constexpr double ToSilence = 1.3;
        const double letGo = std::max(0.0, note.length - layer.delay) + release * ToSilence;
        const double rungOut = layer.attack + ring * ToSilence;
        if (ring == 0) return letGo;
        return release > 0 ? std::min(letGo, rungOut) : rungOut;
    }

    double ring, release;

private:
    const Layer& layer;
    const Note& note;
};

void AddTone(const Layer& layer, const Note& note, const Envelope& envelope, float* out, size_t size,
             std::mt19937& random) {
    const double frequency = note.pitch * note.tune * layer.pitch;
    // Beyond half the sample rate a tone would fold back as a false lower one, so it is left out
    // well before.
    if (frequency > 0.42 * SampleRate) return;
    const double sway = Uniform(random) * Pi;
    // Soft tones start at a random point of their wave; sharp ones start at its zero, so that a
    // strike begins without a jump.
    std::complex<double> wave(0, layer.attack > 0.01 ? std::sin(sway) : 0);
    wave.real(std::sqrt(1 - wave.imag() * wave.imag()));
    double level = 0;
    for (size_t i = 0; i < size; i += Step) {
        const double time = static_cast<double>(i) / SampleRate;
        const double vibrato = layer.vibrato * std::sin(2 * Pi * 5.1 * time + sway) * std::min(1.0, time * 2);
        const double semitones = layer.bend * std::exp(-time / layer.settle) + vibrato / 100;
        // Turning a complex number of length 1 saves working out a sine for each sample; the pitch
        // holds still for one Step.
        const auto turn = std::polar(1.0, 2 * Pi * frequency * std::exp2(semitones / 12) / SampleRate);
        const double next = envelope.At(time + static_cast<double>(Step) / SampleRate);
        const double slope = (next - level) / Step;
        for (size_t j = i; j < std::min(size, i + Step); ++j, level += slope) {
            out[j] += static_cast<float>(level * wave.imag());
            wave *= turn;
        }
        level = next;
    }
}

// The bend that runs along a string once it is let go. The fingertip rounds it, a gentle one more so.
std::vector<double> Plucked(size_t length, const Layer& layer, double strength) {
    std::vector<double> string(length), round(length);
    for (size_t i = 0; i < length; ++i) {
        const bool before = static_cast<double>(i) < layer.pick * static_cast<double>(length);
        // The two levels cancel out over the string, so no constant offset goes round: with pick
        // 0.2 and 100 points, 20 times 0.8 stand against 80 times -0.2.
        string[i] = before ? 1 - layer.pick : -layer.pick;
    }
    const double fingertip = (1.1 - layer.bright) * (1.4 - 0.6 * std::min(1.0, strength));
    // With bright 0.5, 100 points are averaged over 5 neighbours at full strength and over 7 at
    // half. The index wraps below because the string is a loop.
    const auto width = static_cast<size_t>(1 + fingertip * std::sqrt(static_cast<double>(length)));
    for (int pass = 0; pass < 2; ++pass) {
        for (size_t i = 0; i < length; ++i) {
            double sum = 0;
            for (size_t j = 0; j < width; ++j) sum += string[(i + j) % length];
            round[i] = sum / static_cast<double>(width);
        }
        std::swap(string, round);
    }
    return string;
}

// A travelling wave that loses a little brightness on every round.
void AddString(const Layer& layer, const Note& note, const Envelope& envelope, float* out, size_t size) {
    const double frequency = note.pitch * note.tune * layer.pitch, damping = 0.5 - 0.45 * layer.bright;
    if (frequency > 0.2 * SampleRate) return;
    // The damping filter itself delays the wave by about damping samples, which count towards the
    // period.
    const double period = SampleRate / frequency - damping;
    // Whole samples go into the string and an all-pass delays the rest, kept between 0.3 and 1.3.
    // At 440 Hz and bright 0.5 the period is 99.95, so there are 99 points and a rest of 0.95.
    const auto length = static_cast<size_t>(period - 0.3);
    const double rest = period - static_cast<double>(length), allPass = (1 - rest) / (1 + rest);

    std::vector<double> string = Plucked(length, layer, note.strength);
    // One round lasts one period: 440 Hz with a ring of 1 s keeps 0.984 of the wave each time.
    const double loss = Decay(1 / frequency, envelope.ring);
    double before = 0, in = 0, tuned = 0;
    for (size_t i = 0; i < size; ++i) {
        double& point = string[i % length];
        const double damped = loss * ((1 - damping) * point + damping * before);
        before = point;
        tuned = allPass * (damped - tuned) + in;
        in = damped;
        // Touch and not At, since the loss per round already makes the string ring out.
        out[i] += static_cast<float>(point * envelope.Touch(static_cast<double>(i) / SampleRate));
        point = tuned;
    }
}

void AddNoise(const Layer& layer, const Note& note, const Envelope& envelope, float* out, size_t size,
              std::mt19937& random) {
    const double q = 1 / (std::exp2(layer.width / 2) - std::exp2(-layer.width / 2));
    MovingBand first, second;
    double weaver = 0, wavering = 0;
    for (size_t i = 0; i < size; ++i) {
        const double time = static_cast<double>(i) / SampleRate;
        if (i % Step == 0) {
            const double frequency =
                note.tune * layer.pitch * std::exp2(layer.bend * std::exp(-time / layer.settle));
            first.Tune(frequency, q);
            second.Tune(frequency, q);
        }
        if (layer.grain > 0 && i % static_cast<size_t>(SampleRate / layer.grain) == 0)
            weaver = std::abs(Uniform(random));
        // Glides towards the latest target instead of jumping. Targets average 0.5, so the factor
        // below averages 0.15 + 0.85 = 1 and grain hardly changes the level.
        wavering += (weaver - wavering) * std::min(1.0, 4 * layer.grain / SampleRate);
        const double strength = envelope.At(time) * (layer.grain > 0 ? 0.15 + 1.7 * wavering : 1);
        out[i] += static_cast<float>(strength * second(first(2 * Uniform(random))));
    }
}

}  // namespace

void Play(const Note& note, Stereo& sound, std::mt19937& random) {
    const Instrument& instrument = *note.instrument;
    std::vector<float> voice, part;
    for (const Layer& layer : instrument.layers) {
        const Envelope envelope(layer, note);
        part.assign(Samples(envelope.End()), 0);
        switch (layer.kind) {
            case Layer::Kind::Tone:
                AddTone(layer, note, envelope, part.data(), part.size(), random);
                break;
            case Layer::Kind::String:
                AddString(layer, note, envelope, part.data(), part.size());
                break;
            case Layer::Kind::Noise:
                AddNoise(layer, note, envelope, part.data(), part.size(), random);
                break;
        }
        // A harder stroke brings out what lies above the note.
        const double above = layer.kind == Layer::Kind::Tone ? std::log2(std::max(1.0, layer.pitch)) : 1;
        // At strength 0.5 the note's own tone gets 0.5, a tone two octaves above it 0.29, a string
        // or noise 0.38.
        const double gain = layer.gain * std::pow(note.strength, 1 + 0.4 * above);
        const size_t begin = Samples(layer.delay);
        if (voice.size() < begin + part.size()) voice.resize(begin + part.size());
        for (size_t i = 0; i < part.size(); ++i) voice[begin + i] += static_cast<float>(gain) * part[i];
    }

    // The start must not be negative, as it becomes an unsigned index.
    const size_t begin = Samples(note.start);
    if (sound.Size() < begin + voice.size()) sound.Resize(begin + voice.size());
    // The squares of both factors add up to 1, so the power stays the same wherever the note sits;
    // the middle gets 0.71 on either side.
    const double angle = (std::clamp(note.pan, -1.0, 1.0) + 1) * Pi / 4;
    const double gain = instrument.gain * note.gain;
    const double left = gain * std::cos(angle), right = gain * std::sin(angle);
    for (size_t i = 0; i < voice.size(); ++i) {
        const double beat = instrument.tremolo * std::sin(2 * Pi * 4.3 * static_cast<double>(i) / SampleRate);
        sound.left[begin + i] += static_cast<float>(voice[i] * left * (1 + beat));
        sound.right[begin + i] += static_cast<float>(voice[i] * right * (1 - beat));
    }
}

}  // namespace Sounds
