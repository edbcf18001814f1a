#pragma once

#include "engine/scene/graphic.h"
#include "framework/core/behaviour/ui_base_behaviour.h"
#include "framework/ui/theme.h"

namespace Pellam {

// Base of the framework's controls: one with an element id takes that element's look from the active theme.
class SkinWidget : public UIBaseBehaviour, public MeshModifier, public IThemeBehaviour {
public:
    const std::string& SkinId() const { return skinId; }

    void NotifyThemeChanged(bool playAnim) override { ThemeChanged(playAnim); }
    void ThemeChangedBeforeRegister() override { ThemeChanged(false); }

    virtual void ChangeSkin(const SkinElement& skinElement, bool playAnim);
    void RecoverySkin();

    // Lays the skin's gradient over the graphic of the same node.
    void ModifyMesh(std::vector<Vertex>& vertices) override;

protected:
    virtual void RenewBySprite(const Sprite* sprite, bool playAnim) = 0;
    virtual void RenewByPrefab(const Prefab& prefab);
    virtual void RenewByColor(const SkinElement& skinElement, bool playAnim);
    virtual void ThemeChanged(bool playAnim);
    virtual void BeforeDestory() {}

    void OnCreate() override;
    void OnDestroy() override;

    std::string skinId;
    SkinElement skin;

private:
    void Refresh(bool playAnim);

    SkinElement backupSkin;
    Handle<Node> instantiatedObj;
    bool registered = false;
    TEMPLATE_FIELDS(SkinWidget, UIBaseBehaviour, skinId, skin)
};

}  // namespace Pellam
