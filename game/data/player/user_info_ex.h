#pragma once

#include "engine/graphics/sprite.h"
#include "framework/core/behaviour/source_item.h"
#include "game/data/player/user_info.h"

namespace Game {

// How well a player gets on.
NAMED_ENUM(UserType, NewUser = 1, Normal, ExtremelyDifficult, Difficult, MildDifficult, Easier, Easily,
           VeryEasy)

}  // namespace Game

// What happens to the player's record together with others.
namespace Game::UserInfoEx {

// Coins, name and picture of a new player, as far as they are missing.
void SetUserDefaultInfo(UserInfo& user);
void SetDefaultHeadImage(UserInfo& user);

// An account brings a name and a picture of its own. The player's come back when he signs out, unless he has
// chosen others since.
void KeepOwnProfile(const UserInfo& user, const std::string& accountName);
void BringBackOwnProfile(UserInfo& user);

// The pictures a player can choose from, as his record names them.
const OrderedMap<std::string, const Sprite*>& InnerHeadImages();

// The picture's name and the picture; none while it has yet to be fetched.
SourceItem<const Sprite*> GetHeadeImage(const UserInfo& user);

UserType GetUserProperty(const UserInfo& user);

// The name of the player's record in the cloud.
std::string GetKey(const UserInfo& user);

// Where the picture of the player with this key is kept.
std::string HeadImageFile(const std::string& key);

// Whether to offer more for an ad: not to those who pay, nor all day long.
bool ShouldWatchAd(const UserInfo& user);

// Saves, then sends the progress to the cloud if this run has compared the records; `checkDataIfFailed` asks
// for that.
void UploadData(UserInfo& user, bool checkDataIfFailed);

}  // namespace Game::UserInfoEx
