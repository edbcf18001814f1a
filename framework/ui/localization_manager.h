#pragma once

#include <optional>
#include <string>
#include <unordered_map>

#include "engine/widgets/text.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "framework/ui/listener_list.h"

namespace Pellam {

NAMED_ENUM(LanguageCode, English = 1, Chinese, ChineseTraditional, Italian, French, German, Japanese, Spanish,
           Korean, Portuguese, Russian, Indonesian)

struct LanguageEntity {
    LanguageCode Code;
    std::string Name;     // what its speakers call it
    std::string English;  // what the device calls it
};

class ILocalizationBehaviour {
public:
    virtual ~ILocalizationBehaviour() = default;
    virtual void NotifyLanguageChanged() = 0;
    // Registered when a language was already on: show the texts now.
    virtual void LanguageChangedBeforeRegister() = 0;
};

// Every text on the screen has a key; here it becomes the text of the player's language, or the English one.
class LocalizationManager final : public SingleInstanceBase<LocalizationManager>, public ISaveable {
public:
    static constexpr LanguageCode DefaultLanguage = LanguageCode::English;
    static constexpr const char* LanguageFileNamePrefix = "strings-";

    void Initial(const std::string& localizationRootDir);

    // None when no table has the key.
    std::optional<std::string> GetLocalizationText(const std::string& tag) const;
    std::optional<std::string> GetDefaultLanguageText(const std::string& tag) const;
    const Sprite* GetLocalizationImage(const std::string& tag) const;

    void ChangeLanguage(LanguageCode languageCode);
    LanguageCode CurrentLanguage() const { return currentLanguage; }
    // In the order in which players choose from them.
    const OrderedMap<LanguageCode, LanguageEntity>& LanguageList() const { return languageList; }

    void Register(ILocalizationBehaviour& control);
    void UnRegister(ILocalizationBehaviour& control) { behaviours.Remove(control); }

    std::string LocalizationTextDir() const { return rootDir + "Texts/"; }
    std::string LocalizationImageDir() const { return rootDir + "Images/"; }

    std::string SaveId() const override { return "LocalizationManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    friend class SingleInstanceBase<LocalizationManager>;
    using Table = std::unordered_map<std::string, std::string>;

    LocalizationManager() = default;
    void LoadData();
    LanguageCode SavedLanguage() const;
    LanguageCode GetSystemLanguage() const;
    Table LoadMetadata(LanguageCode language) const;

    OrderedMap<LanguageCode, LanguageEntity> languageList;
    LanguageCode currentLanguage = DefaultLanguage;
    Table texts, defaultTexts;
    ListenerList<ILocalizationBehaviour> behaviours;
    bool languageChanged = false;
    std::string rootDir;
};

// The text of a key with its values filled in; empty when no table has the key.
template <class... T>
std::string LocalizedText(const std::string& tag, const T&... values) {
    const std::string text = LocalizationManager::Instance().GetLocalizationText(tag).value_or("");
    if constexpr (sizeof...(values) == 0)
        return text;
    else
        return Fmt(text, values...);
}

// With its thousands grouped as the player's language does: 12,500 or 12.500. Amounts that players read.
std::string LocalizedNumber(int64_t number);

namespace ExtensionHelper {
void SetLocalizationText(Text& text, const std::string& tag, bool useTagWhenNull);
}

}  // namespace Pellam
