/*
 * Finds buildings on the map, scrolls to them and zooms. Zooming has two halves: Pinch and the
 * keys only set a wanted scale and a place through Zoom, and FollowZoom moves the real scale
 * towards it frame by frame. OnFrame drives both and leaves them out while _EnableUpdate is false,
 * so a repair can move the map undisturbed.
 */
#include "engine/input/keys.h"
#include "engine/input/touches.h"
#include "engine/scene/game_time.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/story/buildings/asset_popup.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

namespace {

constexpr float MinScale = 1, MaxScale = 2;
constexpr float Threshold = 20;       // units that two fingers have to move before they zoom
constexpr float FingersForOne = 200;  // units that they move for one more scale

}  // namespace

// ---- finding a building

AssetItemDetail* AssetPopup::GetDetailFromTaskId(int assetTaskId) const {
    for (const AssetItemMain* group : assetMap->Assets)
        for (const auto& [id, part] : group->AssetDetailItems)
            if (part->Data && part->Data->TaskId == assetTaskId) return part;
    return nullptr;
}

AssetItemDetail* AssetPopup::GetLastTaskItem() const {
    const auto& tasks = AssetManager::Instance().CurrentTasks();
    // From the newest entry back, passing over tasks that have no building on this map.
    for (auto task = tasks.rbegin(); task != tasks.rend(); ++task)
        if (AssetItemDetail* item = GetDetailFromTaskId((*task)->TaskId)) return item;
    return nullptr;
}

// Where the map would have to be scrolled to for the building to stand in the middle; beyond 0 and 1 it
// can't.
Vec2 AssetPopup::PositionOf(const AssetItemDetail& detailItem) const {
    const Node& map = *scrollRect->content;
    const Node& tip = detailItem.CostTipRectTran();
    const float scale = map.LocalScale().x;
    const Vec2 view = scrollRect->GetNode().Size(), size = map.Size() * scale;
    const Vec2 place =
        (map.WorldToLocal(tip.LocalToWorld(tip.LocalRect().Center())) - map.LocalRect().Min()) * scale;
    // With a window of 1000 and a map of 2000, a building at 800 gives (800 - 500) / 1000 = 0.3,
    // and one at 300 gives -0.2, which can't be reached. A map no larger than its window has
    // nothing to scroll, and 0.5 also avoids dividing by zero.
    const auto along = [](float at, float window, float whole) {
        return whole > window ? (at - window / 2) / (whole - window) : 0.5f;
    };
    return {along(place.x, view.x, size.x), along(place.y, view.y, size.y)};
}

bool AssetPopup::LocateDetailItem(const AssetItemDetail& detailItem, float moveTime) {
    const Vec2 wanted = PositionOf(detailItem);
    // PositionOf may lie outside 0 to 1; near an edge the map goes as far as it can.
    const Vec2 to{std::clamp(wanted.x, 0.f, 1.f), std::clamp(wanted.y, 0.f, 1.f)};
    const Vec2 now{scrollRect->Position(Axis::X), scrollRect->Position(Axis::Y)};
    if ((to - now).Length() <= 0.05f) return false;
    scrollRect->MoveTo(to, moveTime).SetEase(Ease::OutSine);
    return true;
}

// ---- nearer and farther

void AssetPopup::OnFrame() {
    Popup::OnFrame();
    if (!IsActive || IsClosing()) return;
    // A second finger switches the controls off, so that a pinch doesn't press or drag something
    // as well.
    SetAnimContainerInterable(!_HasAnim && Engine::Touches::Count() < 2);
    if (!_EnableUpdate) return;
    Pinch();
    if (const int steps = Engine::Keys::ZoomSteps())
        Zoom({}, _CurrenScale + 0.25f * static_cast<float>(steps));
    FollowZoom();
}

void AssetPopup::Zoom(Vec2 place, float scale) {
    if (_HasAnim || !_EnableUpdate || PopupManager::Instance().GetTop() != this) return;
    _CurrenScale = std::clamp(scale, MinScale, MaxScale);
    zoomPlace = place;
}

void AssetPopup::Pinch() {
    const auto& fingers = Engine::Touches::Positions();
    if (fingers.size() != 2) {
        fingersApart = 0;
        pinching = false;
        return;
    }
    const float apart = (fingers[1] - fingers[0]).Length();
    if (fingersApart == 0) fingersApart = apart;
    // The distance is kept from the first touch until the threshold is passed, so slow movements
    // add up. From 200 to 215 nothing happens; at 221 the scale grows by 21 / 200 = 0.105. After
    // that each frame counts only its own change, and pinching stays set until there are no longer
    // two fingers.
    pinching = pinching || std::abs(apart - fingersApart) > Threshold;
    if (!pinching) return;
    Zoom((fingers[0] + fingers[1]) * 0.5f, _CurrenScale + (apart - fingersApart) / FingersForOne);
    fingersApart = apart;
}

// Follows softly: a wheel has notches, the map has none.
void AssetPopup::FollowZoom() {
    const float now = scrollRect->content->LocalScale().x;
    if (now == _CurrenScale) return;
    // The exponent makes the speed independent of the frame rate. At 60 frames a second about 74
    // percent of the gap is left after each: from 1 to 1.5 the first step ends near 1.13. The last
    // 0.002 is jumped, or the two would hardly ever be equal and the test above would not end the
    // work.
    const float left = (_CurrenScale - now) * std::exp(-18 * GameTime::RealFrame());
    scrollRect->SetScale(zoomPlace, std::abs(left) < 0.002f ? _CurrenScale : _CurrenScale - left);
}

}  // namespace Game
