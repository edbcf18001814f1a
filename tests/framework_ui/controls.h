#pragma once

#include "engine/graphics/pictures.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/core/storage/security_helper.h"
#include "framework/ui/theme_manager.h"
#include "tests/framework_ui/pages.h"

namespace Pellam {

// Two themes, three languages and a few pictures to follow them with.
class ControlsTest : public PagesTest {
protected:
    ControlsTest() {
        Paths::SetPersistent(folder / "player");
        Write("settings.json", R"({"cipher_key": "8letters"})");
        Write("pictures.json", R"({"atlas.png": {"size": [64, 64], "pictures": {
            "Green": {"at": [0, 0, 8, 8]}, "Red": {"at": [8, 0, 8, 8]}, "Wood": {"at": [16, 0, 8, 8]}}}})");
        Pictures::Open(folder / "");
        Write("Prefabs/Themes.json", R"({ "components": [{ "component": "ThemeManager", "themes": [
            { "Id": "Wine", "SortIndex": 2, "themeItems": [
                { "id": "Table", "element": { "sprite": "Red" } },
                { "id": "Ink", "element": { "skinType": "Color", "beginColor": "#ff0000", "endColor": "#0000ff" } } ] },
            { "Id": "Felt", "SortIndex": 1, "themeItems": [
                { "id": "Table", "element": { "sprite": "Green" } } ] } ],
            "commonItems": [{ "themeIds": "Felt,,Wine", "themeItems": [
                { "id": "Frame", "element": { "sprite": "Wood" } },
                { "id": "Ink", "element": { "skinType": "Color", "beginColor": "#00ff00", "endColor": "#00ff00" } } ] }] }] })");
        WriteTexts("en", {{"txtStay", "Stay"}, {"txtQuit", "Quit"}, {"txtDays", "{0} days &amp; nights"}});
        WriteTexts("de", {{"txtStay", "Bleiben"}, {"txtDays", "{0} Tage"}});
        WriteTexts("fr", {{"txtStay", "Rester"}});
    }

    void Write(const std::string& name, const std::string& text) {
        const auto path = folder / name.c_str();
        std::filesystem::create_directories(path.parent_path());
        WriteFileAtomically(path, text);
    }
    void WriteTexts(const std::string& language,
                    const std::vector<std::pair<std::string, std::string>>& texts) {
        std::string xml = "<Resources><part>";
        for (const auto& [key, text] : texts) xml += "<string name=\"" + key + "\">" + text + "</string>";
        Write("Localization/Texts/strings-" + language + ".txt",
              SecurityHelper::DesEncrypt(xml + "</part></Resources>"));
    }
    // As if an earlier run had left this record.
    static void WriteSave(const std::string& id, ValueMap record) {
        struct Owner : ISaveable {
            std::string id;
            ValueMap record;
            std::string SaveId() const override { return id; }
            std::optional<ValueMap> GetSaveData() override { return record; }
        } owner;
        owner.id = id;
        owner.record = std::move(record);
        SaveManager earlier;
        earlier.Register(owner);
        earlier.Save();
    }

    static ThemeManager& StartThemes() {
        Templates::Create("Themes", Scene::Current().Root());
        ThemeManager::Instance()->Initial();
        return *ThemeManager::Instance();
    }
    template <class T>
    T& MakeControl(const std::string& json) {
        const std::string name = "Control" + std::to_string(++made);
        Write("Prefabs/" + name + ".json", json);
        return Templates::Create<T>(Templates::Load(name), Scene::Current().Root());
    }

private:
    int made = 0;
};

}  // namespace Pellam
