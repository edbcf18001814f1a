#include "online/service/sqlite_file.h"

#include <sqlite3.h>

namespace Cloud {

namespace {

// Also one that was made when others could still read it, and what a killed game has left beside it.
void KeepToOwner(const std::filesystem::path& file) {
    using std::filesystem::perms;
    std::error_code notThere;
    for (const char* part : {"", "-wal", "-shm"})
        permissions(std::filesystem::path(file) += part, perms::owner_read | perms::owner_write, notThere);
}

std::unique_ptr<sqlite3, int (*)(sqlite3*)> Open(const std::filesystem::path& file) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> data(opened, sqlite3_close);
    if (result != SQLITE_OK) throw std::runtime_error(file.string() + ": " + sqlite3_errstr(result));
    KeepToOwner(file);
    sqlite3_busy_timeout(opened, 2000);
    return data;
}

}  // namespace

SqliteFile::SqliteFile(const std::filesystem::path& file) : data(Open(file)) {
    // The journal survives a killed game; only a power failure may cost the last moments, never the file.
    Run("PRAGMA synchronous = OFF");  // a new file holds nothing yet that could be lost
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("PRAGMA cache_size = -200");  // KB: it lives in the game's memory
}

void SqliteFile::Run(const std::string& sql, const std::vector<std::string>& values,
                     const std::function<void(const Row&)>& read) {
    const auto check = [this](int result) {
        if (result == SQLITE_OK || result == SQLITE_DONE) return;
        const std::string message = sqlite3_errmsg(data.get());
        if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT) throw DamagedFile(message);
        throw std::runtime_error(message);
    };
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(data.get(), sql.c_str(), -1, &prepared, nullptr));
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(prepared, sqlite3_finalize);
    for (int i = 0; i < static_cast<int>(values.size()); ++i) {
        const std::string& value = values[static_cast<size_t>(i)];
        check(
            sqlite3_bind_text(prepared, i + 1, value.data(), static_cast<int>(value.size()), SQLITE_STATIC));
    }
    int result = sqlite3_step(prepared);
    for (; result == SQLITE_ROW; result = sqlite3_step(prepared)) {
        if (!read) continue;
        Row row;
        for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, i));
            row.emplace_back(text ? text : "", static_cast<size_t>(sqlite3_column_bytes(prepared, i)));
        }
        read(row);
    }
    check(result);
}

void SqliteFile::Change(const std::function<void()>& change) {
    Run("BEGIN IMMEDIATE");
    try {
        change();
        Run("COMMIT");
    } catch (...) {
        sqlite3_exec(data.get(), "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

}  // namespace Cloud
