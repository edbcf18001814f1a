/*
 * Carries one repair through from the check to the saved reward. RepairAssetDetail turns away
 * tasks that are not active or cost too much, stops the zooming, brings the building towards the
 * middle and, where it helps, enlarges the map. Pay then books the result before the house changes
 * on the screen, and the level bar shows its gain once the view is back.
 */
#include <cmath>

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/story/buildings/asset_popup.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

namespace {

constexpr float ScaleWhenRepair = 1.5f;
constexpr float FieldOfView = 60;  // degrees
constexpr float ScreenSeconds = 0.4f;

}  // namespace

void AssetPopup::TellShortOfGems() {
    PopupManager::Instance().Open(PageId::ShortOfGemPopup, [this](bool cancelled, const PageData&) {
        if (!cancelled) Close(false);
    });
}

// The map is flat, so a narrower view only makes it larger.
Tween AssetPopup::MoveCamera(float degrees) {
    const auto half = [](float angle) { return std::tan(angle / 2 * Engine::DegreesToRadians); };
    return Tweens::Scale(scrollRect->GetNode(), half(FieldOfView) / half(degrees), ScreenSeconds)
        .SetEase(Ease::OutSine);
}

// Gems, house and experience change in one step and are saved as one: a game that ends here has all or none.
void AssetPopup::Pay(AssetItemDetail& assetDetail) {
    UserInfo::Instance().AddGems(-assetDetail.Cost());
    AssetManager::Instance().CompleteTask(*assetDetail.Data);
    rewardProgress->AddExp(1);
    UserInfoEx::UploadData(UserInfo::Instance(), false);
}

Routine AssetPopup::RepairAssetDetail(Handle<AssetItemDetail> assetDetail) {
    const AssetTaskEntity& task = *assetDetail->Data;
    // Tested before the price, so a task that is no longer active never opens the popup about
    // gems.
    if (_HasAnim || !AssetManager::Instance().IsActive(task)) co_return;
    if (UserInfo::Instance().Gems() < task.Cost()) {
        TellShortOfGems();
        co_return;
    }
    Hold(true);
    _EnableUpdate = false;
    AnimUI(false, ScreenSeconds);
    assetDetail->SetCostTip(false);
    const Vec2 place = PositionOf(*assetDetail);
    LocateDetailItem(*assetDetail, ScreenSeconds);
    const float scale = scrollRect->content->LocalScale().x;
    const bool hasRoom = place.x > 0 && place.x < 1 && place.y > 0 && place.y < 1;
    const bool nearer = scale < ScaleWhenRepair && hasRoom;
    // At scale 1 this asks for 60 / 1.5 = 40 degrees, and MoveCamera makes tan 30 / tan 20 = 1.59
    // of it. It scales the scroll rect's own node, so the content's scale, which zooming works on,
    // stays as it was.
    if (nearer) co_await MoveCamera(std::ceil(FieldOfView / (ScaleWhenRepair / scale)));

    Pay(*assetDetail);
    for (AssetItemMain* group : assetMap->Assets)
        if (group->MainAsset == assetDetail.Get()) group->ChangeMainAssetAction();
    co_await Seconds(assetDetail->AfterRepair());

    // Not awaited: it runs beside AnimUI, and the wait below is as long as both.
    if (nearer) MoveCamera(FieldOfView);
    AnimUI(true, ScreenSeconds);
    co_await Seconds(ScreenSeconds);
    UpdateUI();
    co_await rewardProgress->ShowGain();
    // Saved a second time because the reward popups opened by ShowGain hand out their rewards
    // after Pay has saved.
    UserInfoEx::UploadData(UserInfo::Instance(), false);
    _EnableUpdate = true;
    co_await CheckGuide();
}

}  // namespace Game
