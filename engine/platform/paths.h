#pragma once

#include <chrono>
#include <filesystem>
#include <stdexcept>

namespace Engine::Paths {

// What the build made for the game to load: the folder `resources` beside the program or one level above it,
// or where SOLITAIRE_RESOURCES points.
std::filesystem::path Resources();

// The player's own folder; exists and can be written.
std::filesystem::path Persistent();

// What stays when the player's folder is deleted, as on a lost computer: the ids of this device and what the
// local service holds. Beside the player's folder, one for each; need not exist.
std::filesystem::path Device();

// Where the player looks for his pictures. A game that plays from a folder of its own keeps them there.
std::filesystem::path Pictures();

// Takes effect for everything opened later, so call it before anything else starts.
void SetPersistent(const std::filesystem::path& folder);

struct FolderInUse : std::runtime_error {
    explicit FolderInUse(int owner) : runtime_error("The game is already open."), owner(owner) {}
    int owner;  // the process; 0 when it doesn't say
};

// Keeps other games out of the player's folder until this program ends, in whatever way. One that is just
// closing has `patience` to leave; then it throws FolderInUse, for each would overwrite what the other saves.
void ClaimPersistent(std::chrono::milliseconds patience = std::chrono::seconds(3));

}  // namespace Engine::Paths
