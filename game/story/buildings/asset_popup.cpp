/*
 * Runs the map page: harvest, repairs, zoom, the bars and the guides for new players. Events that
 * change the buildings only set _HasRenew, and the next BeforeOpen then rebuilds the map;
 * otherwise it just refreshes it. Each opening moves to the next repair and lets FirstGuide pick
 * at most one path of guidance. Routines that wait for a movement call Hold around the wait, so
 * that the player can't interfere with it.
 */
#include "game/story/buildings/asset_popup.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/activities.h"
#include "game/story/buildings/asset_task_popup.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetPopup)

namespace {
constexpr float LocateSeconds = 0.5f;
}

std::string AssetPopup::Id() const {
    return PageId::AssetPopup;
}

void AssetPopup::Initialize() {
    // Subscribed here and not at the first opening, so that an unlock before then is noticed too.
    // The id waits for the next opening, where FirstGuide uses it.
    AssetManager::Instance().AfterUnlock += [this](const AssetEntity& asset) {
        _HasRenew = true;
        _NewUnlockId = asset.AssetId;
    };
}

// The map is one tap away from home, and out of the way while cards are played.
void AssetPopup::LoadData() {
    // Comes before the listener because picking the large pictures relies on the mask ids set
    // here.
    assetMap->PrepareMasks();
    ScreenManager::Instance().AfterShow += [this](const Screen& screen) {
        if (screen.Id() == PageId::HomePage)
            assetMap->PreparePictures();
        else
            assetMap->ReleasePictures();
    };
}

void AssetPopup::BeforeFirstOpen() {
    collectButton->AddListener([this] { Harvest(); });
    repairListButton->AddListener([this] {
        PopupManager::Instance().Open(PageId::AssetTaskPopup, [this](bool cancelled, const PageData& data) {
            if (cancelled) return;
            const auto& [task, isGuided] = data.As<ChosenRepair>();
            AssetItemDetail* item = GetDetailFromTaskId(task->TaskId);
            if (!item) return Log::Error(TypeName, "找不到任务{0}对应的建筑对象", task->TaskId);
            // Moves to the chosen part. The guide that may follow waits for the same
            // LocateSeconds, so it doesn't point at a moving target.
            LocateDetailItem(*item, LocateSeconds);
            if (isGuided) StartCoroutine(GuideFromList(item), true);
        });
    });
    scrollRect->OnZoom += [this](const PointerEvent& event, float notches) {
        // Each notch multiplies the scale by 1.15, so two notches from 1 give about 1.32, and
        // negative ones shrink it by the same factor.
        Zoom(event.position, _CurrenScale * std::pow(1.15f, notches));
    };
    MessageHub& hub = MessageHub::Instance();
    hub.AddListener(MessageId::AssetProgressRewardCollected, [this](const Args&) { CountUp(); });
    // Synchronized data may differ in any group, so the next opening builds the map anew.
    hub.AddListener(MessageId::SynchronizedData, [this](const Args&) { _HasRenew = true; });
    rewardProgress->SetLvlPrefix("LV:");
    ExtensionHelper::AutoFit(scrollRect->GetNode());
}

void AssetPopup::BeforeOpen(const std::optional<DialogueRequest>& dialogue) {
    rewardProgress->Renew();
    coinText->SetText(LocalizedNumber(UserInfo::Instance().Coins()));
    SetTimer();
    // Clears a hold that an earlier opening may have left. It must stand before FirstGuide, whose
    // routines can set a new one.
    Hold(false);
    if (_HasRenew)
        InitialAssets();
    else
        UpdateUI();
    // Nothing moves when there is no next repair.
    if (const AssetItemDetail* next = GetLastTaskItem()) LocateDetailItem(*next, 0.5f);
    FirstGuide(dialogue ? &*dialogue : nullptr);
    // Reset only after FirstGuide has read it, so one unlock leads to its guide in one opening.
    _NewUnlockId = -1;
}

void AssetPopup::InitialAssets() {
    assetMap->Initial([this](AssetItemDetail& part) { StartCoroutine(RepairAssetDetail(&part), true); });
    UpdateUI();
    _HasRenew = false;
}

void AssetPopup::UpdateUI() {
    diamondText->SetText(LocalizedNumber(UserInfo::Instance().Gems()));
    assetMap->UpdateUI();
}

// ---- harvest

void AssetPopup::SetTimer() {
    constexpr auto harvest = GameActivityCategory::AssetRewardActivity;
    // Captured by value in the callback below, since the countdown ends long after this method has
    // returned.
    const auto show = [this](bool ready) {
        countDown->SetActive(!ready);
        collectButton->SetActive(ready, false);
    };
    const bool ready = !IGameActivities::Current().HasStart(harvest);
    show(ready);
    if (!ready)
        countDown->SetValue("AssetPopupRewardTimer", IGameActivities::Current().GetActivity(harvest)->EndTime,
                            [show] { show(true); });
}

void AssetPopup::Harvest() {
    PopupManager::Instance().Open(PageId::AssetCollectRewardPopup, [this](bool cancelled, const PageData&) {
        // Coins changed only if the harvest was taken; a cancelled popup leaves the numbers as
        // they are.
        if (!cancelled) CountUp();
        // Collecting has started a new wait, so the button has to give way to the countdown.
        SetTimer();
        // The way out is pointed at only when no repair can be paid, so it doesn't lead a player
        // away from one.
        if (!CanRepair()) GuideToClose();
    });
}

void AssetPopup::CountUp() {
    const UserInfo& user = UserInfo::Instance();
    for (const auto& [text, number] : {std::pair{coinText, user.Coins()}, {diamondText, user.Gems()}})
        StartCoroutine(ExtensionMethod::DisplayToolNumAnim(text, -1, number, 0.2f, 0.5f));
}

// ---- bars

void AssetPopup::AnimUI(bool show, float animTime) {
    // Each bar with the place it hides in: the upper one 200 units up, the lower one 200 down.
    const std::pair<Node&, Vec2> bars[] = {{*topContainerRectTran, {0, 200}},
                                           {*bottomContainerRectTran, {0, -200}}};
    for (const auto& [bar, away] : bars) {
        auto& group = bar.GetOrAdd<Engine::CanvasGroup>();
        // A bar already in the wanted state is skipped and doesn't jump or fade again.
        if (show == bar.ActiveSelf()) continue;
        if (show) {
            // A hidden bar is made transparent and put at its outer place before it is activated,
            // so its first frame doesn't flash in the final position.
            group.alpha = 0;
            bar.SetAnchoredPosition(away);
            bar.SetActive(true);
        }
        // No taps while the bar moves. They come back at the end, and only if it was shown.
        group.blocksRaycasts = false;
        Tweens::MoveAnchored(bar, show ? Vec2{} : away, animTime);
        Tweens::Fade(bar, show ? 1 : 0, animTime).OnComplete([&bar, &group, show] {
            group.blocksRaycasts = show;
            // A leaving bar is switched off only now, as it has to stay active to be seen moving
            // out.
            bar.SetActive(show);
        });
    }
}

void AssetPopup::Hold(bool hold) {
    _HasAnim = hold;
    SetAnimContainerInterable(!hold);
}

// ---- guides

void AssetPopup::Guide(GuideType guide, Node& target, std::function<void()> then) {
    const bool isBar = guide == GuideType::GetFreeCoins;
    // Must be worked out before then is moved into the parameters below. A guide with a follow-up
    // gets a button to go on, one without gets the finger on its target.
    const bool isOnlyRead = then != nullptr;
    ExtensionMethod::Guide({.GuideType = guide,
                            .ShapeType = isBar ? GuideShapeType::Rect : GuideShapeType::Circle,
                            .GuideTarget = target,
                            .ShowBtn = isOnlyRead,
                            .ContinueAction = std::move(then),
                            .FingerFade = !isOnlyRead,
                            .ExtraX = 5,
                            .ExtraY = 5,
                            .ExtraR = guide == GuideType::ClickAssetTaskList ? -10.f : -5.f},
                           false);
}

// Nobody has to spend his gems. Whoever left before he had answered is shown it again.
void AssetPopup::GuideToRepair(const AssetItemDetail& detailItem) {
    const GuidParameters guide{.GuideType = GuideType::RepairAssets,
                               .ShapeType = GuideShapeType::Circle,
                               .GuideTarget = detailItem.CostTipRectTran(),
                               .MayRefuse = detailItem.Cost() > 0,
                               .FingerFade = true,
                               .ExtraR = -5};
    // Guide returning false means it didn't show, so the guide popup is opened directly with the
    // same parameters.
    if (!ExtensionMethod::Guide(guide, false)) PopupManager::Instance().Open(PageId::GuidPopup, guide);
}

// Goes on from the guide in the list, also for whoever has repaired something before.
Routine AssetPopup::GuideFromList(Handle<AssetItemDetail> detailItem) {
    Hold(true);
    co_await Seconds(LocateSeconds);
    Hold(false);
    // The page may have been closed or the part removed during the wait.
    if (IsActive && detailItem) GuideToRepair(*detailItem);
}

void AssetPopup::GuideToClose() {
    Guide(GuideType::CloseAssetPage, closeButton->RectT());
}

// Nobody who can pay for a repair is told to go and win gems.
bool AssetPopup::CanRepair() {
    return AssetManager::Instance().CountAffordable() > 0;
}

void AssetPopup::FirstGuide(const DialogueRequest* dialogue) {
    const UserInfo& user = UserInfo::Instance();
    // The branches below run from the most special case to the most general, and only the first
    // that fits is taken: a dialogue, a fresh unlock, the checks for players who know the list,
    // then the list itself.
    const AssetItemDetail* next = GetLastTaskItem();
    const auto& tasks = AssetManager::Instance().CurrentTasks();
    if (dialogue) {
        // Looks up the repair when the dialogue ends, not when it starts, and ignores how it was
        // closed.
        const auto showRepair = [this](bool, const PageData&) {
            if (const AssetItemDetail* item = GetLastTaskItem()) GuideToRepair(*item);
        };
        if (user.HasGuid(GuideType::RepairAssets))
            showRepair(true, {});  // all has been said before the game was left
        else
            PopupManager::Instance().Open(PageId::DialoguePopup, showRepair, *dialogue);
    } else if (_NewUnlockId > 0 && next) {
        StartCoroutine(GuideAfterUnlock(), true);
    } else if (user.HasGuid(GuideType::ClickAssetTaskList) || tasks.empty()) {
        // Also taken with no tasks left, which keeps front() below from being called on an empty
        // list.
        StartCoroutine(CheckGuide(), true);
    } else if (user.Gems() >= tasks.front()->Cost()) {
        // With 2 gems and a first task costing 3, no guide appears at all.
        Guide(GuideType::ClickAssetTaskList, repairListButton->RectT());
    }
}

Routine AssetPopup::GuideAfterUnlock() {
    Hold(true);
    co_await Seconds(1);
    Hold(false);
    const UserInfo& user = UserInfo::Instance();
    // Asked again after the second has passed; a closed page gives null and ends the routine
    // quietly.
    const AssetItemDetail* item = IsActive ? GetLastTaskItem() : nullptr;
    if (item && user.Gems() >= item->Cost() && !user.HasGuid(GuideType::RepairAssets)) GuideToRepair(*item);
}

Routine AssetPopup::CheckGuide() {
    Hold(true);
    const UserInfo& user = UserInfo::Instance();
    const AssetItemDetail* next = GetLastTaskItem();
    // The tip is for a player who has a repair waiting but can't pay for any. Otherwise the free
    // coins are pointed out, provided that they are ready and their guide hasn't been seen.
    if (next && !CanRepair() && !user.HasGuid(GuideType::RepariAssetTip)) {
        LocateDetailItem(*next, 0.5f);
        // As long as the movement takes, so the price stands still when the guide marks it.
        co_await Seconds(0.5f);
        Guide(GuideType::RepariAssetTip, next->CostTipRectTran(), [this] { GuideToClose(); });
    } else if (collectButton->ActiviSelf() && !user.HasGuid(GuideType::GetFreeCoins)) {
        Guide(GuideType::GetFreeCoins, collectButton->RectT());
    }
    // Reached on every branch, also when no guide was due, so the page doesn't stay blocked.
    Hold(false);
}

}  // namespace Game
