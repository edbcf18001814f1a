/*
 * Runs the home button that queues the buildings popup when tapped. Renew brings the harvest state
 * and the badge up to date, while Offer decides whether the button should draw attention to
 * itself. Both harvest looks go through ShowHarvest, which SetTimer calls at once and, if the wait
 * is still running, again when the countdown ends.
 */
#include "game/story/buildings/asset_building_button.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/activities.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetBuildingButton)

namespace {
constexpr auto _StaticAnimName = "jianzhu_static", _TipAnimName = "jianzhu_Tips";
constexpr auto Harvest = GameActivityCategory::AssetRewardActivity;
}  // namespace

void AssetBuildingButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::AssetPopup); });
}

void AssetBuildingButton::Renew() {
    SetTimer();
    affordable->Show(AssetManager::Instance().CountAffordable());
}

// Points at itself when the first repair can be paid.
bool AssetBuildingButton::Offer() {
    const UserInfo& user = UserInfo::Instance();
    const auto& repairs = AssetManager::Instance().CurrentTasks();
    // The empty check has to stand before front(), which is undefined on an empty list. With 2
    // gems and a first repair costing 3, nothing is offered.
    if (user.HasGuid(GuideType::GoToAssets) || repairs.empty() || user.Gems() < repairs.front()->Cost())
        return false;
    PointAt();
    return true;
}

void AssetBuildingButton::PointAt() {
    ExtensionMethod::Guide({.GuideType = GuideType::GoToAssets,
                            .GuideTarget = RectT(),
                            .FingerFade = true,
                            .ExtraX = 28,  // with its badge
                            .ExtraY = 28},
                           true);
}

void AssetBuildingButton::SetTimer() {
    // The activity is the wait between two harvests, so a running one means that there is nothing
    // to collect yet. Its end time is only asked for in that case.
    const bool ready = !IGameActivities::Current().HasStart(Harvest);
    ShowHarvest(ready);
    if (!ready)
        countDown->SetValue("AssetBuildingBtnRewardTimer",
                            IGameActivities::Current().GetActivity(Harvest)->EndTime,
                            [this] { ShowHarvest(true); });
}

void AssetBuildingButton::ShowHarvest(bool ready) {
    countDown->SetActive(!ready);
    harvestContainer->SetActive(ready);
    // The hint repeats until the harvest is taken; the resting figure plays once.
    sklGraphy->Play(ready ? _TipAnimName : _StaticAnimName, ready ? FigureMode::Loop : FigureMode::Once);
}

}  // namespace Game
