#pragma once

#include <functional>
#include <optional>
#include <string>

#include "framework/core/extension_helper.h"
#include "framework/core/single_instance.h"
#include "online/cloud/sdk/fc_msg.h"

namespace Pellam {

struct FirebaseConfig {
    std::string Url;          // of the database's root
    std::string StoreBucket;  // of the files
    std::string ServiceAccountEmail;
    std::string ApiKey;
    std::string CerFileBytes;
    std::string Scope;
    int MinRenewIntervalInRemoteConfig = 5;  // minutes
    std::string UserId;
};

// The cloud beside its database: files and the remote configuration. Until it has started, every call does
// nothing but try to start it again, and nobody is called back. Main thread only.
class FirebaseHelper final : public SingleInstanceBase<FirebaseHelper> {
public:
    // `failed` is called whenever it can't start now; a later call may still complete it.
    void Initial(const FirebaseConfig& fireBaseConfig, std::function<void()> initialCompletedCallBack,
                 std::function<void()> failed = nullptr);
    bool CheckInitial();
    bool IsInitialized() const { return initialized; }

    // Analytics and crash reports.
    void Event(const std::string& name, const ValueMap& parameters);
    void ReportException(const std::string& title, const std::string& exception, const ValueMap& parameters);

    // These are called on a worker thread. Codes: 0 given up, below 0 no such file, 100 anything else.
    using Downloaded = std::function<void(const std::string& bytes)>;
    using Failed = std::function<void(int code, const std::string& message)>;
    void DownloadBytes(const std::string& folderName, const std::string& fname, Downloaded completedCallBack,
                       Failed failedCallBack);
    void UploadFile(const std::string& folderName, const std::string& fileName, std::string bytes);

    // Nothing sends push messages to a desktop: neither is ever called.
    void StartCloudMessage(const std::function<void(const std::string& token)>& receiveToken,
                           const std::function<void(const FCMsg&)>& receiveMsg);

    // All keys, on the main thread; never after a failure.
    void FetchRemoteConfigAsync(std::function<void(const TextMap&)> onCompleted);

private:
    void AfterCheck(const std::string& status);
    void TellFailure() const;
    std::string FileUrl(const std::string& folderName, const std::string& fname) const;

    bool _Enable = true;  // false once the machine lacks what the cloud needs
    bool initialized = false;
    bool _IsInitializing = false;
    std::optional<FirebaseConfig> _Config;
    std::function<void()> whenReady, whenFailed;

    TextMap lastRemoteConfig;
    std::optional<double> lastFetch;  // real seconds
};

}  // namespace Pellam
