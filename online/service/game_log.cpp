/*
 * Checks analytics rows against a fixed set of column names and kinds, keeps them as JSON text in
 * one SQLite table and reads the latest back. A request is checked to its end before the first
 * write, so a single bad row keeps all of them out. The row numbers follow the order of arrival
 * and decide which rows are dropped, while reading goes by the time inside the rows.
 */
#include "online/service/game_log.h"

#include <algorithm>

namespace Cloud {

using namespace Engine;

namespace {

constexpr int KeptRows = 100'000;

enum class Column { Text, Integer, Real };

const std::map<std::string, Column>& Columns() {
    static const std::map<std::string, Column> columns = [] {
        std::map<std::string, Column> all{{"FPS", Column::Real}};
        for (const char* name : {"EventTimeStamp", "Coins", "Level", "Score", "Diamond", "SerialNo"})
            all[name] = Column::Integer;
        for (const char* name :
             {"EventTime", "UserId", "FacebookId", "EventCategory", "SubCategory", "ThirdCategory", "Remark",
              "DeviceType", "DeviceId", "DeviceName", "Language", "OS", "CountryCode", "IP", "MacAddress",
              "Version", "Module", "CurrentPage", "Extension"})
            all[name] = Column::Text;
        return all;
    }();
    return columns;
}

// Null fits every column. A whole number also fits Real, so FPS may be 60 as well as 59.5, but a
// double doesn't fit Integer.
bool Fits(const Value& value, Column column) {
    if (value.IsNull()) return true;
    const bool isWhole = value.If<int>() || value.If<int64_t>();
    if (column == Column::Integer) return isWhole;
    return column == Column::Text ? value.If<std::string>() != nullptr : isWhole || value.If<double>();
}

// An empty list means that the row is good. Columns which the row leaves out are no fault.
ValueList FaultsOf(const Value& row) {
    const auto fault = [](const std::string& where, const std::string& message) {
        return ValueMap{{"reason", "invalid"}, {"location", where}, {"message", message}};
    };
    const auto* cells = row.If<ValueMap>();
    if (!cells) return {fault("", "no row")};
    ValueList faults;
    for (const auto& [name, value] : *cells) {
        const auto column = Columns().find(name);
        if (column == Columns().end())
            faults.push_back(fault(name, "no such field"));
        else if (!Fits(value, column->second))
            faults.push_back(fault(name, "a value of another type"));
    }
    return faults;
}

}  // namespace

GameLog::GameLog(SqliteFile& file) : file(file) {
    file.Run("CREATE TABLE IF NOT EXISTS game_log (number INTEGER PRIMARY KEY, row TEXT)");
}

WebAnswer GameLog::Insert(const Value& request) {
    const auto* rows = request["rows"].If<ValueList>();
    if (!rows || rows->empty()) return WebAnswer::Error(400, "no rows");
    ValueList errors;
    // The index is the row's place in the request, counted from 0: a bad second row is reported as
    // 1.
    for (size_t i = 0; i < rows->size(); ++i)
        if (ValueList faults = FaultsOf((*rows)[i]["json"]); !faults.empty())
            errors.push_back(ValueMap{{"index", i}, {"errors", std::move(faults)}});
    ValueMap answer{{"kind", "insertAll"}};
    if (!errors.empty()) {
        answer["insertErrors"] = std::move(errors);
        return WebAnswer::Json(answer);
    }
    file.Change([&] {
        for (const Value& row : *rows)
            file.Run("INSERT INTO game_log (row) VALUES (?)", {WriteJson(row["json"])});
        // When the highest number is 100,005, rows 1 to 5 go and 100,000 stay.
        file.Run("DELETE FROM game_log WHERE number <= (SELECT MAX(number) FROM game_log) - " +
                 std::to_string(KeptRows));
    });
    return WebAnswer::Json(answer);
}

ValueList GameLog::Last(int count) {
    ValueList rows;
    // Newest first, so that LIMIT cuts off the old rows; the reversal then puts the oldest in
    // front.
    file.Run("SELECT row FROM game_log ORDER BY row ->> 'EventTime' DESC, row ->> 'SerialNo' DESC LIMIT ?",
             {std::to_string(count)},
             [&rows](const SqliteFile::Row& row) { rows.push_back(ParseJson(row[0])); });
    std::ranges::reverse(rows);
    return rows;
}

}  // namespace Cloud
