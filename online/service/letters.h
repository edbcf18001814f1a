#pragma once

#include "engine/basics/date_time.h"
#include "online/service/database_tree.h"

namespace Cloud {

// A player's messages, and the small letter with a tool that the service writes to everybody each week, in
// the language of his record.
Engine::Value MessagesFor(DatabaseTree& tree, const TreePath& path, Engine::DateTime now);

}  // namespace Cloud
