#include "online/cloud/record/fire_base_manager.h"

#include "engine/platform/open_url.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_ads.h"
#include "game/data/player/user_info_ex.h"
#include "online/cloud/record/database_work.h"

namespace Game {

using namespace DatabaseWork;

// Without an id, the path would be that of everybody's records.
std::string FireBaseManager::GetPath(OperatorType operatorType, const std::string& id) {
    if (id.empty()) throw std::invalid_argument("a cloud record without an id");
    return Fmt("{0}/{1}.json", operatorType, PercentEncode(id));
}

bool FireBaseManager::IsInitialized() const {
    return FirebaseHelper::Instance().CheckInitial();
}

void FireBaseManager::Initial(const FirebaseConfig& fireBaseConfig) {
    if (CommHelper::IsHuaWeiChannel()) {
        Log::Error(LogTag, "华为渠道不支持Firebase,不进行初始化");
        return;
    }
    FirebaseHelper::Instance().Initial(fireBaseConfig, [this] { InitialCompletedAcion(); });
}

// ---- the player's own record

void FireBaseManager::UpdateToCloud() {
    UserInfo& user = UserInfo::Instance();
    user.CheckUserData = true;
    UpdateUserInfo(UserInfoEx::ToFirebaseEntity(user));
}

void FireBaseManager::UpdateProfile() {
    const UserInfo& user = UserInfo::Instance();
    UpdateUserInfo(UserInfoEx::GetKey(user), {{"Name", user.Name()}, {"HeadImage", user.HeadImage}});
}

bool FireBaseManager::UpdateUserInfo(const FirebaseEntity& entity) {
    if (!IsInitialized()) return false;
    const std::string title = "保存用户[" + entity.Id + "]数据";
    Log::Info(LogTag, title + "," + entity.ToString());
    Patch(GetPath(OperatorType::UserInfo, entity.Id), entity.ToMembers(), title);
    return true;
}

bool FireBaseManager::UpdateUserInfo(const std::string& id, const ValueMap& data) {
    if (!UserInfo::Instance().CheckUserData || !IsInitialized()) return false;
    const std::string title = "更新用户[" + id + "]数据";
    Log::Info(LogTag, title + "," + ExtensionHelper::ToStr(data));
    Patch(GetPath(OperatorType::UserInfo, id), data, title);
    return true;
}

bool FireBaseManager::UpdateGameData(const FirebaseEntity& entity) {
    if (!IsInitialized()) return false;
    Log::Info(LogTag, "保存[{0}]游戏数据,金币:{1},等级:{2},分数{3},宝石:{4},经验值:{5}", entity.Id,
              entity.Coins, entity.Level, entity.Score, entity.Diamond, entity.Exp);
    Patch(GetPath(OperatorType::UserInfo, entity.Id), entity.ToGameData(), "保存[" + entity.Id + "]游戏数据");
    return true;
}

bool FireBaseManager::UpdateGameData() {
    return UpdateGameData(UserInfoEx::ToFirebaseEntity(UserInfo::Instance()));
}

bool FireBaseManager::CheckMyInfo() {
    const std::string key = UserInfoEx::GetKey(UserInfo::Instance());
    QueryUserInfo(key, [key](const std::optional<FirebaseEntity>& found) {
        if (key != UserInfoEx::GetKey(UserInfo::Instance())) return;  // signed in or out meanwhile
        MessageHub::Instance().Broadcast(MessageId::CheckMyInfo, found ? Args{*found} : Args{});
    });
    CheckBlacklist();
    return true;
}

// ---- reading

void FireBaseManager::QueryUserInfo(const std::string& id, Found callBack) {
    if (!IsInitialized()) return;
    Log::Info(LogTag, "正在查询用户[" + id + "]数据...");
    Run([id, callBack = std::move(callBack)] {
        const ResultEntity answer = Read(GetPath(OperatorType::UserInfo, id));
        if (!answer.Success)
            return Log::Warn(LogTag, "获取用户[" + id + "]数据失败," + answer.ErrorMsg.value_or(""));
        std::optional<FirebaseEntity> found;
        if (const auto json = Content(answer))
            found = FirebaseEntity::Read(id, *json);
        else
            Log::Info(LogTag, "找不到用户[" + id + "]数据");
        if (callBack) ThreadManager::Action([callBack, found] { callBack(found); });
    });
}

void FireBaseManager::QueryUserInfo(std::vector<std::string> ids, AllFound callBack) {
    Run([ids = std::move(ids), callBack = std::move(callBack)] {
        OrderedMap<std::string, FirebaseEntity> found;
        for (const std::string& id : ids) {
            if (!GameContext::IsPlaying) return Log::Info(LogTag, "操作被取消");
            Log::Debug(LogTag, "正在查询用户[" + id + "]数据...");
            const ResultEntity answer = Read(GetPath(OperatorType::UserInfo, id));
            const auto json = Content(answer);
            if (!answer.Success)
                Log::Warn(LogTag, "获取用户[" + id + "]数据失败," + answer.ErrorMsg.value_or(""));
            else if (!json)
                Log::Info(LogTag, "找不到用户[" + id + "]数据");
            else
                try {
                    found[id] = FirebaseEntity::Read(id, *json);
                } catch (const std::exception& error) {  // one damaged record hides no other
                    Log::Warn(LogTag, "获取用户[" + id + "]数据失败," + error.what());
                }
        }
        if (callBack) ThreadManager::Action([callBack, found] { callBack(found); });
    });
}

void FireBaseManager::CheckBlacklist() {
    if (UserInfo::Instance().InBlacklist || !IsInitialized()) return;
    Log::Info(LogTag, "正在查询黑名单...");
    Run([key = UserInfoEx::GetKey(UserInfo::Instance())] {
        const ResultEntity answer = Read(GetPath(OperatorType::Blacklist, key));
        if (!answer.Success) return Log::Warn(LogTag, "查询黑名单失败," + answer.ErrorMsg.value_or(""));
        if (!Content(answer)) return Log::Info(LogTag, "当前用户不在黑名单列表");
        ThreadManager::Action([] { UserInfoEx::AddToBlacklist(UserInfo::Instance()); });
    });
}

void FireBaseManager::WriteToken(const std::string& token) {
    if (!IsInitialized()) return;
    Log::Info(LogTag, "保存FCM token");
    Patch(GetPath(OperatorType::FCM, UserInfoEx::GetKey(UserInfo::Instance())), {{"Token", token}},
          "保存 FCM token");
}

}  // namespace Game
