/*
 * Swaps the picture of a node when the theme or the language changes. Only an image with a
 * localizationTag registers for the language, and it unregisters before it is destroyed.
 */
#include "framework/ui/yq_image.h"

#include "framework/ui/anim_helper.h"

namespace Pellam {

COMPONENT(YQImage)

void YQImage::Init() {
    SkinWidget::Init();
    // SetLocalizationImage needs an image to write to, so a node without one isn't registered.
    if (Bkg() && !localizationTag.empty()) LocalizationManager::Instance().Register(*this);
}

void YQImage::BeforeDestory() {
    if (!localizationTag.empty()) LocalizationManager::Instance().UnRegister(*this);
}

void YQImage::SetLocalizationImage() {
    // Without a picture for the language the old one stays.
    if (const Sprite* sprite = LocalizationManager::Instance().GetLocalizationImage(localizationTag))
        Bkg()->SetSprite(sprite);
}

void YQImage::ChangeSkin(const SkinElement& skinElement, bool playAnim) {
    SkinWidget::ChangeSkin(skinElement, playAnim);
    if (ChangeSkinAction) ChangeSkinAction(skinElement);
}

void YQImage::RenewBySprite(const Sprite* sprite, bool playAnim) {
    if (Image* image = Bkg()) AnimHelper::ChangeSprite(*image, sprite, playAnim);
}

}  // namespace Pellam
