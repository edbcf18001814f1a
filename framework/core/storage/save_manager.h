#pragma once

#include <atomic>
#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"

namespace Pellam {

// A secret in a record, such as a login token, is only kept enciphered: it stays out of the plain copy and
// out of the log. Declare it once, at file scope beside its owner:
//     const SecretSaveKey token("UserInfo", "Token");
struct SecretSaveKey {
    SecretSaveKey(const std::string& saveId, const std::string& key);
};

// Keeps the records of all managers in one enciphered file and a plain copy of it in the settings, which is
// read when the file is missing or unreadable, or when the last save could only reach the copy. Main thread
// only.
class SaveManager : public SingleInstanceBase<SaveManager> {
public:
    std::vector<std::function<void()>> AfterSave;
    // False when progress can't be kept any more, as on a full disk; true when it can again.
    Event<bool> SavingChanged;
    bool EnableSave = true;

    // Records stand in the file in the order of registration. `saveable` must live as long as the program.
    void Register(ISaveable& saveable) { saveables.push_back(&saveable); }

    // The record as it was when the program started; null when there is none.
    const ValueMap* LoadSave(const ISaveable& saveable) { return LoadSave(saveable.SaveId()); }
    const ValueMap* LoadSave(const std::string& saveId);

    // Never throws: what goes wrong is reported. False when nothing could be kept.
    bool Save();
    // What the last save couldn't keep is gone at the next start, so nobody else may be told of it.
    bool CanSave() const { return EnableSave && works; }
    // For moments when nobody may wait for the disk: writes the file from a worker thread, without the copy
    // and AfterSave.
    void SaveInBackground();

    std::filesystem::path SaveFilePath() const;

private:
    void LoadOnce();
    bool LoadFromFile();
    void LoadFromCopy();
    bool CollectRecords();
    Value RecordOf(ISaveable& saveable) const;
    bool WriteSaveFile(const std::string& text);
    bool WriteCopy(bool isNewerThanFile) const;

    std::vector<ISaveable*> saveables;
    ValueMap loaded;   // at the start
    ValueMap records;  // of the last save
    bool hasLoaded = false;
    bool works = true;
    std::atomic<int> lastSave = 0;  // an older one that comes late is not written any more
    std::mutex writing;
};

}  // namespace Pellam
