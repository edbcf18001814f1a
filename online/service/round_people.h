#pragma once

#include <optional>
#include <string>

#include "engine/basics/date_time.h"
#include "online/service/database_tree.h"

// The people against whom the player's rounds go. They play when he does: from the begin of his round on, by
// the service's clock, and about as much as he is likely to.
namespace Cloud::RoundPeople {

// A round has begun when somebody enters himself with its time.
void NoteBegin(DatabaseTree& tree, const TreePath& written, const Engine::Value& members);
// What one of them has by now; nothing when the path leads elsewhere, or no round has ever begun.
std::optional<int> ScoreAt(DatabaseTree& tree, const TreePath& path, Engine::DateTime now);

// Never falls while a round goes on, and stands still after it.
int Stars(const std::string& person, Engine::DateTime begin, Engine::DateTime now);

}  // namespace Cloud::RoundPeople
