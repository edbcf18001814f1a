/*
 * Starts the connection to the cloud and then serves events, crash reports, files and the remote
 * configuration. Initial checks the service's health on a worker thread, and AfterCheck takes the
 * result on the main thread, where the state is changed. The other calls ask CheckInitial first:
 * if the cloud isn't ready, it may begin a new attempt, but the call itself is dropped and not
 * queued. Uploads and downloads share one sign-in, whose token is renewed shortly before it
 * expires or when it is refused.
 */
#include "online/cloud/sdk/firebase_helper.h"

#include "engine/basics/clock.h"
#include "engine/platform/http.h"
#include "engine/platform/open_url.h"
#include "engine/platform/shipped_settings.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/json.h"
#include "framework/core/reports/log.h"
#include "online/cloud/http/firebase_api.h"
#include "online/cloud/sdk/recorder.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "FireBaseHelper";
constexpr auto Timeout = std::chrono::seconds(10);
// A token counts as expired this much earlier, so that it doesn't run out while a request is under
// way.
constexpr double TokenMargin = 60;  // seconds

std::string SdkUrl(const char* service) {
    return ShippedSetting("firebase_sdk_url") + "/" + service;
}

// Why a request failed, without its address: that may hold a key.
std::string Reason(const HttpResponse& response) {
    return response.status ? Fmt("HTTP {0}", response.status) : response.error;
}

// Without what is null; dates as texts.
ValueMap Known(const ValueMap& parameters) {
    ValueMap known;
    for (const auto& [name, value] : parameters) {
        const auto* time = value.If<DateTime>();
        if (!value.IsNull()) known[name] = time ? Value(ExtensionHelper::ToDatetimeStr(*time)) : value;
    }
    return known;
}

// The player's own, anonymous way in, which the files ask for.
class SignIn {
public:
    // Signs in first, and anew when the service has forgotten the player.
    HttpResponse Send(HttpRequest request) {
        // Put last, so that back() below finds this header again and replaces it instead of adding
        // a second one.
        request.headers.push_back(Authorization());
        const HttpResponse answer = SendHttpAndWait(request);
        // Only a 401 leads to another try, and to just one: the second answer is returned whatever
        // it says.
        if (answer.status != 401) return answer;
        request.headers.back() = Authorization(request.headers.back());
        return SendHttpAndWait(request);
    }

private:
    std::string Authorization(const std::string& refused = "") {
        // Held during the sign-in request too, so that threads in need of a token at the same time
        // wait for one sign-in and then share its result.
        const std::lock_guard lock(signingIn);
        // Forces a new sign-in only if the refused token is still the current one. If another
        // thread has renewed it meanwhile, the two differ and the new one is used.
        if (token == refused) expires = 0;
        const double now = Clock::Current().RealSeconds();
        if (now < expires) return token;
        const HttpResponse answer =
            SendHttpAndWait({.url = SdkUrl("sign-in"), .method = "POST", .timeout = Timeout});
        // Send passes this on to the catch of the download or upload, which treats it like any
        // other failure.
        if (!answer.Succeeded()) throw std::runtime_error("登陆FireBase发生了错误, " + Reason(answer));
        const Value content = ParseJson(answer.body);
        token = "Authorization: Bearer " + content["access_token"].ToString();
        // Counted from before the request, so its duration isn't added to the token's life. An
        // `expires_in` of 3600 gives 3540 seconds of use. Without a readable number it is 0 - 60,
        // already over, and the next request signs in anew.
        expires = now + ParseFloat(content["expires_in"].ToString()).value_or(0) - TokenMargin;
        Log::Info(LogTag, "Login FireBase success," + content["user_id"].ToString());
        return token;
    }

    std::mutex signingIn;
    std::string token;
    double expires = 0;
};

SignIn& Player() {
    // One for the whole process, so that all files share the token. C++ constructs it only once,
    // even when several threads arrive together.
    static SignIn player;
    return player;
}

}  // namespace

// ---- the start

void FirebaseHelper::Initial(const FirebaseConfig& fireBaseConfig,
                             std::function<void()> initialCompletedCallBack, std::function<void()> failed) {
    // Once the cloud is ready or known to be unsupported, neither callback is called.
    if (!_Enable || initialized) return;
    if (_IsInitializing) return Log::Info(LogTag, "已在初始化...");
    _Config = fireBaseConfig;
    // A missing callback leaves the earlier one in place, so CheckInitial can try again without
    // losing whoever is waiting.
    if (initialCompletedCallBack) whenReady = std::move(initialCompletedCallBack);
    if (failed) whenFailed = std::move(failed);
    // Returns before _IsInitializing is set, so that a later call isn't taken for one during a
    // running check.
    if (ShippedSetting("firebase_sdk_url").empty()) return TellFailure();
    _IsInitializing = true;
    FirebaseApi::Instance().Initial(
        {.ServiceAccount = _Config->ServiceAccountEmail,
         .Url = _Config->Url,
         .ApiKey = _Config->ApiKey,
         .CerFileBytes = _Config->CerFileBytes.empty() ? std::nullopt : std::optional(_Config->CerFileBytes),
         .Scope = _Config->Scope});
    Log::Info(LogTag, "正在初始化...");
    ThreadManager::RunOnChildThread([this] {
        // Stays empty when the request fails or throws, which AfterCheck tells apart from a status
        // that the service has named.
        std::string status;
        try {
            const HttpResponse answer = SendHttpAndWait({.url = SdkUrl("health"), .timeout = Timeout});
            if (answer.Succeeded()) status = ParseJson(answer.body)["status"].ToString();
        } catch (const std::exception& error) {
            Log::Error(LogTag, error.what());
        }
        ThreadManager::Action([this, status] { AfterCheck(status); });
    });
}

void FirebaseHelper::AfterCheck(const std::string& status) {
    _IsInitializing = false;
    if (status != "Available") {
        // An empty status leaves _Enable true. A named one other than `Available` makes it false,
        // and Initial then returns at once from now on.
        _Enable = status.empty();  // then the next call tries again
        Log::Error(LogTag, _Enable ? "初始化失败" : "缺少Firebase正常运行所需要的的依赖:" + status);
        return TellFailure();
    }
    Log::Info(LogTag, "初始化完成");
    initialized = true;
    // Emptied before the call, so it runs only once, even if the callback itself comes back to
    // Initial.
    if (const auto ready = std::exchange(whenReady, nullptr)) ready();
}

void FirebaseHelper::TellFailure() const {
    // Unlike whenReady it is kept, because several attempts can fail and each failure is told.
    if (whenFailed) whenFailed();
}

bool FirebaseHelper::CheckInitial() {
    if (initialized) return true;
    if (!_Enable) {
        Log::Error(LogTag, "当前环境不支持FireBase");
    } else if (_IsInitializing) {
        Log::Info(LogTag, "已在初始化");
    } else {
        Log::Info(LogTag, "没有初始化");
        // Initial assigns its argument to _Config, so it gets a copy and not a reference to that
        // same object. Before the first Initial there is no configuration, and nothing is started.
        if (_Config) Initial(FirebaseConfig(*_Config), nullptr);
    }
    // Also false right after an attempt has begun, as its result arrives only later.
    return false;
}

// ---- analytics and crash reports

void FirebaseHelper::Event(const std::string& name, const ValueMap& parameters) {
    if (CheckInitial()) Recorder::Record("analytics", name, {{"Parameters", Known(parameters)}});
}

void FirebaseHelper::ReportException(const std::string& title, const std::string& exception,
                                     const ValueMap& parameters) {
    if (!CheckInitial()) return;
    Log::Info(LogTag, "上传异常信息,标题:" + title);
    Recorder::Record("crashes", title, {{"Exception", exception}, {"Parameters", Known(parameters)}});
}

void FirebaseHelper::StartCloudMessage(const std::function<void(const std::string&)>&,
                                       const std::function<void(const FCMsg&)>&) {
    CheckInitial();
}

// ---- files

std::string FirebaseHelper::FileUrl(const std::string& folderName, const std::string& fname) const {
    // Reads _Config without a check, so callers need a true CheckInitial first. Encoding each part
    // by itself keeps the slash between them a separator.
    return _Config->StoreBucket + "/" + PercentEncode(folderName) + "/" + PercentEncode(fname);
}

void FirebaseHelper::DownloadBytes(const std::string& folderName, const std::string& fname,
                                   Downloaded completedCallBack, Failed failedCallBack) {
    if (!CheckInitial()) return;
    Log::Info(LogTag, "正在从目录[" + folderName + "]下载文件 " + fname + " ...");
    // The address is built here, on the main thread. The worker gets copies and doesn't touch this
    // object.
    ThreadManager::RunOnChildThread([url = FileUrl(folderName, fname), completedCallBack, failedCallBack] {
        // Stays 100 for a failed sign-in, a timeout or a bad status. Only a 404 makes it -1, which
        // lets a caller pass over a missing file.
        int code = 100;
        std::string message;
        try {
            const HttpResponse answer = Player().Send({.url = url, .timeout = Timeout});
            if (answer.Succeeded()) {
                Log::Info(LogTag, "下载文件字节数:{0}", answer.body.size());
                // Still inside the try, so an exception from the callback ends up in
                // failedCallBack with code 100.
                if (completedCallBack) completedCallBack(answer.body);
                return;
            }
            message = Reason(answer);
            if (answer.status == 404) code = -1;
        } catch (const std::exception& error) {
            message = error.what();
        }
        Log::Error(LogTag, "下载文件失败");
        if (code == -1) Log::Info(LogTag, "找不到相应的资源");
        if (failedCallBack) failedCallBack(code, message);
    });
}

void FirebaseHelper::UploadFile(const std::string& folderName, const std::string& fileName,
                                std::string bytes) {
    // Empty content is turned away first, without even trying to start the cloud.
    if (bytes.empty() || !CheckInitial()) return;
    Log::Info(LogTag, "正在上传文件[" + fileName + "]到目录[" + folderName + "] ...");
    ThreadManager::RunOnChildThread([url = FileUrl(folderName, fileName), fileName,
                                     bytes = std::move(bytes)] {
        try {
            const HttpResponse answer = Player().Send({.url = url,
                                                       .method = "PUT",
                                                       .headers = {"Content-Type: application/octet-stream"},
                                                       .body = bytes,
                                                       .timeout = Timeout});
            // Thrown so that a refused upload ends in the same catch as one that never got
            // through. It is logged, and the caller isn't told.
            if (!answer.Succeeded()) throw std::runtime_error(Reason(answer));
            Log::Info(LogTag, "上传文件[{0}]成功,字节数:{1}", fileName, bytes.size());
        } catch (const std::exception& error) {
            Log::Error(LogTag, std::string("上传文件发生异常,") + error.what());
        }
    });
}

// ---- the remote configuration

void FirebaseHelper::FetchRemoteConfigAsync(std::function<void(const TextMap&)> onCompleted) {
    if (!CheckInitial()) return;
    Log::Info(LogTag, "正在获取远程配置...");
    const double now = Clock::Current().RealSeconds();
    // The interval is in minutes, the clock in seconds. With 5 minutes, a call 200 seconds after
    // the last fetch gets the stored answer at once, and one after 300 seconds asks anew.
    if (lastFetch && now - *lastFetch < _Config->MinRenewIntervalInRemoteConfig * 60)
        return onCompleted(lastRemoteConfig);
    ThreadManager::RunOnChildThread([this, now, onCompleted] {
        try {
            const HttpResponse answer = SendHttpAndWait({.url = SdkUrl("configuration"), .timeout = Timeout});
            if (!answer.Succeeded()) throw std::runtime_error(Reason(answer));
            const auto fetched = JSon::Deserialize<TextMap>(answer.body);
            // Answer and time change together on the main thread, where the check above reads
            // them. A failure changes neither, so the next call asks again without waiting for the
            // interval.
            ThreadManager::Action([this, now, onCompleted, fetched] {
                lastRemoteConfig = fetched;
                lastFetch = now;
                Log::Info(LogTag, "远程配置项总数:{0}", fetched.size());
                onCompleted(fetched);
            });
        } catch (const std::exception& error) {
            Log::Info(LogTag, std::string("获取远程配置发生异常,") + error.what());
        }
    });
}

}  // namespace Pellam
