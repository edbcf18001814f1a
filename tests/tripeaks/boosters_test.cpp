/*
 * Plays tripeaks levels on a HeadlessTable to check boosters and coins. The booster tests start a
 * level through Start, partly with a layout from SmallLevel, let time pass without a tap and then
 * look at the table and at UserInfo. The reward test plays by itself and adds up what Labels finds
 * on the screen, to compare it with the coins of the user. UserInfo and ScreenManager are shared
 * by all tests here, so amounts are mostly compared with those from before.
 */
#include <gtest/gtest.h>

#include "game/modes/game_ex.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// Links the card to others by serial number: `up` holds those that lie on it, `bottom` those
// beneath it. A card with nothing on it starts face up.
CardDataPtr PlainCard(int serial, float x, std::vector<int> up, std::vector<int> bottom) {
    auto card = std::make_shared<CardData>();
    card->SerialNo = card->SiblingIndex = serial;
    card->CardType = CardType::Common;
    card->Position = {x, 0, 0};
    card->IsShow = up.empty();
    card->UpNodes = std::move(up);
    card->BottomNodes = std::move(bottom);
    return card;
}

// `desk` cards, the first under all others, and a waste card.
GameParameters SmallLevel(int desk) {
    LevelData layout;
    layout.LevelNumber = 12;
    std::vector<int> others;
    for (int i = 1; i < desk; ++i) others.push_back(i);
    // With `desk` 3, card 0 stands at -300 beneath cards 1 and 2, which stand at -100 and 100. The
    // links are given on both sides: 0 names 1 and 2 as above it, and these name 0 as below.
    for (int i = 0; i < desk; ++i)
        layout.Cards.push_back(PlainCard(i, static_cast<float>(i * 200 - 300),
                                         i == 0 ? others : std::vector<int>{},
                                         i == 0 ? std::vector<int>{} : std::vector{0}));
    layout.Cards.push_back(PlainCard(desk, 0, {}, {}));
    // The desk cards fill the indices 0 to desk - 1, so the waste card added last has index
    // `desk`.
    layout.DesktopNodeCount = layout.WasteNodePointer = desk;
    layout.WasteNodeCount = 1;
    GameParameters parameters;
    parameters.Data = layout;
    return parameters;
}

// The user's level is set to the 12 that SmallLevel gives its layout, before the page opens with
// the parameters.
void Start(const GameParameters& parameters) {
    UserInfo::Instance().SetLevel(12);
    ScreenManager::Instance().ForceOpen(PageId::GamePage, parameters);
}

// The numbers after a plus that have come to light since the last look.
class Labels {
public:
    // A first look whose sum is dropped, so that labels already there count for nothing later.
    explicit Labels(TriPeaksGame& game) : game(game) { TakeNew(); }
    // Adds up the labels that were not there at the last call: a new "+50" adds 50, and nothing at
    // the next call while it stays. A label that comes and goes between two calls is missed, so
    // call this after each step.
    int TakeNew() {
        int sum = 0;
        std::set<const Node*> now;
        game.GetNode().Visit(false, [&](Node& node) {
            const auto* label = node.Get<YQText>();
            if (!label || !node.Get<Engine::CanvasGroup>() || !label->Text().starts_with("+")) return;
            now.insert(&node);
            if (!seen.contains(&node)) sum += std::stoi(label->Text().substr(1));
        });
        // Replaced, not extended: a node that was gone for one look counts again when it returns.
        seen = std::move(now);
        return sum;
    }

private:
    TriPeaksGame& game;
    std::set<const Node*> seen;
};

}  // namespace

// Each has acted before the player can, and cards that it took count like any others.
TEST(Boosters, ActOneAfterTheOther) {
    HeadlessTable table;
    GameParameters parameters;
    for (const char* type : {RewardType::DeskWild, RewardType::RemoveCards, RewardType::RemoveThreeCards,
                             RewardType::ThreeCards, RewardType::FlipUp})
        parameters.Tools[type] = 1;
    Start(parameters);
    const TriPeaksGame& game = table.Game();
    const LevelData& layout = game.CurrentLevel().LevelData;
    // Gives the boosters up to 30 seconds; they are through when the last card of the stock can be
    // played.
    for (int i = 0; i < 300 && !game.CanPlay(*game.StockNodes().back()); ++i) table.Wait(0.1);

    EXPECT_EQ(game.DeskNodes().size(), layout.DesktopNodeCount - 3);
    EXPECT_EQ(game.StockNodes().size(), layout.StockNodeCount + 4);
    // The end of the stock is drawn first, so the RemoveCards card comes second.
    EXPECT_EQ((*++game.StockNodes().rbegin())->Data->CardType, CardType::RemoveCards);
    EXPECT_EQ(std::ranges::count(game.DeskNodes(), CardType::Wild,
                                 [](const CardItem* card) { return card->Data->CardType; }),
              3);
    // The three cards taken from the desk have raised the combo, though no one has tapped.
    EXPECT_EQ(game.ComboNum(), 3);
    EXPECT_FALSE(game.Table().CanUndo());
    for (const CardItem* card : game.DeskNodes()) EXPECT_FALSE(card->Waits());
    const UserInfo& user = UserInfo::Instance();
    EXPECT_EQ(user.GetTimes(RewardType::DeskWild), 1);
    EXPECT_EQ(user.GetTimes(RewardType::RemoveCards), 0) << "not before it is drawn";
}

// Clearing the table wins; what did not get its turn is the player's again.
TEST(Boosters, CostNothingWhenTheyCannotAct) {
    HeadlessTable table;
    const UserInfo& user = UserInfo::Instance();
    const int before = user.GetFreeToolTimes(RewardType::DeskWild);
    GameParameters parameters = SmallLevel(3);
    // Doubles what a booster stands for: one DeskWild without a turn comes back as 1 * 2 = 2 free
    // ones.
    parameters.Multiple.BoosterMultiple = 2;
    parameters.Tools[RewardType::RemoveThreeCards] = parameters.Tools[RewardType::DeskWild] = 1;
    Start(parameters);
    // Nobody taps here. The table holds just three cards, so RemoveThreeCards clears it and the
    // game ends before DeskWild has its turn.
    for (int i = 0; i < 200 && table.Game().GameState() == GameState::Playing; ++i) table.Wait(0.1);
    EXPECT_EQ(table.Game().GameState(), GameState::End);
    table.Wait(10);
    EXPECT_EQ(ScreenManager::Instance().CurrentScreenId(), PageId::LevelCompletedPage);
    EXPECT_EQ(user.GetFreeToolTimes(RewardType::DeskWild), before + 2);
    EXPECT_EQ(user.GetTimes(RewardType::DeskWild), 0);

    // A level that is left while it is dealt.
    Start(parameters);
    table.Wait(1);
    ScreenManager::Instance().ForceOpen(PageId::HomePage);
    table.Wait(10);
    // Two more on top of the two from the won game.
    EXPECT_EQ(user.GetFreeToolTimes(RewardType::DeskWild), before + 4);
}

// A save that a killed game goes back to never lacks a booster that had no turn yet.
TEST(Boosters, AreNotSavedAwayWhileTheyWait) {
    HeadlessTable table;
    // Eight cards, so that the table is not cleared by the three that are taken and DeskWild still
    // has its turn ahead.
    GameParameters parameters = SmallLevel(8);
    parameters.Tools[RewardType::RemoveThreeCards] = parameters.Tools[RewardType::DeskWild] = 1;
    Start(parameters);
    UserInfo& user = UserInfo::Instance();
    // Zero is a mark: it must still stand when the first card has left the desk.
    user.SavedCoins = 0;
    const TriPeaksGame& game = table.Game();
    while (game.DeskNodes().size() == 8) table.Step();
    EXPECT_EQ(user.SavedCoins, 0);
}

// Combos, coins on cards, full rows and the stock that is left: the player gets what is shown, no more or
// less.
TEST(Rewards, AreWhatTheTableShows) {
    HeadlessTable table;
    for (const int level : {5, 12, 20, 36}) {
        SCOPED_TRACE(level);
        Dice().Seed(level);
        table.Deal(level);
        table.Wait(7);
        TriPeaksGame& game = table.Game();
        const UserInfo& user = UserInfo::Instance();
        // Made after the deal, so only labels that appear during play are added to `shown`.
        Labels labels(game);
        const int before = user.Coins();
        int shown = before, stage = 0;
        // Steps the game by sixtieths of a second and gathers labels after each step. Coins are
        // read before the step, so if that step leaves the game page, the result is what the user
        // had while the table was still shown, and the labels of the old table are not looked at
        // again.
        const auto wait = [&](double seconds) {
            for (; seconds > 0; seconds -= 1.0 / 60) {
                const int coins = user.Coins();
                table.Step();
                if (ScreenManager::Instance().CurrentScreenId() != PageId::GamePage) return coins;
                shown += labels.TakeNew();
            }
            return user.Coins();
        };
        for (int move = 0; game.GameState() == GameState::Playing && move < 100; ++move) {
            const auto desk = game.DeskNodes();
            const auto card = std::ranges::find_if(desk, [&](CardItem* one) { return game.CanPlay(*one); });
            if (card == desk.end() && game.StockNodes().empty()) break;
            HeadlessTable::Tap(card == desk.end() ? *game.StockNodes().back() : **card);
            // One move may end more than one stage: from 0 to 2 it adds the rows 0 and 1. Rows
            // with other rewards are passed over but still counted, so none is added twice.
            for (; stage < game.Table().CurrentStreak().Stage; ++stage)
                if (const StreakEntity row = GameEx::GetStreakInfo(game.CurrentLevel(), stage);
                    row.RewardType == RewardType::Coin)
                    shown += row.RewardQuantity;
            wait(0.4);  // the next card goes while gems and coins still fly
        }
        if (game.GameState() == GameState::End) shown += GameEx::GetRewardCoins(game.CurrentLevel());
        const int coins = wait(12);
        EXPECT_EQ(coins, shown);
        // Keeps the comparison above from passing with a game that brought next to nothing.
        EXPECT_GT(coins, before + 50);
        if (game.GameState() != GameState::Playing) continue;
        const auto* gems = game.GetNode().Find("gemContainer/activityTargetNum")->Get<YQText>();
        EXPECT_EQ(gems->Text(), std::to_string(game.CurrentLevel().TargetCount()));
    }
}
