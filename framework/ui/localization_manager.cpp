/*
 * Keeps the texts of one chosen language in memory, with the English ones beside them for keys it
 * lacks. Initial has to run first: it sets the root directory, fills the language list, settles
 * the language from the save, the device or the default, and then goes through ChangeLanguage like
 * a later choice. ChangeLanguage swaps the table and tells the registered controls. Number
 * grouping and image paths follow the same current language.
 */
#include "framework/ui/localization_manager.h"

#include "engine/platform/device.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/string_table.h"

namespace Pellam {

namespace {

constexpr auto LogTag = "LocalizationManager";

struct Language {
    LanguageEntity entity;
    // Follows the prefix in the asset name: "it" loads strings-it from the text directory.
    const char* file;
    const char* thousands = ",";  // what stands between them, from this many digits on
    // Counts digits without the sign: with 5, as in Spanish, 1234 stays whole and 12345 becomes
    // 12.345.
    int groupedFrom = 4;
    HanStyle han = HanStyle::Simplified;
};

// Two bytes in UTF-8, so a separator has to be a string, not a char.
constexpr const char* Blank = "\u00A0";  // no line breaks there

// The rows must stand in the order of LanguageCode, without gaps, because Find takes them by
// position. Initial fills the language list in this order too.
const std::vector<Language>& Languages() {
    static const std::vector<Language> languages{
        {{LanguageCode::English, "English", "English"}, "en"},
        {{LanguageCode::Chinese, "简体中文", "Chinese"}, "cn"},
        {{LanguageCode::ChineseTraditional, "繁體中文", "ChineseTraditional"},
         "ct",
         ",",
         4,
         HanStyle::Traditional},
        {{LanguageCode::Italian, "Italiano", "Italian"}, "it", "."},
        {{LanguageCode::French, "Français", "French"}, "fr", Blank},
        {{LanguageCode::German, "Deutsch", "German"}, "de", "."},
        {{LanguageCode::Japanese, "日本語", "Japanese"}, "ja", ",", 4, HanStyle::Japanese},
        {{LanguageCode::Spanish, "Español", "Spanish"}, "es", ".", 5},
        {{LanguageCode::Korean, "한국어", "Korean"}, "ko", ",", 4, HanStyle::Korean},
        {{LanguageCode::Portuguese, "Português", "Portuguese"}, "pt", "."},
        {{LanguageCode::Russian, "русский", "Russian"}, "ru", Blank, 5},
        {{LanguageCode::Indonesian, "Indonesia", "Indonesian"}, "id", "."},
    };
    return languages;
}

// Codes start at 1, so Italian, 4, is row 3. The code must have a row; ChangeLanguage makes sure
// of that with languageList before it gets here.
const Language& Find(LanguageCode code) {
    return Languages()[static_cast<size_t>(code) - 1];
}

}  // namespace

void LocalizationManager::Initial(const std::string& localizationRootDir) {
    rootDir = localizationRootDir;
    if (!rootDir.ends_with('/')) rootDir += '/';
    languageList = {};
    for (const Language& language : Languages()) languageList[language.entity.Code] = language.entity;
    Log::Info(LogTag, "当前支持的语言种类:{0}", languageList.size());
    LoadData();
    ChangeLanguage(currentLanguage);
}

void LocalizationManager::LoadData() {
    SaveManager::Instance().Register(*this);
    currentLanguage = SavedLanguage();
    // The save holds a bare number that SavedLanguage casts as it is, so one that belongs to no
    // language ends here and becomes English.
    if (!languageList.contains(currentLanguage)) {
        Log::Info(LogTag, "不支持语言:{0}", EnumName(currentLanguage));
        currentLanguage = DefaultLanguage;
    }
    Log::Info(LogTag, "当前语言:{0}", EnumName(currentLanguage));
    defaultTexts = LoadMetadata(DefaultLanguage);
}

LanguageCode LocalizationManager::SavedLanguage() const {
    const ValueMap* record = SaveManager::Instance().LoadSave(SaveId());
    const int saved = record ? ExtensionHelper::Parse(*record, "CurrentLanguage", 0) : 0;
    // Codes start at 1, which leaves 0 to mean that nothing was saved.
    if (saved > 0) return static_cast<LanguageCode>(saved);
    Log::Info(LogTag, "用户没有设置语言,使用系统语言");
    return GetSystemLanguage();
}

LanguageCode LocalizationManager::GetSystemLanguage() const {
    const std::string system = Device::Language();
    // Has to come before the loop, where "Chinese" would match the simplified entry.
    // "ChineseSimplified" matches no entry and so needs its own case below.
    if (system == "Chinese" || system == "ChineseTraditional") {
        Log::Info(LogTag, "当前系统语言为中文(繁体),{0}", system);
        return LanguageCode::ChineseTraditional;
    }
    if (system == "ChineseSimplified") {
        Log::Info(LogTag, "当前系统语言为简体中文,{0}", system);
        return LanguageCode::Chinese;
    }
    for (const auto& [code, language] : languageList) {
        if (language.English != system) continue;
        Log::Info(LogTag, "当前系统语言为:" + system);
        return code;
    }
    Log::Info(LogTag, "不支持当前系统语言[{0}],使用缺省语言:{1}", system, EnumName(DefaultLanguage));
    return DefaultLanguage;
}

LocalizationManager::Table LocalizationManager::LoadMetadata(LanguageCode language) const {
    const auto text =
        ResourceHelper::LoadTextAsset(LocalizationTextDir() + LanguageFileNamePrefix + Find(language).file);
    // An empty table is how ChangeLanguage learns that the load failed.
    if (!text) return {};
    Table table;
    const std::string fault =
        ReadStringTable(text->Value, [&](const std::string& key, const std::string& value) {
            // A repeated key is reported, and its last value wins.
            if (table.contains(key)) Log::Error(LogTag, "标签[" + key + "]存在重复");
            table[key] = value;
        });
    // What stands before the fault is good.
    if (!fault.empty()) Log::Error(LogTag, "语言[{0}]文件格式错误:{1}", EnumName(language), fault);
    Log::Info(LogTag, "语言[{0}]元素数量:{1}", EnumName(language), table.size());
    return table;
}

void LocalizationManager::ChangeLanguage(LanguageCode languageCode) {
    if (!languageList.contains(languageCode)) {
        Log::Error(LogTag, "不支持的语言:{0}", EnumName(languageCode));
        return;
    }
    languageChanged = true;
    Log::Info(LogTag, "更改语言为:{0},本地化文本目录:{1},本地化图片目录:{2}", EnumName(languageCode),
              LocalizationTextDir(), LocalizationImageDir());
    Table table = LoadMetadata(languageCode);
    if (table.empty()) {
        Log::Error(LogTag, "不支持的语言:{0},加载缺省语言资源:{1}", EnumName(languageCode),
                   EnumName(DefaultLanguage));
        // English replaces the texts alone; currentLanguage, the Han style and the number grouping
        // still become those of the language asked for.
        table = LoadMetadata(DefaultLanguage);
    }
    // With neither table to show, the old texts and language stay on and no control is told.
    if (table.empty()) {
        Log::Error(LogTag, "加载语言({0})文件失败", EnumName(currentLanguage));
        return;
    }
    texts = std::move(table);
    Log::Info(LogTag, "监听语言更改对象数:{0}", behaviours.Size());
    currentLanguage = languageCode;
    UseHanStyle(Find(languageCode).han);
    // Comes last, because a control that looks up texts or the language in its callback must find
    // the new ones.
    behaviours.Tell(LogTag, [](ILocalizationBehaviour& control) { control.NotifyLanguageChanged(); });
}

std::optional<std::string> LocalizationManager::GetLocalizationText(const std::string& tag) const {
    const auto found = texts.find(tag);
    // An empty text in the table counts as found and doesn't fall back to English.
    return found == texts.end() ? GetDefaultLanguageText(tag) : found->second;
}

std::optional<std::string> LocalizationManager::GetDefaultLanguageText(const std::string& tag) const {
    const auto found = defaultTexts.find(tag);
    return found == defaultTexts.end() ? std::nullopt : std::optional(found->second);
}

const Sprite* LocalizationManager::GetLocalizationImage(const std::string& tag) const {
    if (tag.empty()) return nullptr;
    // The folder is named after the enum, not the short file code: tag "logo" in Italian is looked
    // up as Images/Italian/logo under the root.
    return ResourceHelper::LoadAsset<Sprite>(
        Fmt("{0}{1}/{2}", LocalizationImageDir(), EnumName(currentLanguage), tag));
}

void LocalizationManager::Register(ILocalizationBehaviour& control) {
    behaviours.Add(control);
    // A control that registers while ChangeLanguage is telling the others gets both calls, since
    // Tell also reaches newcomers.
    if (languageChanged) control.LanguageChangedBeforeRegister();
}

std::optional<ValueMap> LocalizationManager::GetSaveData() {
    // SavedLanguage reads this number back, so renumbering LanguageCode would change the language
    // of existing saves.
    return ValueMap{{"CurrentLanguage", static_cast<int>(currentLanguage)}};
}

std::string LocalizedNumber(int64_t number) {
    const Language& language = Find(LocalizationManager::Instance().CurrentLanguage());
    std::string text = std::to_string(number);
    const int first = number < 0, size = static_cast<int>(text.size());
    if (size - first < language.groupedFrom) return text;
    // Works from the right, so an insertion doesn't shift the places still to come. For -1234567
    // it inserts at 5 and then at 2, giving -1,234,567; the test against first keeps a separator
    // from following the minus in -123456.
    for (int at = size - 3; at > first; at -= 3) text.insert(at, language.thousands);
    return text;
}

void ExtensionHelper::SetLocalizationText(Text& text, const std::string& tag, bool useTagWhenNull) {
    // Missing and empty texts look the same from here on: the tag is shown if asked for, otherwise
    // the text is cleared.
    const std::string found = LocalizationManager::Instance().GetLocalizationText(tag).value_or("");
    text.SetText(found.empty() && useTagWhenNull ? tag : found);
}

}  // namespace Pellam
