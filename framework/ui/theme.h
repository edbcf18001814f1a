#pragma once

#include <string>
#include <vector>

#include "engine/scene/fields.h"
#include "framework/core/common.h"

namespace Pellam {

// What a skin element changes: a gradient over the control, its picture, a template made inside it, or all.
NAMED_ENUM(SkinType, None, Color, Resource, Prefab, Combi)
NAMED_ENUM(Direction, Vertical, Horizontal)

// How a control looks under a theme. A gradient runs from `endColor` at the bottom or left to `beginColor`.
struct SkinElement {
    SkinType skinType = SkinType::Resource;
    Pellam::Direction direction = Direction::Vertical;
    Color beginColor;
    Color endColor;
    float colorScale = 0;  // moves the whole gradient towards beginColor
    const Sprite* sprite = nullptr;
    Engine::Prefab prefab;

    void BindFields(FieldBinder& binder) {
        binder.All("skinType, direction, beginColor, endColor, colorScale, sprite, prefab", skinType,
                   direction, beginColor, endColor, colorScale, sprite, prefab);
    }
};

struct ThemeItem {
    std::string id;
    SkinElement element;
    void BindFields(FieldBinder& binder) { binder.All("id, element", id, element); }
};

struct Theme {
    std::string Id;
    std::string Name;  // shown as it is
    const Sprite* Thumbnail = nullptr;
    std::vector<ThemeItem> themeItems;
    int SortIndex = 0;

    bool IsLocked = true;
    int StartLevel = 0;
    int UnlockLevel = 0;  // the player's, that opens it

    void BindFields(FieldBinder& binder) {
        binder.All("Id, Name, Thumbnail, themeItems, SortIndex, UnlockLevel", Id, Name, Thumbnail, themeItems,
                   SortIndex, UnlockLevel);
    }
};

// Elements shared by the themes whose ids `themeIds` lists, separated by commas.
struct CommonThemItems {
    std::string id;
    std::string themeIds;
    std::vector<ThemeItem> themeItems;
    void BindFields(FieldBinder& binder) { binder.All("id, themeIds, themeItems", id, themeIds, themeItems); }
};

// The player's progress with themes.
struct ThemeContext {
    bool HasSelectedTheme = false;
    const Theme* CurrentTheme = nullptr;
    int StartLevel() const { return CurrentTheme ? CurrentTheme->StartLevel : 0; }
    int UnlockLevel() const { return CurrentTheme ? CurrentTheme->UnlockLevel : 0; }
};

class IThemeBehaviour {
public:
    virtual ~IThemeBehaviour() = default;
    virtual void NotifyThemeChanged(bool playAnim) = 0;
    // Registered when a theme was already on: take it now, without animation.
    virtual void ThemeChangedBeforeRegister() = 0;
};

}  // namespace Pellam
