/*
 * Tests the tools a player can buy or win: what they cost, when they refuse, and what an undo
 * gives back. Most run on SmallLevel, a table tiny enough that pile sizes can be worked out by
 * hand, with cards altered before Deal puts it on the table. Press works the real buttons, and the
 * waits decide whether a press meets cards at rest or in flight.
 */
#include <gtest/gtest.h>

#include "engine/scene/templates.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/records/guide_type.h"
#include "game/data/services/activities.h"
#include "game/data/tables/game_data.h"
#include "game/tripeaks/controls/question_continue_game_popup.h"
#include "game/tripeaks/controls/tools.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// A function template, so that Press<BackButton> can be handed to a helper as an action. A tool
// that isn't in the scene is skipped.
template <class Tool>
void Press() {
    if (Tool* tool = Scene::Current().FindFirst<Tool>()) tool->InvokeClick();
}

// Three cards on the desk, an Ace on the waste, and a stock of these kinds, the first drawn first.
LevelData SmallLevel(const std::vector<CardType>& stock) {
    LevelData layout;
    layout.LevelNumber = 5;
    // A card's serial number is its index in Cards, which lets links and other tests name cards by
    // position: 0 to 2 are the desk, 3 the waste, and the stock starts at 4.
    const auto add = [&](CardType kind, float x, bool isShow) {
        auto card = std::make_shared<CardData>();
        card->SerialNo = card->SiblingIndex = static_cast<int>(layout.Cards.size());
        card->CardType = kind;
        card->IsShow = isShow;
        card->Position = {x, 0, 0};
        layout.Cards.push_back(card);
        return card;
    };
    // The first card is face down under the second, so only the second and third are open at the
    // start.
    const CardDataPtr under = add(CardType::Common, 0, false), left = add(CardType::Common, -60, true);
    add(CardType::Common, 300, true);
    under->UpNodes = {left->SerialNo};
    left->BottomNodes = {under->SerialNo};
    add(CardType::Common, 0, true);
    // The pile is drawn from its end, so the kinds are added in reverse. For {RemoveCards, Common}
    // the Common card gets index 4 and RemoveCards index 5, which is drawn first.
    for (auto kind = stock.rbegin(); kind != stock.rend(); ++kind) add(*kind, 0, false);
    layout.DesktopNodeCount = 3;
    layout.WasteNodePointer = 3, layout.WasteNodeCount = 1;
    layout.StockNodePointer = 4, layout.StockNodeCount = static_cast<int>(stock.size());
    return layout;
}

// Views of cards that can be seen, and of those that should be.
void ExpectNoStrays(const TriPeaksGame& game) {
    // A view that was left behind by a removed card makes this count larger than the three piles
    // together.
    size_t seen = 0;
    game.GetNode().Visit(false, [&](const Node& node) { seen += node.Get<CardItem>() != nullptr; });
    EXPECT_EQ(seen, game.DeskNodes().size() + game.WasteNodes().size() + game.StockNodes().size());
}

// The player's level is set to the layout's number, so that both agree, while the layout itself
// replaces the stored one. Six seconds let the deal finish.
void Deal(HeadlessTable& table, const LevelData& layout) {
    UserInfo::Instance().SetLevel(layout.LevelNumber);
    GameParameters parameters;
    parameters.Data = layout;
    ScreenManager::Instance().ForceOpen(PageId::GamePage, {parameters});
    table.Wait(6);
}

}  // namespace

// Free uses go first; then every use costs more than the one before.
TEST(ToolButton, SpendsFreeUsesThenCoins) {
    HeadlessTable table;
    table.Deal(5);
    UserInfo& user = UserInfo::Instance();
    // Adds the difference to get exactly one free use; with three in hand it adds -2.
    user.AddFreeTool(RewardType::WildCard, 1 - user.GetFreeToolTimes(RewardType::WildCard));
    const auto price = [](int bought) {
        return GameData::Instance().GetToolCost(5, RewardType::WildCard, 1, bought);
    };
    // Enough for two purchases and not a coin more. So of four clicks the first is free, two are
    // paid and the last is refused.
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
    // Counts the free use and the two paid ones, but not the refused click.
    EXPECT_EQ(tool.UseTimes, 3);
}

// A tool that can't act costs nothing, however often and whenever it is pressed.
TEST(TriPeaksTools, ChargeOnlyForWhatTheyDo) {
    HeadlessTable table;
    UserInfo& user = UserInfo::Instance();
    user.AfterGuid(GuideType::UseAddFive);  // whose guide gives the first one
    Deal(table, SmallLevel({CardType::Common}));
    const TriPeaksGame& game = table.Game();
    // Positive when coins were spent, negative when more came back than was paid.
    const auto cost = [&](auto&& action) {
        const int before = user.Coins();
        action();
        return before - user.Coins();
    };
    // Nothing has been played that could be taken back, and the stock still has a card, so neither
    // tool can act.
    EXPECT_EQ(cost(Press<BackButton>), 0);
    EXPECT_EQ(cost(Press<AddFiveCardsButton>), 0);

    const int price = cost(Press<WildButton>);
    EXPECT_GT(price, 0);
    EXPECT_EQ(cost(Press<WildButton>), 0) << "on a wild card";
    EXPECT_EQ(game.WasteNodes().size(), 2);
    table.Wait(1);
    // The first press pays for one undo and returns the wild card's price; the second finds
    // nothing left to undo and is free. If a wild card cost 200 and an undo 100, the sum would be
    // 100 - 200 = -100.
    EXPECT_EQ(cost([] {
                  Press<BackButton>();
                  Press<BackButton>();
              }),
              GameData::Instance().GetToolCost(5, RewardType::BackTool, 1, 0) - price);
    EXPECT_EQ(game.WasteNodes().size(), 1);
    // The use is uncounted too, otherwise the next wild card would cost more.
    EXPECT_EQ(user.GetTimes(RewardType::WildCard), 0);
    EXPECT_EQ(cost(Press<WildButton>), price) << "the price went back as well";
    table.Wait(1);
    // Saving first gives the file the state with the wild card paid. The undo must then save again
    // by itself for both sums to agree.
    SaveManager::Instance().Save();
    Press<BackButton>();
    EXPECT_EQ(user.SavedCoins, user.Coins()) << "a killed game loses what came back";

    table.Wait(1);
    // Draws the last stock card, since five new ones are sold only for an empty stock. The second
    // press finds those five already counted, though they still fly.
    HeadlessTable::Tap(*game.StockNodes().back());
    table.Wait(1);
    EXPECT_GT(cost(Press<AddFiveCardsButton>), 0);
    EXPECT_EQ(cost(Press<AddFiveCardsButton>), 0);
    EXPECT_EQ(cost(Press<BackButton>), 0) << "while the cards fly";
    EXPECT_EQ(game.StockNodes().size(), 5);
    table.Wait(3);

    EXPECT_TRUE(table.Game().GameOver(GameOverReason::Cancel));
    EXPECT_EQ(cost(Press<WildButton>) + cost(Press<BackButton>), 0) << "after the end";
}

// Arrows say what goes on a wild card, and stay behind when a card leaves the desk.
TEST(TriPeaksTools, AWildCardPointsOutWhatFits) {
    HeadlessTable table;
    Deal(table, SmallLevel({CardType::Common}));
    const auto hasArrow = [](const CardItem& card) { return card.GetNode().Find("arrowTran")->ActiveSelf(); };
    Press<WildButton>();
    // The third card of the desk, which nothing covers.
    CardItem& card = *table.Game().DeskNodes().back();
    EXPECT_TRUE(hasArrow(card));
    HeadlessTable::Tap(card);
    // The view itself moves to the waste, so the same reference can be followed there and back.
    EXPECT_EQ(table.Game().WasteNodes().back(), &card);
    EXPECT_FALSE(hasArrow(card));
    table.Wait(1);
    Press<BackButton>();
    EXPECT_FALSE(hasArrow(card)) << "it flies";
    table.Wait(1);
    EXPECT_TRUE(hasArrow(card));
}

// The fan takes the open cards, and an undo brings them, the fan and its use back.
TEST(TriPeaksTools, TheFanCanBeTakenBack) {
    HeadlessTable table;
    Deal(table, SmallLevel({CardType::RemoveCards, CardType::Common}));
    const TriPeaksGame& game = table.Game();
    const UserInfo& user = UserInfo::Instance();
    // The second round shows that the first undo left a fan that works in full again.
    for (int round = 0; round < 2; ++round) {
        HeadlessTable::Tap(*game.StockNodes().back());
        // Both open cards leave the desk's list at once, long before the sweep is over; the
        // covered one stays.
        EXPECT_EQ(game.DeskNodes().size(), 1);
        table.Wait(1);
        Press<BackButton>();
        EXPECT_EQ(game.DeskNodes().size(), 1) << "nobody plays while it sweeps";
        table.Wait(6);
        EXPECT_EQ(user.GetTimes(RewardType::RemoveCards), 1);
        Press<BackButton>();
        table.Wait(2);
        EXPECT_EQ(game.DeskNodes().size(), 3);
        EXPECT_EQ(game.StockNodes().back()->Data->CardType, CardType::RemoveCards);
        EXPECT_EQ(user.GetTimes(RewardType::RemoveCards), 0);
        for (const CardItem* card : game.DeskNodes()) EXPECT_EQ(card->CG().alpha, 1);
    }
    // Leaves the level in the middle of a third sweep, so its particles would still be active if
    // the new deal didn't stop them.
    HeadlessTable::Tap(*game.StockNodes().back());
    table.Wait(1.5);
    Deal(table, SmallLevel({CardType::Common}));
    EXPECT_FALSE(game.GetNode().FindDeep("removeCardsPtcl")->Active()) << "it sweeps on in the next level";
}

// An ad at the end pays with a wild card, which is played at once, or kept where that can't be done.
TEST(TriPeaksTools, AWonWildCardIsNeverLost) {
    HeadlessTable table;
    UserInfo& user = UserInfo::Instance();
    Deal(table, SmallLevel({}));
    const int before = user.GetFreeToolTimes(RewardType::WildCard);
    // In the first round the Ace is on top, so the won card is played and the waste grows from 1
    // to 2. In the second a wild card already lies there; the waste stays at 2 and the new card is
    // kept as one more free use.
    for (const int kept : {0, 1}) {
        table.Wait(3);
        Scene::Current().Root().FindDeep("endLevel")->Get<YQButton>()->InvokeClick();
        table.Wait(1);
        // Stands for the ad's payment; the answer passed to Close only tells the game that the ad
        // was watched.
        user.AddFreeTool(RewardType::WildCard, 1);
        Popup* question = PopupManager::Instance().GetPopupById(PageId::QuestionContinueGamePopup);
        question->Close(false, ContinueAnswer{.WatchedAd = true});
        table.Wait(1);
        EXPECT_EQ(table.Game().WasteNodes().size(), 2);
        EXPECT_EQ(user.GetFreeToolTimes(RewardType::WildCard), before + kept);
    }
}

// With nothing for the fan to take, it can't be taken back before it has opened either.
TEST(TriPeaksTools, TheFanOpensBeforeItIsTakenBack) {
    HeadlessTable table;
    LevelData layout = SmallLevel({CardType::RemoveCards, CardType::Common});
    // Both open cards become a kind that the fan leaves on the desk.
    layout.Cards[1]->CardType = layout.Cards[2]->CardType = CardType::Smaller;
    Deal(table, layout);
    const TriPeaksGame& game = table.Game();
    HeadlessTable::Tap(*game.StockNodes().back());
    // The fan has been drawn but not opened, so this undo is ignored and the stock stays at 1.
    // After the wait the same press brings it back to 2.
    table.Wait(0.3);
    Press<BackButton>();
    EXPECT_EQ(game.StockNodes().size(), 1);
    table.Wait(6);
    Press<BackButton>();
    table.Wait(2);
    EXPECT_EQ(game.StockNodes().size(), 2);
    EXPECT_EQ(UserInfo::Instance().GetTimes(RewardType::RemoveCards), 0);
}

// A timed activity gives the first wild card of every level, none to keep.
TEST(TriPeaksTools, AWildCardOfAnActivityGoesBackToIt) {
    HeadlessTable table;
    IGameActivities::Current().StartActivity(GameActivityCategory::WildActivity, 60);
    Deal(table, SmallLevel({CardType::Common}));
    UserInfo& user = UserInfo::Instance();
    // One free use of the player's own, which must still be there after each round. It would be
    // spent in the second round if the undo hadn't returned the activity's card.
    user.AddFreeTool(RewardType::WildCard, 1 - user.GetFreeToolTimes(RewardType::WildCard));
    for (int round = 0; round < 2; ++round) {
        Press<WildButton>();
        EXPECT_EQ(table.Game().WasteNodes().size(), 2);
        table.Wait(1);
        Press<BackButton>();
        table.Wait(1);
        EXPECT_EQ(table.Game().WasteNodes().size(), 1);
        EXPECT_EQ(user.GetFreeToolTimes(RewardType::WildCard), 1);
    }
}

// The second card of a pair counts at once, but nobody plays on it before it has set off.
TEST(TriPeaksGame, APairIsPlayedWhole) {
    HeadlessTable table;
    LevelData layout = SmallLevel({CardType::Common, CardType::Common});
    // All three desk cards are made open and free, and cards 1 and 2 name each other as partners.
    layout.Cards[0]->IsShow = true;
    layout.Cards[0]->UpNodes = layout.Cards[1]->BottomNodes = {};
    layout.Cards[1]->CardType = layout.Cards[2]->CardType = CardType::Connected;
    layout.Cards[1]->NodeParams = {2}, layout.Cards[2]->NodeParams = {1};
    Deal(table, layout);
    const TriPeaksGame& game = table.Game();
    // A wild card on the waste makes the pair playable whatever its faces are.
    Press<WildButton>();
    table.Wait(1);
    HeadlessTable::Tap(*game.DeskNodes()[1]);
    ASSERT_EQ(game.DeskNodes().size(), 1);
    // The waste holds the Ace, the wild card and the pair, which makes 4. Neither press adds to it
    // yet. Later it is 5 and not 6: the tap on the stock is made up for, the press on the wild
    // button is not.
    HeadlessTable::Tap(*game.StockNodes().back());
    Press<WildButton>();
    EXPECT_EQ(game.WasteNodes().size(), 4);
    table.Wait(0.6);
    EXPECT_EQ(game.WasteNodes().size(), 5) << "the tap on the stock waits for the second card";
    table.Wait(2);
    // Later children are drawn over earlier ones, so the last card of the waste must also be the
    // last child.
    EXPECT_EQ(&*game.GetNode().FindDeep("wasteContainer")->Children().back(),
              &game.WasteNodes().back()->GetNode());
}

// A bomb takes cards that have just been bought, wherever they are on their way. Taken back, it doesn't go
// off again.
TEST(TriPeaksGame, ABombTakesCardsInFlight) {
    HeadlessTable table;
    LevelData layout = SmallLevel({CardType::Common});
    layout.Cards[2]->CardType = CardType::TimeBomb;
    UserInfo::Instance().AfterGuid(GuideType::UseAddFive);
    for (const double before : {0.3, 0.8, 1.2, 1.6}) {
        SCOPED_TRACE(before);
        Deal(table, layout);
        const TriPeaksGame& game = table.Game();
        HeadlessTable::Tap(*game.StockNodes().back());
        // Play goes on until two steps before the bomb's end, and the wait uses up all but
        // `before` seconds of them. So the cards are bought between 0.3 and 1.6 seconds ahead of
        // the explosion.
        const CardData& bomb = *game.DeskNodes()[2]->Data;
        while (game.Table().Steps(bomb) < Rules::BombLength - 2) table.Step();
        table.Wait(2 - before);
        Press<AddFiveCardsButton>();
        table.Wait(6);
        // The draw emptied the stock, five were bought and the bomb took three of them. The undos
        // return those three and then the drawn card: 2 + 3 + 1 = 6.
        EXPECT_EQ(game.StockNodes().size(), 2);
        ExpectNoStrays(game);
        for (int undo = 0; undo < 2; ++undo) {  // the explosion and the draw
            Press<BackButton>();
            table.Wait(2);
        }
        EXPECT_EQ(game.StockNodes().size(), 6);
    }
}
