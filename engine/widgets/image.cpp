/*
 * Keeps an image's settings and hands them on to its mesh; a setter marks the graphic changed only
 * if the value really differs.
 */
#include "engine/widgets/image.h"

namespace Engine {

COMPONENT(Image)

void Image::SetSprite(const Sprite* value) {
    if (value == sprite) return;
    sprite = value;
    MarkChanged();
}

void Image::SetType(ImageType value) {
    if (value == type) return;
    type = value;
    MarkChanged();
}

void Image::SetFillAmount(float value) {
    // Clamped before the comparison, so 1.5 given to a full image becomes 1 and marks nothing.
    value = std::clamp(value, 0.f, 1.f);
    if (value == fillAmount) return;
    fillAmount = value;
    MarkChanged();
}

void Image::SetNativeSize() {
    if (sprite) GetNode().SetSize(sprite->size);
}

void Image::Build(GraphicMeshes& meshes, const Rect& rect) {
    meshes.face.push_back(ImageMesh(
        rect, sprite, {type, color, preserveAspect, fillMethod, fillOrigin, clockwise, fillAmount}));
}

}  // namespace Engine
