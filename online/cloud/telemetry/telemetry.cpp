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
    std::atomic<bool> hasCome = false;
};

// `kept` at the head are spared.
template <class T>
void MakeRoom(std::deque<T>& queue, size_t kept = 0) {
    if (queue.size() >= MostWaiting) queue.erase(queue.begin() + static_cast<std::ptrdiff_t>(kept));
}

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

}  // namespace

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
    int& next = UserInfo::Instance().SerialNo;
    const int serialNo = next;
    next = serialNo == std::numeric_limits<int>::max() ? 0 : serialNo + 1;
    return serialNo;
}

void Telemetry::UploadEvent(const EventEntity& entity) {
    const int serialNo = GetEventSerialNo();
    Log::Info(LogTag, "收集事件,事件序号:{0},类别:{1},子类别:{2},三级分类:{3},发生时间:{4},备注:{5},参数:{6}",
              serialNo, entity.EventCategory, entity.SubCategory, entity.ThirdCategory,
              ExtensionHelper::ToDatetimeStr(entity.Time), entity.Remark,
              ExtensionHelper::ToStr(entity.Parameters()));
    MakeRoom(_EventQueue);
    _EventQueue.push_back(entity);
    _EventQueue.back().EventSerialNo = serialNo;
    const ConfigHelper& config = ConfigHelper::Instance();
    if (config.IsEnableBigQuery && entity.EventCategory != EventCategory::Marketing)
        AddRow(AnalyticsRows::OfEvent(entity, serialNo));
    if (config.FBReportEvent)
        ThreadManager::Action([entity] { ExternalAccount::FacebookAccount::Instance().UploadLog(entity); });
}

void Telemetry::UpLoadException(const std::string& title, const std::string& exception, ValueMap parameters) {
    const UserInfo& user = UserInfo::Instance();
    const int serialNo = GetEventSerialNo();
    parameters["UserId"] = user.UserId;
    if (!user.FacebookId.empty()) parameters["FacebookId"] = user.FacebookId;
    parameters["SerialNo"] = serialNo;
    if (ConfigHelper::Instance().IsEnableBigQuery)
        AddRow(AnalyticsRows::OfException(title, exception, parameters, serialNo));
    MakeRoom(_ExceptionQueue);
    _ExceptionQueue.push_back({title, exception, std::move(parameters)});
}

void Telemetry::AddRow(ValueMap row) {
    MakeRoom(_LogQueue, sending);
    _LogQueue.push_back(std::move(row));
}

// ---- the deliveries

Routine Telemetry::Check() {
    for (;;) {
        co_await RealSeconds(CheckInterval);
        if (!PlatformTool::CheckNetworkAvailable()) continue;
        if (events.Ended() && !_EventQueue.empty())
            events = Routines::Start(UploadEventCore(), nullptr, nullptr);
        if (exceptions.Ended() && !_ExceptionQueue.empty())
            exceptions = Routines::Start(UploadExceptionCore(), nullptr, nullptr);
        if (!_IsBusy) UploadLogCore();
    }
}

Routine Telemetry::UploadEventCore() {
    while (!_EventQueue.empty() && FirebaseHelper::Instance().CheckInitial()) {
        const auto [name, parameters] = ForAnalytics(_EventQueue.front());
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
    const ConfigHelper& config = ConfigHelper::Instance();
    if (!config.IsEnableBigQuery || _LogQueue.empty() || UserInfo::Instance().UserId.empty()) return;
    const GoogleCloudApi& table = GoogleCloudApi::Instance();
    if (!table.IsInitialized()) return Log::Info(LogTag, "Google Cloud Api未初始化");
    if (!table.IsLogin()) return LogIn();
    Routines::Start(Post(config.GoogleCloudApiUrl), nullptr, nullptr);
}

Routine Telemetry::Post(std::string url) {
    _IsBusy = true;
    const auto answer = std::make_shared<Answer<ResultEntity>>();
    ThreadManager::RunOnChildThread([answer, url, batch = TakeBatch()] {
        answer->content = GoogleCloudApi::Instance().Post(url, batch);
        answer->hasCome = true;
    });
    const auto hasCome = [answer] { return answer->hasCome.load(); };
    co_await Until(hasCome);
    AfterPost(answer->content);
}

void Telemetry::LogIn() {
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
    const double pause = CheckInterval * std::exp2(std::min(_ContinusErrorTimes - 1, 10));
    nextLogin = success ? 0 : Clock::Current().RealSeconds() + std::min(pause, LongestLoginPause) - 1;
}

void Telemetry::GiveUpTable() {
    const std::string remark = Fmt("登陆Google Coud Api失败超出最大次数({0}),不再重试", _MaxErrorTimes);
    Log::Error(LogTag, remark);
    ConfigHelper::Instance().IsEnableBigQuery = false;
    _LogQueue.clear();
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(LogTag, EventCategory::Exception, "登陆Google Coud Api", "", remark));
}

// Events from before the player had an id get it now.
std::string Telemetry::TakeBatch() {
    const size_t first = sending;
    sending = std::min(_LogQueue.size(), first + BatchSize);
    ValueList rows;
    for (size_t i = first; i < sending; ++i) {
        Value& userId = _LogQueue[i]["UserId"];
        if (userId.ToString().empty()) userId = UserInfo::Instance().UserId;
        rows.push_back(ValueMap{{"json", _LogQueue[i]}});
    }
    return WriteJson(ValueMap{{"rows", std::move(rows)}});
}

void Telemetry::AfterPost(const ResultEntity& result) {
    _IsBusy = false;
    const size_t sent = std::exchange(sending, 0);
    Value answer;
    try {
        if (result.Success)
            answer = ParseJson(result.Data.ToString().empty() ? "{}" : result.Data.ToString());
    } catch (const JsonError& error) {
        return Log::Error(LogTag, error.what());
    }
    if (!result.Success) return Log::Warn(LogTag, "上传失败," + result.ErrorMsg.value_or(""));
    const auto* refused = answer["insertErrors"].If<ValueList>();
    if (refused && !refused->empty()) {
        Log::Warn(LogTag, "上传失败," + WriteJson(answer["insertErrors"]));
        return Forget(*refused);
    }
    Log::Debug(LogTag, "上传成功," + answer["kind"].ToString());
    _LogQueue.erase(_LogQueue.begin(), _LogQueue.begin() + static_cast<std::ptrdiff_t>(sent));
}

// A refused row keeps the others of its batch from the table: they are sent again without it. Those that were
// stopped only because of another one are no worse than the rest.
void Telemetry::Forget(const ValueList& refused) {
    std::set<int, std::greater<>> bad;
    for (const Value& entry : refused) {
        const auto* errors = entry["errors"].If<ValueList>();
        const bool isStopped = errors && !errors->empty() && errors->front()["reason"] == Value("stopped");
        if (const int* index = entry["index"].If<int>(); index && !isStopped) bad.insert(*index);
    }
    for (const int index : bad)
        if (index >= 0 && index < static_cast<int>(std::min(BatchSize, _LogQueue.size())))
            _LogQueue.erase(_LogQueue.begin() + index);
}

void Telemetry::Quit() {
    const ConfigHelper& config = ConfigHelper::Instance();
    if (!config.IsEnableBigQuery || !GoogleCloudApi::Instance().IsInitialized()) return;
    if (UserInfo::Instance().UserId.empty() || sending == _LogQueue.size()) return;
    ThreadManager::RunOnChildThread([url = config.GoogleCloudApiUrl,
                                     batch = TakeBatch()] { GoogleCloudApi::Instance().Post(url, batch); },
                                    ThreadPool::AtEnd::Finish);
}

}  // namespace Game
