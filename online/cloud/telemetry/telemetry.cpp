/*
 * Queues events, fault reports and table rows in memory and drains them on a timer. What comes in
 * is numbered and enqueued; Check wakes every few seconds and, when there is a network, starts the
 * drains. Analytics gets its entries one per frame, while rows go out in batches from a worker
 * thread. Login and Post share _IsBusy, so Check starts one such request at a time. Those workers
 * touch neither queues nor flags: they fill a shared answer, for which a routine waits.
 */
#include "online/cloud/telemetry/telemetry.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>
#include <set>

#include "engine/basics/clock.h"
#include "engine/basics/json.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/platform/platform_tool.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "online/cloud/sdk/firebase_helper.h"
#include "online/cloud/social/facebook_account.h"
#include "online/cloud/telemetry/analytics_rows.h"
#include "online/cloud/telemetry/google_cloud_api.h"

namespace Game {

namespace {

constexpr auto LogTag = "CacheHelper";
constexpr float CheckInterval = 5;  // seconds
constexpr int _MaxErrorTimes = 50;
constexpr double LongestLoginPause = 120;  // seconds; 51 failures then take more than an hour
constexpr size_t BatchSize = 51;
constexpr size_t MostWaiting = 4000;

// Of a worker. It doesn't come through the dispatcher, whose turns are for what players wait for.
template <class T>
struct Answer {
    T content{};
    // Set last by the worker: whoever reads true here also sees the finished content.
    std::atomic<bool> hasCome = false;
};

// The oldest entry makes room, so a queue never holds more than 4000 however long the network is
// away.
template <class T>
void Enqueue(std::deque<T>& queue, T entry) {
    if (queue.size() >= MostWaiting) queue.pop_front();
    queue.push_back(std::move(entry));
}

// Marketing events go under their subcategory, ad revenue under a fixed name, the rest under their
// category. The revenue is parsed from ThirdCategory: "0.012" gives the value 0.012, and text that
// is no number gives 0.
std::pair<std::string, ValueMap> ForAnalytics(const EventEntity& entity) {
    if (entity.EventCategory == EventCategory::Marketing)
        return {entity.SubCategory, entity.GetAllParameters()};
    if (entity.EventCategory != EventCategory::AdRevenue)
        return {EnumName(entity.EventCategory), entity.GetAllParameters()};
    const auto parameter = [&](const char* name) {
        const auto found = entity.Parameters().find(name);
        return found == entity.Parameters().end() ? Value() : found->second;
    };
    return {"Ad_Impression_Revenue",
            {{"value", ParseFloat(entity.ThirdCategory).value_or(0)},
             {"currency", parameter("Currency")},
             {"precisionType", parameter("PrecisionType")},
             {"adNetwork", parameter("AdPlatform")}}};
}

// A row that the table itself refuses would keep others from it for ever: they are sent again without it.
// What was stopped only because of another row is no worse than the rest.
void Forget(const ValueList& refused, std::vector<ValueMap>& batch) {
    // Descending, so that erasing one row doesn't shift those still to be erased: of 2 and 5, row
    // 5 goes first and 2 keeps its place. A set also keeps a row named twice from being erased
    // twice.
    std::set<int, std::greater<>> bad;
    for (const Value& entry : refused) {
        const auto* errors = entry["errors"].If<ValueList>();
        const bool isStopped = errors && !errors->empty() && errors->front()["reason"] == Value("stopped");
        if (const int* index = entry["index"].If<int>(); index && !isStopped) bad.insert(*index);
    }
    for (const int index : bad)
        if (index >= 0 && index < static_cast<int>(batch.size())) batch.erase(batch.begin() + index);
}

// Rows keep the order of the batch, because Forget uses the indexes in the answer as positions in
// it.
std::string InsertRequest(const std::vector<ValueMap>& batch) {
    ValueList rows;
    for (const ValueMap& row : batch) rows.push_back(ValueMap{{"json", row}});
    return WriteJson(ValueMap{{"rows", std::move(rows)}});
}

}  // namespace

// Call it once: a second call would add the listeners again, and each event would be queued twice.
void Telemetry::Start() {
    ITelemetry::Use(*this);
    EventLog& log = EventLog::Instance();
    log.OnEvent.push_back([this](const EventEntity& entity) { UploadEvent(entity); });
    log.OnExceptionOccurred.push_back(
        [this](const std::string& title, const std::string& exception, const ValueMap& parameters) {
            UpLoadException(title, exception, parameters);
        });
    Routines::Start(Check(), nullptr, nullptr);
}

// ---- what comes in

int Telemetry::GetEventSerialNo() {
    // Events and fault reports share this counter, which lives in the user's record. With 7
    // stored, 7 is returned and 8 kept. The largest int is followed by 0, as adding 1 would
    // overflow.
    int& next = UserInfo::Instance().SerialNo;
    const int serialNo = next;
    next = serialNo == std::numeric_limits<int>::max() ? 0 : serialNo + 1;
    return serialNo;
}

void Telemetry::UploadEvent(EventEntity entity) {
    const int serialNo = entity.EventSerialNo = GetEventSerialNo();
    Log::Info(LogTag, "收集事件,事件序号:{0},类别:{1},子类别:{2},三级分类:{3},发生时间:{4},备注:{5},参数:{6}",
              serialNo, entity.EventCategory, entity.SubCategory, entity.ThirdCategory,
              ExtensionHelper::ToDatetimeStr(entity.Time), entity.Remark,
              ExtensionHelper::ToStr(entity.Parameters()));
    Enqueue(_EventQueue, entity);
    const ConfigHelper& config = ConfigHelper::Instance();
    if (config.IsEnableBigQuery && entity.EventCategory != EventCategory::Marketing)
        Enqueue(_LogQueue, AnalyticsRows::OfEvent(entity, serialNo));
    if (config.FBReportEvent)
        ThreadManager::Action([entity] { ExternalAccount::FacebookAccount::Instance().UploadLog(entity); });
}

void Telemetry::UpLoadException(const std::string& title, const std::string& exception, ValueMap parameters) {
    const UserInfo& user = UserInfo::Instance();
    const int serialNo = GetEventSerialNo();
    parameters["UserId"] = user.UserId;
    if (!user.FacebookId.empty()) parameters["FacebookId"] = user.FacebookId;
    parameters["SerialNo"] = serialNo;
    // The row has to be built before parameters is moved into the queue below. Analytics gets the
    // fault even when the table is switched off.
    if (ConfigHelper::Instance().IsEnableBigQuery)
        Enqueue(_LogQueue, AnalyticsRows::OfException(title, exception, parameters, serialNo));
    Enqueue(_ExceptionQueue, {title, exception, std::move(parameters)});
}

// ---- the deliveries

// What has not been delivered by the next check is delivered twice as fast from then on.
Routine Telemetry::Check() {
    for (;;) {
        co_await RealSeconds(CheckInterval);
        if (!PlatformTool::CheckNetworkAvailable()) continue;
        Routines::Start(UploadEventCore(), nullptr, nullptr);
        Routines::Start(UploadExceptionCore(), nullptr, nullptr);
        if (!_IsBusy) UploadLogCore();
    }
}

Routine Telemetry::UploadEventCore() {
    while (!_EventQueue.empty() && FirebaseHelper::Instance().CheckInitial()) {
        const auto [name, parameters] = ForAnalytics(_EventQueue.front());
        // Popped before the routine pauses, since the next check may start a second routine on
        // this queue, which must not find the same event.
        _EventQueue.pop_front();
        FirebaseHelper::Instance().Event(name, parameters);
        co_await NextFrame();
    }
}

Routine Telemetry::UploadExceptionCore() {
    while (!_ExceptionQueue.empty() && FirebaseHelper::Instance().CheckInitial()) {
        const Report report = std::move(_ExceptionQueue.front());
        _ExceptionQueue.pop_front();
        FirebaseHelper::Instance().ReportException(report.title, report.exception, report.parameters);
        co_await NextFrame();
    }
}

// ---- the table

void Telemetry::UploadLogCore() {
    // Rows wait in the queue until the player has an id and the login stands. A login uses up this
    // turn, and the batch is taken at a later check, so a failed login takes nothing from the
    // queue.
    const ConfigHelper& config = ConfigHelper::Instance();
    if (!config.IsEnableBigQuery || UserInfo::Instance().UserId.empty()) return;
    const GoogleCloudApi& table = GoogleCloudApi::Instance();
    if (!table.IsInitialized()) return Log::Info(LogTag, "Google Cloud Api未初始化");
    if (!table.IsLogin()) return LogIn();
    if (std::vector<ValueMap> batch = TakeBatch(); !batch.empty())
        Routines::Start(Post(config.GoogleCloudApiUrl, std::move(batch)), nullptr, nullptr);
}

// Events from before the player had an id get it now.
std::vector<ValueMap> Telemetry::TakeBatch() {
    std::vector<ValueMap> batch;
    // The pop in the loop header also runs after continue, so a row leaves the queue whether or
    // not it had an id.
    for (; !_LogQueue.empty() && batch.size() < BatchSize; _LogQueue.pop_front()) {
        ValueMap& row = batch.emplace_back(std::move(_LogQueue.front()));
        if (!row["UserId"].ToString().empty()) continue;
        row["UserId"] = UserInfo::Instance().UserId;
        Log::Debug(LogTag, "补充UserId,事件:" + ExtensionHelper::ToStr(row));
    }
    return batch;
}

Routine Telemetry::Post(std::string url, std::vector<ValueMap> batch) {
    _IsBusy = true;
    const auto answer = std::make_shared<Answer<ResultEntity>>();
    ThreadManager::RunOnChildThread([answer, url, rows = InsertRequest(batch)] {
        answer->content = GoogleCloudApi::Instance().Post(url, rows);
        answer->hasCome = true;
    });
    const auto hasCome = [answer] { return answer->hasCome.load(); };
    co_await Until(hasCome);
    _IsBusy = false;
    if (HaveArrived(answer->content, batch)) co_return;
    // HaveArrived has taken out the rows that the table refused; the others go to the back. If the
    // queue is full, each pushes out the oldest entry.
    for (ValueMap& row : batch) Enqueue(_LogQueue, std::move(row));
}

// False means that whatever is left in the batch goes again. An answer that isn't JSON leaves the
// whole batch, as it can't tell which rows were refused, and is reported as a fault of its own.
bool Telemetry::HaveArrived(const ResultEntity& result, std::vector<ValueMap>& batch) {
    if (!result.Success) {
        Log::Warn(LogTag, "上传失败," + result.ErrorMsg.value_or(""));
        return false;
    }
    const std::string text = result.Data.ToString();
    if (text.empty()) {
        Log::Info(LogTag, "上传成功,返回数据为空");
        return true;
    }
    try {
        const Value answer = ParseJson(text);
        const auto* refused = answer["insertErrors"].If<ValueList>();
        if (!refused || refused->empty()) {
            Log::Debug(LogTag, "上传成功," + answer["kind"].ToString());
            return true;
        }
        Log::Warn(LogTag, "上传失败," + WriteJson(answer["insertErrors"]));
        Forget(*refused, batch);
    } catch (const JsonError& error) {
        Log::Error(LogTag, error.what());
        Enqueue(_ExceptionQueue, {"上传数据到BigQuery", error.what(), {}});
    }
    return false;
}

void Telemetry::LogIn() {
    // The limit is passed by failure 51, so the next check after that one gives up.
    if (_ContinusErrorTimes > _MaxErrorTimes) return GiveUpTable();
    if (Clock::Current().RealSeconds() < nextLogin) return;
    if (_ContinusErrorTimes > 0) Log::Info(LogTag, "正在进行第{0}次重试...", _ContinusErrorTimes);
    Routines::Start(TryLogin(), nullptr, nullptr);
}

Routine Telemetry::TryLogin() {
    _IsBusy = true;
    const auto answer = std::make_shared<Answer<bool>>();
    ThreadManager::RunOnChildThread([answer] {
        answer->content = GoogleCloudApi::Instance().Login();
        answer->hasCome = true;
    });
    const auto hasCome = [answer] { return answer->hasCome.load(); };
    co_await Until(hasCome);
    AfterLogin(answer->content);
}

// A service that is gone is asked less and less often.
void Telemetry::AfterLogin(bool success) {
    _IsBusy = false;
    _ContinusErrorTimes = success ? 0 : _ContinusErrorTimes + 1;
    // Failures 1 to 5 wait 5, 10, 20, 40 and 80 seconds, later ones 120, each less one second.
    // Without that second, the check due at just that moment could come slightly too early and
    // lose another interval.
    const double pause = CheckInterval * std::exp2(std::min(_ContinusErrorTimes - 1, 10));
    nextLogin = success ? 0 : Clock::Current().RealSeconds() + std::min(pause, LongestLoginPause) - 1;
}

void Telemetry::GiveUpTable() {
    const std::string remark = Fmt("登陆Google Coud Api失败超出最大次数({0}),不再重试", _MaxErrorTimes);
    Log::Error(LogTag, remark);
    // Switched off before the event is logged, so that UploadEvent makes no new row for a table
    // that is given up. The failure count stays, so switching it on again without a login leads
    // straight back here.
    ConfigHelper::Instance().IsEnableBigQuery = false;
    _LogQueue.clear();
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::Exception, "登陆Google Coud Api", "", remark));
}

void Telemetry::Quit() {
    const ConfigHelper& config = ConfigHelper::Instance();
    if (!config.IsEnableBigQuery || !GoogleCloudApi::Instance().IsInitialized()) return;
    if (UserInfo::Instance().UserId.empty() || _LogQueue.empty()) return;
    // One last batch of up to 51 rows, sent without a look at the network or _IsBusy. Post logs in
    // by itself when needed. The answer isn't read, so rows that fail are not queued again.
    ThreadManager::RunOnChildThread(
        [url = config.GoogleCloudApiUrl, rows = InsertRequest(TakeBatch())] {
            GoogleCloudApi::Instance().Post(url, rows);
        },
        ThreadPool::AtEnd::Finish);
}

}  // namespace Game
