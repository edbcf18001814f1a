#pragma once

#include <cstddef>
#include <cstdint>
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

inline size_t Samples(double seconds) { return static_cast<size_t>(seconds * SampleRate); }

// Loudness as the ear weighs it, in decibels below full scale: the loudest stretch of the given length.
double Loudness(const Stereo& sound, double stretch);

void WriteWav(const std::filesystem::path& path, const Stereo& sound);
Stereo ReadWav(const std::filesystem::path& path);

}  // namespace Sounds
