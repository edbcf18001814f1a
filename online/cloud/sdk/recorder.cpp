#include "online/cloud/sdk/recorder.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>

#include "engine/basics/json.h"
#include "engine/platform/paths.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"

namespace Pellam {

namespace {

constexpr size_t MostBytes = 1 << 20;  // of a file, and of what waits for the disk

std::mutex lock;
std::map<std::string, std::string> waiting;  // lines, by kit
bool isWriting = false;

void Append(const std::filesystem::path& folder, const std::string& kit, const std::string& lines) {
    const auto file = folder / (kit + ".jsonl");
    std::error_code missing;
    const auto size = std::filesystem::file_size(file, missing);
    if (!missing && size > MostBytes) std::filesystem::rename(file, folder / (kit + ".old.jsonl"));
    std::ofstream(file, std::ios::app) << lines;
}

// One writer at a time, so that the lines keep their order.
void WriteAll(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    for (;;) {
        std::map<std::string, std::string> taken;
        {
            const std::lock_guard guard(lock);
            taken.swap(waiting);
            isWriting = !taken.empty();
            if (!isWriting) return;
        }
        for (const auto& [kit, lines] : taken) Append(folder, kit, lines);
    }
}

}  // namespace

void Recorder::Record(const std::string& kit, const std::string& call, ValueMap details) {
    ValueMap line{{"Time", ExtensionHelper::ToDatetimeStr(GameContext::UtcNow())}, {"Call", call}};
    for (auto& [name, value] : details) line[name] = std::move(value);
    const std::lock_guard guard(lock);
    std::string& lines = waiting[kit];
    if (lines.size() < MostBytes) lines += WriteJson(line) + "\n";
    if (std::exchange(isWriting, true)) return;
    const auto write = [folder = Paths::Persistent() / "sdk"] {
        try {
            WriteAll(folder);
        } catch (const std::exception&) {  // a full disk: later calls try again, which a report would be, too
            const std::lock_guard again(lock);
            isWriting = false;
        }
    };
    ThreadPool::Instance().Run(write, ThreadPool::AtEnd::Finish);
}

}  // namespace Pellam
