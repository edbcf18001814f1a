#include "game/shell/guide/guid_popup.h"

#include "engine/scene/game_time.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/log.h"
#include "game/data/page_id.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/shell/guide/guide_controller.h"

namespace Game {

COMPONENT(GuidPopup)

namespace {

constexpr float Darkness = 0.8f, FadeTime = 0.3f, OkDelay = 1;
constexpr float TailPlace = 100;  // from the bubble's nearer edge
constexpr float EdgeRoom = 10;    // at the sides of the screen
constexpr float ArrowWay = 30, ArrowRoom = 100;
constexpr Vec2 Finger{46, -100};  // its middle, seen from its tip
constexpr float FingerInset = 80;
constexpr float Patience = 2;

Routine AllowLater(Handle<YQButton> button) {
    button->SetInteractable(false);
    co_await Seconds(OkDelay);
    button->SetInteractable(true);
}

bool TakesTouches(const Node& target) {
    const auto* button = target.Get<YQButton>();
    if (button && !button->Interactable()) return false;
    for (const Node* node = &target; node; node = node->Parent()) {
        const auto* group = node->Get<Engine::CanvasGroup>();
        if (group && !(group->interactable && group->blocksRaycasts)) return false;
    }
    return true;
}

}  // namespace

std::string GuidPopup::Id() const {
    return PageId::GuidPopup;
}

void GuidPopup::BeforeFirstOpen() {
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
    display.Stop();
    shown = false;
    for (const auto& node :
         {animContainer.Get(), maskLayer.Get(), commonContainer.Get(), guideArrow.Get(), guideFinger.Get()})
        Tweens::Kill(*node);
    for (const auto& node : {animContainer.Get(), maskLayer.Get()})
        node->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    for (const auto& node : {InteractControlLayer, commonContainer, textContainer, guideArrow, guideFinger})
        node->SetActive(false);
    okButton->RectT().SetActive(false);
    GuideController::Instance()->Reset();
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
    const auto decided = [this, end] { return CanBeAnswered() || !TargetIsThere() || GameTime::Now() > end; };
    co_await Until(decided);
    if (!CanBeAnswered()) {
        Close(true);
        co_return;
    }
    Node& target = *parameters.GuideTarget;
    shown = true;
    WaitForAnswer();
    guideText->SetLocalizationText(GameData::CardGuidePrefix + EnumName(parameters.GuideType));
    PointAtTarget();
    textContainer->SetActive(true);
    commonContainer->SetActive(true);

    GuideController& hole = *GuideController::Instance();
    hole.SetCanvasGroup(Darkness, true);
    hole.SetHollowExtraParams(parameters.ExtraX, parameters.ExtraY, parameters.ExtraR);
    hole.Light(parameters.AlsoLit);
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
}

bool GuidPopup::TargetIsThere() const {
    return parameters.GuideTarget && parameters.GuideTarget->Active();
}

bool GuidPopup::CanBeAnswered() const {
    return TargetIsThere() && (parameters.ShowBtn || TakesTouches(*parameters.GuideTarget));
}

void GuidPopup::WaitForAnswer() {
    const bool atPress = !parameters.AfterClickDestionExecute;
    const auto go = parameters.ContinueAction;
    // The button may be tapped long after this guide has ended in another way.
    const auto isOpen = [this, guide = ++guides] { return shown && guide == guides; };
    std::function<void()> answer = [this, go, isOpen] {
        if (!isOpen()) return;
        Close(false);
        if (go) go();
    };
    YQButton* button = parameters.GuideTarget->Get<YQButton>();
    if (parameters.ShowBtn) {
        okButton->RectT().SetActive(true);
        StartCoroutine(AllowLater(okButton), true);
        if (!atPress || !go) return;  // its click is answered for all guides alike
        button = okButton.Get();
        answer = [go, isOpen] {
            if (isOpen()) go();
        };
    }
    if (!button) return;
    if (atPress)
        button->AddActionWhenPointerDown([answer](const PointerEvent&) { answer(); });
    else
        button->AddActionAfterClick(answer);
}

// ---- where things stand

void GuidPopup::PointAtTarget() {
    const Node& target = *parameters.GuideTarget;
    commonContainer->SetWorldPosition(target.LocalToWorld(target.LocalRect().Center()));
    PlaceBubble();
}

// Over the target, else under it, else beside it.
void GuidPopup::PlaceBubble() {
    const Node& target = *parameters.GuideTarget;
    Node& bubble = *textContainer;
    const Vec2 at = bubble.Parent()->WorldToLocal(target.LocalToWorld(target.LocalRect().Center()));
    const Vec2 size = bubble.Size(), half = size * 0.5f;
    const Vec2 edge{GameContext::GameAreaWidth / 2, GameContext::GameAreaHeight / 2};
    const float away = half.y + target.Size().y / 2 + 100 + (parameters.ShowArrow ? ArrowRoom : 0);
    float side = 0;
    if (at.y + away + half.y < edge.y)
        side = 1;
    else if (at.y - away - half.y + 50 > -edge.y)
        side = -1;
    else
        return PlaceBeside(at, size);

    const bool toTheLeft = at.x - size.x + TailPlace > -edge.x;
    const float room = edge.x - half.x - EdgeRoom;
    const float x = std::clamp(at.x + (toTheLeft ? TailPlace - half.x : half.x - TailPlace), -room, room);
    bubble.SetLocalPosition({x, at.y + side * away + (side < 0 ? 50 : 0)});
    tail->SetLocalPosition({at.x - x, -side * half.y});
    tail->SetLocalEuler({0, 0, side < 0 ? 180.f : 0.f});
}

void GuidPopup::PlaceBeside(Vec2 at, Vec2 size) {
    const float away = size.x / 2 + parameters.GuideTarget->Size().x / 2 + 50;
    const float side = at.x + away + size.x / 2 < GameContext::GameAreaWidth / 2 ? 1 : -1;
    textContainer->SetLocalPosition({at.x + side * away, at.y});
    tail->SetLocalPosition({-side * size.x / 2, 0});
    tail->SetLocalEuler({0, 0, -90 * side});
}

void GuidPopup::AnimArrow() {
    if (!parameters.ShowArrow) return;
    guideArrow->SetActive(true);
    guideArrow->SetLocalPosition({0, 40 + parameters.GuideTarget->Size().y / 2});
    Tweens::Sequence(*guideArrow)
        .Append(Tweens::MoveBy(*guideArrow, {0, -ArrowWay}, 0.4f))
        .Append(Tweens::MoveBy(*guideArrow, {0, ArrowWay}, 0.4f))
        .SetLoops(-1);
}

void GuidPopup::AnimFinger() {
    if (!parameters.FingerFade && !parameters.FingerDrag) return;
    Node& finger = *guideFinger;
    finger.SetActive(true);
    finger.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    // What stands in the middle of a wide button stays readable.
    const Vec3 start = Finger + Vec2{std::max(0.f, parameters.GuideTarget->Size().x / 2 - FingerInset), 0};
    finger.SetLocalPosition(start);
    TweenSequence motion = Tweens::Sequence(finger);
    if (parameters.FingerFade)
        motion.AppendInterval(0.5f)
            .Append(Tweens::Fade(finger, 1, 0.5f))
            .AppendInterval(0.2f)
            .Append(Tweens::Fade(finger, 0, 0.2f))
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
