/*
 * Builds the scene templates from their JSON files and looks for what is broken in them. The first
 * test creates each template under the scene root, checks its labels for English texts and turns
 * console messages into failures. The second fills two reward rows with each kind of reward and
 * reads the numbers shown.
 */
#include "engine/scene/templates.h"

#include <gtest/gtest.h>

#include "engine/graphics/pictures.h"
#include "engine/platform/paths.h"
#include "engine/scene/scene.h"
#include "framework/ui/yq_text.h"
#include "game/rewards/reward_item_ui.h"
#include "tests/framework_core/heard_console.h"
#include "tests/platform/temporary_folder.h"

namespace fs = std::filesystem;
using namespace Pellam;

// Every template stands, with all its references, pictures and texts.
TEST(Templates, AreWhole) {
    const TemporaryFolder player;
    Paths::SetPersistent(player / "");
    Pictures::Open(Paths::Resources() / "pictures");
    LocalizationManager& texts = LocalizationManager::Instance();
    texts.Initial("Localization");

    const fs::path folder = Paths::Resources() / "Prefabs";
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        // The name of a template is its path without folder and extension:
        // Prefabs/Store/Bundle.json becomes Store/Bundle.
        const std::string path = fs::relative(entry.path(), folder).replace_extension("").string();
        // A new listener for each file, so that a message is reported with the template that
        // caused it.
        const HeardConsole console;
        try {
            Node& node = Templates::Create(path, Scene::Current().Root());
            for (const YQText* label : node.GetAllInChildren<YQText>())
                EXPECT_TRUE(label->LocalizationTag().empty() ||
                            texts.GetDefaultLanguageText(label->LocalizationTag()))
                    << path << ": " << label->LocalizationTag() << " has no English text";
            node.Destroy();
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
        for (const ConsoleEntry& said : console.entries)
            if (said.severity != Severity::Plain) ADD_FAILURE() << path << ": " << said.text;
    }
}

TEST(Templates, ShowRewardsOfEveryKind) {
    const TemporaryFolder player;
    Paths::SetPersistent(player / "");
    Pictures::Open(Paths::Resources() / "pictures");
    for (const char* path : {"Rewards/Row", "Store/Bundle"}) {
        Node& node = Templates::Create(path, Scene::Current().Root());
        Game::RewardItemUI& row = *node.GetAllInChildren<Game::RewardItemUI>().front();
        for (const char* kind : Game::RewardType::All) {
            row.Initial({{kind, 7}});
            std::string shown;
            // Joins the texts of the active cells. A cell left over from the kind before would add
            // its number and fail the comparison.
            for (const auto* cell : node.GetAllInChildren<Game::RewardItemDetail>())
                if (cell->GetNode().ActiveSelf()) shown += cell->GetNode().GetInChildren<YQText>()->Text();
            EXPECT_EQ(shown, Game::RewardNumber(kind, 7)) << path << ": " << kind;
        }
    }
}
