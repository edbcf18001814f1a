#include "online/cloud/record/cloud_copy.h"

#include <algorithm>

#include "engine/platform/shipped_settings.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/cloud/record/synchronize_popup.h"

namespace Game {

COMPONENT(CloudCopyChoice)

namespace {

constexpr auto LogTag = "GameController";

std::string Describe(const char* whose, int level, int coins, int score, int gems, DateTime time) {
    return Fmt("{0}[等级:{1},金币:{2},分数:{3},宝石:{4},最后更新时间:{5} UTC]\n", whose, level, coins, score,
               gems, ExtensionHelper::ToDatetimeStr(time));
}

std::string Describe(const UserInfo& user, const FirebaseEntity& entity) {
    return Describe("本地数据", user.Level(), user.Coins(), user.Score(), user.Gems(),
                    user.OpenTime.ToUniversal()) +
           Describe("云端数据", entity.Level, entity.Coins, entity.Score, entity.Diamond,
                    entity.LastOpenTime);
}

}  // namespace

void CloudCopy::Start() {
    ICloudCopy::Use(*this);
    expected = !ShippedSetting("firebase_sdk_url").empty();
    MessageHub::Instance().AddListener(MessageId::CheckMyInfo, [this](const Args& data) {
        Log::Info(LogTag, "检查信息完成");
        CheckUserData(data.empty() ? std::nullopt : std::optional(Arg<FirebaseEntity>(data, 0)));
    });
}

void CloudCopy::TakeWaiting() {
    expected = false;
    if (!CloudInfo) return;
    Log::Info(LogTag, "检测到云端有数据，同步数据到本地");
    SynchronizeCloudData(true, *CloudInfo);
}

void CloudCopy::CheckUserData(const std::optional<FirebaseEntity>& entity) {
    expected = false;
    const UserInfo& user = UserInfo::Instance();
    if (!entity) {
        Log::Info(LogTag, "检查游戏数据返回空");
    } else {
        Log::Info(LogTag, "云端数据:" + entity->ToString());
        Log::Info(LogTag, "用户数据比较:\n" + Describe(user, *entity));
        if (entity->Level > user.Level()) {
            Log::Info(LogTag, "检测发现云端等级比本地高,等待用户选择同步数据");
            CloudInfo = entity;
            IHomeScreen::Current().Reconsider();
            return;
        }
    }
    FireBaseManager::Instance().UpdateToCloud();
}

void CloudCopy::SynchronizeCloudData(bool useCloudData, const FirebaseEntity& cloudInfo) {
    UserInfo& user = UserInfo::Instance();
    Log::Info(LogTag, useCloudData ? "用户选择云端数据" : "用户选择本地数据");
    if (!useCloudData) {
        user.OpenGameTimes = std::max({2, user.OpenGameTimes, cloudInfo.OpenGameTimes});
        CloudInfo.reset();
        FireBaseManager::Instance().UpdateToCloud();
        return;
    }
    EventEntity event = CommHelper::CreateEventEntity(LogTag, EventCategory::SynchronizedData, "Cloud", "",
                                                      "从云端同步数据到本地");
    event.AddParameter("Info", Describe(user, cloudInfo));
    EventLog::Instance().Info(event);
    const FirebaseEntity chosen = cloudInfo;  // may be the one that waits
    CloudInfo.reset();
    UserInfoEx::RenewUserInfo(user, chosen);
    FireBaseManager::Instance().UpdateToCloud();
    MessageHub::Instance().Broadcast(MessageId::SynchronizedData);
    MsgBox::LocalizationToast("txtSynchronousSuccess");
}

bool CloudCopyChoice::Offer() {
    const auto& waiting = CloudCopy::Instance().Waiting();
    if (!waiting) return false;
    PopupManager::Instance().Enqueue(
        PageId::SynchronizePopup,
        CopiesToCompare{.Cloud = *waiting, .Local = UserInfoEx::ToFirebaseEntity(UserInfo::Instance())});
    return true;
}

}  // namespace Game
