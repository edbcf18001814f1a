/*
 * Adds reverberation by sending each sample through eight delay lines that are mixed back into one
 * another. AddRoom lengthens the sound for the ringing and runs one Room over it in order, since
 * its state carries on from sample to sample.
 */
#include "tools/sounds/reverb.h"

#include <array>
#include <cmath>

namespace Sounds {
namespace {

// Eight echoes that feed one another; every pass through a wall takes some brightness.
class Room {
public:
    explicit Room(double ring) {
        constexpr std::array<size_t, Walls> Distances{1129, 1327, 1559, 1741, 1999, 2239, 2503, 2741};
        for (size_t i = 0; i < Walls; ++i) {
            echoes[i].resize(Distances[i]);
            // Each line loses 60 decibels in `ring` seconds: a delay of 0.05 s with a ring of 0.5
            // s gives 0.501 a pass, and ten passes give 0.001.
            loss[i] = std::pow(10, -3 * static_cast<double>(Distances[i]) / SampleRate / ring);
        }
    }

    std::array<double, 2> operator()(double left, double right) {
        std::array<double, Walls> heard;
        double sum = 0;
        for (size_t i = 0; i < Walls; ++i) {
            dull[i] += 0.55 * (echoes[i][time % echoes[i].size()] * loss[i] - dull[i]);
            heard[i] = dull[i];
            sum += heard[i];
        }
        // The mixing keeps the energy: a lone 1 returns as 0.75 in its own line and -0.25 in seven
        // others, whose squares add up to 1.
        for (size_t i = 0; i < Walls; ++i)
            echoes[i][time % echoes[i].size()] = (i % 2 ? left : right) + heard[i] - sum * 2 / Walls;
        ++time;
        return {heard[0] - heard[2] + heard[4] - heard[6], heard[1] - heard[3] + heard[5] - heard[7]};
    }

private:
    static constexpr size_t Walls = 8;
    std::array<std::vector<double>, Walls> echoes;
    std::array<double, Walls> loss{}, dull{};
    size_t time = 0;
};

}  // namespace

void AddRoom(Stereo& sound, double amount, double ring) {
    if (amount == 0) return;
    sound.Resize(sound.Size() + Samples(ring));
    Room room(ring);
    for (size_t i = 0; i < sound.Size(); ++i) {
        const auto [left, right] = room(sound.left[i], sound.right[i]);
        sound.left[i] += static_cast<float>(amount * left);
        sound.right[i] += static_cast<float>(amount * right);
    }
}

}  // namespace Sounds
