#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/graphics/pictures.h"
#include "engine/platform/audio.h"
#include "engine/scene/templates.h"
#include "framework/core/behaviour/source_item.h"
#include "framework/core/reports/log.h"

// What ships with the game and what it has downloaded. Paths of shipped resources have no extension. Main
// thread only.
namespace Pellam::ResourceHelper {

// A Sprite, an AudioClip or a Prefab; null when there is none.
template <class T>
auto LoadAsset(const std::string& name) {
    const auto load = [&] {
        if constexpr (std::is_same_v<T, Sprite>)
            return Pictures::Find(name);
        else if constexpr (std::is_same_v<T, AudioClip>)
            return AudioClip::Load(name);
        else
            return Templates::Exists(name) ? Templates::Load(name) : Prefab();
    };
    auto asset = load();
    if (!asset) Log::Info("ResourceHelper", "加载资源{0}失败", name);
    return asset;
}

// All sprites or templates of a folder, by name.
template <class T>
auto LoadAssets(const std::string& name) {
    const auto load = [&] {
        if constexpr (std::is_same_v<T, Sprite>)
            return Pictures::InFolder(name);
        else
            return Templates::InFolder(name);
    };
    auto assets = load();
    if (assets.empty()) Log::Info("ResourceHelper", "加载资源{0}失败", name);
    return assets;
}

// Texts with the names of their files. All shipped ones are enciphered.
std::optional<SourceItem<std::string>> LoadTextAsset(const std::string& path, bool isEncrypt = true);
// A file that can't be read is reported and left out.
std::vector<SourceItem<std::string>> LoadTextAssets(const std::string& path, bool isEncrypt = true);

// A picture file of the player's folder; null when it is missing or damaged. It stays valid for the whole
// run, and Pictures::Release frees its memory until it is drawn again.
const Sprite* ReadSprite(const std::filesystem::path& fname);

// Fetches a picture in the background; whoever wants it looks for the file later. An existing file stays as
// it is, and what is no picture never becomes one.
void DownLoadImage(const std::filesystem::path& fname, const std::string& url);

}  // namespace Pellam::ResourceHelper
