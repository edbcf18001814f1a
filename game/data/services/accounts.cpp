#include "game/data/services/accounts.h"

#include "framework/ui/localization_manager.h"
#include "game/data/player/user_info_ex.h"

namespace Game {

// Built-in pictures need no cache.
const Sprite* ICacheHelper::GetHeadImage(const std::string&, const std::string& imageName,
                                         const std::string&) {
    const auto& images = UserInfoEx::InnerHeadImages();
    const auto inner = images.find(imageName);
    return inner == images.end() ? nullptr : inner->second;
}

// Without a network to sign in to, that is what the player has to know.
void ISocialAccount::Login(const LoggedIn&, const Failed& failed) {
    failed(false, LocalizedText("txtNotYet"));
}

}  // namespace Game
