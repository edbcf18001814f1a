/*
 * Lists the languages and changes the game's language when the choice is confirmed. Each row
 * reports a tap to the popup, whose RenewStatus moves the mark; the marked row is the only record
 * of the choice, and Confirm reads it back through Selected. Only a real change is saved, logged
 * and broadcast.
 */
#include "game/shell/settings/language_setting_popup.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_events.h"

namespace Game {

COMPONENT(LanguageSettingItem)
COMPONENT(LanguageSettingPopup)

void LanguageSettingItem::Initial(const LanguageEntity& data, bool isSelected, ClickAction clickAction) {
    Data = data;
    GetNode().name = EnumName(data.Code);
    Text()->SetText(data.Name);
    RenewStatus(isSelected);
    RemoveAllListeners();
    // Hands over the item's own copy, so the entity given to Initial need not outlive the call.
    AddListener([this, clickAction] { clickAction(Data); });
}

void LanguageSettingItem::RenewStatus(bool isSelected) {
    IsSelected = isSelected;
    selectedIcon->SetActive(isSelected);
}

void LanguageSettingPopup::BeforeFirstOpen() {
    _ItemPool.emplace(itemPrefab, 1, &ObjPool::CreatePoolContainer(scrollRect->GetNode(), Id() + "Pool"));
    for (const auto& [code, language] : LocalizationManager::Instance().LanguageList()) {
        auto& item = _ItemPool->GetObject<LanguageSettingItem>(*itemsContainer);
        item.Initial(language, false, [this](const LanguageEntity& chosen) { RenewStatus(chosen.Code); });
        _Items.push_back(&item);
    }
    confirmButton->AddListener([this] { Confirm(); });
}

void LanguageSettingPopup::BeforeOpen() {
    // Goes back to the language in use, which drops a mark that was set but not confirmed last
    // time.
    RenewStatus(LocalizationManager::Instance().CurrentLanguage());
    JumpToCollectPos();
}

void LanguageSettingPopup::RenewStatus(LanguageCode code) {
    for (LanguageSettingItem* item : _Items) item->RenewStatus(item->Data.Code == code);
}

// The marked row stands fourth, as far as the list can be moved.
void LanguageSettingPopup::JumpToCollectPos() {
    const LanguageSettingItem* selected = Selected();
    if (!selected) return;
    // The heights read next depend on the rows being laid out.
    Layout::Settle(*itemsContainer);
    const float list = itemsContainer->Size().y, hidden = list - scrollRect->GetNode().Size().y;
    // Three rows are to remain visible above the marked one, so only those before them are
    // scrolled away.
    const float rowsAbove = static_cast<float>(selected->GetNode().SiblingIndex() - 3);
    const float above = list / static_cast<float>(_Items.size()) * rowsAbove;
    scrollRect->StopMovement();
    // Position 1 is the top. With ten rows in a list of 1000, a view of 600 and the sixth row
    // marked, 2 rows or 200 of the hidden 400 go above, which gives 0.5. The clamp holds the first
    // and last rows at the ends, and the max keeps the divisor positive when the whole list fits.
    scrollRect->SetPosition(Axis::Y, 1 - std::clamp(above / std::max(hidden, 1.f), 0.f, 1.f));
}

const LanguageSettingItem* LanguageSettingPopup::Selected() const {
    for (const LanguageSettingItem* item : _Items)
        if (item->IsSelected) return item;
    // Happens when no row has the code last marked; JumpToCollectPos and Confirm both check for
    // it.
    return nullptr;
}

void LanguageSettingPopup::Confirm() {
    const LanguageSettingItem* selected = Selected();
    LocalizationManager& languages = LocalizationManager::Instance();
    // Read before the change, as the log entry names both languages.
    const LanguageCode old = languages.CurrentLanguage();
    if (selected && selected->Data.Code != old) {
        const LanguageCode code = selected->Data.Code;
        languages.ChangeLanguage(code);
        SaveManager::Instance().SaveInBackground();
        EventLog::Instance().Info(CommHelper::CreateEventEntity(TypeName, EventCategory::Feedback,
                                                                "ChangeLanguage", EnumName(code),
                                                                Fmt("切换语言:{0}-->{1}", old, code)));
        // Sent after the change, so that listeners find the new language in place.
        MessageHub::Instance().Broadcast(MessageId::ChangeLanguage);
    }
    Close(false);
}

}  // namespace Game
