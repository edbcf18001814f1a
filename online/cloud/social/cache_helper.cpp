/*
 * Hands out players' head pictures from the game's own sprites, from a cache in memory or from
 * files on this computer, and fetches what is missing from the cloud. GetHeadImage answers null
 * for a missing picture and starts CheckHeadImage; the download lands in a folder of its own, a
 * pool thread turns it into a head picture, and a later GetHeadImage finds the file. The set
 * `fetching` holds the ids under way, so that one picture isn't asked for twice at once. Separate
 * routines check the level data after the start and upload the player's own picture.
 */
#include "online/cloud/social/cache_helper.h"

#include <filesystem>

#include "engine/graphics/pictures.h"
#include "framework/core/flow/thread_manager.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "game/cards/comm_sprite.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "online/cloud/sdk/files.h"
#include "online/cloud/sdk/firebase_helper.h"
#include "online/cloud/social/head_picture.h"

namespace Game {

namespace fs = std::filesystem;

namespace {

constexpr auto LogTag = "CacheHelper";

// A stranger's file is only taken over once it has proved to be a picture. That can take long.
void TakeOver(const fs::path& arrived, const fs::path& picture) {
    // HeadPicture runs before SaveBytes is called, so when it throws, nothing is written under the
    // final name.
    try {
        const auto bytes = FileHelper::ReadBytes(arrived);
        if (bytes) FileHelper::SaveBytes(picture, HeadPicture(*bytes));
    } catch (const std::exception& error) {
        Log::Warn(LogTag, "[{0}]{1}", picture.filename().string(), error.what());
    }
    // Removed after success and failure alike. The overload with an error code doesn't throw, so
    // the caller still gets to release the id.
    std::error_code ignored;
    fs::remove(arrived, ignored);
}

}  // namespace

CacheHelper::CacheHelper()
    : _HeadImageCacheQueue(1000, "HeadImageCache",
                           [](ResourceType, const Sprite*& sprite) { Pictures::Release(sprite); }) {}

// ---- levels

void CacheHelper::Run() {
    if (!UserInfo::Instance().IsFirstTimeOpen()) Routines::Start(CheckLevelData(), nullptr, nullptr);
}

Routine CacheHelper::CheckLevelData() {
    constexpr int tries = 10;
    co_await NextFrame();
    const ConfigHelper& config = ConfigHelper::Instance();
    // Both must hold to stop here: a player below the level goes on if DownLoadLevelFileInApp is
    // set.
    if (UserInfo::Instance().Level() < config.DownloadLevelsMinLevel && !config.DownLoadLevelFileInApp) {
        Log::Info(LogTag, "未达到下载关卡数据等级:{0}", config.DownloadLevelsMinLevel);
        co_return;
    }
    // With ten tries of 10 seconds each after this wait, the routine gives up about 130 seconds
    // after it began.
    co_await Seconds(30);
    for (int i = 0; i < tries; ++i) {
        Log::Info(LogTag, "开始检查是否需要下载关卡数据...");
        const bool success = CommHelper::CheckLevelData(nullptr);
        co_await Seconds(10);
        if (success) co_return;
    }
    Log::Info(LogTag, "检查是否需要下载关卡数据失败,超出最大重试次数");
}

// ---- pictures

const Sprite* CacheHelper::GetHeadImage(const std::string& id, const std::string& imageName,
                                        const std::string& module) {
    if (imageName.starts_with(ResPath::InnerImageNamePrefix)) return CommSprite::GetInnerHeaImage(imageName);
    // From here on `id` alone decides, for the cache as for the file; `imageName` only matters for
    // built-in pictures, which never enter this queue.
    if (const Sprite** known = _HeadImageCacheQueue.Get(id)) return *known;
    if (id.empty()) return nullptr;
    const fs::path file = UserInfoEx::HeadImageFile(id);
    if (!fs::exists(file)) {
        CheckHeadImage(id);
        return nullptr;
    }
    const Sprite* sprite = ResourceHelper::ReadSprite(file);
    // A file that gives no sprite isn't remembered, so the next call reads it again.
    if (sprite) _HeadImageCacheQueue.Enqueue(sprite, ResourceType::File, id, module);
    return sprite;
}

void CacheHelper::CheckHeadImage(const std::string& id) {
    const fs::path picture = UserInfoEx::HeadImageFile(id);
    // Leaves before `fetching` is touched, so a call made once Firebase is ready can still start
    // the download.
    if (fs::exists(picture) || !FirebaseHelper::Instance().IsInitialized()) return;
    if (!fetching.insert(id).second) return;
    // A file at `picture` counts as finished, here and in GetHeadImage, so a download must not
    // grow under that name.
    const fs::path folder = picture.parent_path() / "arriving", arrived = folder / picture.filename();
    fs::create_directories(folder);
    const auto takeOver = [this, id, arrived, picture] {
        if (fs::exists(arrived)) TakeOver(arrived, picture);
        // The set has no lock, so the pool thread hands the erasing over to ThreadManager. The id
        // is released even if nothing has arrived, which lets a later call try again.
        ThreadManager::Action([this, id] { fetching.erase(id); });
    };
    CommHelper::DwonLoadFiles(ConfigHelper::FacebookImageInFirebaseStorage, {arrived.string()}, 0,
                              [takeOver] { ThreadPool::Instance().Run(takeOver); });
}

void CacheHelper::DestroyHeadImage(const std::string& module) {
    Routines::Start(DestroyLater(module), nullptr, nullptr);
}

// Whoever closes still shows them in this frame.
Routine CacheHelper::DestroyLater(std::string module) {
    // `module` is a copy held by the routine, as the caller's string may be gone by the next
    // frame.
    co_await NextFrame();
    _HeadImageCacheQueue.Release(module);
}

void CacheHelper::UploadFacebookImage(std::function<void()> afterCompleted) {
    const UserInfo& user = UserInfo::Instance();
    if (user.FacebookHeadImage.empty()) return;
    Routines::Start(
        UploadWhenThere(UserInfoEx::HeadImageFile(UserInfoEx::GetKey(user)), std::move(afterCompleted)),
        nullptr, nullptr);
}

Routine CacheHelper::UploadWhenThere(std::string fname, std::function<void()> afterCompleted) {
    // Thirty looks, half a second apart, make about 15 seconds. After that the routine ends
    // without calling `afterCompleted`.
    constexpr int tries = 30;
    for (int i = 0; i < tries; ++i) {
        if (fs::exists(fname)) {
            // Tells that the file is there; the upload only begins afterwards.
            if (afterCompleted) afterCompleted();
            FirebaseHelper::Instance().UploadFile(ConfigHelper::FacebookImageInFirebaseStorage,
                                                  fs::path(fname).filename().string(),
                                                  FileHelper::ReadBytes(fname).value_or(""));
            co_return;
        }
        co_await Seconds(0.5f);
    }
}

}  // namespace Game
