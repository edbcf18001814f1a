/*
 * Downloads a list of files one at a time, as a chain of callbacks instead of a loop. Fetch asks
 * for the file at an index, Keep writes it to disk, and AfterFailure decides whether the chain
 * goes on. FetchNext leads back to Fetch by way of the main thread. All steps share one constant
 * Downloads, which the callbacks keep alive, and only the index moves on.
 */
#include "online/cloud/sdk/files.h"

#include <filesystem>

#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "game/data/comm_events.h"
#include "online/cloud/sdk/firebase_helper.h"

namespace Game::CommHelper {

namespace {

constexpr auto LogTag = "CommHelper";

struct Downloads {
    std::string folder;
    std::vector<std::string> files;
    std::function<void()> onCompleted;

    // The cloud knows a file by the last part of its path: `data/levels/7.json` is asked for as
    // `7.json`, but saved under the full path.
    std::string Name(size_t index) const { return std::filesystem::path(files[index]).filename(); }
    void End(const char* why) const {
        Log::Info(LogTag, why);
        if (onCompleted) onCompleted();
    }
};

void Fetch(std::shared_ptr<const Downloads> downloads, size_t index);

// The cloud is asked on the main thread, and answers on another.
void FetchNext(std::shared_ptr<const Downloads> downloads, size_t index) {
    ThreadManager::Action([downloads, index] { Fetch(downloads, index); });
}

void AfterFailure(std::shared_ptr<const Downloads> downloads, size_t index, int code,
                  const std::string& message) {
    const std::string name = downloads->Name(index);
    Log::Error(LogTag, "下载文件[{0}]失败,错误代码:{1},{2}", name, code, message);
    // DownloadBytes reports a missing file as -1, which is passed over. Its 100 for other failures
    // ends the chain.
    if (code < 1) return FetchNext(downloads, index + 1);
    // This runs on a worker thread, so the event is handed to the main thread with copies of both
    // texts.
    ThreadManager::Action([name, message] {
        EventLog::Instance().Info(
            CreateEventEntity(LogTag, EventCategory::Exception, "下载文件", name, message));
    });
    downloads->End("发生了异常,终止剩下文件下载操作");
}

void Keep(std::shared_ptr<const Downloads> downloads, size_t index, const std::string& bytes) {
    const std::string& file = downloads->files[index];
    try {
        Log::Info(LogTag, "下载完成,共{0}字节,保存文件[{1}]", bytes.size(), file);
        FileHelper::SaveBytes(file, bytes);
    } catch (const std::exception& error) {
        // The exception is gone once this block ends, so only its text travels to the main thread,
        // where a new one is made of it.
        ThreadManager::Action([name = downloads->Name(index), reason = std::string(error.what())] {
            EventLog::Instance().ReportException(LogTag, "下载文件[" + name + "]",
                                                 std::runtime_error(reason));
        });
        return downloads->End("发生了异常,终止剩下文件下载操作");
    }
    FetchNext(downloads, index + 1);
}

void Fetch(std::shared_ptr<const Downloads> downloads, size_t index) {
    // Checked before each file, so a game that stops playing ends the chain between two files.
    // Even then onCompleted is called.
    if (!GameContext::IsPlaying) return downloads->End("操作被取消");
    // This also covers an empty list and a start index beyond the end.
    if (index >= downloads->files.size()) return downloads->End("全部文件下载完毕");
    Log::Info(LogTag, "正在下载[" + downloads->Name(index) + "]...");
    FirebaseHelper::Instance().DownloadBytes(
        downloads->folder, downloads->Name(index),
        [downloads, index](const std::string& bytes) { Keep(downloads, index, bytes); },
        [downloads, index](int code, const std::string& message) {
            AfterFailure(downloads, index, code, message);
        });
}

}  // namespace

void DwonLoadFiles(const std::string& folderName, std::vector<std::string> list, size_t startIndex,
                   std::function<void()> onCompleted) {
    Fetch(std::make_shared<const Downloads>(Downloads{folderName, std::move(list), std::move(onCompleted)}),
          startIndex);
}

bool CheckLevelData(const std::function<void()>& onCompleted) {
    if (!FirebaseHelper::Instance().IsInitialized()) return false;
    // Called at once on the caller's thread, before this function returns.
    if (onCompleted) onCompleted();
    return true;
}

}  // namespace Game::CommHelper
