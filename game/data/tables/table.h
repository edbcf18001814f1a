#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "game/common.h"

namespace Game {

// Says table, line and column of what is wrong.
struct TableError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One row of a table. Columns count from 0 and end at '#'; lists in a column have ',', the halves of a pair
// ';'.
class TableRow {
public:
    TableRow(const std::string& table, int line, std::string_view content);

    const std::string& Text(size_t column) const;
    bool IsEmpty(size_t column) const { return Text(column).empty(); }
    int Int(size_t column) const;
    int IntOr(size_t column, int whenEmpty) const { return IsEmpty(column) ? whenEmpty : Int(column); }
    float Float(size_t column) const;

    std::vector<std::string> Texts(size_t column) const;
    std::vector<int> Ints(size_t column, char separator = ',') const;
    std::vector<float> Floats(size_t column, char separator = ',') const;
    // Calls `take` with both halves of every pair.
    void ForEachPair(size_t column, const std::function<void(const std::string&, int)>& take) const;

    // "LevelConf.txt:7, column 3", as its source has it.
    std::string Place(size_t column) const;
    [[noreturn]] void Fail(size_t column, const std::string& reason) const;

private:
    template <class Convert>
    auto Read(size_t column, Convert convert) const;

    std::string table;
    int line;
    std::vector<std::string> columns;
};

// The rows of an enciphered table of the game; none when there is no such table.
std::vector<TableRow> LoadTable(const std::string& name);

}  // namespace Game
