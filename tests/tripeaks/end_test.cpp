/*
 * Plays levels to their end, or to a lit star, and checks what is saved, paid and shown. Move
 * makes one move for the tests, Witness notes coins and level at every save, and LitStars counts
 * the lit stars on the meter. Time passes after each move, so that its effects have come before
 * the next look.
 */
#include <gtest/gtest.h>

#include "framework/core/storage/save_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/tripeaks/controls/tools.h"
#include "tests/tripeaks/headless_table.h"

using namespace Game;

namespace {

// A card that fits, or the next of the stock.
bool Move(const TriPeaksGame& game) {
    for (CardItem* card : game.DeskNodes())
        if (game.CanPlay(*card)) return HeadlessTable::Tap(*card), true;
    if (game.StockNodes().empty()) return false;
    HeadlessTable::Tap(*game.StockNodes().back());
    return true;
}

// Remembers what each save would bring back.
struct Witness final : ISaveable {
    struct Player {
        int coins, level;
    };
    std::vector<Player> saves;

    std::string SaveId() const override { return "Witness"; }
    // Being asked for its data is the sign that a save is made; the map it returns is empty, as it
    // has nothing of its own to keep.
    std::optional<ValueMap> GetSaveData() override {
        saves.push_back({UserInfo::Instance().Coins(), UserInfo::Instance().Level()});
        return ValueMap{};
    }
};

int LitStars(const TriPeaksGame& game) {
    int lit = 0;
    // A star counts as lit by the picture it shows, not by the game's own progress, so the test
    // sees what the player sees.
    game.GetNode().Find("starProgressWidget")->Visit(false, [&](const Node& node) {
        lit += node.name == "star" && node.Get<Image>()->GetSprite() == CommSprite::LightStar();
    });
    return lit;
}

}  // namespace

// Whenever the game is killed, the last card has brought its coins and the victory, or neither.
TEST(TriPeaksGame, SavesTheLastCardWithTheVictory) {
    HeadlessTable table;
    // Static because the SaveManager it is registered with lives longer than this test.
    static Witness witness;
    SaveManager::Instance().Register(witness);
    table.Deal(1);
    table.Wait(7);
    const TriPeaksGame& game = table.Game();
    int coins = 0;
    while (game.GameState() == GameState::Playing) {
        // Read before each move, so after the loop it holds the coins from before the last card.
        coins = UserInfo::Instance().Coins();
        ASSERT_TRUE(Move(game));
        table.Wait(1);
    }
    ASSERT_FALSE(witness.saves.empty());
    EXPECT_GT(witness.saves.back().coins, coins);
    // A save with more coins than that must have level 2, and one without them must not. More
    // coins at level 1 would be the last card without its victory.
    for (const auto& [saved, level] : witness.saves) EXPECT_EQ(saved > coins, level == 2) << saved;
}

TEST(TriPeaksGame, PaysAStarForTheFirstVictoryOnly) {
    const HeadlessTable table;
    struct Case {
        GameCategory category;
        PlayMode mode;
        bool isWon, isFirst;
        int stars;
    };
    const auto puzzle = PlayMode::DailyPuzzle, normal = PlayMode::Normal;
    // The first row earns the star; each of the others differs from it in one point and earns
    // none.
    for (const auto& [category, mode, isWon, isFirst, stars] :
         {Case{GameCategory::TriPeaks, normal, true, true, 1},
          {GameCategory::TriPeaks, normal, true, false, 0},
          {GameCategory::TriPeaks, normal, false, true, 0},
          {GameCategory::TriPeaks, puzzle, true, true, 0},
          {GameCategory::Klondike, normal, true, true, 0}}) {
        LevelCompletedData result;
        result.Category = category;
        result.PlayMode = mode;
        result.IsSucess = isWon;
        result.IsFirstCompleted = isFirst;
        // The score goes on from row to row, so only the difference counts.
        const int before = UserInfo::Instance().Score();
        GameBase::Pay(result);
        EXPECT_EQ(UserInfo::Instance().Score() - before, stars)
            << EnumName(category) << EnumName(mode) << isWon << isFirst;
    }
}

// The meter's stars are those that count, also after an undo, a new beginning and in the next level.
TEST(TriPeaksGame, LightsTheStarsThatAreReached) {
    HeadlessTable table;
    // Plenty, so that whatever the moves and undos may cost does not end the test early.
    UserInfo::Instance().SetCoins(1'000'000);
    table.Deal(12);
    table.Wait(9);
    TriPeaksGame& game = table.Game();
    const auto play = [&] {
        while (LitStars(game) == 0 && Move(game)) table.Wait(1);
        EXPECT_GT(LitStars(game), 0);
    };
    play();
    // Takes back one move a second until the progress is 0, at most 60 times.
    for (int i = 0; i < 60 && game.Table().StarProgress() > 0; ++i) {
        Scene::Current().FindFirst<BackButton>()->InvokeClick();
        table.Wait(1);
    }
    EXPECT_EQ(LitStars(game), 0);
    play();
    game.Restart();
    table.Wait(9);
    EXPECT_EQ(LitStars(game), 0);
    play();
    table.Deal(13);
    table.Wait(9);
    EXPECT_EQ(LitStars(game), 0);
}
