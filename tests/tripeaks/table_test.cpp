#include <gtest/gtest.h>

#include "engine/input/pointer.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/extension_helper.h"
#include "framework/core/save_manager.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/rules/tri_peaks_table.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

std::string Describe(const CardData& card) {
    return Fmt("{0} {1} {2}", card.SerialNo, EnumName(card.CardType), GameEx::NumberStr(card));
}

template <class Pile>
std::string Describe(const Pile& pile) {
    std::string text;
    for (const auto& card : pile) {
        if constexpr (requires { card->Data; })
            text += Describe(*card->Data) + "\n";
        else
            text += Describe(*card) + "\n";
    }
    return text;
}

// What depends on chance or on seconds can't be compared.
bool IsCertain(const LevelData& level) {
    for (const CardDataPtr& card : level.Cards)
        if (card->CardType == CardType::Random || card->CardType == CardType::TimeBomb) return false;
    return true;
}

CardItem* ViewOf(const TriPeaksGame& game, const CardData& card) {
    for (CardItem* view : game.DeskNodes())
        if (view->Data->SerialNo == card.SerialNo) return view;
    return nullptr;
}

}  // namespace

// The table on the screen and the one without a window play every level alike, move by move.
TEST(TriPeaksGame, PlaysByTheRules) {
    HeadlessTable table;
    for (const auto& [number, layout] : TriPeaksNormalHandler::Instance().LevelDictionary) {
        if (!IsCertain(layout)) continue;
        SCOPED_TRACE(number);
        Dice().Seed(number);
        table.Deal(number);
        const TriPeaksGame& game = table.Game();
        game.GetNode().FindDeep("streakProgressWidget")->SetActive(false);
        TriPeaksTable model(game.CurrentLevel(), Dice());
        table.Wait(7);
        for (int move = 0; !model.IsWon() && move < 100; ++move) {
            ASSERT_EQ(Describe(game.DeskNodes()), Describe(model.Desk())) << "move " << move;
            ASSERT_EQ(Describe(game.StockNodes()), Describe(model.Stock())) << "move " << move;
            ASSERT_EQ(Describe(game.WasteNodes()), Describe(model.Waste())) << "move " << move;
            for (const CardDataPtr& card : model.Desk())
                ASSERT_EQ(game.CanPlay(*ViewOf(game, *card)), model.CanPlay(*card)) << Describe(*card);
            const auto playable = model.PlayableCards();
            if (!playable.empty()) {
                HeadlessTable::Tap(*ViewOf(game, *playable.back()));
                model.Play(playable.back());
            } else if (model.CanDraw()) {
                HeadlessTable::Tap(*game.StockNodes().front());
                model.Draw();
            } else {
                break;
            }
            table.Wait(4);
            // Cards for the stock come one by one.
            for (int i = 0; i < 20 && game.StockNodes().size() < model.Stock().size(); ++i) table.Wait(0.5);
        }
        EXPECT_EQ(game.GameState() == GameState::Playing, !model.IsWon());
    }
}

// Nothing that was still in the air when a level was left reaches the next one.
TEST(TriPeaksGame, ForgetsTheLevelBefore) {
    HeadlessTable table;
    table.Deal(1);
    const TriPeaksGame& game = table.Game();
    const auto playSome = [&](int moves) {
        for (; moves > 0; --moves) {
            for (CardItem* card : TriPeaksGame::Pile(game.DeskNodes()))
                if (game.CanPlay(*card)) HeadlessTable::Tap(*card);
            if (!game.StockNodes().empty()) HeadlessTable::Tap(*game.StockNodes().back());
            table.Wait(0.1);
        }
    };
    for (const int level : {4, 11, 14, 16, 20}) {
        SCOPED_TRACE(level);
        table.Deal(level);
        table.Wait(7);
        playSome(4);
        table.Deal(level);
        const LevelData& layout = game.CurrentLevel().LevelData;
        const int coins = UserInfo::Instance().Coins();
        table.Wait(12);
        EXPECT_EQ(game.DeskNodes().size(), layout.DesktopNodeCount);
        EXPECT_EQ(game.StockNodes().size(), layout.StockNodeCount);
        EXPECT_EQ(game.WasteNodes().size(), layout.WasteNodeCount);
        EXPECT_EQ(game.ComboNum(), 0);
        EXPECT_EQ(UserInfo::Instance().Coins(), coins);
        std::set<const CardItem*> views;
        for (const auto* pile : {&game.DeskNodes(), &game.StockNodes(), &game.WasteNodes()})
            for (const CardItem* card : *pile) {
                EXPECT_TRUE(card->IsActive());
                EXPECT_TRUE(views.insert(card).second) << "one view for two cards";
            }
    }
}

// A level may end with cards that nobody plays.
TEST(TriPeaksGame, IsWonWhenAKeyTakesTheLastLockAlong) {
    HeadlessTable table;
    const auto card = [](int serial, CardType kind, std::vector<int> parameters, std::vector<int> up,
                         std::vector<int> bottom) {
        auto data = std::make_shared<CardData>();
        data->SerialNo = data->SiblingIndex = serial;
        data->CardType = kind;
        data->IsShow = true;
        data->NodeParams = std::move(parameters);
        data->UpNodes = std::move(up);
        data->BottomNodes = std::move(bottom);
        return data;
    };
    LevelData layout;
    layout.LevelNumber = 1;
    layout.Cards = {card(0, CardType::Key, {0, 1}, {2}, {}), card(1, CardType::Lock, {0, 1}, {2}, {}),
                    card(2, CardType::Common, {}, {}, {0, 1}), card(3, CardType::Wild, {}, {}, {})};
    layout.DesktopNodeCount = 3;
    layout.WasteNodePointer = 3, layout.WasteNodeCount = 1;
    GameParameters parameters;
    parameters.Data = layout;
    ScreenManager::Instance().ForceOpen(PageId::GamePage, parameters);
    table.Wait(6);
    HeadlessTable::Tap(*table.Game().DeskNodes().back());
    EXPECT_EQ(table.Game().GameState(), GameState::End);
    table.Wait(8);
    EXPECT_EQ(ScreenManager::Instance().CurrentScreenId(), PageId::LevelCompletedPage);
}

// Who has seen enough deals touches the table; the play itself keeps its pace.
TEST(TriPeaksGame, ATouchHurriesTheDeal) {
    HeadlessTable table;
    const auto secondsUntilPlay = [&](bool touch) {
        table.Deal(12);
        table.Wait(0.5);
        if (touch) Engine::Pointer::Instance().Press({0, 300});
        double seconds = 0.5;
        for (; !table.Game().CanPlay(*table.Game().StockNodes().back()) && seconds < 10; seconds += 0.1)
            table.Wait(0.1);
        Engine::Pointer::Instance().Release({0, 300});
        return seconds;
    };
    const double calm = secondsUntilPlay(false);
    EXPECT_LT(secondsUntilPlay(true), calm / 2);
    EXPECT_EQ(Engine::GameTime::Scale(), 1);
}

// Whenever the game is killed, its file has all the coins that were earned, and no half of a victory.
TEST(TriPeaksGame, SavesWhatIsEarnedAtOnce) {
    HeadlessTable table;
    const UserInfo& user = UserInfo::Instance();
    const auto saved = [](const char* key) {
        ThreadPool::Instance().WaitIdle();
        SaveManager restarted;
        const ValueMap* record = restarted.LoadSave("UserInfo");
        return record ? ExtensionHelper::Parse(*record, key, 0) : 0;
    };
    table.Deal(1);
    table.Wait(7);
    const TriPeaksGame& game = table.Game();
    for (int move = 0; game.GameState() == GameState::Playing && move < 100; ++move) {
        const auto& desk = game.DeskNodes();
        const auto card = std::ranges::find_if(desk, [&](CardItem* one) { return game.CanPlay(*one); });
        HeadlessTable::Tap(card == desk.end() ? *game.StockNodes().back() : **card);
        table.Wait(0.5);
        ASSERT_TRUE(user.Coins() <= 20000 || saved("Coins") == user.Coins());
    }
    for (int frame = 0; frame < 600; ++frame) {
        table.Step();
        ASSERT_TRUE(user.Level() == 1 || saved("Level") == saved("Score") + 1) << "a level without its star";
    }
    EXPECT_EQ(saved("Level"), 2);
}
