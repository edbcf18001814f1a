#include "online/cloud/social/facebook_account.h"

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/ui/localization_manager.h"

namespace Pellam::Model {

std::string AccountInfoEntity::ToString() const {
    return Fmt("Id:{0},Name:{1},PictureUri:{2},PictureWidth:{3},PictureHeight:{4}", Id, Name, PictureUri,
               PictureWidth, PictureHeight);
}

}  // namespace Pellam::Model

namespace Pellam::ExternalAccount {

namespace {

constexpr auto LogTag = "FacebookAccount";
constexpr size_t MostFriends = 5000;  // a network that never ends its list must not fill the memory
constexpr size_t MostWaitingEvents = 1000;

ValueMap WithoutNulls(ValueMap parameters) {
    for (auto entry = parameters.begin(); entry != parameters.end();)
        entry = entry->second.IsNull() ? parameters.erase(entry) : std::next(entry);
    return parameters;
}

}  // namespace

void FacebookAccount::Initial(std::unique_ptr<SocialKit> kit, const AccountConfig& config) {
    Log::Info(LogTag, "自动上报内购事件:{0}", AutoReportPurchaseEvent);
    _Config = config;
    network = std::move(kit);
    network->Start([this] { AfterStart(); });
}

void FacebookAccount::AfterStart() {
    initialized = true;
    Log::Info(LogTag, "FB初始化完成");
    for (; !_LogCache.empty(); _LogCache.pop_front()) UploadLogCore(_LogCache.front());
}

// ---- in and out

void FacebookAccount::Login(const LoggedIn& loginSuccessCallBack, const Failed& loginFailedCallback) {
    if (!initialized) {
        Log::Warn(LogTag, "请先初始化");
        if (loginFailedCallback) loginFailedCallback(false, LocalizedText("txtCheckNetwork"));
        return;
    }
    Log::Info(LogTag, "正在登陆Facebook...");
    network->LogIn(_Config.NeedPermissons, [=, this](const SocialAnswer& answer) {
        AfterLoggingIn(answer, loginSuccessCallBack, loginFailedCallback);
    });
}

void FacebookAccount::AfterLoggingIn(const SocialAnswer& answer, const LoggedIn& succeeded,
                                     const Failed& failed) {
    const std::string userId = answer.Result["userId"].ToString();
    if (answer.Succeeded() && !userId.empty()) {
        Log::Info(LogTag, "登陆Facebook成功");
        if (succeeded) succeeded(userId, answer.Result["token"].ToString());
        return OnLoginSuccess();
    }
    if (answer.Cancelled)
        Log::Info(LogTag, "用户取消了登陆");
    else
        Log::Error(LogTag, "登陆Facebook失败," + answer.Error);
    if (failed) failed(answer.Cancelled, answer.Error);
}

void FacebookAccount::Logout() {
    if (initialized) network->LogOut();
}

void FacebookAccount::WhenLoggedIn(const std::function<void(bool)>& then) {
    if (initialized && network->IsLoggedIn()) return then(true);
    Login([then](const std::string&, const std::string&) { then(true); },
          [then](bool, const std::string&) { then(false); });
}

// ---- sharing

void FacebookAccount::ShareLink(const std::string& uri, const PostId& shareSuccessCallBack,
                                const Failed& shareFailedCallBack) {
    if (!initialized) return shareFailedCallBack(false, LocalizedText("txtCheckNetwork"));
    network->ShareLink(uri, [=](const SocialAnswer& answer) {
        if (answer.Succeeded()) {
            Log::Info(LogTag, "ShareLink success!");
            return shareSuccessCallBack(answer.Result.ToString());
        }
        Log::Info(LogTag, answer.Cancelled ? "取消了分享" : "分享失败," + answer.Error);
        shareFailedCallBack(answer.Cancelled, answer.Error);
    });
}

// ---- people

void FacebookAccount::GetMyInfo(const Profile& callback) {
    WhenLoggedIn([this, callback](bool loggedIn) {
        if (!loggedIn) return callback(std::nullopt);
        const std::string query = Fmt("me?fields=id,name,picture.width({0}).height({1})",
                                      _Config.PictureWidth, _Config.PictureHeight);
        network->Get(query, [callback](const SocialAnswer& answer) {
            if (!answer.Succeeded()) {
                Log::Info(LogTag, answer.Error);
                return callback(std::nullopt);
            }
            Log::Info(LogTag, "获取我的信息:");
            callback(ParseInfo(answer.Result));
        });
    });
}

void FacebookAccount::GetFriendInGame(const Friends& callback) {
    WhenLoggedIn([this, callback](bool loggedIn) {
        if (!loggedIn) return callback(std::nullopt);
        GetFBFriendInGameCore(Fmt("me/friends?fields=id,name,email,picture.width({0}).height({1})&limit={2}",
                                  _Config.PictureWidth, _Config.PictureHeight, _Config.ItemCountPerRequest),
                              {}, callback);
    });
}

// One page after the other; when one fails, the friends before it are all there are.
void FacebookAccount::GetFBFriendInGameCore(const std::string& uri, std::vector<AccountInfoEntity> list,
                                            const Friends& callback) {
    network->Get(uri, [this, path = uri.substr(0, uri.find('?')), list = std::move(list),
                       callback](const SocialAnswer& answer) mutable {
        if (!answer.Succeeded()) {
            Log::Info(LogTag, answer.Error);
            return callback(list);
        }
        Log::Info(LogTag, "【获取我的游戏朋友】uri:" + path);
        const auto* people = answer.Result["data"].If<ValueList>();
        if (people)
            for (const Value& account : *people) list.push_back(ParseInfo(account));
        const std::string next = answer.Result["paging"]["next"].ToString();
        const bool isLast = next.empty() || !people || people->empty() || list.size() >= MostFriends;
        if (isLast) return callback(list);
        GetFBFriendInGameCore(next, std::move(list), callback);
    });
}

AccountInfoEntity FacebookAccount::ParseInfo(const Value& account) {
    const Value& picture = account["picture"]["data"];
    const auto length = [&picture](const char* name) -> std::optional<float> {
        const int pixels = ExtensionHelper::ToInt(picture[name].ToString());
        return pixels > 0 ? std::optional(static_cast<float>(pixels)) : std::nullopt;
    };
    return {.Id = account["id"].ToString(),
            .Name = account["name"].ToString(),
            .PictureUri = picture["url"].ToString(),
            .PictureWidth = length("width"),
            .PictureHeight = length("height")};
}

// ---- events

void FacebookAccount::UploadLog(const EventEntity& entity) {
    if (initialized) return UploadLogCore(entity);
    if (_LogCache.size() >= MostWaitingEvents) _LogCache.pop_front();
    _LogCache.push_back(entity);
}

void FacebookAccount::UploadLogCore(const EventEntity& entity) {
    const auto& given = entity.Parameters();
    const auto number = [&given](const char* name) {
        const auto found = given.find(name);
        return found == given.end() ? std::nullopt : Decimal::Parse(found->second.ToString());
    };
    const ValueMap parameters = WithoutNulls(entity.GetAllParameters());
    std::string name = EnumName(entity.EventCategory);
    std::optional<double> sum;
    if (entity.EventCategory == EventCategory::Rate) {
        name = "fb_mobile_rate";
        if (const auto stars = number("Star")) sum = stars->ToDouble();
    } else if (entity.EventCategory == EventCategory::EndPlay) {
        name = "fb_mobile_level_achieved";
    } else if (entity.EventCategory == EventCategory::PurchaseSuccess) {
        const Decimal money = number("Money").value_or(Decimal());
        sum = money.ToDouble();
        if (!AutoReportPurchaseEvent) network->LogPurchase(money, "USD", parameters);
    }
    network->LogEvent(name, sum, parameters);
    Log::Debug(LogTag, "上传事件" + name);
}

}  // namespace Pellam::ExternalAccount
