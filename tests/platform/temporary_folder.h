#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

// A folder of its own for one test, gone at its end.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "solitaire-test-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
        path = name;
    }
    ~TemporaryFolder() {
        std::filesystem::remove_all(path);
        std::filesystem::remove_all(path.string() + ".cloud");  // of a player whose folder this was
    }
    TemporaryFolder(const TemporaryFolder&) = delete;

    std::filesystem::path operator/(const char* name) const { return path / name; }

private:
    std::filesystem::path path;
};
