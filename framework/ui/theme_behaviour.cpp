/*
 * Connects scene nodes to the ThemeManager: a component registers in Init, leaves in OnDestroy,
 * and at each theme change looks up the skin element under its id and passes it to the subclass's
 * SetTheme. Without a manager in the scene it neither registers nor leaves.
 */
#include "framework/ui/theme_behaviour.h"

#include "engine/scene/templates.h"
#include "framework/core/reports/log.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/theme_manager.h"

namespace Pellam::Themes {

COMPONENT(ThemeBehaviour)
COMPONENT(ColorThemeBehaviour)
COMPONENT(ImageThemeBehaviour)
COMPONENT(CombiThemeBehaviour)
COMPONENT(PrefabThemeBehaviour)

void ThemeBehaviour::Init() {
    if (ThemeManager::Exists()) ThemeManager::Instance()->Register(*this);
}

void ThemeBehaviour::OnDestroy() {
    if (ThemeManager::Exists()) ThemeManager::Instance()->UnRegister(*this);
}

void ThemeBehaviour::NotifyThemeChanged(bool playAnim) {
    // A node without an id follows no element; GetSkin would log an error for an id it can't find.
    if (id.empty()) return;
    if (const SkinElement* element = ThemeManager::Instance()->GetSkin(id)) SetTheme(*element, playAnim);
}

void ThemeBehaviour::ShowSprite(const SkinElement& themeItem, bool playAnim) {
    if (auto* image = GetNode().Get<Image>()) AnimHelper::ChangeSprite(*image, themeItem.sprite, playAnim);
}

void ThemeBehaviour::ShowPrefab(const SkinElement& themeItem) {
    // The old copy goes first, so that theme changes don't pile up copies. A skin without a prefab
    // leaves the node with none.
    if (instantiatedObj) instantiatedObj->Destroy();
    instantiatedObj = themeItem.prefab ? &Templates::Create(themeItem.prefab, GetNode()) : nullptr;
}

void ThemeBehaviour::ReportMissing(const char* what) const {
    Log::Error(ClassName(), "对象[{0}]缺少{1}组件", GetNode().name, what);
}

void ColorThemeBehaviour::Init() {
    // Reported before registering, because Register may apply the theme at once. The component
    // registers even when the graphic is missing; SetTheme then does nothing.
    if (!GetNode().Get<Graphic>()) ReportMissing("Graphic");
    ThemeBehaviour::Init();
}

void ColorThemeBehaviour::SetTheme(const SkinElement& themeItem, bool) {
    if (auto* graphic = GetNode().Get<Graphic>()) graphic->SetColor(themeItem.beginColor);
}

void ImageThemeBehaviour::Init() {
    if (!GetNode().Get<Image>()) ReportMissing("Image");
    ThemeBehaviour::Init();
}

void CombiThemeBehaviour::Init() {
    if (!GetNode().Get<Image>()) ReportMissing("Image");
    ThemeBehaviour::Init();
}

}  // namespace Pellam::Themes
