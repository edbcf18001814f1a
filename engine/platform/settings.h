#pragma once

#include <filesystem>
#include <mutex>
#include <string>

#include "engine/basics/value.h"

namespace Engine {

// Small values that outlive the program. Every change is on the disk when the call returns; one that cannot
// be written is reported, holds for this run and is written with the next. Safe from any thread.
class Settings {
public:
    // The player's settings, in the persistent folder.
    static Settings& Instance();
    // Those that belong to the device and outlive the player's folder.
    static Settings& OfDevice();
    explicit Settings(const std::filesystem::path& file);

    bool Has(const std::string& key) const;
    // A value of the other kind counts as missing.
    std::string GetText(const std::string& key, const std::string& fallback = "") const;
    int GetInt(const std::string& key, int fallback = 0) const;
    // Answers whether all values are on the disk.
    bool SetText(const std::string& key, const std::string& value);
    void SetInt(const std::string& key, int value);
    void Remove(const std::string& key);

private:
    void Load();
    bool Store();
    bool Set(const std::string& key, Value value);
    template <class T>
    T Get(const std::string& key, const T& fallback) const;

    const std::filesystem::path file;
    mutable std::mutex mutex;
    ValueMap values;
    bool stored = true;
};

}  // namespace Engine
