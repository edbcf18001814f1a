#pragma once

#include <string>
#include <vector>

#include "engine/graphics/sprite.h"
#include "framework/core/common.h"

namespace Pellam {

// The pictures of a few named sheets, each looked up on first use.
class SpriteSheetManager {
public:
    static constexpr const char* Iap = "IAP";
    static constexpr const char* BuildingAsset1 = "Assets1";

    // Null when there is no such sheet or picture.
    static const Sprite* GetSprite(const std::string& fname, const std::string& spriteName);
    static std::vector<const Sprite*> GetSprites(const std::string& fname);
};

}  // namespace Pellam
