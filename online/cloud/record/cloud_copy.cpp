/*
 * Decides whether the player's record goes up to the cloud or a cloud copy has to wait for a
 * choice. The message CheckMyInfo brings the copy, if there is one, and CheckUserData compares it
 * with the record. A copy in question stays in CloudInfo until SynchronizeCloudData settles it,
 * after the popup or directly through TakeWaiting. Every way that ends the comparison goes through
 * Upload, which also notes the account's key, so the next check knows the player.
 */
#include "online/cloud/record/cloud_copy.h"

#include <algorithm>

#include "engine/platform/settings.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/collect_reward_context.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/cloud/record/paid_goods.h"
#include "online/cloud/record/synchronize_popup.h"

namespace Game {

COMPONENT(CloudCopyChoice)

namespace {

constexpr auto LogTag = "GameController";
// The key of the copy that was the same as the player's record last.
constexpr auto KeySetting = "CloudCopyKey";
constexpr auto WelcomeCounter = "FirstLogin";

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

// Only these four values count as progress; a different time of last opening alone asks the player
// nothing.
bool IsSameProgress(const UserInfo& user, const FirebaseEntity& entity) {
    return entity.Level == user.Level() && entity.Coins == user.Coins() && entity.Score == user.Score() &&
           entity.Diamond == user.Gems();
}

}  // namespace

// Who has signed out or in since then is another player to the cloud.
bool CloudCopy::KnowsAccount() {
    const UserInfo& user = UserInfo::Instance();
    const std::string known = Settings::Instance().GetText(KeySetting);
    // With no key noted yet, a player without an account is no stranger, but one who has signed in
    // is.
    return known == UserInfoEx::GetKey(user) || (known.empty() && user.FacebookId.empty());
}

void CloudCopy::Upload(const std::optional<FirebaseEntity>& compared) {
    // From here on KnowsAccount answers true for this player, so whatever depends on a stranger
    // must be decided before.
    Settings::Instance().SetText(KeySetting, UserInfoEx::GetKey(UserInfo::Instance()));
    PaidGoods::Instance().BelongToAccount();
    FireBaseManager::Instance().UpdateToCloud(compared);
}

const FirebaseEntity* CloudCopy::Waiting() const {
    // A copy fetched for another account is passed over, as after a change of sign-in. The pointer
    // leads into CloudInfo and ends with its content.
    return CloudInfo && CloudInfo->Id == UserInfoEx::GetKey(UserInfo::Instance()) ? &*CloudInfo : nullptr;
}

void CloudCopy::Start() {
    ICloudCopy::Use(*this);
    PaidGoods::Instance().Initial();
    MessageHub::Instance().AddListener(MessageId::CheckMyInfo, [this](const Args& data) {
        Log::Info(LogTag, "检查信息完成");
        // A message without data says that the cloud has no copy.
        CheckUserData(data.empty() ? std::nullopt : std::optional(Arg<FirebaseEntity>(data, 0)));
    });
}

void CloudCopy::TakeWaiting() {
    const FirebaseEntity* waiting = Waiting();
    if (!waiting) return;
    Log::Info(LogTag, "检测到云端有数据，同步数据到本地");
    // Takes the cloud's side without asking the player.
    SynchronizeCloudData(true, *waiting);
}

void CloudCopy::CheckUserData(const std::optional<FirebaseEntity>& entity) {
    const UserInfo& user = UserInfo::Instance();
    // Read before Upload notes the new key, which would make everyone known.
    const bool isStranger = !KnowsAccount();
    const bool isAccount = !user.FacebookId.empty();
    if (!entity) {
        Log::Info(LogTag, "检查游戏数据返回空");
        if (isStranger && isAccount) WelcomeAccount();
    } else {
        if (isStranger && isAccount) MsgBox::LocalizationToast("txtFbAlreadyLogin");
        Log::Info(LogTag, "云端数据:" + entity->ToString());
        Log::Info(LogTag, "用户数据比较:\n" + Describe(user, *entity));
        const bool mayBeNewer = isStranger || entity->IsForeign();
        // A higher level in the cloud always waits for a choice. With 8 there and 10 here, the
        // copy waits only for a stranger or when it is foreign; otherwise it is taken for an older
        // state and overwritten.
        if (entity->Level > user.Level() || (mayBeNewer && !IsSameProgress(user, *entity))) {
            Log::Info(LogTag, "等待用户选择同步数据");
            CloudInfo = entity;
            IHomeScreen::Current().Reconsider();
            // Returning without an upload keeps the cloud copy whole until the choice is made, and
            // the old key in the settings.
            return;
        }
    }
    Upload(entity);
}

bool CloudCopy::MayWelcome() {
    const UserInfo& user = UserInfo::Instance();
    return user.FacebookId.empty() && user.GetTimes(WelcomeCounter) == 0;
}

// The first account that has no copy yet brings the player a gift.
void CloudCopy::WelcomeAccount() {
    Log::Info(LogTag, "第一次登陆");
    MsgBox::LocalizationToast("txtFacebookLogin");
    UserInfo& user = UserInfo::Instance();
    // The greeting appears at each such sign-in, but the coins come once per record.
    if (user.GetTimes(WelcomeCounter) > 0) return;
    // Counted before the popup is queued, so a second sign-in can't queue the gift again.
    user.AddTimes(WelcomeCounter, 1);
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    PopupManager::Instance().Enqueue(
        PageId::CollectRewardPopup,
        std::make_shared<CollectRewardContext>("Login", RewardType::Coin, ConfigHelper::FirstLoginCoins,
                                               "首次登录Facebook"));
}

void CloudCopy::SynchronizeCloudData(bool useCloudData, const FirebaseEntity& cloudInfo) {
    UserInfo& user = UserInfo::Instance();
    Log::Info(LogTag, useCloudData ? "用户选择云端数据" : "用户选择本地数据");
    // A reference into CloudInfo would lose its object in the exchange below, hence the copy.
    const FirebaseEntity chosen = cloudInfo;  // may be the one that waits
    const auto compared = std::exchange(CloudInfo, std::nullopt);
    if (!useCloudData) {
        // The count never falls, and it is at least 2: 1 here and 7 in the cloud give 7, while 1
        // and 1 give 2.
        user.OpenGameTimes = std::max({2, user.OpenGameTimes, chosen.OpenGameTimes});
        return Upload(compared);
    }
    EventEntity event = CommHelper::CreateEventEntity(LogTag, EventCategory::SynchronizedData, "Cloud", "",
                                                      "从云端同步数据到本地");
    // Described before the record is replaced, since afterwards the local values are gone.
    event.AddParameter("Info", Describe(user, chosen));
    EventLog::Instance().Info(event);
    UserInfoEx::RenewUserInfo(user, PaidGoods::Instance().CarryOver(chosen));
    // The upload follows the renewal, so that the key and the record sent are those of the adopted
    // state.
    Upload(compared);
    // Listeners are told last, when the record they will read is the new one.
    MessageHub::Instance().Broadcast(MessageId::SynchronizedData);
    MsgBox::LocalizationToast("txtSynchronousSuccess");
}

bool CloudCopyChoice::Offer() {
    const CloudCopy& copy = CloudCopy::Instance();
    // This check has to come first, because Waiting may answer null and is dereferenced below.
    if (!copy.HasDataWaitSynchronize()) return false;
    PopupManager::Instance().Enqueue(
        PageId::SynchronizePopup,
        CopiesToCompare{.Cloud = PaidGoods::Instance().AddTo(*copy.Waiting()),
                        .Local = UserInfoEx::ToFirebaseEntity(UserInfo::Instance())});
    return true;
}

}  // namespace Game
