/*
 * Plays whole levels through the view and compares what is on screen with the records and rules
 * behind it. The ExpectShown helpers do the comparing, once the cards have had time to land. Two
 * tests walk through the level dictionary, one calmly and one with hurried random presses. The
 * others look at single promises: a fresh deal after a hasty exit, the moment of victory, a
 * hurried deal and what has been saved.
 */
#include <gtest/gtest.h>

#include "engine/input/pointer.h"
#include "engine/motion/tween.h"
#include "engine/platform/thread_pool.h"
#include "framework/core/extension_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/rules/tri_peaks_table.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// What the player sees of a card is what its record says, and where it says.
void ExpectShown(const TriPeaksGame& game, const CardItem& card, Vec3 place) {
    // Names the card in a failure message by serial number, type and face.
    SCOPED_TRACE(Fmt("{0} {1} {2}", card.Data->SerialNo, EnumName(card.Data->CardType),
                     GameEx::NumberStr(*card.Data)));
    EXPECT_FALSE(card.Waits());
    // A tween may stop a hair off its target, so less than one unit of distance is accepted.
    EXPECT_LT((card.GetNode().LocalPosition() - place).Flat().Length(), 1);
    // Only desk cards bring a scale of their own; in the waste and the stock a card is shown at 1.
    const float scale = card.Data->Category == CardCategory::Desk ? card.Data->Scale[0] : 1;
    EXPECT_NEAR(card.GetNode().LocalScale().x, scale, 0.01);
    if (GameEx::IsNumberCard(*card.Data)) {
        EXPECT_EQ(card.Face().ActiveSelf(), card.Data->IsShow);
    }
    // Outside of play the rules may still call a card available that can't be touched, so this is
    // compared only while playing.
    if (card.Data->Category == CardCategory::Desk && game.GameState() == GameState::Playing) {
        EXPECT_EQ(card.Interactable(), game.Table().IsAvailable(*card.Data));
        const auto* overlay = card.Property<CardPropertyBase>();
        if (overlay && card.Data->IsShow && card.Data->CardType != CardType::Common) {
            EXPECT_TRUE(overlay->GetNode().Active());
        }
    }
}

// Suits that have been played stand out.
void ExpectShown(const TriPeaksGame& game, const CardPropertyCloudLock& lock) {
    // The sockets stand in the same order as the collected suits. Full opacity means collected,
    // and a socket that is still fading in doesn't count.
    const std::vector<bool>& collected = game.Table().CloudCollected();
    const auto& sockets = lock.GetNode().FindDeep("plate")->Children();
    for (size_t i = 0; i < collected.size(); ++i)
        EXPECT_EQ(sockets[i]->Get<Image>()->GetColor().a == 1, collected[i]) << "suit " << i;
}

void ExpectAllShown(const TriPeaksGame& game) {
    for (const CardItem* card : game.DeskNodes()) {
        ExpectShown(game, *card, ExtensionHelper::ToVector(card->Data->Position));
        if (const auto* lock = card->Property<CardPropertyCloudLock>()) ExpectShown(game, *lock);
    }
    // Waste views that are switched off are skipped; the others lie on top of each other at the
    // origin.
    for (const CardItem* card : game.WasteNodes())
        if (card->GetNode().ActiveSelf()) ExpectShown(game, *card, {});
    // A stock card's place depends on its index and on the size of the pile, so one draw may shift
    // the cards that remain.
    const auto stock = game.StockNodes();
    for (int i = 0; i < static_cast<int>(stock.size()); ++i)
        ExpectShown(game, *stock[i],
                    {Rules::CalculateStockCardPosX(i, static_cast<int>(stock.size()), -90, 20), 0});
}

}  // namespace

// Every level, with whatever its cards do: when all has landed, the screen shows the table as it is.
TEST(TriPeaksGame, ShowsWhatIsOnTheTable) {
    HeadlessTable table;
    for (const auto& [number, layout] : TriPeaksNormalHandler::Instance().LevelDictionary) {
        SCOPED_TRACE(number);
        // The game's shared dice start from the level number, so a level that fails does so again
        // in the next run.
        Dice().Seed(number);
        table.Deal(number);
        table.Wait(9);
        const TriPeaksGame& game = table.Game();
        for (int move = 0; game.GameState() == GameState::Playing && move < 100; ++move) {
            SCOPED_TRACE(Fmt("move {0}", move));
            // Looking closely costs five seconds of game time, so it happens on moves 0, 4, 8 and
            // so on. The moves in between follow each other after 0.3 seconds.
            if (move % 4 == 0) {
                table.Wait(5);
                ExpectAllShown(game);
                // One broken level is enough; going on would bury the first failure under later
                // ones.
                if (testing::Test::HasFailure()) return;
            }
            // The rules and the view are asked separately. When the rules have a playable card but
            // no view can be played yet, nothing is tapped and the loop just waits and tries
            // again. It gives up only when the rules find nothing and the stock is empty.
            const Cards playable = game.Table().PlayableCards();
            const auto desk = game.DeskNodes();
            const auto card = std::ranges::find_if(desk, [&](CardItem* one) { return game.CanPlay(*one); });
            if (card != desk.end())
                HeadlessTable::Tap(**card);
            else if (playable.empty() && !game.StockNodes().empty())
                HeadlessTable::Tap(*game.StockNodes().front());
            else if (playable.empty())
                break;
            table.Wait(0.3);
        }
    }
}

// The same for a player in a hurry who buys, takes back and changes his mind while cards still fly.
TEST(TriPeaksGame, ShowsTheTableAfterTools) {
    HeadlessTable table;
    int undone = 0;
    for (const auto& [number, layout] : TriPeaksNormalHandler::Instance().LevelDictionary) {
        SCOPED_TRACE(number);
        Dice().Seed(number);
        // The player's choices come from a generator of their own, so they don't use up numbers of
        // the dice that the game rolls.
        Random player(number);
        UserInfo::Instance().SetCoins(1'000'000);
        table.Deal(number);
        table.Wait(9);
        const TriPeaksGame& game = table.Game();
        // The tool's type is passed as an argument, since a lambda's template parameter can't be
        // named plainly in a call. A tool that isn't in the scene is left alone.
        const auto press = [&]<class Tool>(std::type_identity<Tool>) {
            if (Tool* tool = Scene::Current().FindFirst<Tool>()) tool->InvokeClick();
        };
        for (int move = 0; game.GameState() == GameState::Playing && move < 60; ++move) {
            SCOPED_TRACE(Fmt("move {0}", move));
            std::vector<CardItem*> playable;
            for (CardItem* card : game.DeskNodes())
                if (game.CanPlay(*card)) playable.push_back(card);
            // A choice that can't be carried out falls through to the next branch. With a 3 and no
            // playable card the stock is tapped; if the stock is empty too, five cards are bought.
            const int choice = player.Between(0, 9);
            const size_t waste = game.WasteNodes().size();
            if (choice < 5 && !playable.empty())
                HeadlessTable::Tap(*player.Pick(playable));
            else if (choice < 7 && !game.StockNodes().empty())
                HeadlessTable::Tap(*game.StockNodes().back());
            else if (choice == 7)
                press(std::type_identity<WildButton>());
            else if (game.StockNodes().empty())
                press(std::type_identity<AddFiveCardsButton>());
            else
                press(std::type_identity<BackButton>());
            // Only taking back makes the waste shrink, so a smaller pile right after the press
            // counts as one undo.
            undone += game.WasteNodes().size() < waste;
            // Often shorter than a card's flight, so the next press comes while cards are still in
            // the air.
            table.Wait(player.Float(0, 0.6f));
            if (move % 6 != 0) continue;
            table.Wait(6);
            // Six seconds are not always enough, so it steps on until no desk card has a tween
            // left.
            const auto moves = [](const CardItem* card) { return Tweens::Any(card->GetNode()); };
            while (std::ranges::any_of(game.DeskNodes(), moves)) table.Step();  // a time bomb has gone off
            // The level may have ended while waiting, and then there is no table to compare.
            if (game.GameState() != GameState::Playing) break;
            ExpectAllShown(game);
            if (testing::Test::HasFailure()) return;
        }
    }
    // Guards against a run in which the back button did nothing and the comparisons proved little.
    EXPECT_GT(undone, 300);
}

// Nothing that was still in the air when a level was left reaches the next one.
TEST(TriPeaksGame, ForgetsTheLevelBefore) {
    HeadlessTable table;
    table.Deal(1);
    // The reference is used across later deals, so the test counts on ForceOpen keeping the same
    // TriPeaksGame.
    const TriPeaksGame& game = table.Game();
    const auto playSome = [&](int moves) {
        for (; moves > 0; --moves) {
            // Taps all that can be played within one frame. CanPlay is asked again for each card
            // because the tap before has changed the waste.
            for (CardItem* card : game.DeskNodes())
                if (game.CanPlay(*card)) HeadlessTable::Tap(*card);
            if (!game.StockNodes().empty()) HeadlessTable::Tap(*game.StockNodes().back());
            table.Wait(0.1);
            // With four moves, the undo comes on counts 4 and 2. The last move is not taken back,
            // so its cards are in flight when the level is left.
            if (auto* undo = Scene::Current().FindFirst<BackButton>(); undo && moves % 2 == 0)
                undo->InvokeClick();
        }
    };
    for (const int level : {4, 11, 14, 16, 20}) {
        SCOPED_TRACE(level);
        table.Deal(level);
        table.Wait(7);
        playSome(4);
        // The same level is dealt again 0.1 seconds after the last taps, so leftovers would show
        // up as wrong pile sizes, a combo or extra coins.
        table.Deal(level);
        const LevelData& layout = game.CurrentLevel().LevelData;
        // Read after the new deal: a reward that lands during the next twelve seconds would change
        // it.
        const int coins = UserInfo::Instance().Coins();
        table.Wait(12);
        EXPECT_EQ(game.DeskNodes().size(), layout.DesktopNodeCount);
        EXPECT_EQ(game.StockNodes().size(), layout.StockNodeCount);
        EXPECT_EQ(game.WasteNodes().size(), layout.WasteNodeCount);
        EXPECT_EQ(game.ComboNum(), 0);
        EXPECT_EQ(UserInfo::Instance().Coins(), coins);
        // A view that serves two cards is found because its second insert fails.
        std::set<const CardItem*> views;
        for (const auto& pile : {game.DeskNodes(), game.StockNodes(), game.WasteNodes()})
            for (const CardItem* card : pile) {
                EXPECT_TRUE(card->IsActive());
                EXPECT_TRUE(views.insert(card).second) << "one view for two cards";
            }
    }
}

// A level may end with cards that nobody plays.
TEST(TriPeaksGame, IsWonWhenAKeyTakesTheLastLockAlong) {
    HeadlessTable table;
    // UpNodes are the cards that lie on this one, BottomNodes those beneath it.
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
    // Card 2 covers both the key and the lock and is the only one to tap. The wild card on the
    // waste lets it be played whatever its face. With it gone the key is free and takes the lock
    // along, so the level ends without a tap on either.
    layout.Cards = {card(0, CardType::Key, {0, 1}, {2}, {}), card(1, CardType::Lock, {0, 1}, {2}, {}),
                    card(2, CardType::Common, {}, {}, {0, 1}), card(3, CardType::Wild, {}, {}, {})};
    layout.DesktopNodeCount = 3;
    layout.WasteNodePointer = 3, layout.WasteNodeCount = 1;
    GameParameters parameters;
    parameters.Data = layout;
    ScreenManager::Instance().ForceOpen(PageId::GamePage, parameters);
    table.Wait(6);
    HeadlessTable::Tap(*table.Game().DeskNodes().back());
    // No time has passed since the tap: the state changes at once, and only the page for it comes
    // later.
    EXPECT_EQ(table.Game().GameState(), GameState::End);
    table.Wait(8);
    EXPECT_EQ(ScreenManager::Instance().CurrentScreenId(), PageId::LevelCompletedPage);
}

// Who has seen enough deals touches the table; the play itself keeps its pace.
TEST(TriPeaksGame, ATouchHurriesTheDeal) {
    HeadlessTable table;
    // Counts game time from the deal until the top stock card can be played, in steps of 0.1
    // seconds. It stops at about ten, so a deal that never ends fails instead of hanging.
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
    // The hurry must not outlast the deal, or the play would run faster as well.
    EXPECT_EQ(Engine::GameTime::Scale(), 1);
}

// Whenever the game is killed, its file has all the coins that were earned, and a victory from its last card
// on.
TEST(TriPeaksGame, SavesWhatIsEarnedAtOnce) {
    HeadlessTable table;
    const UserInfo& user = UserInfo::Instance();
    // Reads the file as a restarted game would, through a SaveManager that shares nothing with the
    // running one. Saves are written on the thread pool, so it has to be idle first. Without a
    // record the result is 0.
    const auto saved = [](const char* key) {
        ThreadPool::WaitAllIdle();
        SaveManager restarted;
        const ValueMap* record = restarted.LoadSave("UserInfo");
        return record ? ExtensionHelper::Parse(*record, key, 0) : 0;
    };
    table.Deal(1);
    table.Wait(7);
    const TriPeaksGame& game = table.Game();
    for (int move = 0; game.GameState() == GameState::Playing && move < 100; ++move) {
        const auto desk = game.DeskNodes();
        const auto card = std::ranges::find_if(desk, [&](CardItem* one) { return game.CanPlay(*one); });
        HeadlessTable::Tap(card == desk.end() ? *game.StockNodes().back() : **card);
        // Leaves before another frame runs, so the checks below see the file as it was at the last
        // card.
        if (game.GameState() == GameState::End) break;
        table.Wait(0.5);
        // Up to 20000 coins the file is not looked at; above that it must agree with memory after
        // each move.
        ASSERT_TRUE(user.Coins() <= 20000 || saved("Coins") == user.Coins());
    }
    const int coins = user.Coins();
    EXPECT_EQ(saved("Coins"), coins);
    EXPECT_EQ(saved("Level"), 2);
    EXPECT_EQ(saved("Score"), 1);
    // What the victory still shows afterwards must not add coins that the file lacks.
    table.Wait(10);
    EXPECT_EQ(user.Coins(), coins);
}
