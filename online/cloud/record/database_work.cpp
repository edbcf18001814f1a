/*
 * Carries requests to the database on worker threads. Work given to Run starts as a job of its
 * own, while patches pass through one queue that a single worker at a time empties in the order
 * they were added. A standard exception that leaves a job ends in the log, so one failed write
 * doesn't keep the next from running.
 */
#include "online/cloud/record/database_work.h"

#include <deque>
#include <mutex>

#include "engine/basics/json.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/log.h"
#include "online/cloud/http/firebase_api.h"

namespace Game::DatabaseWork {

namespace {

using Job = std::function<void()>;

void Report(const Job& job) {
    try {
        job();
    } catch (const std::exception& error) {
        Log::Error(LogTag, error.what());
    }
}

// One after another, so that no older record lands on a newer one.
class Writes {
public:
    void Add(Job write) {
        const std::lock_guard guard(lock);
        waiting.push_back(std::move(write));
        // Whoever finds the flag false starts the worker; a write added while it is true only
        // joins the queue.
        if (std::exchange(isWriting, true)) return;
        ThreadManager::RunOnChildThread([this] { WriteAll(); }, ThreadPool::AtEnd::Finish);
    }

private:
    void WriteAll() {
        while (const Job write = Next()) Report(write);
    }
    Job Next() {
        const std::lock_guard guard(lock);
        // The flag falls under the same lock that found the queue empty. A write added a moment
        // later therefore sees false and starts a new worker, instead of waiting for one that is
        // about to leave.
        isWriting = !waiting.empty();
        if (!isWriting) return nullptr;
        Job next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }

    std::mutex lock;
    std::deque<Job> waiting;
    bool isWriting = false;
};

}  // namespace

void Run(std::function<void()> work) {
    ThreadManager::RunOnChildThread([work = std::move(work)] { Report(work); });
}

ResultEntity Read(const std::string& path) {
    return FirebaseApi::Instance().Request(path, "", RequestMethod::Get);
}

std::optional<std::string> Content(const ResultEntity& answer) {
    std::string text = answer.Data.ToString();
    // The database answers a path that holds nothing with the JSON word null, so that counts as no
    // content too.
    if (text.empty() || text == "null") return {};
    return text;
}

void Patch(const std::string& path, const ValueMap& members, const std::string& title,
           std::function<bool()> mayWrite) {
    // The members become text on the caller's thread, so the queued write doesn't depend on the
    // caller's map.
    const auto write = [path, json = WriteJson(members), title, mayWrite = std::move(mayWrite)] {
        if (mayWrite && !mayWrite()) return;
        const ResultEntity answer = FirebaseApi::Instance().Request(path, json, RequestMethod::Patch);
        Log::Info(LogTag, title + (answer.Success ? "成功" : "失败," + answer.ErrorMsg.value_or("")));
    };
    static auto* writes = new Writes;  // workers outlive statics
    writes->Add(write);
}

}  // namespace Game::DatabaseWork
