#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/core/behaviour/singleton_component.h"
#include "framework/core/storage/i_saveable.h"
#include "framework/ui/listener_list.h"
#include "framework/ui/theme.h"

namespace Pellam {

// Knows the themes, which one is on and which the player has unlocked, and tells every control that follows.
// Stands in the start-up scene before all that follows it.
class ThemeManager final : public SingletonComponent<ThemeManager>, public ISaveable {
public:
    std::function<void()> OnInitializeCompleted;

    void Initial();
    bool IsInitialized() const { return initialized; }

    // How that element looks in the active theme; none, and an error in the log, when it has no such element.
    const SkinElement* GetSkin(const std::string& id) const;

    void SetActiveTheme(const std::string& themeId, bool playAnim);
    void SetActiveTheme(const Theme& theme, bool playAnim);
    const Theme* ActiveTheme() const;
    const Theme& DefaultTheme() const { return *Themes().front(); }
    const std::vector<Theme*>& Themes() const { return sorted; }  // by their SortIndex

    bool IsLocked(const Theme& theme) const;
    void UnlockTheme(Theme& theme);
    void CheckLockTheme(const std::function<bool(const Theme&)>& isUnlock);
    size_t UnlockThemesCount() const { return unlockedThemes.size(); }

    void Register(IThemeBehaviour& themeBehaviour);
    void UnRegister(IThemeBehaviour& themeBehaviour) { behaviours.Remove(themeBehaviour); }

    std::string SaveId() const override { return "ThemeManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadData();
    bool LoadSave();
    Theme* Find(const std::string& themeId) const;
    bool IsUnlocked(const std::string& themeId) const;
    void AddUnlocked(const std::string& themeId);

    std::vector<Theme> themes;
    std::vector<CommonThemItems> commonItems;

    std::vector<Theme*> sorted;
    std::unordered_map<std::string, Theme*> byId;
    std::unordered_map<std::string, std::vector<const ThemeItem*>> sharedItems;  // by theme
    std::unordered_map<std::string, const SkinElement*> elements;                // of the active theme
    std::vector<std::string> unlockedThemes;
    std::string activeThemeId;
    ListenerList<IThemeBehaviour> behaviours;
    bool themeChanged = false, initialized = false;
    TEMPLATE_FIELDS(ThemeManager, SingletonComponent<ThemeManager>, themes, commonItems)
};

}  // namespace Pellam
