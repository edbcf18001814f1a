#pragma once

#include <cstdint>
#include <random>
#include <utility>

namespace Engine {

// Chance that repeats exactly for the same seed, on every machine.
class Random {
public:
    explicit Random(uint64_t seed) : engine(seed) {}
    void Seed(uint64_t seed) { engine.seed(seed); }

    // A whole number from `lowest` to `highest`, both included.
    int Between(int lowest, int highest);
    // From `from` up to, but without, `to`.
    float Float(float from = 0, float to = 1);
    bool Chance(double probability) { return Unit() < probability; }

    template <class List>
    auto& Pick(List& list) {
        return list[Between(0, static_cast<int>(list.size()) - 1)];
    }
    template <class List>
    void Shuffle(List& list) {
        for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) std::swap(list[i], list[Between(0, i)]);
    }

private:
    double Unit() { return static_cast<double>(engine() >> 11) * 0x1p-53; }

    std::mt19937_64 engine;
};

// The game's one source of chance, for the main thread. Seeded by the machine unless a test seeds it.
Random& Dice();

}  // namespace Engine
