/*
 * Shows and hides buttons by a zoom, a fade or a slide from below. These three first ask SetShown,
 * which switches touches, ends old tweens and answers false if the button is already in the wanted
 * state. A hidden button's node is switched off only when its animation is done, while a shown one
 * is activated first and then put into its start pose. ButtonAnimHop leaves that state alone and
 * just scales the node.
 */
#include "game/tripeaks/controls/button_motion.h"

#include "engine/basics/clock.h"
#include "engine/motion/tween.h"
#include "engine/widgets/effects.h"

namespace Game {

namespace {

// They come where cards have just been tapped.
class ButtonSight final : public Component, public Engine::Sight {
public:
    double AppearedAt() const override { return appearedAt; }
    void AppearIn(float seconds) { appearedAt = Clock::Current().RealSeconds() + seconds; }

private:
    double appearedAt = 0;
};

// One that goes takes no touches any more, one that comes can be seen after some seconds. Answers whether it
// has to move.
bool SetShown(YQButton& button, bool show, float seconds) {
    // A button that is still on its way out is active but takes no touches, so it counts as
    // hidden: hiding it again does nothing, and showing it starts the way in.
    const bool isShown = button.ActiviSelf() && button.Interactable();
    button.SetInteractable(show);
    if (isShown == show) return false;
    // An unfinished hide has to end here, or its last step would switch the button off after it
    // has come back.
    Tweens::Kill(button.GetNode());
    if (!show) return true;
    button.SetActive(true, false);
    button.GetNode().GetOrAdd<ButtonSight>().AppearIn(seconds);
    return true;
}

}  // namespace

void ButtonAnimZoom(YQButton& button, bool show) {
    if (!SetShown(button, show, 0)) return;
    Node& node = button.GetNode();
    if (!show) {
        Tweens::Scale(node, 0, 0.2f).OnComplete([&node] { node.SetActive(false); });
        return;
    }
    node.SetLocalScale(0);
    TweenSequence bounce = Tweens::Sequence(node);
    // The height is 2 minus the width, so 1.2 wide goes with 0.8 high. The last step has both at
    // 1, after 0.8 seconds in all.
    for (const auto& [width, seconds] :
         {std::pair{1.2f, 0.2f}, {0.8f, 0.2f}, {1.1f, 0.15f}, {0.9f, 0.15f}, {1.0f, 0.1f}})
        bounce.Append(Tweens::Scale(node, {width, 2 - width, 1}, seconds));
}

void ButtonAnimFade(YQButton& button, bool show, float animTime, float delay) {
    // It counts as seen from the middle of its fade: a delay of 0.2 and a time of 0.4 give 0.4
    // seconds.
    if (!SetShown(button, show, delay + animTime / 2)) return;
    Node& node = button.GetNode();
    if (!show) {
        Tweens::Fade(node, 0, animTime);
        // The fade takes just as long, so the node is switched off when it is fully transparent.
        Tweens::MoveAnchoredY(node, -100, animTime).SetEase(Ease::InSine).OnComplete([&node] {
            node.SetActive(false);
        });
        return;
    }
    button.CG().alpha = 0;
    // ButtonAnimZoom leaves a hidden button at scale 0, so the size is restored here.
    node.SetLocalScale(1);
    node.SetAnchoredPosition({node.AnchoredPosition().x, -60});
    Tweens::Fade(node, 1, animTime).SetDelay(delay).SetEase(Ease::Linear);
    Tweens::MoveAnchoredY(node, 0, animTime).SetDelay(delay).SetEase(Ease::OutSine);
}

void AddCardBtnAnim(YQButton& button, bool show, float animTime) {
    if (!SetShown(button, show, animTime)) return;
    constexpr float below = -300;  // under the screen
    Node& node = button.GetNode();
    if (!show) {
        Tweens::MoveAnchoredY(node, below, animTime).SetEase(Ease::InBack, 1).OnComplete([&node] {
            node.SetActive(false);
        });
        return;
    }
    node.SetLocalScale(1);
    // Only the height is changed; the button keeps its own place across the screen.
    node.SetAnchoredPosition({node.AnchoredPosition().x, below});
    Tweens::MoveAnchoredY(node, 0, animTime).SetEase(Ease::OutBack, 1);
}

void ButtonAnimHop(YQButton& button) {
    Node& node = button.GetNode();
    TweenSequence hop = Tweens::Sequence(node);
    for (const auto& [size, seconds] : {std::pair<Vec3, float>{{1.08f, 0.92f, 1}, 0.1f},
                                        {{0.96f, 1.1f, 1}, 0.15f},
                                        {{1.05f, 0.96f, 1}, 0.15f},
                                        {{1, 1, 1}, 0.15f}})
        hop.Append(Tweens::Scale(node, size, seconds));
    // The shine is optional; a button without one only hops.
    if (auto* shine = node.Get<Shine>()) shine->Play();
}

}  // namespace Game
