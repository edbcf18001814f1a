/*
 * Finds shipped texts, turns picture files into sprites and downloads missing pictures. A download
 * runs as a routine: it fetches the bytes, then checks and stores them in a background step, while
 * the set of addresses in progress keeps a second request for the same one from starting.
 * ReadSprite is independent of downloads; it decodes the file it is given and caches the result by
 * path and write time.
 */
#include "framework/core/storage/resource_helper.h"

#include <map>
#include <set>

#include "engine/basics/guard.h"
#include "engine/graphics/texture.h"
#include "engine/motion/http_answer.h"
#include "engine/platform/atomic_file.h"
#include "engine/platform/paths.h"
#include "framework/core/storage/file_helper.h"

namespace Pellam::ResourceHelper {
namespace {

namespace fs = std::filesystem;

constexpr auto LogTag = "ResourceHelper";
constexpr int LargestSide = 4096;
constexpr int LargestDownloadedSide = 1024;  // it asks for small ones, and the main thread will read them
constexpr size_t LargestDownload = 8 << 20;

Pixels Decode(const std::string& bytes, int largestSide) {
    return DecodePicture({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, largestSide);
}

// The sprite points at the texture beside it, so an object must stay where it was built; the map
// in ReadSprite builds it in place and does not move its nodes.
struct FilePicture {
    explicit FilePicture(const fs::path& fname) : FilePicture(fname, Load(fname)) {}
    // Only the size is taken from the first pixels; the texture gets a function that reads the
    // file again.
    FilePicture(const fs::path& fname, const Pixels& first)
        : texture(first.width, first.height, [fname] { return Load(fname); }) {
        sprite.name = fname.stem().string();
        sprite.texture = &texture;
        sprite.size = {static_cast<float>(first.width), static_cast<float>(first.height)};
    }
    static Pixels Load(const fs::path& fname) { return Decode(ReadWholeFile(fname).value(), LargestSide); }

    const Texture texture;
    Sprite sprite;
};

std::set<std::string> downloading;

// However the download ends, its address is free again.
struct Download {
    // Expects an address that is not in the set yet, which DownLoadImage checks. Iterators of a
    // set stay valid while other addresses come and go.
    explicit Download(const std::string& url) : place(downloading.insert(url).first) {}
    ~Download() { downloading.erase(place); }
    Download(const Download&) = delete;
    const std::set<std::string>::iterator place;
};

void KeepPicture(const fs::path& fname, const std::string& url, const std::string& bytes) {
    try {
        // The pixels are thrown away; decoding only shows that the bytes are a picture within the
        // limit before a file is made.
        Decode(bytes, LargestDownloadedSide);
    } catch (const std::exception& error) {
        return Log::Info(LogTag, "下载[{0}]出错,错误代码:{1},错误信息:{2}", url, 200, error.what());
    }
    FileHelper::SaveBytes(fname, bytes);
    Log::Info(LogTag, "下载[{0}]完成,共{1}字节,保存文件[{2}]", url, bytes.size(), fname.string());
}

// Takes copies, since the routine can go on after DownLoadImage has returned and its references
// are gone.
Routine Fetch(fs::path fname, std::string url) {
    const Download download(url);
    Log::Info(LogTag, "正在下载{0}...", url);
    const auto call = SendHttp({.url = url, .maxBytes = LargestDownload});
    const HttpResponse& response = co_await call;
    if (!response.Succeeded()) {
        Log::Info(LogTag, "下载[{0}]出错,错误代码:{1},错误信息:{2}", url, response.status, response.error);
        co_return;
    }
    const auto keep = [=] { KeepPicture(fname, url, call->Response().body); };
    // Waiting here keeps the address taken until the file is written.
    co_await Background(keep);
}

}  // namespace

std::optional<SourceItem<std::string>> LoadTextAsset(const std::string& path, bool isEncrypt) {
    const fs::path file = Paths::Resources() / (path + ".txt");
    if (!fs::exists(file)) return std::nullopt;
    const auto text = About(path, [&] { return FileHelper::Read(file, isEncrypt); });
    return SourceItem<std::string>{file.stem().string(), text.value_or("")};
}

std::vector<SourceItem<std::string>> LoadTextAssets(const std::string& path, bool isEncrypt) {
    // A set puts the names in order, which a directory listing doesn't promise.
    std::set<std::string> names;
    if (const fs::path folder = Paths::Resources() / path; fs::is_directory(folder))
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.path().extension() == ".txt") names.insert(entry.path().stem().string());
    std::vector<SourceItem<std::string>> texts;
    for (const std::string& name : names) {
        const std::string file = path + "/" + name;
        Guard(file, [&] { texts.push_back(LoadTextAsset(file, isEncrypt).value()); });
    }
    return texts;
}

const Sprite* ReadSprite(const fs::path& fname) {
    // A file that was written anew is another picture.
    using Version = std::pair<fs::path, fs::file_time_type>;
    static auto* const pictures = new std::map<Version, FilePicture>;
    try {
        // The picture is built only for a new key. If that throws, no entry remains, so a later
        // call tries again.
        return &pictures->try_emplace({fname, fs::last_write_time(fname)}, fname).first->second.sprite;
    } catch (const std::exception& error) {
        Log::Info(LogTag, "加载资源{0}失败,{1}", fname.string(), error.what());
        return nullptr;
    }
}

void DownLoadImage(const fs::path& fname, const std::string& url) {
    if (url.empty() || fs::exists(fname)) return;
    if (downloading.contains(url)) return Log::Info(LogTag, "资源{0}已在下载中...", url);
    Routines::Start(Fetch(fname, url), nullptr, nullptr);
}

}  // namespace Pellam::ResourceHelper
