/*
 * Times saving and loading through SaveManager with sixteen made-up owners, and sets the saving
 * against the bare cost of the disk. The owners are built once, on first use, which also points
 * the persistent folder at a fresh temporary one; both benchmarks therefore go through Owners()
 * before they touch a file. Each benchmark writes a save of its own first, so neither relies on
 * the other having run.
 */
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <functional>

#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "framework/core/storage/save_manager.h"

using namespace Pellam;

namespace {

// About as much as a player has after a year: 16 managers, 30 kB.
struct Owner : ISaveable {
    explicit Owner(int number) : id("Manager" + std::to_string(number)) {
        for (int i = 0; i < 80; ++i)
            record["Entry" + std::to_string(i)] = i % 2 ? Value(i * 12345) : Value("2026-01-05");
    }
    std::string SaveId() const override { return id; }
    std::optional<ValueMap> GetSaveData() override { return record; }

    std::string id;
    ValueMap record;
};

std::vector<Owner>& Owners() {
    static std::vector<Owner> owners = [] {
        // An array, not a pointer to the literal, because mkdtemp writes the folder's final name
        // over the X's.
        char folder[] = "/tmp/save-bench-XXXXXX";
        Paths::SetPersistent(mkdtemp(folder));
        std::atexit([] { std::filesystem::remove_all(Paths::Persistent()); });
        std::vector<Owner> all;
        for (int i = 0; i < 16; ++i) all.emplace_back(i);
        return all;
    }();
    return owners;
}

double SecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// What the disk takes alone: the file and the settings with the copy, written the same safe way.
double DiskSeconds() {
    constexpr int times = 50;
    // file_size throws when there is no such file, so a save must have been written before.
    const std::string content(std::filesystem::file_size(Paths::Persistent() / "save"), 'x');
    return SecondsOf([&] {
               for (int i = 0; i < times; ++i)
                   for (const char* name : {"floor1", "floor2"})
                       WriteFileAtomically(Paths::Persistent() / name, content);
           }) /
           times;
}

void Save(benchmark::State& state) {
    SaveManager manager;
    for (Owner& owner : Owners()) manager.Register(owner);
    manager.Save();
    // Comes after the first save, whose file size sets how much is written here.
    const double floor = DiskSeconds();
    double seconds = 0;
    for (auto _ : state) seconds += SecondsOf([&] { manager.Save(); });
    state.SetItemsProcessed(state.iterations());
    // Average time of a save over that of the disk: 0.5 s for 1000 saves is 0.5 ms, and with a
    // floor of 0.25 ms the counter shows 2.
    state.counters["times_disk"] = seconds / static_cast<double>(state.iterations()) / floor;
}

void Load(benchmark::State& state) {
    SaveManager writer;
    for (Owner& owner : Owners()) writer.Register(owner);
    writer.Save();
    for (auto _ : state) {
        // A new manager each round, so that nothing loaded in the round before is at hand.
        SaveManager manager;
        if (!manager.LoadSave("Manager3")) state.SkipWithError("nothing was loaded");
    }
}

}  // namespace

BENCHMARK(Save)->Unit(benchmark::kMicrosecond);
BENCHMARK(Load)->Unit(benchmark::kMicrosecond);
