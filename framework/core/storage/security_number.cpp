/*
 * Hides numbers behind simple reversible arithmetic, either a multiplier and an addend drawn at
 * random or a square with a fixed addend.
 */
#include "framework/core/storage/security_number.h"

#include <cmath>
#include <random>

namespace Pellam {

namespace {

constexpr int64_t SquareAddend = 7919;

int SmallNumber() {
    std::random_device machine;
    return std::uniform_int_distribution(2, 1000)(machine);
}

int Multiplier() {
    // Drawn once and kept until the program ends. Linear values can therefore be read back only in
    // the same run and must not be stored.
    static const int number = SmallNumber();
    return number;
}

int Addend() {
    static const int number = SmallNumber();
    return number;
}

}  // namespace

// Unsigned arithmetic wraps where signed arithmetic is undefined.
int64_t SecurityAlgorithm::Encryption(int64_t num, AlgorithmType type) {
    const auto bits = static_cast<uint64_t>(num);
    switch (type) {
        case AlgorithmType::Linear:
            return static_cast<int64_t>(bits * Multiplier() + Addend());
        case AlgorithmType::Square:
            return static_cast<int64_t>(bits * bits + SquareAddend);
    }
    return num;
}

int64_t SecurityAlgorithm::Descryption(int64_t num, AlgorithmType type) {
    const auto bits = static_cast<uint64_t>(num);
    switch (type) {
        case AlgorithmType::Linear:
            // The cast comes before the division so that negative numbers survive: with multiplier
            // 3 and addend 10, -7 becomes -11, then -21, and -21 / 3 is -7.
            return static_cast<int64_t>(bits - Addend()) / Multiplier();
        case AlgorithmType::Square:
            // 5 is held as 25 + 7919 = 7944 and comes back as the root of 25; -5 gives the same
            // 7944.
            return static_cast<int64_t>(std::sqrt(static_cast<double>(num - SquareAddend)));
    }
    return num;
}

}  // namespace Pellam
