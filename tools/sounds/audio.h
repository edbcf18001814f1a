#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

namespace Sounds {

constexpr int SampleRate = 44100;

struct Stereo {
    std::vector<float> left, right;

    explicit Stereo(size_t size = 0) : left(size), right(size) {}
    size_t Size() const { return left.size(); }
    void Resize(size_t size) {
        left.resize(size);
        right.resize(size);
    }
};

inline size_t Samples(double seconds) {
    return static_cast<size_t>(seconds * SampleRate);
}

// The loudest stretch of the given length, in decibels, as heard at a low volume through small speakers: what
// lies deep counts little, what lies high a bit more.
double Loudness(const Stereo& sound, double stretch);

// Music that begins again, as Ogg Vorbis. Some of its beginning follows the end once more, and the tags by
// which the mixer loops lie inside: there the compressed sound is as smooth as anywhere else.
void WriteLoop(const std::filesystem::path& path, const Stereo& sound);

void WriteWav(const std::filesystem::path& path, const Stereo& sound);

}  // namespace Sounds
