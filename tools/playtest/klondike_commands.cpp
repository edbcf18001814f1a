/*
 * Carries out the `klondike` command, whose first word selects what to do in the function
 * Klondike. Player turns moves into tap and drag lines for the driver, with positions read from
 * the scene. PlayToTheEnd lets the table's hints steer him, while Soak lets dice steer him through
 * many games and measures whether memory grows. A game can end under any touch, so the loops look
 * it up anew at each step and don't keep it.
 */
#include "tools/playtest/klondike_commands.h"

#include <malloc.h>

#include <sstream>

#include "engine/scene/scene.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/cards/card_numbers.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/reward_type.h"
#include "game/klondike/view/klondike_game.h"
#include "tools/playtest/klondike_hands.h"
#include "tools/playtest/page_commands.h"
#include "tools/playtest/soak.h"

using namespace Game;

namespace {

using Table = KlondikeTable;

const KlondikeGame* FindGame() {
    return Scene::Current().FindFirst<KlondikeGame>();
}

// For what makes no sense without a game. It throws a Failure, which the soak's Try can absorb.
const KlondikeGame& Playing() {
    if (const KlondikeGame* game = FindGame()) return *game;
    throw Driver::Failure{"no game is being played"};
}

std::string Cards() {
    const KlondikeGame& game = Playing();
    std::ostringstream out;
    for (int pile = 0; pile < Table::PileCount; ++pile)
        for (const KlondikeCard& card : game.Table().Pile(pile).Items) {
            const Vec2 spot = SpotOf(game.Card(card.Id));
            // The number counts through all piles and doesn't start again with each category:
            // index 0 is printed as 1, index 7 as 8.
            out << EnumName(Table::CategoryOf(pile)) << pile + 1 << ' '
                << CardNumbers::CardNumberToStr(card.Number) << (card.IsShow ? " up " : " down ")
                << std::lround(spot.x) << ' ' << std::lround(spot.y) << '\n';
        }
    return out.str();
}

void StartGame() {
    ExpectStarted();
    ScreenManager::Instance().ForceOpen(
        PageId::GamePage, {GameParameters{.Category = GameCategory::Klondike, .Source = "Playtest"}});
}

class Player {
public:
    explicit Player(Driver& driver) : driver(driver) {}

    void Tap(Vec2 at) { driver.Execute(Fmt("tap {0} {1}", at.x, at.y)); }
    void Tap(int card) { Tap(SpotOf(Playing().Card(card))); }
    void Recycle() { Tap(Scene::Current().Root().FindDeep("recycleButton")->WorldPosition().Flat()); }

    void DragTo(int card, int pile) {
        const KlondikeGame& game = Playing();
        const KlondikeCard* top = game.Table().Pile(pile).Top();
        const Vec2 from = SpotOf(game.Card(card));
        // Measured from node to node, not from the touched spot, so that the card itself comes to
        // lie on its goal. With the card at 100, 400, its spot at 100, 450 and the goal at 300,
        // 200, the way is 200, -200 and the finger ends at 300, 250. An empty pile has no top
        // card, so its holder gives the place.
        const Vec2 way = (top ? game.Card(top->Id).GetNode().WorldPosition().Flat() : PlaceOf(pile)) -
                         game.Card(card).GetNode().WorldPosition().Flat();
        driver.Execute(Fmt("drag {0} {1} {2} {3} 0.15", from.x, from.y, from.x + way.x, from.y + way.y));
    }

    // Does what the hint says; magic helps when the stock has come round in vain.
    std::string PlayToTheEnd(double pause, bool untilOpen = false) {
        constexpr int vainRounds = 2, longestGame = 5000;
        // Steps spent waiting for an animation count as well, so a game that never takes touches
        // again also comes to an end here.
        for (int idle = 0, steps = 0; steps < longestGame; ++steps) {
            const KlondikeGame* game = FindGame();
            if (untilOpen && game && game->Table().IsOpen()) return "open\n";
            // Whatever takes the game out of play, even its disappearance, is reported as won.
            if (!game || game->GameState() != GameState::Playing) return "won\n";
            if (!game->TakesTouches()) {
                driver.Wait(0.2);
                continue;
            }
            const auto [cards, destion] = game->Table().FindHint();
            // Counts the times the stock is turned over without a move in between. Taps on the
            // stock don't reset `idle`, as going through it is no progress.
            if (cards.empty() && idle < vainRounds && game->Table().Pile(Table::ExplicitStock).Top()) {
                ++idle;
                Recycle();
            } else if (cards.empty() || idle >= vainRounds) {
                // After the second turn in vain the next step comes here, even if a hint exists.
                // The tool is given first, so that there is one to use.
                UserInfo::Instance().AddFreeTool(RewardType::MagicTool, 1);
                driver.Execute("tap magicTool");
                idle = 0;
            } else if (destion == Table::ExplicitStock) {
                Tap(cards.front());
            } else {
                // A card has found a new place, so the count of vain rounds starts again.
                idle = 0;
                DragTo(cards.front(), destion);
            }
            driver.Wait(pause);
        }
        throw Driver::Failure{"the game never ends"};
    }

private:
    static Vec2 PlaceOf(int pile) {
        // Holders are numbered from 1 within their kind, so the pile FirstColumn + 2 is "column3".
        // Just columns and waste piles have a place here, and other piles must not be asked for.
        const bool isWaste = pile >= Table::FirstWaste;
        const int number = pile - (isWaste ? Table::FirstWaste : Table::FirstColumn) + 1;
        const Node* holder =
            Scene::Current().Root().FindDeep((isWaste ? "waste" : "column") + std::to_string(number));
        return holder->WorldPosition().Flat();
    }

    Driver& driver;
};

class Soak {
public:
    explicit Soak(Driver& driver) : driver(driver), player(driver) {}

    std::string Run(int games) {
        constexpr int warmUp = 10;
        constexpr double allowedGrowth = 600e3;  // the service at the other end fills its caches
        double before = 0;
        for (int i = 0; i < games; ++i) {
            // The first ten games fill caches and pools and aren't measured. The growth is what
            // games 11 and later add, so a run of ten or fewer reports 0.
            if (i == warmUp) before = Memory();
            StartGame();
            // In one game of five he starts after 0 to 3 seconds, possibly while cards are still
            // being dealt.
            driver.Wait(dice.Chance(0.2) ? dice.Float(0, 3) : 3);
            PlayAtRandom();
            CheckLog(driver);
        }
        const double grown = games > warmUp ? Memory() - before : 0;
        const std::string report = Fmt("{0} games, {1} won, {2:F0} KB more\n", games, won, grown / 1e3);
        if (grown > allowedGrowth) throw Driver::Failure{"the game grows: " + report};
        return report;
    }

private:
    double Memory() {
        // Both measurements are taken on the same page after the same pause, so that no game in
        // progress counts as growth. The result is the bytes in use on the heap.
        driver.Execute("open Home");
        driver.Wait(3);
        return static_cast<double>(mallinfo2().uordblks);
    }

    void PlayAtRandom() {
        // The number of touches after which he gives up. It can be 0, which leaves the game
        // untouched.
        const int patience = dice.Between(0, 400);
        for (int i = 0; i < patience; ++i) {
            const KlondikeGame* game = FindGame();
            if (!game || game->GameState() != GameState::Playing) break;
            Try([&] { Touch(*game); });
            // Outside Try on purpose of the check: its failure ends the soak, while a touch that
            // finds nothing is forgiven.
            if (dice.Chance(0.05)) driver.Execute("check");
            driver.Wait(dice.Float(0, 0.5f));
        }
        const KlondikeGame* game = FindGame();
        if (game && game->Table().IsOpen()) {
            // An open table plays the rest by itself, and he gives it 25 seconds before the game
            // counts as won.
            driver.Wait(25);
            ++won;
        } else if (dice.Chance(0.5) && Try([&] { driver.Execute("tap menuButton"); })) {
            driver.Wait(0.6);
            Try([&] { driver.Execute("tap KlondikeQuitPopup/cancelButton"); });
            driver.Wait(dice.Float(0, 3));
        }
        // The popup may or may not be there, so a failed tap is no failure of the run.
        Try([&] { driver.Execute("tap CollectRewardPopup/claimButton"); });
    }

    void Touch(const KlondikeGame& game) {
        const int card = dice.Between(0, 51);
        // Twelve equal chances: one each for the stock and three kinds of tools, two each for a
        // drag and a tap on any card, and the remaining four, 8 to 11, follow the hint. Case 3
        // does nothing in seven of ten times, so the strong tools stay rare.
        switch (dice.Between(0, 11)) {
            case 0:
                return player.Recycle();
            case 1:
                return Tool("reverseTool");
            case 2:
                return Tool("hintTool");
            case 3:
                return dice.Chance(0.3) ? Tool(dice.Chance(0.8) ? "magicTool" : "shuffleTool") : void();
            case 4:
            case 5:
                return player.DragTo(card, dice.Between(Table::FirstColumn, Table::PileCount - 1));
            case 6:
            case 7:
                return player.Tap(card);
            default:
                break;
        }
        const auto [cards, destion] = game.Table().FindHint();
        if (cards.empty()) return player.Recycle();
        // Just a tap: the hint's destination isn't used, so the game decides where the card goes.
        player.Tap(cards.front());
    }

    void Tool(const std::string& name) {
        // Tops up both tools when they have run out, whichever is about to be tapped, so that long
        // soaks don't run dry.
        for (const char* type : {RewardType::MagicTool, RewardType::ShuffleTool})
            if (UserInfo::Instance().GetFreeToolTimes(type) < 1) UserInfo::Instance().AddFreeTool(type, 1);
        driver.Execute("tap " + name);
    }

    // False when something else lies there now.
    template <class Action>
    static bool Try(Action action) {
        // Catches the driver's failures and nothing else, so any other exception still ends the
        // run.
        try {
            action();
            return true;
        } catch (const Driver::Failure&) {
            return false;
        }
    }

    Driver& driver;
    Player player;
    Random dice = OwnDice();
    int won = 0;
};

std::string Klondike(Driver& driver, const std::string& line) {
    std::istringstream words(line);
    std::string what, number;
    words >> what >> number;
    if (what.empty()) return StartGame(), "";
    if (what == "cards") return Cards();
    if (what == "play") return Player(driver).PlayToTheEnd(number.empty() ? 0.3 : std::stod(number));
    if (what == "open") return Player(driver).PlayToTheEnd(0.3, true);
    if (what == "soak") return Soak(driver).Run(std::stoi(number));
    if (what == "hands") {
        int games = 10;
        // If the line ends before this number, the read fails without touching `games`, and 10
        // stays.
        words >> games;
        return PlayKlondikeByHand(driver, number.empty() ? 0.25 : std::stod(number), games);
    }
    throw Driver::Failure{"klondike [cards | open | play [SECONDS] | soak N | hands [SECONDS] [N]]"};
}

}  // namespace

Vec2 SpotOf(const NormalCardItem& card) {
    // A point 30 below the upper edge, on the strip that stays visible under overlapping cards.
    // For a height of 200 that is 100 - 30 = 70 above the middle.
    constexpr float underEdge = 30;
    return card.GetNode().LocalToWorld({0, card.GetNode().Size().y / 2 - underEdge});
}

void AddKlondikeCommands(Driver& driver) {
    driver.AddCommand("klondike", [&driver](const std::string& line) { return Klondike(driver, line); });
}
