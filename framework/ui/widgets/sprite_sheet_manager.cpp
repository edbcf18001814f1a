/*
 * Finds sprites by sheet and name, loading a sheet from its folder when it is first asked for and
 * keeping it in a map. An unknown sheet name gives the shared empty sheet, so GetSprite ends in
 * null and GetSprites in an empty list without checks of their own.
 */
#include "framework/ui/widgets/sprite_sheet_manager.h"

#include "framework/core/storage/resource_helper.h"

namespace Pellam {
namespace {

using Sheet = OrderedMap<std::string, const Sprite*>;

const OrderedMap<std::string, std::string> paths{
    {SpriteSheetManager::Iap, "Images/SpriteSheets/IAP"},
    {SpriteSheetManager::BuildingAsset1, "Images/Buildings/Assets1"},
};

const Sheet& Load(const std::string& fname) {
    static OrderedMap<std::string, Sheet> sheets;
    static const Sheet none;
    if (const auto loaded = sheets.find(fname); loaded != sheets.end()) return loaded->second;
    const auto path = paths.find(fname);
    if (path == paths.end()) {
        Log::Error("SpriteSheetManager", "不存在图集文件[" + fname + "]");
        return none;
    }
    const auto sprites = ResourceHelper::LoadAssets<Sprite>(path->second);
    // Must come before sheets[fname], which would add an empty sheet that later calls take as
    // loaded.
    if (sprites.empty()) return none;  // to be looked for again
    Sheet& sheet = sheets[fname];
    // Of two sprites with one name the later one stays.
    for (const Sprite* sprite : sprites) sheet[sprite->name] = sprite;
    return sheet;
}

}  // namespace

const Sprite* SpriteSheetManager::GetSprite(const std::string& fname, const std::string& spriteName) {
    const Sheet& sheet = Load(fname);
    const auto found = sheet.find(spriteName);
    return found == sheet.end() ? nullptr : found->second;
}

std::vector<const Sprite*> SpriteSheetManager::GetSprites(const std::string& fname) {
    std::vector<const Sprite*> sprites;
    for (const auto& [name, sprite] : Load(fname)) sprites.push_back(sprite);
    return sprites;
}

}  // namespace Pellam
