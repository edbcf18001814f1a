#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/basics/value.h"
#include "framework/core/result_entity.h"
#include "game/common.h"

// What all requests to the cloud's database share. Each runs on a worker thread.
namespace Game::DatabaseWork {

inline constexpr auto LogTag = "FireBaseManager";

// What a worker can't finish is reported there, for nobody waits for it.
void Run(std::function<void()> work);

ResultEntity Read(const std::string& path);
// Nothing when the node is empty.
std::optional<std::string> Content(const ResultEntity& answer);

// Also what was earned last is written before the program ends. `mayWrite` is asked right before, on the
// worker.
void Patch(const std::string& path, const ValueMap& members, const std::string& title,
           std::function<bool()> mayWrite = nullptr);

}  // namespace Game::DatabaseWork
