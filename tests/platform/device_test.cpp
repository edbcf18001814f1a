/*
 * Checks the ids that identify a device, the language derived from the locale variables, and the
 * filter in front of the system's URL opener. Each test sets up its own surroundings, a folder,
 * environment variables or a replacement opener, before it calls the code.
 */
#include "engine/platform/device.h"

#include <gtest/gtest.h>

#include "engine/platform/open_url.h"
#include "engine/platform/paths.h"
#include "engine/platform/settings.h"
#include "tests/platform/temporary_folder.h"

using namespace Engine;

TEST(Device, IdsOutliveThePlayersFolder) {
    const TemporaryFolder folder;
    Paths::SetPersistent(folder / "player/");
    // An advertising id already in the player's settings must be taken over, not replaced by a new
    // one.
    Settings(folder / "player/settings.json").SetText("advertising_id", "from earlier days");
    const std::string id = Device::Id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device::Id(), id);
    EXPECT_EQ(Device::AdvertisingId(), "from earlier days");

    std::filesystem::remove_all(folder / "player");
    // Read only after the player's folder is gone, so both ids must have been written to the
    // folder beside it.
    const Settings kept(folder / "player.cloud/device.json");
    EXPECT_EQ(kept.GetText("device_id"), id);
    EXPECT_EQ(kept.GetText("advertising_id"), "from earlier days");
}

TEST(Device, LanguageFollowsTheLocale) {
    // In POSIX, LC_ALL comes before LC_MESSAGES, which comes before LANG. With the middle one
    // unset, the last check can reach LANG.
    unsetenv("LC_MESSAGES");
    // Region decides between the two Chinese scripts, and without one the plain name is given.
    // "kok" must not pass for "ko", Korean, so the whole language code has to be compared.
    for (const auto& [locale, language] : {std::pair{"zh_HK.UTF-8", "ChineseTraditional"},
                                           {"zh_CN", "ChineseSimplified"},
                                           {"zh", "Chinese"},
                                           {"pt_BR.UTF-8", "Portuguese"},
                                           {"kok_IN", "English"},
                                           {"C.UTF-8", "English"}}) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(Device::Language(), language) << locale;
    }
    // An empty LC_ALL counts as unset.
    setenv("LC_ALL", "", 1);
    setenv("LANG", "ru_RU", 1);
    EXPECT_EQ(Device::Language(), "Russian");
}

TEST(OpenUrl, PassesOnOnlyWebAndMailAddresses) {
    std::string opened;
    UseUrlOpener([&opened](const std::string& url) {
        opened = url;
        return true;
    });
    EXPECT_FALSE(OpenUrl("file:///etc/passwd"));
    EXPECT_FALSE(OpenUrl("--help"));
    // Still empty, so neither refused text reached the opener.
    EXPECT_EQ(opened, "");
    // Only the subject is encoded, or the address would lose its own punctuation. Encoding goes
    // byte by byte, so á becomes the two UTF-8 bytes C3 and A1.
    EXPECT_TRUE(OpenUrl("mailto:a@b?subject=" + PercentEncode("50% & más\n")));
    EXPECT_EQ(opened, "mailto:a@b?subject=50%25%20%26%20m%C3%A1s%0A");
}
