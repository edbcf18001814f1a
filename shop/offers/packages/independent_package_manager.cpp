/*
 * Keeps the state of the starter pack and the welcome pack, while views and callers decide when to
 * open them. Start restores the save and listens for the purchase of the welcome product;
 * StartWelcomePack opens a new round. The round closes when its time runs out or both gifts are
 * collected, and both ways end in OverWelcomePack, which raises Over for the views.
 */
#include "shop/offers/packages/independent_package_manager.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"

namespace Game {

using namespace ExtensionHelper;

namespace {
constexpr auto LogTag = "IndependentPackageManager";
constexpr int WelcomeHours = 99;
}  // namespace

void IndependentPackageManager::Start() {
    // Comes before HasStart is set, so for a blacklisted player the welcome pack never counts as
    // running.
    if (UserInfo::Instance().InBlacklist) return Log::Debug(LogTag, "黑名单用户不允许内购");
    if (std::exchange(HasStart, true)) return;
    LoadSave();
    SaveManager::Instance().Register(*this);
    MessageHub::Instance().AddListener(MessageId::Purchase, [this](const Args& data) {
        if (Arg<IAP::ProductEntity>(data, 0).ProductId != GameData::WelcomeProductId) return;
        Log::Info(LogTag, "购买了欢迎礼包");
        Context.LastHasPurchase = true;
        // The purchase alone does not end the pack: it ends here only if two gifts are already
        // collected.
        CheckWelcomePackStatus();
    });
    Log::Info(LogTag, "独立礼包初始化完成,最近展示启动礼包:{0},欢迎礼包结束:{1},已购买:{2},收集奖励:{3}",
              ToDatetimeStr(Context.LastShowStarterPackTime), ToDatetimeStr(Context.WelcomePackEndTime),
              Context.LastHasPurchase, ToStr(Context.CollectedIndex));
}

void IndependentPackageManager::LoadSave() {
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (!saved) return;
    Context.LastShowStarterPackTime =
        Parse(*saved, "LastShowStarterPackTime", Context.LastShowStarterPackTime);
    Context.WelcomePackEndTime = Parse(*saved, "WelcomePackEndTime", Context.WelcomePackEndTime);
    Context.LastHasPurchase = Parse(*saved, "LastHasPurchase", Context.LastHasPurchase);
    // Unreadable, negative and repeated entries are dropped: "1,x,1,2" gives 1 and 2.
    for (const std::string& gift : Split(Parse(*saved, "CollectedIndex", ""), ','))
        if (const int index = ToInt(gift, -1); index >= 0 && !HasCollected(index))
            Context.CollectedIndex.push_back(index);
}

// ShowStarterPackCount is not saved and starts from zero in each run.
std::optional<ValueMap> IndependentPackageManager::GetSaveData() {
    return ValueMap{{"LastShowStarterPackTime", ToDatetimeStr(Context.LastShowStarterPackTime)},
                    {"WelcomePackEndTime", ToDatetimeStr(Context.WelcomePackEndTime)},
                    {"LastHasPurchase", Context.LastHasPurchase},
                    {"CollectedIndex", ToStr(Context.CollectedIndex)}};
}

void IndependentPackageManager::ShowStarterPack() {
    ++Context.ShowStarterPackCount;
    Context.LastShowStarterPackTime = GameContext::Now();
    PopupManager::Instance().Enqueue(PageId::StarterPackagePopup);
}

void IndependentPackageManager::StartWelcomePack() {
    // A new round forgets the purchase and gifts of the last one, so both gifts can be collected
    // again.
    Context.WelcomePackEndTime = GameContext::Now().AddHours(WelcomeHours);
    Context.LastHasPurchase = false;
    Context.CollectedIndex.clear();
    Log::Info(LogTag, "开启欢迎礼包,结束时间:" + ToDatetimeStr(Context.WelcomePackEndTime));
    PopupManager::Instance().Enqueue(PageId::WelcomePackagePopup);
}

bool IndependentPackageManager::HasStartWelComePack() const {
    const DateTime end = Context.WelcomePackEndTime;
    // An end further ahead than a pack of 99 hours allows, as after the clock was set back, does
    // not count as running.
    return HasStart && end > GameContext::Now() && !GameContext::IsTooFarAhead(end, WelcomeHours);
}

bool IndependentPackageManager::HasCollected(int gift) const {
    return std::ranges::count(Context.CollectedIndex, gift) > 0;
}

// Does not check for the purchase that the second gift needs; the caller must. Collecting a gift
// again adds nothing to the list.
void IndependentPackageManager::CollectFreeReward(int gift) {
    if (!HasCollected(gift)) Context.CollectedIndex.push_back(gift);
    Log::Info(LogTag, "欢迎礼包已收集奖励:" + ToStr(Context.CollectedIndex));
    CheckWelcomePackStatus();
}

void IndependentPackageManager::CheckWelcomePackStatus() {
    if (Context.CollectedIndex.size() < 2) return;
    // The end moves to now before Over is raised, so listeners that ask HasStartWelComePack
    // already get false.
    Context.WelcomePackEndTime = GameContext::Now();
    OverWelcomePack();
}

void IndependentPackageManager::OverWelcomePack() {
    Log::Info(LogTag, "结束欢迎礼包");
    Over();
}

}  // namespace Game
