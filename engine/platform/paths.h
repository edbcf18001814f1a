#pragma once

#include <filesystem>

namespace Engine::Paths {

// What the build made for the game to load: the folder `resources` beside the program or one level above it,
// or where SOLITAIRE_RESOURCES points.
std::filesystem::path Resources();

// The player's own folder; exists and can be written.
std::filesystem::path Persistent();

// Takes effect for everything opened later, so call it before anything else starts.
void SetPersistent(const std::filesystem::path& folder);

}  // namespace Engine::Paths
