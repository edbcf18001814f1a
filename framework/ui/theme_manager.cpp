/*
 * Sorts and indexes the themes, restores the player's choice and keeps a table of the active
 * theme's elements, from which GetSkin answers. Initial must come before other use, since
 * DefaultTheme reads the front of the sorted list that LoadData fills. A switch rebuilds the table
 * first and then tells the registered behaviours; those that register later get the theme on
 * registering.
 */
#include "framework/ui/theme_manager.h"

#include "engine/graphics/pictures.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"

namespace Pellam {

COMPONENT(ThemeManager)

namespace {
constexpr auto LogTag = "ThemeManager";
}

void ThemeManager::Initial() {
    // A second run would append every theme to the sorted list again and double the shared items.
    if (initialized) return;
    LoadData();
    if (!LoadSave()) activeThemeId = DefaultTheme().Id;
    // The theme is on before the completion callback runs, so the callback can already ask for
    // skins.
    SetActiveTheme(activeThemeId, false);
    initialized = true;
    if (OnInitializeCompleted) OnInitializeCompleted();
    Log::Info(LogTag, "主题初始化完成");
}

void ThemeManager::LoadData() {
    SaveManager::Instance().Register(*this);
    // These are pointers into the themes vector, and the elements table points there too. The
    // vector must not grow or be reordered from here on.
    for (Theme& theme : themes) sorted.push_back(&theme);
    // The first after sorting is the default theme. Being stable, the sort keeps the listed order
    // among equals: with indexes 2, 1, 1 the second listed becomes the default.
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const Theme* a, const Theme* b) { return a->SortIndex < b->SortIndex; });
    for (Theme* theme : sorted) byId[theme->Id] = theme;
    // Items are filed under each listed theme, so a switch finds its shared ones with one lookup.
    for (const CommonThemItems& shared : commonItems)
        for (const std::string& themeId : ExtensionHelper::Split(shared.themeIds, ','))
            for (const ThemeItem& item : shared.themeItems) sharedItems[themeId].push_back(&item);
    Log::Info(LogTag, "主题总数:{0}", sorted.size());
}

bool ThemeManager::LoadSave() {
    const ValueMap* record = SaveManager::Instance().LoadSave(*this);
    if (!record) return false;
    activeThemeId = ExtensionHelper::Parse(*record, "ActiveThemeId", DefaultTheme().Id);
    if (!Find(activeThemeId)) {
        Log::Error(LogTag, "主题[" + activeThemeId + "]不存在,使用缺省主题:" + DefaultTheme().Id);
        activeThemeId = DefaultTheme().Id;
    }
    // Restored ids enter only this list; the themes' own IsLocked flags stay as they were, which
    // is why IsLocked asks both.
    for (const std::string& id :
         ExtensionHelper::Split(ExtensionHelper::Parse(*record, "UnlockedThemes", ""), ','))
        AddUnlocked(id);
    return true;
}

std::optional<ValueMap> ThemeManager::GetSaveData() {
    return ValueMap{{"ActiveThemeId", activeThemeId},
                    {"UnlockedThemes", ExtensionHelper::ToStr(unlockedThemes)}};
}

void ThemeManager::SetActiveTheme(const std::string& themeId, bool playAnim) {
    if (const Theme* theme = Find(themeId))
        SetActiveTheme(*theme, playAnim);
    else
        Log::Error(LogTag, "主题[" + themeId + "]不存在");
}

void ThemeManager::SetActiveTheme(const Theme& theme, bool playAnim) {
    activeThemeId = theme.Id;
    Log::Info(LogTag, "设置当前主题:" + theme.Id);
    elements.clear();
    // Shared items go in first, so that the theme's own replace them: if both have "button", the
    // theme's own is shown.
    for (const ThemeItem* item : sharedItems[theme.Id]) elements[item->id] = &item->element;
    for (const ThemeItem& item : theme.themeItems) elements[item.id] = &item.element;
    for (const auto& [id, element] : elements) Pictures::Prepare(element->sprite);
    // Never goes back to false: from now on Register hands the theme to newcomers at once.
    themeChanged = true;
    Log::Info(LogTag, "主题[{0}]元素数量:{1},监听主题切换对象数:{2}", theme.Id, elements.size(),
              behaviours.Size());
    // Comes last, because each behaviour may call GetSkin in return and needs the finished table.
    behaviours.Tell(LogTag, [&](IThemeBehaviour& behaviour) { behaviour.NotifyThemeChanged(playAnim); });
}

const SkinElement* ThemeManager::GetSkin(const std::string& id) const {
    const auto found = elements.find(id);
    if (found != elements.end()) return found->second;
    Log::Error(LogTag, "主题[" + activeThemeId + "]不存在元素[" + id + "]");
    return nullptr;
}

Theme* ThemeManager::Find(const std::string& themeId) const {
    const auto found = byId.find(themeId);
    return found == byId.end() ? nullptr : found->second;
}

const Theme* ThemeManager::ActiveTheme() const {
    return Find(activeThemeId);
}

bool ThemeManager::IsUnlocked(const std::string& themeId) const {
    return std::find(unlockedThemes.begin(), unlockedThemes.end(), themeId) != unlockedThemes.end();
}

void ThemeManager::AddUnlocked(const std::string& themeId) {
    if (!IsUnlocked(themeId)) unlockedThemes.push_back(themeId);
}

// The player plays under the default theme from the start, so it needs no unlocking.
bool ThemeManager::IsLocked(const Theme& theme) const {
    // Any one of three opens a theme: its own flag, being the default, or its id in the saved
    // list.
    return theme.IsLocked && theme.Id != DefaultTheme().Id && !IsUnlocked(theme.Id);
}

void ThemeManager::UnlockTheme(Theme& theme) {
    theme.IsLocked = false;
    AddUnlocked(theme.Id);
}

void ThemeManager::CheckLockTheme(const std::function<bool(const Theme&)>& isUnlock) {
    for (Theme* theme : sorted) {
        // Skips what is already unlocked, so repeated checks log and unlock a theme once.
        if (!isUnlock(*theme) || IsUnlocked(theme->Id)) continue;
        Log::Info(LogTag, "主题[" + theme->Id + "]成功解锁");
        UnlockTheme(*theme);
    }
}

void ThemeManager::Register(IThemeBehaviour& themeBehaviour) {
    behaviours.Add(themeBehaviour);
    // Without this a control created after the switch would stay undressed until the next one.
    if (themeChanged) themeBehaviour.ThemeChangedBeforeRegister();
}

}  // namespace Pellam
