/*
 * Measures how loud a stereo sound seems and writes it as a 16-bit WAV. Loudness filters both
 * sides, turns their energy into running sums and slides a window over these, so its cost does not
 * depend on the window's length. WriteWav shares nothing with it: it scales, dithers and
 * interleaves the samples, then puts a 44-byte header before them.
 */
#include "tools/sounds/audio.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <random>
#include <stdexcept>

#include "tools/sounds/filters.h"

namespace Sounds {

double Loudness(const Stereo& sound, double stretch) {
    std::vector<double> energy(sound.Size() + 1);
    for (const auto* side : {&sound.left, &sound.right}) {
        // Filters remember past samples, so either side starts with fresh ones.
        Biquad head = Biquad::HighShelf(1500, 4), body = Biquad::HighPass(180, 0.5);
        for (size_t i = 0; i < side->size(); ++i) {
            const double heard = body(head((*side)[i]));
            energy[i + 1] += heard * heard;
        }
    }
    for (size_t i = 1; i < energy.size(); ++i) energy[i] += energy[i - 1];

    const size_t window = Samples(stretch);
    // A sound shorter than the window counts whole, yet is still divided by the full window: 0.1 s
    // measured over 0.2 s comes out 3 decibels lower.
    double most = energy[std::min(window, sound.Size())];
    for (size_t end = window; end < energy.size(); ++end)
        most = std::max(most, energy[end] - energy[end - window]);
    // The tiny addend keeps the logarithm finite: silence gives -120.
    return 10 * std::log10(most / static_cast<double>(window) + 1e-12);
}

namespace {

struct WavHeader {
    std::array<char, 4> riff{'R', 'I', 'F', 'F'};
    uint32_t rest = 0;
    std::array<char, 8> wave{'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t formatSize = 16;
    uint16_t format = 1, channels = 2;
    uint32_t rate = SampleRate, bytesPerSecond = SampleRate * 4;
    uint16_t bytesPerFrame = 4, bits = 16;
    std::array<char, 4> data{'d', 'a', 't', 'a'};
    uint32_t dataSize = 0;
};
// The struct is written byte for byte, so padding would corrupt the file.
static_assert(sizeof(WavHeader) == 44);

constexpr float Scale = 32767;

}  // namespace

void WriteWav(const std::filesystem::path& path, const Stereo& sound) {
    std::vector<int16_t> frames;
    frames.reserve(sound.Size() * 2);
    // The default seed makes the same sound give the same file.
    std::mt19937 random;
    auto dither = [&] { return static_cast<float>(random() * 0x1p-32 + random() * 0x1p-32 - 1.0); };
    for (size_t i = 0; i < sound.Size(); ++i) {
        for (float sample : {sound.left[i], sound.right[i]}) {
            // True silence stays silent: dither is for what is fading, not for the gaps.
            const float level = sample == 0 ? 0 : sample * Scale + dither();
            frames.push_back(static_cast<int16_t>(std::lround(std::clamp(level, -Scale, Scale))));
        }
    }
    WavHeader header;
    header.dataSize = static_cast<uint32_t>(frames.size() * sizeof(int16_t));
    header.rest = header.dataSize + sizeof(header) - 8;

    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&header), sizeof(header));
    out.write(reinterpret_cast<const char*>(frames.data()), header.dataSize);
    if (!out.flush()) throw std::runtime_error(path.string() + ": cannot be written");
}

}  // namespace Sounds
