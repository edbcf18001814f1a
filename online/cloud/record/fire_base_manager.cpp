/*
 * Reads and writes the players' records in the cloud and guards a copy that another device has
 * left there. CheckMyInfo fetches the player's copy and broadcasts it; UpdateToCloud writes the
 * whole record and sets CheckUserData, without which UpdateUserInfo refuses. Before each write to
 * a player's record, the worker reads the copy again, and a foreign one that wasn't the one
 * compared stops the write and clears CheckUserData for that player. Tokens take a shorter way,
 * straight to Patch.
 */
#include "online/cloud/record/fire_base_manager.h"

#include "engine/platform/open_url.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/player/user_info_ex.h"
#include "online/cloud/record/database_work.h"

namespace Game {

using namespace DatabaseWork;

// Without an id, the path would be that of everybody's records.
std::string FireBaseManager::GetPath(OperatorType operatorType, const std::string& id) {
    // UserInfo with the id "42" gives "UserInfo/42.json".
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
    // Set before the helper starts, so that a callback that comes at once can still clear it. When
    // initialising completes it stays true, and the answer to CheckMyInfo clears it.
    isChecking = true;
    FirebaseHelper::Instance().Initial(
        fireBaseConfig, [this] { InitialCompletedAcion(); }, [this] { isChecking = false; });
}

// ---- the player's own record

namespace {

// Throws when the cloud doesn't answer, or with what no game has written.
std::optional<FirebaseEntity> ReadUserInfo(const std::string& id) {
    Log::Debug(LogTag, "正在查询用户[" + id + "]数据...");
    const ResultEntity answer = Read(FireBaseManager::GetPath(OperatorType::UserInfo, id));
    // Throwing keeps a failed request apart from an empty node, which returns nothing. MayReplace
    // relies on this: it refuses to write after the first and writes after the second.
    if (!answer.Success) throw std::runtime_error(answer.ErrorMsg.value_or(""));
    if (const auto json = Content(answer)) return FirebaseEntity::Read(id, *json);
    Log::Info(LogTag, "找不到用户[" + id + "]数据");
    return {};
}

void ReportUnread(const std::string& id, const std::exception& error) {
    Log::Warn(LogTag, "获取用户[" + id + "]数据失败," + error.what());
}

// A copy that another computer has written since this run compared both records is newer, and stays: the
// player will be asked.
bool MayReplace(const std::string& id, const std::optional<FirebaseEntity>& compared) {
    try {
        const auto copy = ReadUserInfo(id);
        // Device and opening time together tell which run wrote the copy. If the compared copy
        // came from device B, opened at 10:00, and B has written again after opening at 12:00, the
        // times differ and the copy counts as new.
        const bool isCompared = copy && compared && copy->DeviceId == compared->DeviceId &&
                                copy->LastOpenTime == compared->LastOpenTime;
        // No copy, a copy that isn't foreign and the copy already compared may each be replaced.
        // UpdateUserInfo and UpdateGameData pass no compared copy, so for them a foreign one is
        // always in the way.
        if (!copy || !copy->IsForeign() || isCompared) return true;
        Log::Warn(LogTag, "用户[" + id + "]数据已被其它设备更新");
        // The flag is changed on the main thread, and only while the same player is signed in.
        // Otherwise a player who signed in meanwhile would lose his right to write over a copy
        // that isn't his.
        ThreadManager::Action([id] {
            UserInfo& user = UserInfo::Instance();
            if (UserInfoEx::GetKey(user) == id) user.CheckUserData = false;
        });
    } catch (const std::exception& error) {
        ReportUnread(id, error);
    }
    // Also reached when the copy couldn't be read: a newer one might lie there unseen, so the
    // write is dropped.
    return false;
}

}  // namespace

// What is told to the cloud must not be lost here: goods that this computer forgets would be granted again.
bool FireBaseManager::MayWrite() const {
    return IsInitialized() && SaveManager::Instance().CanSave();
}

void FireBaseManager::Write(const std::string& id, const ValueMap& members, const std::string& title,
                            const std::optional<FirebaseEntity>& compared) {
    Patch(GetPath(OperatorType::UserInfo, id), members, title,
          [id, compared] { return MayReplace(id, compared); });
}

void FireBaseManager::UpdateToCloud(const std::optional<FirebaseEntity>& compared) {
    UserInfo& user = UserInfo::Instance();
    // Set before MayWrite is asked, so the comparison counts as done even if this write is
    // refused.
    user.CheckUserData = true;
    if (!MayWrite()) return;
    const FirebaseEntity entity = UserInfoEx::ToFirebaseEntity(user);
    const std::string title = "保存用户[" + entity.Id + "]数据";
    Log::Info(LogTag, title + "," + entity.ToString());
    Write(entity.Id, entity.ToMembers(), title, compared);
}

void FireBaseManager::UpdateProfile() {
    const UserInfo& user = UserInfo::Instance();
    UpdateUserInfo(UserInfoEx::GetKey(user), {{"Name", user.Name()}, {"HeadImage", user.HeadImage}});
}

bool FireBaseManager::UpdateUserInfo(const std::string& id, const ValueMap& data) {
    if (!UserInfo::Instance().CheckUserData || !MayWrite()) return false;
    const std::string title = "更新用户[" + id + "]数据";
    Log::Info(LogTag, title + "," + ExtensionHelper::ToStr(data));
    Write(id, data, title);
    // The write is only queued; MayReplace can still drop it on the worker.
    return true;
}

bool FireBaseManager::UpdateGameData(const FirebaseEntity& entity) {
    if (!MayWrite()) return false;
    Log::Info(LogTag, "保存[{0}]游戏数据,金币:{1},等级:{2},分数{3},宝石:{4},经验值:{5}", entity.Id,
              entity.Coins, entity.Level, entity.Score, entity.Diamond, entity.Exp);
    // ToGameData holds neither DeviceId nor LastOpenTime, so this patch leaves the copy marked
    // with the run that it named before.
    Write(entity.Id, entity.ToGameData(), "保存[" + entity.Id + "]游戏数据");
    return true;
}

bool FireBaseManager::UpdateGameData() {
    return UpdateGameData(UserInfoEx::ToFirebaseEntity(UserInfo::Instance()));
}

bool FireBaseManager::CheckMyInfo() {
    const std::string key = UserInfoEx::GetKey(UserInfo::Instance());
    // Serves success and failure alike. Signing in or out while the request is under way changes
    // the key; the late answer then belongs to another record, so it neither clears isChecking nor
    // is broadcast.
    const auto end = [this, key] {
        const bool isSame =
            key == UserInfoEx::GetKey(UserInfo::Instance());  // not signed in or out meanwhile
        if (isSame) isChecking = false;
        return isSame;
    };
    // QueryUserInfo calls nobody back while the cloud isn't ready, so a flag set to true here
    // would have nothing to clear it.
    isChecking = IsInitialized();
    QueryUserInfo(
        key,
        [end](const std::optional<FirebaseEntity>& found) {
            // A player without a copy is broadcast too, with empty Args, so listeners learn that
            // the lookup has ended. After a failure there is no broadcast.
            if (end())
                MessageHub::Instance().Broadcast(MessageId::CheckMyInfo, found ? Args{*found} : Args{});
        },
        end);
    CheckBlacklist();
    return true;
}

// ---- reading

void FireBaseManager::QueryUserInfo(const std::string& id, Found callBack, std::function<void()> onFailed) {
    if (!IsInitialized()) return;
    Run([id, callBack = std::move(callBack), onFailed = std::move(onFailed)] {
        try {
            const auto found = ReadUserInfo(id);
            if (callBack) ThreadManager::Action([callBack, found] { callBack(found); });
        } catch (const std::exception& error) {
            ReportUnread(id, error);
            if (onFailed) ThreadManager::Action(onFailed);
        }
    });
}

// Reads the ids one after another in a single job and calls back once. Ids without a record are
// left out like those that failed, and an id given twice yields one entry. If the game stops
// playing between two reads, callBack isn't called.
void FireBaseManager::QueryUserInfo(std::vector<std::string> ids, AllFound callBack) {
    Run([ids = std::move(ids), callBack = std::move(callBack)] {
        OrderedMap<std::string, FirebaseEntity> found;
        for (const std::string& id : ids) {
            if (!GameContext::IsPlaying) return Log::Info(LogTag, "操作被取消");
            try {
                if (const auto user = ReadUserInfo(id)) found[id] = *user;
            } catch (const std::exception& error) {  // one that can't be read hides no other
                ReportUnread(id, error);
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
        // What the node holds isn't looked at; that it holds something puts the player on the
        // list.
        if (!Content(answer)) return Log::Info(LogTag, "当前用户不在黑名单列表");
        ThreadManager::Action([] { UserInfoEx::AddToBlacklist(UserInfo::Instance()); });
    });
}

void FireBaseManager::WriteToken(const std::string& token) {
    if (!IsInitialized()) return;
    Log::Info(LogTag, "保存FCM token");
    // The token lies outside the player's record, so it needs neither a finished comparison nor
    // MayReplace.
    Patch(GetPath(OperatorType::FCM, UserInfoEx::GetKey(UserInfo::Instance())), {{"Token", token}},
          "保存 FCM token");
}

}  // namespace Game
