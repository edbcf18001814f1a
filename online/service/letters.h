#pragma once

#include "engine/basics/date_time.h"
#include "online/service/database_tree.h"

namespace Cloud {

// A player's messages, and the letter with a few coins that the service writes to everybody each week.
Engine::Value MessagesFor(DatabaseTree& tree, const TreePath& path, Engine::DateTime now);

}  // namespace Cloud
