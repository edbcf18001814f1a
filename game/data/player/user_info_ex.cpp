/*
 * Fills in what a new player lacks, picks and checks pictures, rates how he gets on and passes his
 * progress to the cloud. The built-in pictures are loaded on first use and shared by the functions
 * that check or choose one. KeepOwnProfile and BringBackOwnProfile are a pair joined by three
 * settings: the first has to run before the account's name and picture enter the record, or it
 * would keep those instead.
 */
#include "game/data/player/user_info_ex.h"

#include "engine/basics/random.h"
#include "engine/platform/settings.h"
#include "framework/core/comm_utils.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_outside.h"
#include "game/data/services/accounts.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"

namespace Game::UserInfoEx {

namespace {

constexpr auto LogTag = "UserInfoEx";
constexpr auto OwnNameSetting = "OwnName", OwnPictureSetting = "OwnHeadImage",
               AccountNameSetting = "AccountName";

// A picture from Facebook goes before a random one. A name without the inner prefix passes
// unchecked, while one with it has to be among the loaded pictures or is replaced.
void CheckHeadImage(UserInfo& user) {
    if (user.HeadImage.empty()) user.HeadImage = user.FacebookHeadImage;
    if (user.HeadImage.empty()) return SetDefaultHeadImage(user);
    if (!user.HeadImage.starts_with(ResPath::InnerImageNamePrefix)) return;
    if (InnerHeadImages().contains(user.HeadImage)) return;
    Log::Warn(LogTag, "图像[" + user.HeadImage + "]无效");
    SetDefaultHeadImage(user);
}

}  // namespace

// "Inner:07" is the picture head-07.
const OrderedMap<std::string, const Sprite*>& InnerHeadImages() {
    static OrderedMap<std::string, const Sprite*> images;
    // If nothing could be loaded the map stays empty, and the next call tries again.
    if (!images.empty()) return images;
    // A name without a hyphen is used whole, since npos + 1 is 0. Of two pictures with the same
    // ending the later one wins.
    for (const Sprite* sprite : ResourceHelper::LoadAssets<Sprite>("Images/Heads"))
        images[ResPath::InnerImageNamePrefix + sprite->name.substr(sprite->name.rfind('-') + 1)] = sprite;
    Log::Info(LogTag, "系统内置图像数量:{0}", images.size());
    return images;
}

void SetUserDefaultInfo(UserInfo& user) {
    // Loading has already counted this run: 1 means that no save was found, since a loaded one
    // gives at least 2. Another call in that first run sets the balances back.
    if (user.OpenGameTimes <= 1) {
        user.SetCoins(GameData::DefaultCoins);
        user.SetGems(GameData::DefaultGems);
    }
    if (user.UserName.empty()) {
        user.UserName = CommUtils::GenerateName();
        Log::Info(LogTag, "随机名字:" + user.UserName);
    }
    CheckHeadImage(user);
}

void SetDefaultHeadImage(UserInfo& user) {
    const auto& images = InnerHeadImages();
    // Without pictures the record keeps what it has, as there is no element to step to.
    if (images.empty()) return;
    user.HeadImage = std::next(images.begin(), Dice().Between(0, static_cast<int>(images.size()) - 1))->first;
    Log::Info(LogTag, "设置缺省图像:" + user.HeadImage);
}

void KeepOwnProfile(const UserInfo& user, const std::string& accountName) {
    Settings& settings = Settings::Instance();
    settings.SetText(OwnNameSetting, user.UserName);
    settings.SetText(OwnPictureSetting, user.HeadImage);
    settings.SetText(AccountNameSetting, accountName);
}

void BringBackOwnProfile(UserInfo& user) {
    const Settings& settings = Settings::Instance();
    const std::string name = settings.GetText(OwnNameSetting), picture = settings.GetText(OwnPictureSetting);
    // The own name returns only while the record still shows the one the account brought; a name
    // chosen since then stays.
    if (!name.empty() && user.UserName == settings.GetText(AccountNameSetting)) user.UserName = name;
    // A built-in picture is left alone. Any other gives way to the kept one, or to a random one if
    // that isn't built in.
    if (InnerHeadImages().contains(user.HeadImage)) return;
    if (InnerHeadImages().contains(picture))
        user.HeadImage = picture;
    else
        SetDefaultHeadImage(user);
}

SourceItem<const Sprite*> GetHeadeImage(const UserInfo& user) {
    return {user.HeadImage, ICacheHelper::Current().GetHeadImage(GetKey(user), user.HeadImage, "Profile")};
}

UserType GetUserProperty(const UserInfo& user) {
    const int coins = user.Coins(), level = user.Level();
    const int tools =
        user.GetFreeToolTimes(RewardType::FiveCards) + user.GetFreeToolTimes(RewardType::WildCard);
    // The first match decides, so the order matters: a payer with 10000 coins is Normal even with
    // 50 tools, while others are VeryEasy from 30 tools or 50000 coins.
    if (user.Purchased() && coins > 9999) return UserType::Normal;
    if (tools > 29 || coins > 49999) return UserType::VeryEasy;
    if (tools > 19 || coins > 39999) return UserType::Easily;
    if (tools > 9 || coins > 29999) return UserType::Easier;
    if (user.OpenGameTimes <= 1 && level < 30) return UserType::NewUser;
    const bool isVeteran = level > 100;
    // With 4000 coins and no tools a player at level 101 is ExtremelyDifficult, but at level 100
    // only MildDifficult. One tool makes them Difficult and Normal.
    if (coins <= (isVeteran ? 4999 : 2999))
        return tools <= 0 ? UserType::ExtremelyDifficult : UserType::Difficult;
    if (coins <= (isVeteran ? 8000 : 5000) && tools <= 0) return UserType::MildDifficult;
    return UserType::Normal;
}

std::string GetKey(const UserInfo& user) {
    // The key changes when the player signs in or out, because that sets or clears FacebookId.
    return user.FacebookId.empty() ? user.UserId : CommHelper::Getkey(AccountType::Facebook, user.FacebookId);
}

std::string HeadImageFile(const std::string& key) {
    return ResPath::DownloadImagePath() + FileHelper::SafeFileName(key) + ".jpg";
}

bool ShouldWatchAd(const UserInfo& user) {
    return !user.Purchased() &&
           user.TodayData.WatchRewardAdTimes < ConfigHelper::Instance().BestWatchAdTimesMax &&
           CommHelper::EnabledShowRewardAd();
}

void UploadData(UserInfo& user, bool checkDataIfFailed) {
    // The local save comes first and happens either way; the flag below decides only about the
    // cloud.
    SaveManager::Instance().Save();
    if (user.CheckUserData) {
        IFireBaseManager::Current().UpdateGameData();
        return;
    }
    Log::Warn(LogTag, "没有完成数据检查,无法同步数据到云端");
    if (checkDataIfFailed) IFireBaseManager::Current().CheckMyInfo();
}

}  // namespace Game::UserInfoEx
