#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <string>

// A sound file that says nothing for some seconds.
inline void WriteSilence(const std::filesystem::path& path, int seconds) {
    const uint32_t rate = 8000, size = seconds * rate;
    std::ofstream out(path, std::ios::binary);
    const auto number = [&out](uint32_t value, int bytes) {
        out.write(reinterpret_cast<const char*>(&value), bytes);
    };
    out << "RIFF";
    number(36 + size, 4);
    out << "WAVEfmt ";
    number(16, 4);
    number(1, 2);  // plain samples
    number(1, 2);  // channels
    number(rate, 4);
    number(rate, 4);
    number(1, 2);  // bytes a sample
    number(8, 2);  // bits
    out << "data";
    number(size, 4);
    out << std::string(size, '\x80');
}
