/*
 * Holds the settings of one picture; those without a setter here come in through the fields listed
 * at the end of the class.
 */
#pragma once

#include "engine/graphics/image_mesh.h"
#include "engine/scene/graphic.h"

namespace Engine {

class Image final : public Graphic {
public:
    const Sprite* GetSprite() const { return sprite; }
    void SetSprite(const Sprite* value);
    ImageType GetType() const { return type; }
    void SetType(ImageType value);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    // The rectangle takes the picture's own size.
    void SetNativeSize();

protected:
    void Build(GraphicMeshes& meshes, const Rect& rect) override;

private:
    // Not owned. While it is null, SetNativeSize does nothing, but Build still adds a mesh.
    const Sprite* sprite = nullptr;
    ImageType type = ImageType::Simple;
    bool preserveAspect = false;
    FillMethod fillMethod = FillMethod::Horizontal;
    FillOrigin fillOrigin = FillOrigin::Left;
    bool clockwise = true;
    // Between 0 and 1 when it comes through SetFillAmount, which clamps it.
    float fillAmount = 1;
    TEMPLATE_FIELDS(Image, Graphic, sprite, type, preserveAspect, fillMethod, fillOrigin, clockwise,
                    fillAmount)
};

}  // namespace Engine
