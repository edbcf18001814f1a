/*
 * Lists the themes and switches to the one that is tapped. The rows are made once and keep
 * pointers to their themes; at each opening ThemePopup lets ThemeManager check the locks against
 * the player's level, and the rows then redraw themselves from its state. A choice goes back
 * through the row's click action, which activates the theme and closes the popup.
 */
#include "game/shell/settings/theme_popup.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/theme_manager.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"

namespace Game {

COMPONENT(ThemeListItem)
COMPONENT(ThemePopup)

void ThemeListItem::Initial(Theme& theme, std::function<void(Theme&)> clickAction) {
    // Kept as a pointer and compared by address with the active and current themes, so the theme
    // must outlive the row and must not be a copy.
    _Data = &theme;
    GetNode().name = theme.Id;
    themeImage->SetSprite(theme.Thumbnail);
    themeNameText->SetText(theme.Name);
    RenewStatus();
    RemoveAllListeners();
    AddListener([this, clickAction] { clickAction(*_Data); });
}

void ThemeListItem::RenewStatus() {
    const ThemeManager& themes = *ThemeManager::Instance();
    const bool locked = themes.IsLocked(*_Data);
    // An unlocked theme has no progress to show, and an empty value hides the bar below.
    const auto progress = locked ? UnlockProgress() : std::nullopt;
    // Locked rows take no taps, so the click action is left to the unlocked ones.
    SetInteractable(!locked);
    selectedBorder->SetActive(_Data == themes.ActiveTheme());
    lockedContainer->SetActive(locked);
    lockTipMsg->SetText(LocalizedText("txtLevel", _Data->UnlockLevel));
    progressBar->SetActive(progress.has_value());
    if (progress) progressBar->SetValue(*progress, true);

    Bkg()->GetNode().SetActive(!locked);
    titleBg->GetNode().GetOrAdd<Engine::CanvasGroup>().alpha = locked ? 0.5f : 1;
    titleBg->SetColor(locked ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
    constexpr float grey = 217 / 255.f;
    themeNameText->SetColor(locked ? Color{grey, grey, grey, 1} : Color{0, 0, 0, 1});
}

// Known only of the theme that the player is working for.
std::optional<float> ThemeListItem::UnlockProgress() const {
    const ThemeContext& context = UserInfo::Instance().ThemeContext;
    if (!context.HasSelectedTheme || context.CurrentTheme != _Data) return std::nullopt;
    // Both ends count, hence the 1 here and in the divisor. From level 10 to 14 with the player at
    // 12, that is 3 of 5, or 0.6; at level 10 the bar already shows 0.2.
    const int passed = UserInfo::Instance().Level() - context.StartLevel() + 1;
    return static_cast<float>(passed) / static_cast<float>(context.UnlockLevel() - context.StartLevel() + 1);
}

void ThemePopup::BeforeFirstOpen() {
    themeListItemPool.emplace(themeListItemPrefab, 1, &ObjPool::CreatePoolContainer(*scroll, Id() + "Pool"));
    for (Theme* theme : ThemeManager::Instance()->Themes()) {
        auto& item = themeListItemPool->GetObject<ThemeListItem>(*themeListContainer);
        item.Initial(*theme, [this](Theme& chosen) { OnThemeListItemSelected(chosen); });
        _List.push_back(&item);
    }
}

void ThemePopup::BeforeOpen() {
    // Comes before the rows are renewed, since they ask ThemeManager whether they are locked. A
    // theme for level 20 passes the test from level 20 on.
    ThemeManager::Instance()->CheckLockTheme(
        [](const Theme& theme) { return UserInfo::Instance().Level() >= theme.UnlockLevel; });
    for (ThemeListItem* item : _List) item->RenewStatus();
}

void ThemePopup::OnThemeListItemSelected(Theme& theme) {
    ThemeManager& themes = *ThemeManager::Instance();
    // Choosing the active theme again changes nothing, but is still reported and closes the popup.
    if (&theme != themes.ActiveTheme()) {
        Log::Info(_LogTag(), "切换主题" + theme.Name);
        themes.UnlockTheme(theme);
        themes.SetActiveTheme(theme, true);
    }
    EventLog::Instance().Info(CommHelper::CreateEventEntity(TypeName, EventCategory::Feedback, "ChangeTheme",
                                                            theme.Id, "使用主题[" + theme.Name + "]"));
    Close(false);
}

}  // namespace Game
