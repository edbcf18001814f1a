/*
 * Components that dress a plain node from the active theme. The base class does the registering
 * and the lookup by id, and the subclasses differ in which parts of the skin element they apply. A
 * late registration takes the same path as a theme change, only without animation.
 */
#pragma once

#include "framework/core/behaviour/base_behaviour.h"
#include "framework/ui/theme.h"

// Let plain nodes follow the theme; the controls do so by themselves.
namespace Pellam::Themes {

class ThemeBehaviour : public BaseBehaviour, public IThemeBehaviour {
public:
    void NotifyThemeChanged(bool playAnim) override;
    void ThemeChangedBeforeRegister() override { NotifyThemeChanged(false); }

protected:
    void Init() override;
    void OnDestroy() override;
    // Runs only when the active theme has an element under the id; otherwise the node keeps its
    // former look.
    virtual void SetTheme(const SkinElement& themeItem, bool playAnim) = 0;

    void ShowSprite(const SkinElement& themeItem, bool playAnim);
    void ShowPrefab(const SkinElement& themeItem);
    void ReportMissing(const char* what) const;

private:
    // Key of the skin element, the same in every theme that is to change this node.
    std::string id;
    // What the last prefab produced, kept so that the next theme change can destroy it.
    Handle<Node> instantiatedObj;
    TEMPLATE_FIELDS(ThemeBehaviour, BaseBehaviour, id)
};

// Applies beginColor as one flat colour; the gradient's other end and the animation flag play no
// part.
class ColorThemeBehaviour final : public ThemeBehaviour {
protected:
    void Init() override;
    void SetTheme(const SkinElement& themeItem, bool playAnim) override;
    TEMPLATE_FIELDS(ColorThemeBehaviour, ThemeBehaviour)
};

class ImageThemeBehaviour final : public ThemeBehaviour {
protected:
    void Init() override;
    void SetTheme(const SkinElement& themeItem, bool playAnim) override { ShowSprite(themeItem, playAnim); }
    TEMPLATE_FIELDS(ImageThemeBehaviour, ThemeBehaviour)
};

class CombiThemeBehaviour final : public ThemeBehaviour {
protected:
    void Init() override;
    void SetTheme(const SkinElement& themeItem, bool playAnim) override {
        ShowSprite(themeItem, playAnim);
        ShowPrefab(themeItem);
    }
    TEMPLATE_FIELDS(CombiThemeBehaviour, ThemeBehaviour)
};

// Needs no Image or Graphic on the node, so it keeps the base class's Init.
class PrefabThemeBehaviour final : public ThemeBehaviour {
protected:
    void SetTheme(const SkinElement& themeItem, bool) override { ShowPrefab(themeItem); }
    TEMPLATE_FIELDS(PrefabThemeBehaviour, ThemeBehaviour)
};

}  // namespace Pellam::Themes
