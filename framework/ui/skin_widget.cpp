/*
 * Gives a control its look: it registers with the theme manager, takes the skin for its id when
 * the theme changes and renews sprite, prefab or colour according to the skin's type. Colours are
 * laid on the vertices in ModifyMesh rather than when the skin changes.
 */
#include "framework/ui/skin_widget.h"

#include <cmath>

#include "engine/scene/templates.h"
#include "framework/ui/theme_manager.h"

namespace Pellam {

COMPONENT(SkinWidget)

void SkinWidget::OnCreate() {
    // Remembered so that OnDestroy takes back exactly what was registered, even if the skin has
    // changed since.
    registered = !skinId.empty() && skin.skinType != SkinType::None && ThemeManager::Exists();
    if (registered) ThemeManager::Instance()->Register(*this);
    Init();
}

void SkinWidget::OnDestroy() {
    if (registered && ThemeManager::Exists()) ThemeManager::Instance()->UnRegister(*this);
    BeforeDestory();
}

void SkinWidget::ThemeChanged(bool playAnim) {
    if (skinId.empty()) return;
    // An id without a skin in the theme keeps its present look.
    if (const SkinElement* element = ThemeManager::Instance()->GetSkin(skinId))
        ChangeSkin(*element, playAnim);
}

void SkinWidget::ChangeSkin(const SkinElement& skinElement, bool playAnim) {
    // One step is kept: after changes from A to B to C, RecoverySkin gives B.
    backupSkin = std::exchange(skin, skinElement);
    Refresh(playAnim);
}

void SkinWidget::RecoverySkin() {
    skin = backupSkin;
    Refresh(false);
}

void SkinWidget::Refresh(bool playAnim) {
    const bool all = skin.skinType == SkinType::Combi;
    if (all || skin.skinType == SkinType::Resource) RenewBySprite(skin.sprite, playAnim);
    if (all || skin.skinType == SkinType::Prefab) RenewByPrefab(skin.prefab);
    if (all || skin.skinType == SkinType::Color) RenewByColor(skin, playAnim);
}

void SkinWidget::RenewByPrefab(const Prefab& prefab) {
    // The previous instance goes first, or they would pile up under the node. An empty prefab
    // leaves none.
    if (instantiatedObj) instantiatedObj->Destroy();
    instantiatedObj = prefab ? &Templates::Create(prefab, GetNode()) : nullptr;
}

void SkinWidget::RenewByColor(const SkinElement&, bool) {
    // ModifyMesh reads the colours from skin, so marking the graphic as changed is enough here.
    if (auto* graphic = GetNode().Get<Graphic>()) graphic->MarkChanged();
}

void SkinWidget::ModifyMesh(std::vector<Vertex>& vertices) {
    const bool coloured = skin.skinType == SkinType::Color || skin.skinType == SkinType::Combi;
    if (!coloured || !IsActive() || vertices.empty()) return;

    const auto along = [&](const Vertex& vertex) {
        return skin.direction == Direction::Vertical ? vertex.position.y : vertex.position.x;
    };
    const auto [low, high] =
        std::minmax_element(vertices.begin(), vertices.end(),
                            [&](const Vertex& a, const Vertex& b) { return along(a) < along(b); });
    const float start = along(*low), extent = along(*high) - start;
    for (Vertex& vertex : vertices) {
        // From y 10 to 110, a vertex at 35 has t = 0.25; with a colorScale of 0.5 it lies 0.75 of
        // the way from endColor to beginColor. Without extent t is 0, which avoids dividing by
        // zero.
        const float t = extent > 0 ? (along(vertex) - start) / extent : 0;
        vertex.color = Lerp(skin.endColor, skin.beginColor, std::clamp(t + skin.colorScale, 0.f, 1.f));
    }
}

}  // namespace Pellam
