/*
 * Fetches leaderboards, the player's messages and the entries and scores of group rounds, and
 * writes single entries and scores back. A query reads and parses on a worker and hands its result
 * to the main thread through Answer. Saving goes through the queue behind Patch, so its outcome
 * reaches only the log. Before the cloud is ready, the functions that return a bool give false,
 * and the two group queries call back at once on the caller's thread with nothing in hand.
 */
#include <algorithm>

#include "engine/platform/open_url.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/json.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info_ex.h"
#include "online/cloud/record/database_work.h"
#include "online/cloud/record/fire_base_manager.h"

namespace Game {

using namespace DatabaseWork;

namespace {

std::string Reason(const ResultEntity& answer) {
    return answer.ErrorMsg.value_or("");
}

// The values are copied into the closure, since the worker's locals may be gone by the time it
// runs. Without a callback nothing is scheduled.
template <class... T, class... Values>
void Answer(const std::function<void(T...)>& callBack, Values... values) {
    if (callBack) ThreadManager::Action([=] { callBack(values...); });
}

// Every member of an object that is a record, with its name.
template <class T>
std::vector<std::pair<std::string, T>> ReadMembers(const std::string& json) {
    std::vector<std::pair<std::string, T>> members;
    // The try is the loop's body, so a member that can't be read is logged and skipped while the
    // others are kept. The text as a whole is parsed in the loop's head, outside the try, so an
    // exception from there reaches the caller.
    for (const auto& [key, value] : JSon::Deserialize<ValueMap>(json)) try {
            T member;
            ReadValue(value, member);
            if (!value.IsNull()) members.emplace_back(key, std::move(member));
        } catch (const std::exception& error) {
            Log::Warn(LogTag, "[" + key + "]" + error.what());
        }
    return members;
}

// "R12" is the twelfth.
int Position(std::string key) {
    std::erase_if(key, [](char letter) { return letter == 'R' || letter == 'r'; });
    // A key that leaves no number falls back to the largest int and so sorts behind the numbered
    // rows.
    return ExtensionHelper::ToInt(key, std::numeric_limits<int>::max());
}

std::vector<LeaderBoardEntity> ReadRows(const std::string& json) {
    auto members = ReadMembers<LeaderBoardEntity>(json);
    // Sorting by number puts "R2" before "R10", which sorting by text would not. Being stable, it
    // leaves rows of equal position in the order they came.
    std::ranges::stable_sort(members, {}, [](const auto& member) { return Position(member.first); });
    std::vector<LeaderBoardEntity> rows;
    for (auto& [key, row] : members) rows.push_back(std::move(row));
    return rows;
}

std::string BoardPath(LeaderboardType type, const char* part) {
    return Fmt("LeaderBoard/{0}/{1}.json", type, part);
}

void ReportThresholds(LeaderboardType type, const std::string& reason) {
    Log::Error(LogTag, reason);
    // The reason is copied, for the event is logged later on the main thread, when the worker's
    // exception is gone.
    ThreadManager::Action([type, reason] {
        EventLog::Instance().Info(CommHelper::CreateEventEntity(
            LogTag, EventCategory::Exception, "解析分数区间阈值", EnumName(type) + "LeaderBoard", reason));
    });
}

// An object in a text in JSON.
OrderedMap<int, std::string> ReadThresholds(LeaderboardType type, const std::string& json) {
    try {
        const Value text = ParseJson(json);
        // The node is parsed twice: the first pass turns "{\"100\":\"A\"}" into the text
        // {"100":"A"}, the second maps 100 to A. Any other kind of value throws here and ends,
        // like a text that can't be parsed, as a report and an empty map.
        if (!text.If<std::string>()) throw CastError("expected a text");
        return JSon::Deserialize<OrderedMap<int, std::string>>(text.ToString());
    } catch (const std::exception& error) {
        ReportThresholds(type, error.what());
        return {};
    }
}

void LoadThresholds(LeaderboardType type, const FireBaseManager::Thresholds& completed) {
    const ResultEntity answer = Read(BoardPath(type, "Thresholds"));
    if (!answer.Success) Log::Warn(LogTag, "获取[{0}]排行榜分数区间阈值失败,{1}", type, Reason(answer));
    const auto json = Content(answer);
    const bool hasContent = answer.Success && json;
    // A failed read, an empty node and unreadable thresholds all arrive as an empty map, so the
    // receiver can't tell them apart.
    Answer(completed, type, hasContent ? ReadThresholds(type, *json) : OrderedMap<int, std::string>());
}

std::string NodeOf(const std::string& path, const std::string& id) {
    // The exception surfaces where the path is built: in SaveGroupLeaderboard on the caller's
    // thread, in QueryGroupLeaderboardScore on the worker, where it discards the scores gathered
    // so far.
    if (id.empty()) throw std::invalid_argument("an entry without an id");
    return path + "/" + PercentEncode(id) + ".json";
}

}  // namespace

// ---- the boards of all players

bool FireBaseManager::QueryLeaderBoard(LeaderboardType type, Rows onCompleted,
                                       Thresholds loadThresholdCompleted, std::function<void()> onFailed) {
    if (!IsInitialized()) return false;
    Log::Info(LogTag, "正在获取[{0}]排行榜数据...", type);
    Run([=] {
        std::vector<LeaderBoardEntity> rows;
        try {
            const ResultEntity answer = Read(BoardPath(type, "Data"));
            if (!answer.Success) Log::Warn(LogTag, "获取[{0}]排行榜数据失败,{1}", type, Reason(answer));
            if (const auto json = Content(answer); answer.Success && json) rows = ReadRows(*json);
            Log::Info(LogTag, "刷新[{0}]排行榜完成,获取了{1}条记录", type, rows.size());
        } catch (const std::exception& error) {
            Log::Error(LogTag, error.what());
        }
        // A failed read, an empty node and a text that can't be parsed all leave the rows empty
        // and so lead to onFailed. The thresholds are fetched after either outcome, so a receiver
        // must be ready for thresholds without rows.
        if (rows.empty())
            Answer(onFailed);
        else
            Answer(onCompleted, type, rows);
        LoadThresholds(type, loadThresholdCompleted);
    });
    return true;
}

// ---- messages

bool FireBaseManager::GetSystemMessage(Message callBack, std::function<void()> onFailed) {
    if (!IsInitialized()) return false;
    // Taken before the job starts, so the worker needs no access to UserInfo and asks for the
    // player who was signed in at the call.
    const std::string key = UserInfoEx::GetKey(UserInfo::Instance());
    Log::Info(LogTag, "正在查询[" + key + "]系统消息...");
    Run([=] {
        ResultEntity answer;
        try {
            answer = Read(GetPath(OperatorType::SystemMessage, key));
        } catch (const std::exception& error) {
            // An exception is turned into a failed answer, so the branch below handles both kinds
            // of failure and onFailed is called for either.
            answer.SetValue(false, error.what(), {});
        }
        if (!answer.Success) {
            Log::Warn(LogTag, "获取系统消息失败," + Reason(answer));
            return Answer(onFailed);
        }
        const auto content = Content(answer);
        // An empty node is a valid answer: callBack then gets no content, while onFailed is kept
        // for requests that failed.
        Log::Info(LogTag, content ? "查询系统消息返回结果:" + *content : "我的系统消息为空");
        Answer(callBack, content);
    });
    return true;
}

// ---- rounds against others

void FireBaseManager::GetGroudLeaderboardUsers(const std::string& path,
                                               std::function<void(PoolUsers)> callBack) {
    if (!IsInitialized()) return callBack(nullptr);
    Log::Info(LogTag, "正在查询分组排行榜用户列表(路径:" + path + ")...");
    Run([=] {
        PoolUsers users;
        try {
            const ResultEntity answer = Read(path + ".json");
            const auto json = Content(answer);
            if (!answer.Success) {
                Log::Warn(LogTag, "获取分组排行榜用户列表失败," + Reason(answer));
            } else if (!json) {
                Log::Info(LogTag, "分组排行榜用户列表为空");
            } else {
                // Made only once there is content. The receiver gets null after a failed request
                // or for an empty node, but an empty list when the content held no readable
                // member.
                users = std::make_shared<std::vector<GroupLeaderboardDTO>>();
                for (auto& [key, user] : ReadMembers<GroupLeaderboardDTO>(*json)) {
                    user.Id = key;  // nobody speaks for somebody else
                    users->push_back(std::move(user));
                }
                Log::Info(LogTag, "查询分组排行榜用户列表返回了{0}条记录", users->size());
            }
        } catch (const std::exception& error) {
            Log::Error(LogTag, error.what());
        }
        Answer(callBack, users);
    });
}

void FireBaseManager::QueryGroupLeaderboardScore(const std::string& path, std::vector<std::string> ids,
                                                 std::function<void(const PoolScores&)> callBack) {
    if (!IsInitialized()) return callBack({});
    Run([=] {
        // Starts as an empty map rather than as nothing, because nothing tells the receiver that
        // the cloud wasn't ready or that an exception ended the query. An id whose score couldn't
        // be had is just absent from the map.
        PoolScores scores = OrderedMap<std::string, int>();
        try {
            for (const std::string& id : ids) {
                // Looked at before each request, so a long list of ids stops early. This leaves
                // the whole job, and callBack is not called.
                if (!GameContext::IsPlaying) return Log::Info(LogTag, "操作被取消");
                Log::Debug(LogTag, "正在查询[" + id + "]分数(路径:" + path + ")...");
                const ResultEntity answer = Read(NodeOf(path, id));
                if (!answer.Success) Log::Warn(LogTag, "获取[" + id + "]分数失败," + Reason(answer));
                // A failed request and a text that is no number both become -1, which the next
                // line leaves out. A score of 0 is kept.
                const int score = answer.Success ? ExtensionHelper::ToInt(answer.Data.ToString(), -1) : -1;
                if (score >= 0) (*scores)[id] = score;
            }
        } catch (const std::exception& error) {
            Log::Error(LogTag, error.what());
            scores.reset();
        }
        Answer(callBack, scores);
    });
}

bool FireBaseManager::SaveGroupLeaderboard(const std::string& path, const GroupLeaderboardDTO& entity) {
    if (!IsInitialized()) return false;
    Log::Info(LogTag, "保存到分组排行榜用户列表(路径:" + path + ")...");
    Patch(NodeOf(path, entity.Id),
          {{"Id", entity.Id},
           {"Name", entity.Name},
           {"Image", entity.Image},
           {"StartTime", ExtensionHelper::ToDatetimeStr(entity.StartTime)}},
          "保存到分组排行榜用户列表");
    // True says that the write was queued, not that the cloud has it.
    return true;
}

bool FireBaseManager::RenewGroupLeaderboardScore(const std::string& path, const std::string& id, int score) {
    if (!IsInitialized()) return false;
    Log::Info(LogTag, "正在保存[{0}]分组排行榜分数,分数:{1},路径:{2}", id, score, path);
    // The id is a member's name here and not a step of the path, so patching {"p7": 120} leaves
    // the scores of the others alone. QueryGroupLeaderboardScore, given the same path, reads that
    // member back from its own node, path/p7.json.
    Patch(path + ".json", {{id, score}}, "保存[" + id + "]分组排行榜分数");
    return true;
}

}  // namespace Game
