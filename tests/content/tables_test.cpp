/*
 * Runs checks over the real game tables, pictures and texts, which the fixture loads for each test
 * after turning the saved data to a temporary folder. The rules for the tables themselves are kept
 * in Tools::BrokenLaws.
 */
#include <gtest/gtest.h>

#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/widgets/sprite_sheet_manager.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/game_data.h"
#include "tests/platform/temporary_folder.h"
#include "tools/content/laws.h"

using namespace Game;

namespace {

class Content : public testing::Test {
protected:
    Content() {
        Paths::SetPersistent(folder / "");
        Pictures::Open(Paths::Resources() / "pictures");
        LocalizationManager::Instance().Initial("Localization");
        GameData::Instance().Initial();
    }
    const TemporaryFolder folder;
};

}  // namespace

TEST_F(Content, KeepsItsLaws) {
    // Adds a failure for each fault, so one run shows the whole list.
    for (const std::string& fault : Tools::BrokenLaws()) ADD_FAILURE() << fault;
}

TEST_F(Content, NewPlayersHaveAFace) {
    UserInfo& user = UserInfo::Instance();
    // Starts from a name without a picture, which the defaults must replace.
    user.HeadImage = "Inner:Nobody";
    UserInfoEx::SetUserDefaultInfo(user);
    EXPECT_TRUE(UserInfoEx::GetHeadeImage(user).Value) << user.HeadImage;
}

TEST_F(Content, EveryProductHasItsPicture) {
    const auto products =
        GameData::Instance().GetProducts([](const auto& product) { return !product.ImageName.empty(); });
    // Without this an empty list would pass unnoticed.
    EXPECT_FALSE(products.empty());
    for (const auto& product : products)
        EXPECT_TRUE(SpriteSheetManager::GetSprite(SpriteSheetManager::Iap, product->ImageName))
            << product->ImageName;
}
