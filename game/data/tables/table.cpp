/*
 * Reads text tables into rows and turns their cells into typed values. LoadTable splits a resource
 * into lines, TableRow splits a line at '#', and the getters convert one cell each. Conversion
 * errors pass through Read, which rethrows them as a TableError naming table, line and column.
 */
#include "game/data/tables/table.h"

#include "framework/core/extension_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "game/data/tables/res_path.h"

namespace Game {

using namespace ExtensionHelper;

TableRow::TableRow(const std::string& table, int line, std::string_view content)
    : table(table), line(line), columns(SplitFields(content, '#')) {}

// Lines count from 1 and columns from 0, as in the getters: "LevelConf.txt:3, column 5" is the
// sixth field.
std::string TableRow::Place(size_t column) const {
    return Fmt("{0}.txt:{1}, column {2}", table, line, column);
}

void TableRow::Fail(size_t column, const std::string& reason) const {
    throw TableError(Place(column) + ": " + reason);
}

// The reference points into this row and lasts only as long as it does.
const std::string& TableRow::Text(size_t column) const {
    if (column >= columns.size()) Fail(column, "is missing");
    return columns[column];
}

// Catches std::logic_error, the base of std::invalid_argument and std::out_of_range. Its deduced
// return type means it must be defined above its callers.
template <class Convert>
auto TableRow::Read(size_t column, Convert convert) const {
    const std::string& text = Text(column);
    try {
        return convert(text);
    } catch (const std::logic_error& error) {
        Fail(column, error.what());
    }
}

int TableRow::Int(size_t column) const {
    return Read(column, ToIntWithException);
}

float TableRow::Float(size_t column) const {
    return Read(column, ToFloatWithException);
}

std::vector<std::string> TableRow::Texts(size_t column) const {
    return IsEmpty(column) ? std::vector<std::string>() : SplitFields(Text(column), ',');
}

std::vector<int> TableRow::Ints(size_t column, char separator) const {
    return Read(column, [&](const std::string& text) {
        std::vector<int> numbers;
        for (const std::string& item : SplitFields(text, separator))
            numbers.push_back(ToIntWithException(item));
        return numbers;
    });
}

std::vector<float> TableRow::Floats(size_t column, char separator) const {
    return Read(column, [&](const std::string& text) {
        std::vector<float> numbers;
        for (const std::string& item : SplitFields(text, separator))
            numbers.push_back(ToFloatWithException(item));
        return numbers;
    });
}

void TableRow::ForEachPair(size_t column, const std::function<void(const std::string&, int)>& take) const {
    // The callback runs inside Read, so a failed conversion of a key there is reported with its
    // place too.
    Read(column, [&](const std::string& text) {
        for (const std::string& item : SplitFields(text, ',')) {
            const auto halves = SplitFields(item, ';', 2);
            take(halves[0], ToIntWithException(halves[1]));
        }
    });
}

std::vector<TableRow> LoadTable(const std::string& name) {
    const auto asset = ResourceHelper::LoadTextAsset(ResPath::DataBasePath + name);
    // A resource that cannot be loaded gives no rows, not an error.
    std::string text = asset ? asset->Value : "";
    // Otherwise Windows line ends would stick to the last column and make blank lines look filled.
    std::erase(text, '\r');

    std::vector<TableRow> rows;
    int line = 0;
    for (const std::string& content : SplitFields(text, '\n')) {
        // Counted before blank lines are skipped, so the number matches the file.
        ++line;
        if (!content.empty()) rows.emplace_back(name, line, content);
    }
    return rows;
}

}  // namespace Game
