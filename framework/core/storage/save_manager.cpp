/*
 * Keeps the data of the registered saveables between runs, in an enciphered file and in a settings
 * copy without the secret entries. The first load or save reads them, from the file or, failing
 * that, from the copy. A save asks the saveables for their records, adds the loaded ones of
 * managers not registered yet and stores the result in records, from which the texts are made.
 * Save writes at once and tells through SavingChanged when its outcome changes; a background save
 * writes the file alone and gives way to a newer one.
 */
#include "framework/core/storage/save_manager.h"

#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "engine/platform/settings.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/json.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/security_helper.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "SaveManager";
constexpr auto CopyKey = "Game_Full_Data";
// Set when only the copy could be written: the digest of the file that it is newer than.
constexpr auto OutdatedFileKey = "Game_Full_Data_Outdated_File";

void Report(const std::string& title) {
    EventLog::Instance().ReportException(LogTag, title);
}

// Built on first use, so global SecretSaveKey objects in other files can add to it in whatever
// order they are constructed.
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
        if (record.IsNull() || record.If<ValueMap>())
            records[saveId] = record;
        else
            Log::Error(LogTag, "存档[{0}]的数据无效,已跳过", saveId);
    }
    return records;
}

// A missing file gives the digest of an empty text and an unreadable one a fixed word, so the
// marker has something to compare in both cases.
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

// Null both for an unknown id and for a record that is null. Otherwise the result points into
// loaded.
const ValueMap* SaveManager::LoadSave(const std::string& saveId) {
    LoadOnce();
    const auto found = loaded.find(saveId);
    return found == loaded.end() ? nullptr : found->second.If<ValueMap>();
}

void SaveManager::LoadOnce() {
    if (hasLoaded) return;
    hasLoaded = true;
    if (LoadFromFile())
        Log::Info(LogTag, "从文件加载存档数据成功");
    else
        LoadFromCopy();
}

bool SaveManager::LoadFromFile() {
    const auto path = SaveFilePath();
    // With an error code a failing check doesn't throw; it counts as no file, and the copy is
    // read.
    if (std::error_code failure; !std::filesystem::exists(path, failure)) return false;
    const std::string outdated = Settings::Instance().GetText(OutdatedFileKey);
    if (!outdated.empty() && outdated == DigestOfFile(path)) {
        Log::Info(LogTag, "存档文件比副本旧");
        return false;
    }

    Log::Info(LogTag, "从[{0}]加载数据", path.string());
    try {
        const std::string bytes = FileHelper::ReadBytes(path).value_or("");
        if (bytes.empty()) {
            Log::Error(LogTag, "读取存档数据为空");
            return false;
        }
        const auto text = SecurityHelper::TryDesDecryptBytes(bytes);
        // Treated like damaged JSON: the catch below reports it, and the copy is read instead.
        if (!text) throw std::runtime_error("it is not enciphered with this game's key");
        loaded = ReadRecords(*text);
        if (Log::LogLevel.load() >= LogType::Debug)
            Log::Debug(LogTag, "读取的存档数据:{0}", WriteJson(WithoutSecrets(loaded)));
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

bool SaveManager::Save() {
    if (!EnableSave) return false;
    try {
        if (!CollectRecords()) return false;
        Log::Info(LogTag, "保存数据到[{0}]", SaveFilePath().string());
        // The file comes first, because WriteCopy needs to know whether the copy is now the newer
        // of the two.
        const bool inFile = WriteSaveFile(WriteJson(records)), inCopy = WriteCopy(!inFile);
        // Called only on a change: with works true, two failures in a row and then a success give
        // one call with false and one with true.
        if (const bool kept = inFile || inCopy; kept != works) SavingChanged(works = kept);
        for (const auto& action : AfterSave) action();
    } catch (...) {
        Report("保存数据");
        return false;
    }
    return works;
}

void SaveManager::SaveInBackground() {
    if (!EnableSave) return;
    try {
        if (!CollectRecords()) return;
        // The number is compared under the lock, after the wait for a write in progress, so a job
        // overtaken meanwhile is dropped.
        ThreadPool::Instance().Run([this, text = WriteJson(records), number = ++lastSave] {
            const std::lock_guard lock(writing);
            if (number == lastSave) FileHelper::SaveBinary(SaveFilePath(), text, true);
        });
    } catch (...) {
        Report("保存数据");
    }
}

// False when nobody has anything to keep.
bool SaveManager::CollectRecords() {
    LoadOnce();
    ValueMap collected;
    size_t entryCount = 0;
    for (ISaveable* saveable : saveables) {
        Value record = RecordOf(*saveable);
        const auto* entries = record.If<ValueMap>();
        entryCount += entries ? entries->size() : 0;
        collected[saveable->SaveId()] = std::move(record);
    }
    // Entries are counted, not records: two managers with 0 and 3 entries make 3 and are saved,
    // while 0 and 0 end here and leave records as it was.
    if (entryCount == 0) {
        Log::Error(LogTag, "没有可保存的数据");
        return false;
    }
    // Managers that have yet to register must find their records again.
    for (const auto& [saveId, record] : loaded)
        if (!collected.contains(saveId)) collected[saveId] = record;
    // Replaced only now, because RecordOf reads the previous save's records while the new ones are
    // gathered.
    records = std::move(collected);
    return true;
}

// A manager that fails keeps what it gave last, and the others are saved all the same.
Value SaveManager::RecordOf(ISaveable& saveable) const {
    try {
        return saveable.GetSaveData();
    } catch (...) {
        const std::string saveId = saveable.SaveId();
        Report(Fmt("保存数据[{0}]", saveId));
        // Before the first collection records has no such id, so what was loaded is used; a
        // manager found in neither gets a null record.
        const ValueMap& last = records.contains(saveId) ? records : loaded;
        const auto found = last.find(saveId);
        return found == last.end() ? Value() : found->second;
    }
}

bool SaveManager::WriteSaveFile(const std::string& text) {
    const std::lock_guard lock(writing);
    // Outdates the background jobs still waiting for the lock, whose older text would otherwise
    // replace this one.
    ++lastSave;
    const auto path = SaveFilePath();
    try {
        FileHelper::SaveBinary(path, text, true);
        Settings::Instance().Remove(OutdatedFileKey);
        return true;
    } catch (...) {
        Report(Fmt("保存数据到文件[{0}]", path.string()));
        return false;
    }
}

bool SaveManager::WriteCopy(bool isNewerThanFile) const {
    Settings& settings = Settings::Instance();
    const bool written = settings.SetText(CopyKey, WriteJson(WithoutSecrets(records)));
    return isNewerThanFile ? settings.SetText(OutdatedFileKey, DigestOfFile(SaveFilePath())) : written;
}

}  // namespace Pellam
