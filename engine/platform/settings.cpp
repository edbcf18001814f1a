/*
 * Keeps a map of values in memory and writes all of it to a JSON file at each change. The
 * constructor loads the file; afterwards the public methods take the mutex, and Set and Remove
 * call Store while they hold it. The member stored remembers whether the last write succeeded, so
 * that a failed one is made up for later.
 */
#include "engine/platform/settings.h"

#include "engine/basics/console.h"
#include "engine/basics/guard.h"
#include "engine/basics/json.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"

namespace Engine {

Settings& Settings::Instance() {
    // Never deleted, so it can still be used while the program ends. The path is fixed at the
    // first call; a later SetPersistent doesn't move it.
    static auto* settings = new Settings(Paths::Persistent() / "settings.json");
    return *settings;
}

Settings& Settings::OfDevice() {
    static auto* settings = [] {
        Guard("The device's folder", [] { MakePrivateFolder(Paths::Device()); });
        return new Settings(Paths::Device() / "device.json");
    }();
    return *settings;
}

Settings::Settings(const std::filesystem::path& file) : file(file) {
    try {
        Load();
    } catch (const std::exception& error) {
        // The damaged file is put aside so that the next Store doesn't overwrite it. Load assigns
        // values as its last step, so they are still empty here.
        Console::Error("Settings cannot be read and are kept in " + KeepAside(file).string() + ": " +
                       error.what());
    }
}

void Settings::Load() {
    const auto text = ReadWholeFile(file);
    // No file yet, as on the first start, is no error.
    if (!text) return;
    const Value content = ParseJson(*text);
    if (!content.If<ValueMap>()) throw JsonError("no object");
    values = *content.If<ValueMap>();
}

bool Settings::Store() {
    return stored =
               Guard("Settings cannot be written", [this] { WriteFileAtomically(file, WriteJson(values)); });
}

bool Settings::Has(const std::string& key) const {
    std::lock_guard lock(mutex);
    return values.contains(key);
}

template <class T>
T Settings::Get(const std::string& key, const T& fallback) const {
    std::lock_guard lock(mutex);
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : found->second.If<T>();
    return value ? *value : fallback;
}

std::string Settings::GetText(const std::string& key, const std::string& fallback) const {
    return Get(key, fallback);
}

int Settings::GetInt(const std::string& key, int fallback) const {
    return Get(key, fallback);
}

bool Settings::Set(const std::string& key, Value value) {
    std::lock_guard lock(mutex);
    Value& current = values[key];
    // An equal value saves the write, but only if the last one succeeded; otherwise setting it
    // again is another try.
    if (stored && current == value) return true;
    current = std::move(value);
    return Store();
}

bool Settings::SetText(const std::string& key, const std::string& value) {
    return Set(key, value);
}

void Settings::SetInt(const std::string& key, int value) {
    Set(key, value);
}

void Settings::Remove(const std::string& key) {
    std::lock_guard lock(mutex);
    // Removing a missing key writes nothing.
    if (values.erase(key)) Store();
}

}  // namespace Engine
