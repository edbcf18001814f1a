/*
 * Checks loading of enciphered texts, downloading of pictures and the making of file names that
 * can't leave their folder. The texts are found through the resource folder variable, and the
 * pictures come from a small local server. Downloads finish only while the thread pool works and
 * the scene steps, so the tests drive both by hand.
 */
#include "framework/core/storage/resource_helper.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/graphics/pixels.h"
#include "engine/platform/thread_pool.h"
#include "engine/scene/scene.h"
#include "framework/core/storage/file_helper.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/local_server.h"
#include "tests/platform/temporary_folder.h"

namespace Pellam {
namespace {

struct Resources : testing::Test {
    const TemporaryFolder folder;
    HeardConsole console;
    // The tests look for notes in the console, which a stricter level could hold back.
    Resources() { Log::LogLevel = LogType::Info; }

    std::string Picture() const {
        const auto png = EncodePng(Pixels(3, 2));
        return {png.begin(), png.end()};
    }
};

TEST_F(Resources, TextsAreDecipheredAndOrderedByName) {
    setenv("SOLITAIRE_RESOURCES", (folder / "").c_str(), 1);
    std::filesystem::create_directories(folder / "Data/More");
    // Written out of order to show the sorting. The file in the subfolder must not appear in the
    // result.
    for (const char* name : {"b", "a", "More/c"})
        FileHelper::Save(folder / "Data" / (std::string(name) + ".txt"), std::string("text ") + name, true);
    // Saved without enciphering, so it can't be deciphered. It is left out and named in the
    // console, and the other texts still load.
    FileHelper::Save(folder / "Data/damaged.txt", "?");
    const auto texts = ResourceHelper::LoadTextAssets("Data");
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_EQ(texts[0].Key + texts[0].Value + texts[1].Key, "atext ab");
    EXPECT_TRUE(console.Holds("Data/damaged"));
    EXPECT_FALSE(ResourceHelper::LoadTextAsset("Data/none"));
}

TEST_F(Resources, OnlyPicturesAreKeptFromADownload) {
    int asked = 0;
    LocalServer server([&](const std::string& request) {
        ++asked;
        // Every answer claims success, so only the body can tell a picture from a web page.
        const std::string body = request.starts_with("GET /head") ? Picture() : "<html>";
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    });
    const auto fetch = [&](const char* name, const std::string& url) {
        ResourceHelper::DownLoadImage(folder / name, url);
        // The second call comes while the first download is still running and must not send
        // another request.
        ResourceHelper::DownLoadImage(folder / name, url);
        // Work may pass between the pool and the scene more than once, so both get four turns.
        for (int i = 0; i < 4; ++i) ThreadPool::WaitAllIdle(), Scene::Current().Step();
    };
    fetch("head.jpg", server.url + "/head");
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(console.Holds("已在下载中"));
    ASSERT_NE(ResourceHelper::ReadSprite(folder / "head.jpg"), nullptr);
    EXPECT_EQ(ResourceHelper::ReadSprite(folder / "head.jpg")->size, (Vec2{3, 2}));

    fetch("page.jpg", server.url + "/page");
    fetch("page.jpg", server.url + "/page");
    // One request for the head and one for each of the two page rounds. A finished failure doesn't
    // block the next attempt.
    EXPECT_EQ(asked, 3) << "a failed download may be tried again";
    // The target is a real picture, so it is the kind of address that gets refused here, not the
    // content.
    fetch("local.jpg", "file://" + (folder / "head.jpg").string());
    EXPECT_FALSE(std::filesystem::exists(folder / "page.jpg"));
    EXPECT_FALSE(std::filesystem::exists(folder / "local.jpg"));
    EXPECT_EQ(ResourceHelper::ReadSprite(folder / "page.jpg"), nullptr);
}

TEST(SafeFileName, StaysOneNameInItsFolder) {
    EXPECT_EQ(FileHelper::SafeFileName("10ab-F_9"), "10ab-F_9");
    // The length is given for the id with a zero byte, which would otherwise end after its first
    // letter.
    for (const std::string& id :
         std::vector<std::string>{"../../save", "..", "/etc/passwd", "a\\b", {"a\0b", 3}, "a\nb"}) {
        const std::string name = FileHelper::SafeFileName(id);
        EXPECT_EQ(name.find_first_of("/\\\n"), name.npos) << name;
        // A leading dot would allow ".." and hidden files.
        EXPECT_NE(name[0], '.') << name;
    }
    EXPECT_LT(FileHelper::SafeFileName(std::string(999, 'x')).size(), 100u);
}

}  // namespace
}  // namespace Pellam
