/*
 * Writes small encrypted tables into a temporary folder, lets GameData read them and checks the
 * result: levels, prices, rewards, assets, stories and the store. A row is a line, '#' parts its
 * columns, ',' the entries of a list and ';' the parts of an entry. Tables a test doesn't write
 * are absent, which Initial() accepts. Tables have to be written before Initial(), and where the
 * store's grade matters the player's level has to be set before it too.
 */
#include <cstdlib>

#include "engine/platform/atomic_file.h"
#include "framework/core/storage/security_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "tests/game_data/game_test.h"

using namespace Game;

namespace {

// The three places take the level number, the chapter and the tools the level unlocks. Pairs such
// as "0.5;3" after a price list are a step and a limit for the multipliers, which start at 1.
constexpr auto Level =
    "{0}#{1}#{2}#500#200,400,800#0.5;3#100,200,400#0.5;2.2#250,350,1200#0.4;1#1000#2#20;10###1#1,0#1"
    "#20;5##1";

// A game whose tables are written by the test.
class Tables : public GameTest {
protected:
    // The data member is already constructed when this body runs, so it depends on the folder and
    // the variables only from Initial() on. DES takes a key of eight bytes, which is the length of
    // this one.
    Tables() {
        setenv("SOLITAIRE_RESOURCES", (folder / "resources").c_str(), 1);
        setenv("SOLITAIRE_CIPHER_KEY", "8letters", 1);
        std::filesystem::create_directories(folder / "resources/Data");
    }

    void Write(const std::string& table, const std::string& rows) {
        WriteFileAtomically(folder / "resources/Data" / (table + ".txt"), SecurityHelper::DesEncrypt(rows));
    }

    // Gives the message of a TableError, or an empty string if the tables were read. Any other
    // exception passes through and fails the test.
    std::string Fault() {
        try {
            data.Initial();
        } catch (const TableError& error) {
            return error.what();
        }
        return "";
    }

    static void PlayerAt(int level) { UserInfo::Instance().SetLevel(level); }

    GameData data;
};

}  // namespace

TEST_F(Tables, MayBeMissingOrBlank) {
    // Blank lines with either kind of ending are no rows. The products don't depend on a table
    // being there: all 14 are listed without one.
    Write("LevelConf", "\r\n\n\r\n");
    data.Initial();
    EXPECT_TRUE(data.LevelConfig.empty());
    EXPECT_EQ(data.GetLatestLevelConfig(), nullptr);
    EXPECT_EQ(data.ProductList.size(), 14u);
}

TEST_F(Tables, ReadLevels) {
    // The rows are out of order on purpose, with a blank line and mixed line endings between them.
    Write("LevelConf", Fmt(Level, 12, 2, "DeskWild") + "\r\n\r\n" + Fmt(Level, 7, 1, "DeskWild,RemoveCards") +
                           "\n" + Fmt(Level, 3, 1, "") + "\n");
    data.Initial();
    const LevelEntity& level = data.LevelConfig.at(7);
    EXPECT_EQ(level.FiveCardsMulti, (std::vector<float>{1, 1.5, 2, 2.5, 3}));
    // The steps go on until the limit is reached or passed: with 0.5 and 2.2 that is 1, 1.5, 2 and
    // then 2.5. A limit of 1 leaves the single multiplier 1.
    EXPECT_EQ(level.BackMulti, (std::vector<float>{1, 1.5, 2, 2.5}));
    EXPECT_EQ(level.WildCardMulti, std::vector<float>{1});
    EXPECT_EQ(level.RemainCardRewardStep, 10);
    EXPECT_EQ(level.TotalCoins, 0);
    EXPECT_FALSE(level.HasGuide());
    // The levels come sorted by number, as pointers to the entries within LevelConfig.
    EXPECT_EQ(data.GetLevelsByChapter(1),
              (std::vector<const LevelEntity*>{&data.LevelConfig.at(3), &data.LevelConfig.at(7)}));
    // Levels 7 and 12 both unlock DeskWild, and the lower one counts.
    EXPECT_EQ(data.BoosterToolUnlockInfo, (std::map<std::string, int>{{"DeskWild", 7}, {"RemoveCards", 7}}));
    EXPECT_THROW(data.GetLevelsByChapter(3), std::out_of_range);

    struct Case {
        int player, row;
    };
    // The row that applies is the last one not above the player's level: 11 falls back to 7, 57 to
    // 12, and 2 lies before the first row, which gives null.
    for (const auto& [player, row] : {Case{2, 0}, {3, 3}, {11, 7}, {57, 12}}) {
        PlayerAt(player);
        const LevelEntity* latest = data.GetLatestLevelConfig();
        EXPECT_EQ(latest ? latest->LevelNumber : 0, row) << "player at " << player;
    }
}

TEST_F(Tables, NameWhatIsWrong) {
    struct Case {
        const char *table, *rows, *fault;
    };
    // Lines are counted from 1, blank ones included, and columns from 0. Besides missing,
    // unreadable and overflowing numbers, multiplier steps are refused that can't reach their
    // limit, be it a step of 0 or one as small as 0.00001 on the way to 300.
    for (const auto& [table, rows, fault] : {
             Case{"StreakConf", "1#Coin#5#4\n\n2#Coin#x#4", "StreakConf.txt:3, column 2: \"x\""},
             {"StreakConf", "1#Coin#5", "StreakConf.txt:1, column 3: is missing"},
             {"StreakConf", "1#Coin#99999999999#4", "StreakConf.txt:1, column 2"},
             {"LevelChapterReward", "1#", "LevelChapterReward.txt:1, column 1"},
             {"LevelChapterReward", "1#Coin;x", "LevelChapterReward.txt:1, column 1"},
             {"AssetConf", "1#0.1#1#", "AssetConf.txt:1, column 3"},
             {"LevelConf", "1#1##5#1,2,3#0;3#1,2,3#0;3#1,2,3#0;3", "LevelConf.txt:1, column 5: never"},
             {"LevelConf", "1#1##5#1,2,3#0.00001;300#1", "LevelConf.txt:1, column 5: never"},
         }) {
        Write(table, rows);
        // Compares only the beginning, so a row may give the message as far as it matters.
        EXPECT_EQ(Fault().substr(0, std::string(fault).size()), fault) << rows;
        // Emptied again, or this fault would be met once more when the next row tests another
        // table.
        Write(table, "");
    }
}

TEST_F(Tables, KeepTheLastRowOfAKeyAndAllOfAList) {
    // Both rows have the key 1 and the second wins. Its space before the word is kept.
    Write("StreakConf", "1#Coin#5#4\n1# Coin#7#4");
    Write("AdditionalConf", "4#2#1\n4#9#3");
    Write("LevelChapterReward", "1#Coin;0,Gem;5");
    Write("IllustrationConf", "1\n2");
    // The first column is the fragment and the second its illustration. Fragments 3, 1 and 2 come
    // out in order, and the one for illustration 9, which doesn't exist, is left out.
    Write("IllustrationFragmentConf", "3#1#0##3\n1#1#0#2#1\n2#1#0#1#1\n9#9#0#1#1");
    Write("StoryConf", "1");
    Write("StoryFragmentsConf", "7#Lost\n1#Found");
    Write("AssetConf", "3#0.1#1#31;1\n3#0.2#2#31;2,32;1");
    Write("AssetDetailConf", "31#3#0#10\n31#3#1#25\n32#3#1#5\n50#5#0#1");
    Write("AssetUpgradeConf", "1#10#0#\n2#20#100#Gem;3,Coin;50\n3#30#0#");
    Write("AssetTaskConf", "1####31#1\n2#1;101#1#Gem;5#32#1\n3#1;101##Coin;0#31#1");
    Write("DialogueConf", "101#2#1#1#2;0,3;1\n101#1#2#1#");
    data.Initial();
    EXPECT_EQ(data.StreakConfig.at(1).RewardType, " Coin");
    EXPECT_EQ(data.LevelAdditional.at(4).size(), 2u);
    // Coin with an amount of zero is dropped.
    EXPECT_EQ(data.LevelChapterRewards.at(1), (Rewards{{"Gem", 5}}));

    std::vector<int> fragments;
    for (const auto& fragment : data.Illustrations.at(1).Fragments) fragments.push_back(fragment.FragmentId);
    EXPECT_EQ(fragments, (std::vector{1, 2, 3}));
    EXPECT_EQ(data.Story.at(1).Fragments.size(), 1u);
    // The fragment of the unknown story 7 is left out too, but the console hears of it.
    EXPECT_TRUE(console.Holds("找不到故事:7"));
    // Dialogue lines keep the order of the file, not that of their serial numbers.
    EXPECT_EQ(data.Dialogues.at(101)[0].SerialNo, 2);
    EXPECT_EQ(data.Dialogues.at(101)[0].Roles.size(), 2u);

    EXPECT_EQ(data.Assets.at(3).Increases.size(), 2u);
    EXPECT_EQ(data.GetAssetDetail(31).Revenues.at(1), 25);
    // Detail 32 has a row for 1 but none for 0, so its default revenue is 0 and not 5.
    EXPECT_EQ(data.GetAssetDetail(32).DefaultRevenue(), 0);
    EXPECT_THROW(data.GetAssetDetail(50), std::out_of_range);
    const auto tasks = data.GetAssetTasks();
    // Task 1 has an empty second column and appears under no key. Tasks 2 and 3 share the key 101,
    // with 3 coming first although it stands later in the file.
    ASSERT_EQ(tasks.size(), 1u);
    EXPECT_EQ(tasks.at(101)[0]->TaskId, 3);
    EXPECT_EQ(tasks.at(101)[1]->TaskId, 2);

    EXPECT_EQ(data.AssetUpgrade.at(2).Rewards, (Rewards{{"Coin", 50}, {"Gem", 3}}));
    EXPECT_EQ(data.GetExpByLevel(0), 0);
    // Levels past the table take the value of its last row.
    EXPECT_EQ(data.GetExpByLevel(9), 30);
    struct Case {
        int total, level, rest;
    };
    // Each level uses up its own row: 35 pays 10 and 20, which leaves 5 at level 3. At 60 all
    // three rows are paid, and beyond that the level stays at 4 while the rest grows.
    for (const auto& [total, level, rest] :
         {Case{0, 1, 0}, {9, 1, 9}, {10, 2, 0}, {35, 3, 5}, {60, 4, 0}, {100, 4, 40}})
        EXPECT_EQ(data.CalculateLevelByTotalExp(total), std::pair(level, rest));
}

TEST_F(Tables, PriceTools) {
    Write("LevelConf", Fmt(Level, 1, 1, ""));
    Write("ToolsConf", "1#RemoveCards#900\n2#RemoveCards#1200");
    Write("AdditionalConf", "10#8#2");
    PlayerAt(11);
    data.Initial();
    struct Case {
        const char* tool;
        int multiple, bought, price;
    };
    // The multiple picks the price from the list and the number bought picks the multiplier, the
    // last one serving for all later purchases. FiveCards at 2 after 9 is 400 * 3 = 1200, and
    // BackTool at 3 after 3 is 400 * 2.5 = 1000.
    for (const auto& [tool, multiple, bought, price] : {
             Case{"FiveCards", 1, 0, 200},
             {"FiveCards", 1, 1, 300},
             {"FiveCards", 2, 9, 1200},
             {"BackTool", 3, 3, 1000},
             {"WildCard", 1, 0, 250},
             {"RemoveCards", 3, 5, 1200},
             {"MagicTool", 1, 0, 1300},
             {"HintTool", 1, 0, 0},
         })
        EXPECT_EQ(data.GetToolCost(1, tool, multiple, bought), price) << tool << " after " << bought;
    // There are three prices for BackTool, so a multiple of 4 has none. An unknown level throws
    // even for a tool that costs nothing.
    EXPECT_THROW(data.GetToolCost(1, "BackTool", 4, 0), std::out_of_range);
    EXPECT_THROW(data.GetToolCost(2, "HintTool", 1, 0), std::out_of_range);

    data.LevelConfig[1].WildCardMulti = {1, 1.5};
    // Prices are rounded to tens with halves going to the even side: 250 * 1.5 = 375 becomes 380,
    // but 350 * 1.5 = 525 becomes 520.
    EXPECT_EQ(data.GetToolCost(1, "WildCard", 1, 1), 380) << "37.5 goes to 38";
    EXPECT_EQ(data.GetToolCost(1, "WildCard", 2, 1), 520) << "52.5 goes to 52";
    // 500 from the level's row times 4.
    EXPECT_EQ(data.GetLevelPrice(GameCategory(0), PlayMode(0), 1, 4), 2000);
    EXPECT_EQ(data.GetLevelPrice(GameCategory(1), PlayMode(0), 99, 4), 0);
}

TEST_F(Tables, FillTheStoreByGrade) {
    Write("AdditionalConf", "10#7#2\n20#7#3\n20#2#1");
    Write("IapConf", "combi_offer_1#1#20\ncombi_offer_2##\nunknown##");
    Write("IapDetailConf",
          "combi_offer_1#1#100#\ncombi_offer_1#3#300#WildCard;2\ncombi_offer_2#1#10#\ncombi_offer_2#2#20#");
    struct Case {
        int player, grade, coins1, coins2;
    };
    // A grade starts above the level in its row, so 10 is still grade 1 and 11 is grade 2. Where a
    // product has no row for the grade, another one serves: the first offer takes that of grade 3
    // at grade 2, the second that of grade 2 at grade 3.
    for (const auto& [player, grade, coins1, coins2] :
         {Case{1, 1, 100, 10}, {10, 1, 100, 10}, {11, 2, 300, 20}, {20, 2, 300, 20}, {21, 3, 300, 20}}) {
        PlayerAt(player);
        // The grade is settled in Initial() from the player's level, so every player needs a fresh
        // GameData.
        GameData started;
        started.Initial();
        EXPECT_EQ(started.StoreGrade, grade) << "player at " << player;
        EXPECT_EQ(started.GetProduct("combi_offer_1")->Coins, coins1);
        EXPECT_EQ(started.GetProduct("combi_offer_2")->Coins, coins2);
        EXPECT_FALSE(started.GetProduct("deal_offer_1")->IsShowOnStore);
        EXPECT_EQ(started.CheckData().size(), player == 11 ? 1u : player == 21 ? 2u : 0u);
    }
    Write("IapConf", "deal_offer_1##");
    GameData emptyHanded;
    emptyHanded.Initial();
    EXPECT_FALSE(emptyHanded.GetProduct("deal_offer_1")->IsShowOnStore) << "nobody knows what it holds";
}

TEST_F(Tables, StoreDropsWhatCanBeBoughtOnce) {
    // Has to be set before Initial(), which decides what the store shows.
    ConfigHelper::Instance().ShowAllPackageOnStore = true;
    Write("IapConf", "starter_package_1##");
    Write("IapDetailConf", "starter_package_1#1#5#");
    data.Initial();
    EXPECT_EQ(data.GetProduct("starter_package_1")->ProductType, IAP::ProductType::Combi);
    EXPECT_TRUE(data.GetProduct("starter_package_1")->IsShowOnStore);

    // A combi offer can be bought again, so the purchase removes nothing and all 14 stay.
    UserInfo::Instance().AfterPurchase("combi_offer_1");
    data.RemoveUnpurchasableProduct();
    EXPECT_EQ(data.ProductList.size(), 14u);
    // Once the ads are gone, the product that removes them leaves the list, and asking for it
    // gives null.
    UserInfo::Instance().RemoveAds = true;
    data.RemoveUnpurchasableProduct();
    EXPECT_EQ(data.GetProduct("remove_ads"), nullptr);
    EXPECT_EQ(data.GetProducts([](const auto& each) { return each.Price > 20; }).size(), 3u);
}

TEST_F(Tables, EverySoundIsListed) {
    ConfigHelper& config = ConfigHelper::Instance();
    config.Initial();
    EXPECT_EQ(config.SoundList.size(), 73u);
    EXPECT_TRUE(config.SoundList[0].IsMainMusic);
    EXPECT_EQ(config.SoundList[3].ResourceFilePath, "Audio/Bgm/bkg_areas");
    EXPECT_EQ(config.SoundList[72].ResourceFilePath, "Audio/streaks15");
}
