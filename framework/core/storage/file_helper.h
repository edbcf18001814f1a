#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Whole files in UTF-8 or as bytes, enciphered with the framework cipher where `isEncrypt` says so.
// SaveBinary belongs to ReadBinary, SaveBytes to ReadBytes, Save to Read. A missing file reads as nothing;
// everything else that goes wrong throws. A file is always replaced as a whole.
namespace Pellam::FileHelper {

std::optional<std::string> Read(const std::filesystem::path& fname, bool isEncrypt = false);
std::optional<std::string> ReadBinary(const std::filesystem::path& fname, bool isEncrypt = false);
std::optional<std::string> ReadBytes(const std::filesystem::path& fname, bool isEncrypt = false);

// Empty texts leave the file as it was.
void Save(const std::filesystem::path& fname, std::string_view content, bool isEncrypt = false);
void SaveBinary(const std::filesystem::path& fname, std::string_view content, bool isEncrypt = false);
void SaveBytes(const std::filesystem::path& fname, std::string_view bytes, bool isEncrypt = false);

// Makes a file name of an id from outside, such as another player's: always one name, never a path.
std::string SafeFileName(std::string_view id);

}  // namespace Pellam::FileHelper
