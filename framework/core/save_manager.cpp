/*
 * Collects the records of the registered saveables into one JSON object and keeps it in a save
 * file, with a copy in the settings that lacks the secret entries. Reading happens once, on the
 * first load or save, from the file or else from the copy. Records of managers that have not
 * registered are carried over from what was loaded. Saves on the calling thread and in the
 * background share a lock and a running number, so an older background save doesn't overwrite a
 * newer one.
 */
#include "framework/core/save_manager.h"

#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "engine/platform/settings.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/event_log.h"
#include "framework/core/file_helper.h"
#include "framework/core/json.h"
#include "framework/core/log.h"
#include "framework/core/security_helper.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "SaveManager";
constexpr auto CopyKey = "Game_Full_Data";
// Set when only the copy could be written: the digest of the file that it is newer than.
constexpr auto OutdatedFileKey = "Game_Full_Data_Outdated_File";

void Report(const std::string& title) {
    EventLog::Instance().ReportException(LogTag, title);
}

// A local static is built on the first call, so a SecretSaveKey constructed while other files'
// globals are set up finds the list ready.
std::vector<std::pair<std::string, std::string>>& SecretKeys() {
    static std::vector<std::pair<std::string, std::string>> keys;
    return keys;
}

ValueMap WithoutSecrets(ValueMap records) {
    for (const auto& [saveId, key] : SecretKeys()) {
        const auto record = records.find(saveId);
        auto* content = record == records.end() ? nullptr : record->second.If<ValueMap>();
        if (content) content->erase(key);
    }
    return records;
}

// One damaged record costs that record alone.
ValueMap ReadRecords(const std::string& text) {
    const Value content = ParseJson(text);
    const auto* members = content.If<ValueMap>();
    if (!members) throw CastError("the saved data are no object");
    ValueMap records;
    for (const auto& [saveId, record] : *members) {
        // Null is a valid record: it stands for a saveable that had nothing to keep.
        if (record.IsNull() || record.If<ValueMap>())
            records[saveId] = record;
        else
            Log::Error(LogTag, "存档[{0}]的数据无效,已跳过", saveId);
    }
    return records;
}

// A read failure gives a fixed word, so a file that was unreadable when the marker was set and
// still is counts as outdated.
std::string DigestOfFile(const std::filesystem::path& path) {
    try {
        return SecurityHelper::MD5Encryption(ReadWholeFile(path).value_or(""));
    } catch (const std::exception&) {
        return "unreadable";
    }
}

}  // namespace

SecretSaveKey::SecretSaveKey(const std::string& saveId, const std::string& key) {
    SecretKeys().emplace_back(saveId, key);
}

std::filesystem::path SaveManager::SaveFilePath() const {
    return Paths::Persistent() / "save";
}

const ValueMap* SaveManager::LoadSave(const std::string& saveId) {
    LoadOnce();
    const auto found = loaded.find(saveId);
    return found == loaded.end() ? nullptr : found->second.If<ValueMap>();
}

void SaveManager::LoadOnce() {
    if (hasLoaded) return;
    // Set before reading, so a failed load is not tried again by later calls.
    hasLoaded = true;
    if (LoadFromFile())
        Log::Info(LogTag, "从文件加载存档数据成功");
    else
        LoadFromCopy();
}

bool SaveManager::LoadFromFile() {
    const auto path = SaveFilePath();
    if (!std::filesystem::exists(path)) return false;
    const std::string outdated = Settings::Instance().GetText(OutdatedFileKey);
    // The marker counts only while the file has the content it had then; a background save that
    // changes the content also ends the marker's effect.
    if (!outdated.empty() && outdated == DigestOfFile(path)) {
        Log::Info(LogTag, "存档文件比副本旧");
        return false;
    }

    Log::Info(LogTag, "从[{0}]加载数据", path.string());
    try {
        const std::string text = FileHelper::ReadBinary(path, true).value_or("");
        if (text.empty()) {
            Log::Error(LogTag, "读取存档数据为空");
            return false;
        }
        loaded = ReadRecords(text);
        if (Log::LogLevel.load() >= LogType::Debug)
            Log::Debug(LogTag, "读取的存档数据:{0}", WriteJson(WithoutSecrets(loaded)));
        // No records at all sends LoadOnce on to the copy.
        return !loaded.empty();
    } catch (...) {
        Report("读取存档数据");
        Log::Error(LogTag, "无法读取的存档保留在[{0}]", KeepAside(path).string());
        return false;
    }
}

void SaveManager::LoadFromCopy() {
    Log::Info(LogTag, "从文件加载存档数据失败,读取副本");
    if (!Settings::Instance().Has(CopyKey)) {
        Log::Info(LogTag, "副本[{0}]不存在,读取失败", CopyKey);
        return;
    }
    const std::string text = Settings::Instance().GetText(CopyKey);
    if (text.empty()) {
        Log::Info(LogTag, "副本为空");
        return;
    }
    try {
        loaded = ReadRecords(text);
    } catch (...) {
        Report("解析存档副本");
    }
}

void SaveManager::Save() {
    if (!EnableSave) return;
    try {
        const ValueMap records = CollectRecords();
        if (records.empty()) return;
        Log::Info(LogTag, "保存数据到[{0}]", SaveFilePath().string());
        // WriteSaveFile catches a failed write itself, so the copy is still written when the file
        // could not be.
        WriteSaveFile(WriteJson(records));
        Settings::Instance().SetText(CopyKey, WriteJson(WithoutSecrets(records)));
        for (const auto& action : AfterSave) action();
    } catch (...) {
        Report("保存数据");
    }
}

void SaveManager::SaveInBackground() {
    if (!EnableSave) return;
    try {
        const ValueMap records = CollectRecords();
        if (records.empty()) return;
        // Text and number are fixed here, on the calling thread. If jobs 4 and 5 wait while Save
        // raises lastSave to 6, both find another number and write nothing.
        ThreadPool::Instance().Run([this, text = WriteJson(records), number = ++lastSave] {
            const std::lock_guard lock(writing);
            if (number == lastSave) FileHelper::SaveBinary(SaveFilePath(), text, true);
        });
    } catch (...) {
        Report("保存数据");
    }
}

// Nothing when nobody has anything to keep.
ValueMap SaveManager::CollectRecords() {
    LoadOnce();
    ValueMap records;
    size_t entryCount = 0;
    for (ISaveable* saveable : saveables) {
        const auto record = saveable->GetSaveData();
        entryCount += record ? record->size() : 0;
        records[saveable->SaveId()] = record;
    }
    // Without a single entry the save is given up, so empty managers don't replace an existing
    // file.
    if (entryCount == 0) {
        Log::Error(LogTag, "没有可保存的数据");
        return {};
    }
    // Managers that have yet to register must find their records again.
    for (const auto& [saveId, record] : loaded)
        if (!records.contains(saveId)) records[saveId] = record;
    return records;
}

void SaveManager::WriteSaveFile(const std::string& text) {
    // The lock waits for a background write in progress, and the new number makes those still
    // queued give up.
    const std::lock_guard lock(writing);
    ++lastSave;
    const auto path = SaveFilePath();
    try {
        FileHelper::SaveBinary(path, text, true);
        Settings::Instance().Remove(OutdatedFileKey);
    } catch (...) {
        Report(Fmt("保存数据到文件[{0}]", path.string()));
        Settings::Instance().SetText(OutdatedFileKey, DigestOfFile(path));
    }
}

}  // namespace Pellam
