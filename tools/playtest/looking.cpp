/*
 * Commands that change what the screen looks like: they put single templates on it, or switch its
 * language or theme, and answer nothing unless they fail.
 */
#include "tools/playtest/looking.h"

#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/theme_manager.h"
#include "tools/playtest/driver.h"

using namespace Pellam;

namespace {

std::string Show(const std::string& paths) {
    Node& root = Scene::Current().Root();
    // Whatever was there is switched off and not removed; only the child with the ThemeManager
    // stays on.
    for (const auto& child : root.Children())
        if (!child->Get<ThemeManager>()) child->SetActive(false);
    for (const std::string& path : ExtensionHelper::Split(paths, ' ')) Templates::Create(path, root);
    return "";
}

std::string ChangeLanguage(const std::string& name) {
    const auto language = ParseEnum<LanguageCode>(name);
    // Checked before anything changes, so a wrong name leaves the language as it was.
    if (!language) throw Driver::Failure{"there is no language \"" + name + "\""};
    LocalizationManager::Instance().ChangeLanguage(*language);
    // Sent after the change, so whoever listens already finds the new language.
    MessageHub::Instance().Broadcast(MessageId::ChangeLanguage);
    return "";
}

std::string ChangeTheme(const std::string& id) {
    ThemeManager::Instance()->SetActiveTheme(id, false);
    return "";
}

}  // namespace

void AddLookingCommands(Driver& driver) {
    driver.AddCommand("show", Show);
    driver.AddCommand("language", ChangeLanguage);
    driver.AddCommand("theme", ChangeTheme);
}
