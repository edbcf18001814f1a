#pragma once

#include <cstdint>

namespace Pellam {

enum class AlgorithmType { Linear, Square };

// Transforms a number so that its plain value doesn't stand in memory, where it is easily found and changed.
class SecurityAlgorithm {
public:
    static int64_t Encryption(int64_t num, AlgorithmType type);
    static int64_t Descryption(int64_t num, AlgorithmType type);
};

// A balance from 0 to the largest 32-bit number; the sign of a negative one is lost.
class SecurityNumberInt {
public:
    SecurityNumberInt(int num = 0) { Set(num); }
    void Set(int num) { Number = SecurityAlgorithm::Encryption(num, AlgorithmType::Square); }
    int Get() const {
        return static_cast<int>(SecurityAlgorithm::Descryption(Number, AlgorithmType::Square));
    }

    int64_t Number;
};

class SecurityNumberLong {
public:
    SecurityNumberLong(int64_t num = 0) { Set(num); }
    void Set(int64_t num) { Number = SecurityAlgorithm::Encryption(num, AlgorithmType::Linear); }
    int64_t Get() const { return SecurityAlgorithm::Descryption(Number, AlgorithmType::Linear); }

    int64_t Number;
};

}  // namespace Pellam
