/*
 * Runs one guide at a time as a coroutine: it waits out the delay, then gives the target a limited
 * time to become touchable, hooks the answer to the target or the OK button, and lights the hole
 * in the dark. From then on OnFrame checks that the guide can still be answered and lays out
 * pointer and bubble again. `shown` separates the waiting stage from the open one. Clear runs both
 * before a guide and at its close, so what a guide switches on is switched off there.
 */
#include "game/shell/guide/guid_popup.h"

#include <algorithm>
#include <limits>

#include "engine/input/keys.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/data/page_id.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/shell/guide/guide_controller.h"
#include "game/shell/guide/pointing.h"

namespace Game {

COMPONENT(GuidPopup)

namespace {

constexpr float Darkness = 0.8f, FadeTime = 0.3f, OkDelay = 1;
constexpr float CountersHeight = 118;  // of stars, gems and coins at the top of every page
constexpr float EdgeRoom = 10;         // at the sides of the screen
constexpr float ArrowWay = 30, ArrowRoom = 10;
// The height is 130 + 30 + 10 = 170, which takes in the whole swing of AnimArrow, so the layout
// need not follow the moving arrow.
constexpr Rect ArrowShape{-60, 0, 120, 130 + ArrowWay + ArrowRoom};  // seen from their tips
constexpr Rect FingerShape{-66, -228, 225, 255};
constexpr float FingerInset = 24;
constexpr float FaintFinger = 0.6f;  // it never leaves the bubble without what this points at
constexpr float Patience = 2;

// The handle comes by value, because the coroutine still uses it after the caller has returned.
Routine AllowLater(Handle<YQButton> button) {
    button->SetInteractable(false);
    co_await Seconds(OkDelay);
    button->SetInteractable(true);
}

// Its middle, and others for when that is covered.
std::vector<Vec2> PlacesOn(const Node& node) {
    // Gives nine places, the middle first. Offsets of 0.4 stay inside the edge: on a node 100 wide
    // they lie 40 to either side of the middle, not 50.
    const Rect rect = node.LocalRect();
    std::vector<Vec2> places;
    for (const float y : {0.f, 0.4f, -0.4f})
        for (const float x : {0.f, 0.4f, -0.4f})
            places.push_back(node.LocalToWorld(rect.Center() + rect.Size() * Vec2{x, y}));
    return places;
}

}  // namespace

std::string GuidPopup::Id() const {
    return PageId::GuidPopup;
}

void GuidPopup::BeforeFirstOpen() {
    // Added once and shared by all guides, so it reads the parameters at the time of the click.
    // The action is copied before Close, as a following guide would overwrite them.
    okButton->AddListener([this] {
        const auto go = parameters.AfterClickDestionExecute ? parameters.ContinueAction : nullptr;
        Close(false);
        if (go) go();
    });
}

void GuidPopup::BeforeOpen(const GuidParameters& request) {
    parameters = request;
    Clear();
    display = StartCoroutine(Display(), true);
}

void GuidPopup::Clear() {
    // A coroutine still waiting would otherwise go on to show its guide after the close.
    display.Stop();
    shown = false;
    // Tweens go first: a running fade would write over the alpha set below, and the pointer loops
    // never end by themselves.
    for (const auto& node :
         {animContainer.Get(), maskLayer.Get(), commonContainer.Get(), guideArrow.Get(), guideFinger.Get()})
        Tweens::Kill(*node);
    for (const auto& node : {animContainer.Get(), maskLayer.Get()})
        node->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    for (const auto& node : {InteractControlLayer, commonContainer, textContainer, guideArrow, guideFinger})
        node->SetActive(false);
    okButton->RectT().SetActive(false);
    GuideController::Instance()->Reset();
    touchFilter->LetNothing();
}

// While it is still covered nobody can mean it.
double GuidPopup::AppearedAt() const {
    // Infinity is later than any real time. It holds through the delay and the wait, until the
    // fade of maskLayer ends and switches the layer off.
    constexpr double notYet = std::numeric_limits<double>::infinity();
    return InteractControlLayer->ActiveSelf() ? notYet : Popup::AppearedAt();
}

Routine GuidPopup::Display() {
    InteractControlLayer->SetActive(true);
    co_await Seconds(parameters.Delay);
    if (!parameters.GuideTarget) {
        Log::Error(Id(), "引导页面传值错误");
        Close(true);
        co_return;
    }
    // What it points at may not take touches yet.
    const double end = GameTime::Now() + Patience;
    // Success, a vanished target and a timeout all end this wait, so CanBeAnswered is asked again
    // afterwards. Patience counts from the end of the delay: with a Delay of 1 the guide gives up
    // after about 3 seconds.
    const auto decided = [this, end] { return CanBeAnswered() || !TargetIsThere() || GameTime::Now() > end; };
    co_await Until(decided);
    if (!CanBeAnswered()) {
        Close(true);
        co_return;
    }
    Node& target = *parameters.GuideTarget;
    // No wait follows in this coroutine, so OnFrame first sees the guide with everything set up.
    shown = true;
    WaitForAnswer();
    guideText->SetLocalizationText(GameData::CardGuidePrefix + EnumName(parameters.GuideType));
    textContainer->SetActive(true);
    commonContainer->SetActive(true);
    // The new text changes the size of the bubble, which PointAtTarget reads to place it.
    Engine::Layout::Settle(*textContainer);
    PointAtTarget();

    GuideController& hole = *GuideController::Instance();
    hole.SetCanvasGroup(Darkness, true);
    // Margins and the second lit node must be set before Guide, which cuts the hole at once from
    // them.
    hole.SetHollowExtraParams(parameters.ExtraX, parameters.ExtraY, parameters.ExtraR);
    hole.Light(parameters.AlsoLit);
    // With an OK button the filter keeps the empty target from Clear, and no tap gets through to
    // the target.
    if (!parameters.ShowBtn) touchFilter->LetTap(target);
    hole.Guide(target, parameters.ShapeType, parameters.Scale, parameters.AnimTime);
    Tweens::Fade(*animContainer, 1, FadeTime);
    Tweens::Fade(*maskLayer, 1, FadeTime).OnComplete([this] { InteractControlLayer->SetActive(false); });
    AnimArrow();
    AnimFinger();
}

// Nobody is kept waiting for what can't be done any more.
void GuidPopup::OnFrame() {
    if (!shown) return;
    if (!CanBeAnswered()) return Close(true);
    PointAtTarget();
    if (!Engine::Keys::BackWentDown()) return;
    // Back counts as OK where that button shows, and as a refusal only where one is allowed;
    // otherwise the guide stays open.
    if (parameters.ShowBtn)
        okButton->InvokeClick();
    else if (parameters.MayRefuse)
        Close(true);
}

bool GuidPopup::TargetIsThere() const {
    return parameters.GuideTarget && parameters.GuideTarget->Active();
}

bool GuidPopup::CanBeAnswered() const {
    if (!TargetIsThere()) return false;
    const Node& target = *parameters.GuideTarget;
    const auto* button = target.Get<YQButton>();
    // A disabled button matters only when it is the thing to tap. With an OK button it is merely
    // looked at.
    if (!parameters.ShowBtn && button && !button->Interactable()) return false;
    return std::ranges::any_of(PlacesOn(target), [&](Vec2 place) {
        // Places count from the middle of the screen: on one 720 wide, x may run from -360 to 360.
        // One good place is enough, so a partly covered target still passes.
        if (std::abs(place.x) > ScreenSize.x / 2 || std::abs(place.y) > ScreenSize.y / 2) return false;
        return parameters.ShowBtn ? touchFilter->CanSee(target, place) : touchFilter->CanTap(target, place);
    });
}

// Beside the target.
void GuidPopup::OnPointerClick(const PointerEvent&) {
    if (shown && parameters.MayRefuse && !InteractControlLayer->ActiveSelf()) Close(true);
}

// Hooks stay on buttons after their guide, so each carries its guide's number. One hooked by guide
// 3 does nothing while guide 4 is open, since 3 no longer equals `guides`.
void GuidPopup::WaitForAnswer() {
    const bool atPress = !parameters.AfterClickDestionExecute;
    const auto go = parameters.ContinueAction;
    // The button may be tapped long after this guide has ended in another way.
    const auto isOpen = [this, guide = ++guides] { return shown && guide == guides; };
    std::function<void()> answer = [this, go, isOpen] {
        if (!isOpen()) return;
        // Closing comes first, so that it can't hit a guide which the action itself opens.
        Close(false);
        if (go) go();
    };
    YQButton* button = parameters.GuideTarget->Get<YQButton>();
    if (parameters.ShowBtn) {
        okButton->RectT().SetActive(true);
        StartCoroutine(AllowLater(okButton), true);
        if (!atPress || !go) return;  // its click is answered for all guides alike
        button = okButton.Get();
        // Pressing OK only runs the action. The popup closes when the click reaches the listener
        // from BeforeFirstOpen, which leaves the action out in this mode.
        answer = [go, isOpen] {
            if (isOpen()) go();
        };
    }
    // A target that is no button gets no answer hooked; its guide ends by refusal or when it can't
    // be tapped any more.
    if (!button) return;
    if (atPress)
        button->AddActionWhenPointerDown([answer](const PointerEvent&) { answer(); });
    else
        button->AddActionAfterClick(answer);
}

// ---- where things stand

// In the popup's own units.
Rect GuidPopup::AreaOf(const Node& node) const {
    const Node& space = *textContainer->Parent();
    // Empty until the first corner, as a zero rectangle would draw the origin into the union.
    std::optional<Rect> area;
    for (const Vec2 corner : Corners(node.LocalRect())) {
        // All corners are boxed, so a turned node gets its upright bounds: a square of 100 turned
        // by 45 degrees takes about 141 by 141.
        const Vec2 place = space.WorldToLocal(node.LocalToWorld(corner));
        const Rect point{place.x, place.y, 0, 0};
        area = area ? Union(*area, point) : point;
    }
    return *area;
}

// What stands out over the target is seen as well.
Rect GuidPopup::Lit(const Rect& target) const {
    // Negative extras count as 0 here. An ExtraX of 8 turns x 0, width 100 into x -8, width 116.
    const Vec2 margin{std::max(0.f, parameters.ExtraX), std::max(0.f, parameters.ExtraY)};
    return {target.x - margin.x, target.y - margin.y, target.width + 2 * margin.x,
            target.height + 2 * margin.y};
}

void GuidPopup::PointAtTarget() {
    const Vec2 size{GameContext::GameAreaWidth, GameContext::GameAreaHeight};
    const Rect screen{EdgeRoom - size.x / 2, EdgeRoom - size.y / 2, size.x - 2 * EdgeRoom,
                      size.y - 2 * EdgeRoom};
    const Rect target = Lit(AreaOf(*parameters.GuideTarget));
    commonContainer->SetLocalPosition(target.Center());
    std::vector<Rect> others;
    for (const auto& node : parameters.LeftFree)
        if (node) others.push_back(AreaOf(*node));
    // The bubble is placed around target and pointer together, so the pointer's area is joined in
    // below.
    Rect subject = target;
    if (parameters.ShowArrow || ShowsFinger()) {
        const Pointing pointing = parameters.ShowArrow
                                      ? PointAt(target, ArrowShape, 0, screen, others)
                                      : PointAt(target, FingerShape, FingerInset, screen, others);
        // The tip is in the popup's units, but commonContainer already stands at the target's
        // centre, which is therefore taken off.
        pointer->SetLocalPosition(pointing.tip - target.Center());
        pointer->SetLocalScale({pointing.mirror.x, pointing.mirror.y, 1});
        subject = Union(target, pointing.area);
    }
    const Rect counters{-size.x / 2, size.y / 2 - CountersHeight, size.x, CountersHeight};
    // Added after PointAt has run: these areas count for placing the bubble, not the pointer.
    if (parameters.AlsoLit) others.push_back(AreaOf(*parameters.AlsoLit));
    others.push_back(counters);
    const BubblePlace place = PlaceBubble(textContainer->Size(), subject, others, screen);
    textContainer->SetLocalPosition(place.center);
    tail->SetActive(place.isNear);
    tail->SetLocalPosition(place.tail);
    tail->SetLocalEuler({0, 0, place.angle});
}

void GuidPopup::AnimArrow() {
    if (!parameters.ShowArrow) return;
    guideArrow->SetActive(true);
    // The tip swings from 40 down to 10 and back. Both moves are relative and must cancel out, or
    // the endless loop would drift.
    guideArrow->SetLocalPosition({0, ArrowRoom + ArrowWay});
    Tweens::Sequence(*guideArrow)
        .Append(Tweens::MoveBy(*guideArrow, {0, -ArrowWay}, 0.4f))
        .Append(Tweens::MoveBy(*guideArrow, {0, ArrowWay}, 0.4f))
        .SetLoops(-1);
}

void GuidPopup::AnimFinger() {
    if (!ShowsFinger()) return;
    Node& finger = *guideFinger;
    finger.SetActive(true);
    finger.GetOrAdd<Engine::CanvasGroup>().alpha = parameters.FingerFade ? FaintFinger : 0;
    // This is (46.5, -100.5), the middle of the area that PointAt was given for the finger.
    const Vec3 start = FingerShape.Center();
    finger.SetLocalPosition(start);
    TweenSequence motion = Tweens::Sequence(finger);
    // FingerFade wins when both are set. The drag goes back to its start while the finger is
    // invisible, because the next round would otherwise begin where the last one ended.
    if (parameters.FingerFade)
        motion.AppendInterval(0.5f)
            .Append(Tweens::Fade(finger, 1, 0.5f))
            .AppendInterval(0.2f)
            .Append(Tweens::Fade(finger, FaintFinger, 0.2f))
            .AppendInterval(0.5f);
    else
        motion.Append(Tweens::Fade(finger, 1, 0.3f))
            .Append(Tweens::MoveLocal(finger, start + Vec3{200, 100}, 0.5f))
            .AppendInterval(0.2f)
            .Append(Tweens::Fade(finger, 0, 0.2f))
            .Append(Tweens::MoveLocal(finger, start, 0.01f))
            .AppendInterval(0.5f);
    motion.SetLoops(-1);
}

}  // namespace Game
