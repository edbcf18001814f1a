#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Game::CommHelper {

// Fetches files from the cloud, one after another, each to its own place. What isn't there is passed over,
// anything else that fails ends the whole row. `onCompleted` is called once at the end, on whichever thread
// that is; never when the cloud isn't ready.
void DwonLoadFiles(const std::string& folderName, std::vector<std::string> list, size_t startIndex,
                   std::function<void()> onCompleted);

// False while the cloud isn't ready. All levels come with the game: there is nothing to fetch.
bool CheckLevelData(const std::function<void()>& onCompleted);

}  // namespace Game::CommHelper
