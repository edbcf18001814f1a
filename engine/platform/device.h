#pragma once

#include <string>

#include "engine/basics/geometry.h"

// What the game is told about the device it runs on. Screen values are fixed: the layout is made for one
// logical screen, whatever the window and the monitor are.
namespace Engine::Device {

inline constexpr Rect safeArea{0, 0, 1080, 1920};
inline constexpr int orientation = 1;  // portrait
inline constexpr float dpi = 480;

// Made by chance on the first start and kept, so they tell nothing about the machine.
std::string Id();
std::string AdvertisingId();

std::string Name();
std::string Model();
std::string OperatingSystem();  // Linux 6.1 / x86_64

// The English name of the player's language; Chinese is ChineseTraditional, ChineseSimplified, or Chinese
// when the machine doesn't say which.
std::string Language();
// Two letters, such as DE; empty when the machine doesn't say.
std::string Country();

// 32 hexadecimal digits.
std::string NewId();

}  // namespace Engine::Device
