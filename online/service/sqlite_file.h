#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

struct sqlite3;

namespace Cloud {

// The file is no database, or a part of it can't be read.
struct DamagedFile : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A file of tables. Every value goes in and out as text. Used by one thread at a time; failures throw.
class SqliteFile {
public:
    using Row = std::vector<std::string>;

    explicit SqliteFile(const std::filesystem::path& file);

    // One statement, whose question marks stand for the values.
    void Run(const std::string& sql, const std::vector<std::string>& values = {},
             const std::function<void(const Row&)>& read = nullptr);
    // All that `change` does, or nothing.
    void Change(const std::function<void()>& change);

private:
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> data;
};

}  // namespace Cloud
