/*
 * Handles all groups of the map together: gives them their data, opens or locks them, and has
 * masks and pictures made ready. Initial must run before UpdateUI, which goes through the list it
 * builds. The preparing methods search the container instead and don't need that list.
 */
#include "game/story/buildings/asset_map.h"

#include "engine/basics/numbers.h"
#include "engine/graphics/pictures.h"
#include "framework/core/reports/log.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetMap)

void AssetMap::Initial(const AssetItemDetail::Action& repair) {
    // Initial runs again when the data has changed, and the groups must not be listed twice.
    Assets.clear();
    for (AssetItemMain* group : container->GetAllInChildren<AssetItemMain>()) {
        const auto id = ParseInt(group->GetNode().name);
        if (!id) return Log::Error(TypeName, "资产名字不符合规范:{0}", group->GetNode().name);
        group->Initail(GameData::Instance().Assets.at(*id), repair);
        // Listed only after Initail, so UpdateUI can read Data without a null check.
        Assets.push_back(group);
    }
}

void AssetMap::UpdateUI() {
    for (AssetItemMain* group : Assets)
        if (AssetManager::Instance().IsUnlocked(group->Data->AssetId))
            group->Unlock();
        else
            group->Lock();
}

void AssetMap::PrepareMasks() {
    for (AssetItemMain* group : container->GetAllInChildren<AssetItemMain>()) group->PrepareMask();
}

std::vector<Image*> AssetMap::LargePictures() const {
    std::vector<Image*> pictures = ground->GetAllInChildren<Image>();
    // Only fog over locked groups is included. The ids are set by PrepareMask, so PrepareMasks has
    // to come first.
    for (MapAreaMask* fog : container->GetAllInChildren<MapAreaMask>())
        if (!AssetManager::Instance().IsUnlocked(fog->Id)) pictures.push_back(fog->GetNode().Get<Image>());
    return pictures;
}

void AssetMap::PreparePictures() const {
    for (const Image* picture : LargePictures()) Pictures::Prepare(picture->GetSprite());
    for (const AssetItemDetail* part : container->GetAllInChildren<AssetItemDetail>())
        Pictures::Prepare(part->Icon);
}

void AssetMap::ReleasePictures() const {
    // Lets go of ground and fog only; the icons prepared above are not touched here.
    for (const Image* picture : LargePictures()) Pictures::Release(picture->GetSprite());
}

}  // namespace Game
