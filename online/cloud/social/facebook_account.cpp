/*
 * Puts a SocialKit behind the game's account interface and turns its answers into callbacks for
 * login, sharing, profile and friends. Initial has to come first, as it brings the network;
 * `initialized` turns true only once the kit reports that it has started. Until then logins and
 * shares fail at once with a message, while events wait in `_LogCache` and are sent by AfterStart.
 * Questions about people pass through WhenLoggedIn, then to the network, and their answers through
 * ParseInfo.
 */
#include "online/cloud/social/facebook_account.h"

#include <algorithm>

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
constexpr int MostPages = 100;  // a network that never ends its list must not fill the memory
constexpr size_t MostWaitingEvents = 1000;

// Works on its own copy, so the event keeps its nulls. erase returns the entry after the removed
// one, so the loop steps forward itself only past entries that it keeps.
ValueMap WithoutNulls(ValueMap parameters) {
    for (auto entry = parameters.begin(); entry != parameters.end();)
        entry = entry->second.IsNull() ? parameters.erase(entry) : std::next(entry);
    return parameters;
}

SocialKit::Answer AfterShare(const FacebookAccount::PostId& succeeded,
                             const FacebookAccount::Failed& failed) {
    // Captures copies of both callbacks, since the answer may come long after the caller's own are
    // gone. Either may be empty.
    return [=](const SocialAnswer& answer) {
        if (answer.Succeeded()) {
            Log::Info(LogTag, "ShareLink success!");
            if (succeeded) succeeded(answer.Result.ToString());
            return;
        }
        Log::Info(LogTag, answer.Cancelled ? "取消了分享" : "分享失败," + answer.Error);
        if (failed) failed(answer.Cancelled, answer.Error);
    };
}

}  // namespace

void FacebookAccount::Initial(std::unique_ptr<SocialKit> kit, const AccountConfig& config,
                              std::function<void()> initialCompletedCallBack) {
    Log::Info(LogTag, "自动上报内购事件:{0}", AutoReportPurchaseEvent);
    _Config = config;
    // Has to be in place before Start, because AfterStart uses it.
    network = std::move(kit);
    network->Start([this, initialCompletedCallBack] { AfterStart(initialCompletedCallBack); },
                   [](bool covered) { Log::Info(LogTag, "Hide screen event:{0}", covered); });
}

void FacebookAccount::AfterStart(const std::function<void()>& callback) {
    // Set before the callback runs, so that a login or share started from there isn't turned away.
    initialized = true;
    Log::Info(LogTag, "FB初始化完成,Api Version:" + network->ApiVersion() + ",AppId:" + network->AppId());
    network->GetAppLink([](const SocialAnswer& link) {
        Log::Info(LogTag, "Get app link url:,ref:{0},TargetUrl:{1},Url:{2}", link.Result["ref"],
                  link.Result["targetUrl"], link.Result["url"]);
    });
    network->ActivateApp();
    if (callback) callback();
    // UploadLogCore catches what sending throws, so one bad event doesn't hold up those behind it.
    // They leave in the order in which they came.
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
    // A success without a user id is of no use to the game and takes the path of a failure.
    if (answer.Succeeded() && !userId.empty()) {
        Log::Info(LogTag, "登陆Facebook成功");
        // Whoever asked for the login hears of it before the listeners of the event.
        if (succeeded) succeeded(userId, answer.Result["token"].ToString());
        return OnLoginSuccess();
    }
    if (answer.Cancelled)
        Log::Info(LogTag, "用户取消了登陆");
    else
        Log::Error(LogTag, "登陆Facebook失败," + answer.Error);
    if (failed) failed(answer.Cancelled, answer.Error);
    OnLoginFailed();
}

void FacebookAccount::Logout() {
    if (initialized) network->LogOut();
}

void FacebookAccount::WhenLoggedIn(const std::function<void(bool)>& then) {
    // Calls `then` within this call if the player is already logged in. Otherwise Login decides,
    // and since it also answers when the network isn't ready, `then` gets its false in that case
    // too.
    if (initialized && network->IsLoggedIn()) return then(true);
    Login([then](const std::string&, const std::string&) { then(true); },
          [then](bool, const std::string&) { then(false); });
}

// ---- sharing

void FacebookAccount::ShareLink(const std::string& uri, const PostId& shareSuccessCallBack,
                                const Failed& shareFailedCallBack) {
    const auto answer = AfterShare(shareSuccessCallBack, shareFailedCallBack);
    // The answer made up here passes through the same handler as one from the network, so the
    // caller needs no second way of learning about it.
    if (!initialized) return answer({.Error = LocalizedText("txtCheckNetwork")});
    network->ShareLink(uri, answer);
}

void FacebookAccount::FeedShare(const std::string& uri, const std::string& contentTitle,
                                const std::string& contentDesc, const std::string& picUri,
                                const PostId& shareSuccessCallBack, const Failed& shareFailedCallBack) {
    const auto answer = AfterShare(shareSuccessCallBack, shareFailedCallBack);
    if (!initialized) return answer({.Error = LocalizedText("txtCheckNetwork")});
    network->ShareFeed({.Link = uri,
                        .LinkName = contentTitle,
                        .LinkCaption = "标题",
                        .LinkDescription = contentDesc,
                        .Picture = picUri},
                       answer);
}

// ---- people

void FacebookAccount::Ask(const std::string& query, const char* title,
                          const std::function<void(const Value*)>& then) {
    // `title` is kept as a bare pointer until the answer comes, so it must outlive this call; the
    // callers here pass literals.
    WhenLoggedIn([this, query, title, then](bool loggedIn) {
        if (!loggedIn) return then(nullptr);
        network->Get(query, [title, then](const SocialAnswer& answer) {
            Log::Info(LogTag, answer.Succeeded() ? title : answer.Error);
            // Points into the answer, so `then` must read or copy it before returning.
            then(answer.Succeeded() ? &answer.Result : nullptr);
        });
    });
}

void FacebookAccount::GetMyInfo(const Profile& callback) {
    // With the default sizes this asks for "me?fields=id,name,picture.width(100).height(100)".
    Ask(Fmt("me?fields=id,name,picture.width({0}).height({1})", _Config.PictureWidth, _Config.PictureHeight),
        "获取我的信息:", [callback](const Value* account) {
            callback(account ? std::optional(ParseInfo(*account)) : std::nullopt);
        });
}

void FacebookAccount::GetFriendInvitable(const Friends& callback) {
    Ask("/me/invitable_friends?fields=id,name,picture",
        "获取我的可邀请游戏好友:", [callback](const Value* people) {
            callback(people ? std::optional(ParseInfoList(*people)) : std::nullopt);
        });
}

void FacebookAccount::GetFriendInGame(const Friends& callback) {
    WhenLoggedIn([this, callback](bool loggedIn) {
        // Only a failed login gives nullopt. If the very first page fails after that, the callback
        // gets an empty list.
        if (!loggedIn) return callback(std::nullopt);
        // The limit is the size of a page: with the default of 1, each friend takes a request of
        // its own.
        GetFBFriendInGameCore(Fmt("me/friends?fields=id,name,email,picture.width({0}).height({1})&limit={2}",
                                  _Config.PictureWidth, _Config.PictureHeight, _Config.ItemCountPerRequest),
                              {}, MostPages, callback);
    });
}

// One page after the other; when one fails, the friends before it are all there are.
void FacebookAccount::GetFBFriendInGameCore(const std::string& uri, std::vector<AccountInfoEntity> list,
                                            int morePages, const Friends& callback) {
    // `path` is for the log alone and leaves out the query; without a question mark find gives
    // npos, and substr keeps the whole. The lambda is mutable because it adds to its own list and
    // then moves it on.
    network->Get(uri, [this, path = uri.substr(0, uri.find('?')), list = std::move(list), morePages,
                       callback](const SocialAnswer& answer) mutable {
        if (!answer.Succeeded()) {
            Log::Info(LogTag, answer.Error);
            return callback(list);
        }
        Log::Info(LogTag, "【获取我的游戏朋友】uri:" + path);
        std::ranges::move(ParseInfoList(answer.Result), std::back_inserter(list));
        const std::string next = answer.Result["paging"]["next"].ToString();
        // `morePages` counts the pages after this one. It starts at 100 and the page that sees 0
        // is the last, so at most 101 are read; what has been gathered by then is still handed
        // over.
        if (next.empty() || morePages == 0) return callback(list);
        // `next` is used as the network gave it, so the fields and the limit aren't added again.
        GetFBFriendInGameCore(next, std::move(list), morePages - 1, callback);
    });
}

AccountInfoEntity FacebookAccount::ParseInfo(const Value& account) {
    const Value& picture = account["picture"]["data"];
    const auto length = [&picture](const char* name) -> std::optional<float> {
        const int pixels = ExtensionHelper::ToInt(picture[name].ToString());
        // Zero or less counts as unknown, so that nobody lays out a picture with such a size.
        return pixels > 0 ? std::optional(static_cast<float>(pixels)) : std::nullopt;
    };
    return {.Id = account["id"].ToString(),
            .Name = account["name"].ToString(),
            .PictureUri = picture["url"].ToString(),
            .PictureWidth = length("width"),
            .PictureHeight = length("height")};
}

std::vector<AccountInfoEntity> FacebookAccount::ParseInfoList(const Value& answer) {
    std::vector<AccountInfoEntity> list;
    // If "data" isn't a list, the result is simply empty.
    if (const auto* people = answer["data"].If<ValueList>())
        std::ranges::transform(*people, std::back_inserter(list), ParseInfo);
    return list;
}

// ---- events

void FacebookAccount::UploadLog(const EventEntity& entity) {
    if (initialized) return UploadLogCore(entity);
    // When full, the oldest event gives way: the 1001st pushes out the first, and the size stays
    // at 1000.
    if (_LogCache.size() >= MostWaitingEvents) _LogCache.pop_front();
    _LogCache.push_back(entity);
}

void FacebookAccount::UploadLogCore(const EventEntity& entity) {
    // Reporting must not disturb the game, so an exception ends here as a line in the log.
    try {
        Send(entity);
    } catch (const std::exception& error) {
        Log::Error(LogTag, std::string("上传事件异常:") + error.what());
    }
}

void FacebookAccount::Send(const EventEntity& entity) {
    // Amounts are read from the event's own parameters; what is sent along is the full set without
    // nulls.
    const ValueMap& given = entity.Parameters();
    const ValueMap parameters = WithoutNulls(entity.GetAllParameters());
    // The name of the category serves for events that have no name of the network's own below.
    std::string name = EnumName(entity.EventCategory);
    std::optional<double> sum;
    if (entity.EventCategory == EventCategory::Rate) {
        name = "fb_mobile_rate";
        // Without a "Star" the sum stays empty, and the event goes out without a value.
        if (given.contains("Star")) sum = ExtensionHelper::Parse(given, "Star", 0);
    } else if (entity.EventCategory == EventCategory::EndPlay) {
        name = "fb_mobile_level_achieved";
    } else if (entity.EventCategory == EventCategory::PurchaseSuccess) {
        const Decimal money = ExtensionHelper::Parse(given, "Money", Decimal());
        sum = money.ToDouble();
        // If the network reports purchases by itself, a LogPurchase from here would count the
        // money twice. The ordinary event below is sent in both cases, with the amount as its sum.
        if (!AutoReportPurchaseEvent) {
            network->LogPurchase(money, "USD", parameters);
            Log::Debug(LogTag, "上传购买事件,金额:{0}", money);
        }
    }
    network->LogEvent(name, sum, parameters);
    Log::Debug(LogTag, "上传事件" + name);
}

}  // namespace Pellam::ExternalAccount
