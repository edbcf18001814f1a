/*
 * Shows and hides nodes by tweens of scale or opacity and cross-fades pictures. A node goes
 * inactive only when its hiding tween completes, and its scale or opacity is then put back for the
 * next showing. Running fades to nothing stand in one shared map, through which a new show or hide
 * cancels the earlier fade; hiding by scale isn't entered there.
 */
#include "framework/ui/anim_helper.h"

#include <unordered_map>

#include "engine/graphics/pictures.h"
#include "engine/layout/layout.h"
#include "engine/motion/tween.h"
#include "engine/scene/canvas_group.h"
#include "engine/scene/scene.h"

namespace Pellam::AnimHelper {

namespace {

std::unordered_map<const Node*, Tween>& Hidings() {
    // Left undestroyed, so a callback that comes while the program shuts down still finds the map.
    static auto* hidings = new std::unordered_map<const Node*, Tween>;
    return *hidings;
}

}  // namespace

void AnimShowByZoom(Node& node, Vec3 startScale, float duration, float delay) {
    // The node is made active only once it has the start scale, so it doesn't flash up at full
    // size.
    Tweens::Scale(node, startScale, 0.01f).OnComplete([&node, duration, delay] {
        node.SetActive(true);
        Tweens::Scale(node, 1, duration).SetDelay(delay).SetEase(Ease::Linear).SetRealTime();
    });
}

void AnimShowByFade(Node& node, float beginAlpha, float duration) {
    // Otherwise the completion of a hiding still under way would switch off the node just shown.
    StopHiding(node);
    node.SetActive(true);
    auto* group = node.Get<CanvasGroup>();
    if (!group) return;
    group->alpha = beginAlpha;
    Tweens::Fade(node, 1, duration).SetRealTime();
}

void AnimHideByFade(Node& node, float duration) {
    auto* group = node.Get<CanvasGroup>();
    if (!group) return node.SetActive(false);
    StopHiding(node);
    Hidings()[&node] = Tweens::Fade(node, 0, duration).SetRealTime().OnComplete([&node, group] {
        Hidings().erase(&node);
        node.SetActive(false);
        // Opaque again only after the node is inactive, so the full picture isn't seen for a
        // moment.
        group->alpha = 1;
    });
}

bool StopHiding(const Node& node) {
    const auto found = Hidings().find(&node);
    if (found == Hidings().end()) return false;
    // Asked before Kill, which ends the tween. The opacity stays where the fade had brought it.
    const bool running = found->second.Running();
    found->second.Kill();
    Hidings().erase(found);
    return running;
}

void AnimHide(Node& node, float duration) {
    if (!node.ActiveSelf()) return;
    Tweens::Scale(node, 0, duration).SetRealTime().OnComplete([&node] {
        node.SetActive(false);
        Tweens::Scale(node, 1, 0.01f);
    });
}

void ChangeSprite(Image& image, const Sprite* sprite, bool playAnim) {
    if (image.GetSprite() == sprite) return;
    // An inactive image changes at once. In the fade the old picture is still drawn, so it is
    // released at the end there and not here.
    if (playAnim && image.GetNode().ActiveSelf()) return FadeSkinAnim(image, sprite);
    Pictures::Release(image.GetSprite());
    image.SetSprite(sprite);
}

// The old picture lies over the new one and fades away.
void FadeSkinAnim(Image& backgroundImage, const Sprite* sprite) {
    Node& node = Scene::Current().Create("cloneBG", backgroundImage.GetNode());
    // As the first child it lies over the control's own picture but under its other children, such
    // as a label.
    node.SetSiblingIndex(0);
    node.Stretch();
    // Keeps a layout group on the control from making room for the copy.
    node.Add<LayoutElement>().ignoreLayout = true;
    Image& old = node.Add<Image>();
    old.SetType(backgroundImage.GetType());
    old.SetSprite(backgroundImage.GetSprite());
    old.SetColor(backgroundImage.GetColor());
    old.touchable = false;
    // Must follow the copying above, or the new picture would fade over itself.
    backgroundImage.SetSprite(sprite);
    Tweens::FadeGraphic(node, 0, 1).OnComplete([&node, &old] {
        Pictures::Release(old.GetSprite());
        node.Destroy();
    });
}

}  // namespace Pellam::AnimHelper
