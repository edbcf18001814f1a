/*
 * Joins theme and language changes in one picture widget: both language callbacks end in
 * SetLocalizationImage, while the theme comes in by ChangeSkin and RenewBySprite.
 */
#pragma once

#include <functional>

#include "engine/widgets/image.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/skin_widget.h"

namespace Pellam {

// A picture that follows the theme and, with a key, the language.
class YQImage : public SkinWidget, public ILocalizationBehaviour {
public:
    // Runs after the skin has been applied, with the same skin element; may be empty.
    std::function<void(const SkinElement&)> ChangeSkinAction;

    Image* Bkg() const { return GetNode().Get<Image>(); }
    void SetLocalizationImage();
    void ChangeSkin(const SkinElement& skinElement, bool playAnim) override;

    void NotifyLanguageChanged() override { SetLocalizationImage(); }
    void LanguageChangedBeforeRegister() override { SetLocalizationImage(); }

protected:
    void Init() override;
    void BeforeDestory() override;
    void RenewBySprite(const Sprite* sprite, bool playAnim) override;

private:
    // Empty for a picture that doesn't change with the language.
    std::string localizationTag;
    TEMPLATE_FIELDS(YQImage, SkinWidget, localizationTag)
};

}  // namespace Pellam
