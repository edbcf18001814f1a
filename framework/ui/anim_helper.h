#pragma once

#include "engine/widgets/image.h"
#include "framework/core/common.h"

// Ready-made ways for a node to appear and to go, and the cross-fade of controls whose theme changes.
namespace Pellam::AnimHelper {

void AnimShowByZoom(Node& node, Vec3 startScale = {0.7f, 0.7f, 0.7f}, float duration = 0.2f, float delay = 0);
void AnimShowByFade(Node& node, float beginAlpha, float duration);
// The node is inactive afterwards, and opaque again for whoever shows it next.
void AnimHideByFade(Node& node, float duration);
void AnimHide(Node& node, float duration);

// Ends a running AnimHideByFade where it is, so that the node stays active. Returns whether there was one.
bool StopHiding(const Node& node);

// What a control does when its theme gives it another picture.
void ChangeSprite(Image& image, const Sprite* sprite, bool playAnim);
void FadeSkinAnim(Image& backgroundImage, const Sprite* sprite);

}  // namespace Pellam::AnimHelper
