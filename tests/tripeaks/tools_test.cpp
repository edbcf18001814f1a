#include <gtest/gtest.h>

#include "engine/scene/templates.h"
#include "game/data/game_data.h"
#include "game/tripeaks/controls/tools.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

// Free uses go first; then every use costs more than the one before.
TEST(ToolButton, SpendsFreeUsesThenCoins) {
    HeadlessTable table;
    table.Deal(5);
    UserInfo& user = UserInfo::Instance();
    user.AddFreeTool(RewardType::WildCard, 1 - user.GetFreeToolTimes(RewardType::WildCard));
    const auto price = [](int bought) {
        return GameData::Instance().GetToolCost(5, RewardType::WildCard, 1, bought);
    };
    user.SetCoins(price(0) + price(1));

    std::vector<int> paid;
    int refused = 0;
    auto& tool = *Templates::Create("TriPeaks/WildTool", Scene::Current().Root()).Get<WildButton>();
    tool.SetActions([&](const std::string&) { ++refused; },
                    [&](const std::string&, int cost) { paid.push_back(cost); });
    tool.StartNew(TriPeaksNormalHandler::Instance().CurrentActiveLevel);
    for (int i = 0; i < 4; ++i) tool.InvokeClick();

    EXPECT_EQ(paid, (std::vector{0, price(0), price(1)}));
    EXPECT_LT(price(0), price(1));
    EXPECT_EQ(refused, 1);
    EXPECT_EQ(user.Coins(), 0);
    EXPECT_EQ(tool.UseTimes, 3);
}
