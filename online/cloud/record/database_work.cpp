#include "online/cloud/record/database_work.h"

#include "engine/basics/json.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/log.h"
#include "online/cloud/http/firebase_api.h"

namespace Game::DatabaseWork {

void Run(std::function<void()> work, ThreadPool::AtEnd atEnd) {
    const auto reported = [work = std::move(work)] {
        try {
            work();
        } catch (const std::exception& error) {
            Log::Error(LogTag, error.what());
        }
    };
    ThreadManager::RunOnChildThread(reported, atEnd);
}

ResultEntity Read(const std::string& path) {
    return FirebaseApi::Instance().Request(path, "", RequestMethod::Get);
}

std::optional<std::string> Content(const ResultEntity& answer) {
    std::string text = answer.Data.ToString();
    if (text.empty() || text == "null") return {};
    return text;
}

void Patch(const std::string& path, const ValueMap& members, const std::string& title) {
    const auto write = [path, json = WriteJson(members), title] {
        const ResultEntity answer = FirebaseApi::Instance().Request(path, json, RequestMethod::Patch);
        Log::Info(LogTag, title + (answer.Success ? "成功" : "失败," + answer.ErrorMsg.value_or("")));
    };
    Run(write, ThreadPool::AtEnd::Finish);
}

}  // namespace Game::DatabaseWork
