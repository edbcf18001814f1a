#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Replaces the file as a whole: a crash or a full disk leaves the old content, never half of the new.
// Throws std::system_error.
void WriteFileAtomically(const std::filesystem::path& path, std::string_view content);

// For its owner alone, with all folders on the way that are missing. One that others could enter is closed to
// them.
void MakePrivateFolder(const std::filesystem::path& folder);

// What is left of writes during which the program was killed. Only for a folder that nobody else writes to.
void RemoveUnfinishedFiles(const std::filesystem::path& folder);

// Nothing when there is no such file; throws std::system_error when it exists but cannot be read, as a folder
// or a pipe can't.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

// Renames an unreadable file so that the next write doesn't destroy it. Answers where it is now: the old
// place if the folder allows no change.
std::filesystem::path KeepAside(const std::filesystem::path& path);

}  // namespace Engine
