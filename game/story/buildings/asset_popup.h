#pragma once

#include "framework/ui/controls/zoom_scroll_rect.h"
#include "framework/ui/pages/popup.h"
#include "framework/ui/widgets/count_down_control.h"
#include "game/data/records/guid_parameters.h"
#include "game/story/buildings/asset_map.h"
#include "game/story/buildings/level_progress_widget.h"
#include "game/story/dialogue/dialogue_popup.h"

namespace Game {

// The map of the valley, where gems turn ruins into houses and houses bring coins.
class AssetPopup final : public PopupWith<std::optional<DialogueRequest>> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    bool HideActiveScreen() const override { return true; }
    void Initialize() override;
    void LoadData() override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<DialogueRequest>& dialogue) override;

protected:
    void OnFrame() override;

private:
    void InitialAssets();
    void UpdateUI();
    void SetTimer();
    void Harvest();
    void CountUp();
    void AnimUI(bool show, float animTime);
    void Hold(bool hold);

    // Guides, one after the other.
    void FirstGuide(const DialogueRequest* dialogue);
    void Guide(GuideType guide, Node& target, std::function<void()> then = nullptr);
    static void GuideToRepair(const AssetItemDetail& detailItem);
    Routine GuideFromList(Handle<AssetItemDetail> detailItem);
    void GuideToClose();
    static bool CanRepair();
    Routine GuideAfterUnlock();
    Routine CheckGuide();

    // Looking around, in asset_popup_view.cpp.
    AssetItemDetail* GetDetailFromTaskId(int assetTaskId) const;
    AssetItemDetail* GetLastTaskItem() const;
    Vec2 PositionOf(const AssetItemDetail& detailItem) const;
    bool LocateDetailItem(const AssetItemDetail& detailItem, float moveTime);
    void Zoom(Vec2 place, float scale);
    void Pinch();
    void FollowZoom();

    // A ruin becomes a house, in asset_popup_repair.cpp.
    Routine RepairAssetDetail(Handle<AssetItemDetail> assetDetail);
    void TellShortOfGems();
    void Pay(AssetItemDetail& assetDetail);
    Tween MoveCamera(float degrees);

    Handle<Node> topContainerRectTran, bottomContainerRectTran;
    Handle<ZoomScrollRect> scrollRect;
    Handle<AssetMap> assetMap;
    Handle<LevelProgressWidget> rewardProgress;
    Handle<YQButton> collectButton, repairListButton;
    Handle<YQText> coinText, diamondText;
    Handle<CountDownControl> countDown;

    bool _HasRenew = true;      // the map has to be built again
    bool _EnableUpdate = true;  // zooming is allowed
    bool _HasAnim = false;      // a repair or a guide holds the touches
    float _CurrenScale = 1;     // what the map's scale is on its way to
    Vec2 zoomPlace;
    float fingersApart = 0;  // when the map was last zoomed with them
    bool pinching = false;
    int _NewUnlockId = -1;  // the group that opened since the map was last seen
    TEMPLATE_FIELDS(AssetPopup, Popup, topContainerRectTran, bottomContainerRectTran, scrollRect, assetMap,
                    rewardProgress, collectButton, repairListButton, coinText, diamondText, countDown)
};

}  // namespace Game
