/*
 * Until real services are registered, head images come from the built-in set or a file, and every
 * login fails at once.
 */
#include "game/data/services/accounts.h"

#include "framework/core/storage/resource_helper.h"
#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info_ex.h"

namespace Game {

const Sprite* ICacheHelper::GetHeadImage(const std::string& id, const std::string& imageName,
                                         const std::string&) {
    const auto& images = UserInfoEx::InnerHeadImages();
    // A built-in picture wins over the file, so `id` only matters when `imageName` isn't among
    // them.
    if (const auto inner = images.find(imageName); inner != images.end()) return inner->second;
    return ResourceHelper::ReadSprite(UserInfoEx::HeadImageFile(id));
}

void ISocialAccount::Login(const LoggedIn&, const Failed& failed) {
    // Passes `cancelled` as false, so the caller can tell this from a player who backed out.
    failed(false, LocalizedText("txtCheckNetwork"));
}

}  // namespace Game
