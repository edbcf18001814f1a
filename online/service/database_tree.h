#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/basics/value.h"
#include "online/service/sqlite_file.h"

namespace Cloud {

// The names on the way from the root to a node.
using TreePath = std::vector<std::string>;

// What the sender has to mend.
struct BadRequest : std::runtime_error {
    using runtime_error::runtime_error;
};

// A tree of JSON values as cloud databases keep it: null is absent, and so is an empty object. A list is an
// object with the members 0, 1, 2 …
class DatabaseTree {
public:
    explicit DatabaseTree(SqliteFile& file);

    bool IsEmpty();
    Engine::Value Read(const TreePath& path);
    // Replaces the whole node.
    void Write(const TreePath& path, const Engine::Value& value);
    // Replaces the members named, and leaves the others alone.
    void Patch(const TreePath& path, const Engine::Value& members);

private:
    void Remove(const TreePath& path);
    void Insert(const TreePath& path, const Engine::Value& value);

    SqliteFile& file;
};

}  // namespace Cloud
