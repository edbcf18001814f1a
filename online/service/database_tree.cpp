/*
 * Stores a JSON tree in one table with a row for each leaf: the path, such as "/a/b", is the key
 * and the leaf's JSON the value. Read collects the rows at and below a place and builds the
 * objects again. Write and Patch first remove what lies there and then insert the new leaves, both
 * within file.Change.
 */
#include "online/service/database_tree.h"

#include <algorithm>

#include "engine/basics/json.h"

namespace Cloud {

using namespace Engine;

namespace {

constexpr size_t MaxDepth = 32;
constexpr size_t MaxNameBytes = 768;

void CheckName(const std::string& name) {
    const bool allowed =
        !name.empty() && name.size() <= MaxNameBytes &&
        std::none_of(name.begin(), name.end(), [](unsigned char c) {
            // As unsigned char, bytes from 0x80 up pass, so names in UTF-8 are allowed; the length
            // above counts bytes, too.
            return c < ' ' || c == 0x7F || std::string_view(".$#[]/").find(c) != std::string_view::npos;
        });
    if (!allowed) throw BadRequest("a name is empty, too long or holds one of . $ # [ ] /");
}

// A name holds no '/', so no two places share a key.
std::string Key(const TreePath& path) {
    std::string key;
    for (const std::string& name : path) key += "/" + name;
    return key;
}

void Check(const TreePath& path) {
    if (path.size() > MaxDepth) throw BadRequest("too deep");
    std::for_each(path.begin(), path.end(), CheckName);
}

TreePath Below(TreePath path, const std::string& name) {
    path.push_back(name);
    return path;
}

// Objects whose members are 0, 1, 2 … were lists.
Value WithLists(Value value) {
    auto* members = value.If<ValueMap>();
    if (!members) return value;
    // Members first, so that lists inside lists are restored as well.
    for (auto& [name, member] : *members) member = WithLists(std::move(member));
    ValueList list;
    for (size_t i = 0; i < members->size(); ++i) {
        const auto found = members->find(std::to_string(i));
        // Members 0, 1 and 3 make a size of 3, but 2 is missing, so the object stays one. The
        // members are copied into the list because the whole object may still have to be returned.
        if (found == members->end()) return value;
        list.push_back(found->second);
    }
    return list;
}

}  // namespace

DatabaseTree::DatabaseTree(SqliteFile& file) : file(file) {
    // Without a rowid SQLite keeps the rows in order of place, so all that lies below a node is
    // one stretch.
    file.Run("CREATE TABLE IF NOT EXISTS tree (place TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID");
}

bool DatabaseTree::IsEmpty() {
    bool isEmpty = true;
    file.Run("SELECT 1 FROM tree LIMIT 1", {}, [&](const SqliteFile::Row&) { isEmpty = false; });
    return isEmpty;
}

Value DatabaseTree::Read(const TreePath& path) {
    Check(path);
    // The root has an empty key, and the range from '/' to '0' then covers every place below it.
    const std::string key = Key(path);
    Value result;
    // '0' follows '/', so this range is all that lies below.
    file.Run("SELECT place, value FROM tree WHERE place = ?1 OR (place > ?1 || '/' AND place < ?1 || '0')",
             {key}, [&](const SqliteFile::Row& row) {
                 Value* node = &result;
                 // With the key "/a", the row "/a/b/c" gives "b" and then "c", each a step down
                 // from the result. A row at the key itself skips the loop, and no row at all
                 // leaves null.
                 for (size_t start = key.size(); start < row[0].size();) {
                     const size_t end = std::min(row[0].find('/', start + 1), row[0].size());
                     if (!node->If<ValueMap>()) *node = ValueMap();
                     node = &(*node->If<ValueMap>())[row[0].substr(start + 1, end - start - 1)];
                     start = end;
                 }
                 *node = ParseJson(row[1]);
             });
    return WithLists(std::move(result));
}

void DatabaseTree::Write(const TreePath& path, const Value& value) {
    Check(path);
    file.Change([&] {
        // Old members would otherwise survive beside the new ones.
        Remove(path);
        Insert(path, value);
    });
}

void DatabaseTree::Patch(const TreePath& path, const Value& members) {
    Check(path);
    const auto* map = members.If<ValueMap>();
    if (!map) throw BadRequest("only an object can be merged");
    file.Change([&] {
        for (const auto& [name, value] : *map) {
            // A null member is removed and nothing is inserted for it, so patching with null
            // deletes.
            Remove(Below(path, name));
            Insert(Below(path, name), value);
        }
    });
}

// A value on the way to the place gives way, too: a node is either a value or has members.
void DatabaseTree::Remove(const TreePath& path) {
    const std::string key = Key(path);
    file.Run("DELETE FROM tree WHERE place = ?1 OR (place > ?1 || '/' AND place < ?1 || '0')", {key});
    // For "/a/b/c" this deletes rows at "/a/b" and "/a".
    for (size_t end = key.rfind('/'); end != key.npos && end > 0; end = key.rfind('/', end - 1))
        file.Run("DELETE FROM tree WHERE place = ?", {key.substr(0, end)});
}

void DatabaseTree::Insert(const TreePath& path, const Value& value) {
    // Repeated at each level, since names and depth inside the value have not been checked before.
    Check(path);
    if (const auto* members = value.If<ValueMap>()) {
        for (const auto& [name, member] : *members) Insert(Below(path, name), member);
    } else if (const auto* list = value.If<ValueList>()) {
        for (size_t i = 0; i < list->size(); ++i) Insert(Below(path, std::to_string(i)), (*list)[i]);
    } else if (!value.IsNull()) {
        // Only leaves get here. Null, an empty object and an empty list leave no row, so writing
        // one clears the place.
        file.Run("INSERT INTO tree VALUES (?, ?)", {Key(path), WriteJson(value)});
    }
}

}  // namespace Cloud
