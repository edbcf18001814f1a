/*
 * Finds shared pictures by building a path from a name or kind, which Picture looks up below
 * "Images/". Some lookups go through Expected, which logs a missing picture. Heads come from
 * UserInfoEx instead, and the background from the resource of the latest level. Only TreasureBox
 * keeps what it has found.
 */
#include "game/cards/comm_sprite.h"

#include <algorithm>
#include <array>

#include "engine/graphics/pictures.h"
#include "framework/core/reports/log.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/game_data.h"

namespace Game {

namespace {

constexpr auto LogTag = "CommSprite";

// Says so when there is none.
const Sprite* Expected(const Sprite* sprite, const std::string& complaint) {
    // The null is still passed on, so callers have to check for it.
    if (!sprite) Log::Error(LogTag, complaint);
    return sprite;
}

}  // namespace

const Sprite* CommSprite::Picture(const std::string& path) {
    return Pictures::Find("Images/" + path);
}

const Sprite* CommSprite::GetRewardSprite(const std::string& rewardType) {
    return Expected(Picture("Rewards/" + rewardType), "获取图像" + rewardType + "失败");
}

const Sprite* CommSprite::GetBoosterHelpSprite(const std::string& boosterType) {
    return Expected(Picture("BoosterHelp/" + boosterType), "获取图像" + boosterType + "失败");
}

const Sprite* CommSprite::GetLevelAdditionalSprite(AdditionalType additionalType) {
    const std::string name = EnumName(additionalType);
    return Expected(Picture("LevelStrip/" + name), "获取关卡附加图像" + name + "失败");
}

std::vector<const Sprite*> CommSprite::GetCardPropertyImage(CardType cardType) {
    const std::string path = "Cards/" + EnumName(cardType);
    // A picture without a number wins over a numbered series.
    if (const Sprite* only = Picture(path)) return {only};
    // The series starts at 1 and ends at the first gap: with 1, 2 and 4 present, two pictures are
    // returned.
    std::vector<const Sprite*> sprites;
    while (const Sprite* next = Picture(path + std::to_string(sprites.size() + 1))) sprites.push_back(next);
    return sprites;
}

std::vector<SourceItem<const Sprite*>> CommSprite::GetInnerHeaImages() {
    std::vector<SourceItem<const Sprite*>> images;
    for (const auto& [name, sprite] : UserInfoEx::InnerHeadImages()) images.push_back({name, sprite});
    return images;
}

const Sprite* CommSprite::GetInnerHeaImage(const std::string& name) {
    const auto& images = UserInfoEx::InnerHeadImages();
    const auto found = images.find(name);
    return found == images.end() ? nullptr : found->second;
}

// Always the same for the same player.
const Sprite* CommSprite::UnknownHead(const std::string& id) {
    const auto& images = UserInfoEx::InnerHeadImages();
    // Without this, the remainder below would divide by zero. With five heads, a hash of 17 picks
    // the one at index 2.
    if (images.empty()) return nullptr;
    return std::next(images.begin(), static_cast<int>(std::hash<std::string>()(id) % images.size()))->second;
}

const Sprite* CommSprite::GetGameBkg() {
    const auto& resources = GameData::Instance().GameResources;
    const LevelEntity* level = GameData::Instance().GetLatestLevelConfig();
    // With no level, -1 is looked up like any other id, and if it isn't configured the error below
    // names it.
    const int id = level ? level->GameResourceId : -1;
    const auto resource = resources.find(id);
    const Sprite* background = nullptr;
    if (resource == resources.end()) {
        Log::Error(LogTag, "未配置背景资源:{0}", id);
    } else {
        const std::string& name = resource->second.BackgroundImage;
        background = Expected(Picture("Backgrounds/" + name), "未配置背景图[" + name + "]");
    }
    // A missing resource and a missing picture both end here, each already logged.
    return background ? background : Picture("Backgrounds/TableGreen");
}

const TreasureBoxImage& CommSprite::TreasureBox(int index) {
    const auto states = [](const std::string& box) {
        const std::string path = "Boxes/" + box;
        return TreasureBoxImage{Picture(path + "Closed"), Picture(path + "Up"), Picture(path + "Down"),
                                Picture(path + "Opened")};
    };
    // The boxes are looked up once, at the first call, and kept. The pictures must be available by
    // then, because a null found here would remain.
    static const std::array boxes = {states("Wood"), states("Blue"), states("Violet")};
    // Out of range numbers take the nearest box: -1 gives the first, 7 the last.
    return boxes[std::clamp(index, 0, static_cast<int>(boxes.size()) - 1)];
}

}  // namespace Game
