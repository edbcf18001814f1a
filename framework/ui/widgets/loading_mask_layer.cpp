/*
 * Moves the one mask under the node that waits, fits it and shows it until Hide. Init must have
 * run first, since it keeps the parent that Show falls back on and starts the endless spin.
 */
#include "framework/ui/widgets/loading_mask_layer.h"

#include "engine/motion/tween.h"
#include "framework/core/platform/game_context.h"

namespace Pellam {

COMPONENT(LoadingMaskLayer)

void LoadingMaskLayer::Init() {
    SingletonComponent::Init();
    defaultParent = GetNode().Parent();
    Tweens::Spin(loadingImage->GetNode(), {0, 0, -1080}, 6).SetEase(Ease::Linear).SetLoops(-1);
}

void LoadingMaskLayer::Show(Node* destionRect, bool showMask, std::function<void()> onClosedCallback,
                            bool reverseColor, bool needFitNotch) {
    Node& mask = GetNode();
    mask.SetParent(destionRect ? *destionRect : *defaultParent);
    mask.SetLocalScale(1);
    mask.Stretch();
    if (GameContext::IsNotchScreen && needFitNotch) {
        // With a screen 100 wider than the game area, the mask reaches 500 beyond its parent on
        // the left and on the right, to cover the strips outside the area.
        const Vec2 beyond{5 * (GameContext::ScreenWidth - GameContext::GameAreaWidth),
                          5 * (GameContext::ScreenHeight - GameContext::GameAreaHeight)};
        mask.SetOffsets(Vec2{} - beyond, beyond);
    }
    mask.SetActive(true);
    if (auto* dim = mask.Get<Image>()) dim->SetColor(dim->GetColor().WithAlpha(showMask ? 0.5f : 0));
    const Color color = reverseColor ? Color{0, 0, 0, 0.7f} : Color{};
    loadingImage->SetColor(color);
    loadingText->SetColor(color);
    _OnClosedCallback = std::move(onClosedCallback);
}

void LoadingMaskLayer::Hide() {
    GetNode().SetActive(false);
    // Runs from a copy, as the callback may call Show and so replace _OnClosedCallback while it
    // still runs.
    if (const auto callback = _OnClosedCallback) callback();
}

}  // namespace Pellam
