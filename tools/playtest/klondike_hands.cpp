/*
 * Plays whole games of Klondike by touch and checks after every tap that the game did what was
 * foreseen. For each tap a plan is made from the picture: where to press, and a copy of the table
 * on which the move has already been carried out. The finger then presses, and the real piles are
 * compared with that copy. Time moves only through Pass, which steps the driver frame by frame and
 * lets Watch note since when each card could be read. Counts and faults add up over all games, and
 * Run turns them into a report or a failure.
 */
#include "tools/playtest/klondike_hands.h"

#include <array>
#include <optional>

#include "engine/input/pointer.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "game/cards/card_numbers.h"
#include "game/data/player/user_info.h"
#include "game/data/records/reward_type.h"
#include "game/klondike/view/klondike_game.h"
#include "tools/playtest/soak.h"

using namespace Game;

namespace {

using Table = KlondikeTable;

// What lies on top at a point of the screen, whether or not it takes touches.
class Eyes {
public:
    Eyes() : list(Scene::Current().Root()) {}

    // The items are walked from the last to the first, and the first solid one that the point
    // meets decides; what lies further down is not asked. Untouchable items and those with an
    // alpha below 0.5 are passed over, and a point that meets nothing counts as not seen.
    bool See(const NormalCardItem& card, Vec2 at) const {
        for (auto item = list.Items().rbegin(); item != list.Items().rend(); ++item) {
            const Engine::Graphic& graphic = *item->graphic;
            if (!graphic.touchable || item->alpha < 0.5f) continue;  // shadows, glitter
            if (graphic.Meets(item->place.Unproject(at))) return &graphic.GetNode() == &card.Face();
        }
        return false;
    }

    // Whether rank and suit are free.
    bool Read(const NormalCardItem& card) const {
        // Offsets from the middle of the card, 12 in from the sides and 24 down from the top. For
        // a card of 200 by 300 that is 88 to either side and 126 up. Both corners must be free, so
        // a card covered on one side is not read.
        const Vec2 corner = card.GetNode().Size() * 0.5f - Vec2{12, 24};
        return See(card, card.GetNode().LocalToWorld({-corner.x, corner.y})) &&
               See(card, card.GetNode().LocalToWorld(corner));
    }

    // The middle of what can be seen of the card's face, in that part of it which is to stay free.
    std::optional<Vec2> Find(const NormalCardItem& card, float freeHeight) const {
        // Twelve points down the middle line of the card, each in the centre of its band. With a
        // free height of 60 they lie 2.5, 7.5 and so on to 57.5 below the top edge.
        constexpr int rows = 12;
        Vec2 sum;
        int seen = 0;
        for (int row = 0; row < rows; ++row) {
            const float down = (static_cast<float>(row) + 0.5f) / rows * freeHeight;
            const Vec2 at = card.GetNode().LocalToWorld({0, card.GetNode().Size().y / 2 - down});
            if (!See(card, at)) continue;
            sum = sum + at;
            ++seen;
        }
        // No visible point means no spot to tap, and returning here also keeps the division below
        // from dividing by zero.
        if (seen == 0) return {};
        return sum * (1.f / static_cast<float>(seen));
    }

private:
    // Built once, in the constructor. Watch and MakePlan therefore each make new Eyes for the
    // moment at which they look.
    Engine::DrawList list;
};

class Hands {
public:
    // A quick pace shortens the aiming: at 0.2 s there are 0.13 s left for it, at 0.5 s the full
    // 0.2 s. A pace below 0.07 makes it negative, and Pass then returns at once.
    Hands(Driver& driver, double pace) : driver(driver), pace(pace), aiming(std::min(Aiming, pace - Held)) {}

    std::string Run(int games) {
        for (int i = 0; i < games; ++i) {
            driver.Execute("klondike");
            PlayGame();
            CheckLog(driver);
        }
        const std::string report =
            Fmt("{0} games, {1} taps, {2} missed; {3} double clicks, {4} made two moves\n", games, taps,
                missed, doubles, wrongDoubles) +
            faults;
        // Whole numbers keep the limit exact: of 1000 taps 5 may miss, the sixth fails the run. A
        // single double click that makes two moves is enough to fail.
        if (missed * 200 > taps || wrongDoubles > 0) throw Driver::Failure{report};
        return report;
    }

private:
    // Never marks a card that has not been read. It is so large that the subtraction in
    // IsRecognised stays far below the reaction time.
    static constexpr double FrameTime = 1.0 / 60, Never = 1e9;
    static constexpr double Held = 0.07;     // the finger stays down
    static constexpr double Aiming = 0.2;    // before a tap, if the pace leaves as much
    static constexpr double Reaction = 0.3;  // from the first sight of a card to a tap that means it

    // The expected table starts as a copy of the real one, and the planned move is then made on
    // the copy. Only plans with isCard set may be followed by a second tap.
    struct Plan {
        std::string what;
        Vec2 at;
        Table expected;
        bool isCard = false;
    };

    static const KlondikeGame& Game() { return *Scene::Current().FindFirst<KlondikeGame>(); }
    static bool IsOver() { return Game().GameState() != GameState::Playing; }
    // A game that is won plays itself.
    static bool Shows(const Table& expected) {
        if (IsOver()) return expected.IsOpen();
        for (int pile = 0; pile < Table::PileCount; ++pile)
            if (!(Game().Table().Pile(pile) == expected.Pile(pile))) return false;
        return true;
    }

    // One round is aiming, touch and rest, which add up to the pace: 0.2 + 0.07 + 0.23 s for a
    // pace of 0.5. Looking at a drawn card and a second tap come on top of that.
    void PlayGame() {
        constexpr int longestGame = 3000;
        vainRounds = 0;
        // Sightings from the game before would let a card of the new deal count as recognised
        // before it has been read.
        seenSince.fill(Never);
        while (!Game().TakesTouches()) Pass(FrameTime);
        Pass(Reaction);
        for (int i = 0; i < longestGame; ++i) {
            WatchDrawnCard();
            // The plan comes before the aiming, and the tap keeps to it. Whatever the game moves
            // in between can thus make the tap miss, which is what is being measured.
            const Plan plan = MakePlan();
            Pass(aiming);
            Tap(plan);
            if (IsOver()) return;
            if (plan.isCard && dice.Chance(0.2)) TapAgain(plan);
            Pass(pace - Held - aiming);
        }
        throw Driver::Failure{"the game never ends\n" + faults};
    }

    // Lets time pass with open eyes.
    void Pass(double seconds) {
        // Time passes in whole frames, so a remainder costs a full one: 0.07 s takes five frames.
        // The tolerance keeps a rounding error from adding another.
        for (double left = seconds; left > 1e-6; left -= FrameTime) {
            driver.Wait(FrameTime);
            Watch();
        }
    }

    void Watch() {
        const Table& table = Game().Table();
        std::optional<Eyes> eyes;
        for (int card = 0; card < 52; ++card) {
            const int pile = table.PileOf(card);
            const bool isOpen =
                table.Find(card).IsShow && (pile != Table::ExplicitStock || IsTop(table, card));
            // A card that is turned down, or covered on the drawn pile, must be read anew. An open
            // card in a column keeps its first sighting even if it is covered later.
            if (!isOpen) seenSince[card] = Never;
            if (!isOpen || seenSince[card] < Never) continue;
            // The draw list is built only if some open card is still unread, and at most once a
            // frame.
            if (!eyes) eyes.emplace();
            if (eyes->Read(Game().Card(card))) seenSince[card] = Engine::GameTime::Now();
        }
    }

    // By the time of the next tap.
    bool IsRecognised(int card) const {
        // The aiming still to come counts as time to react. With 0.2 s of aiming, a card first
        // read at 10.0 may be planned for from 10.1 on.
        return Engine::GameTime::Now() + aiming - seenSince[card] > Reaction - 1e-6;
    }

    // Mostly one looks at what one has drawn before one goes on.
    void WatchDrawnCard() {
        const KlondikeCard* drawn = Game().Table().Pile(Table::ExplicitStock).Top();
        // One time in five the player goes on without looking. The wait ends after 60 frames, so a
        // card that never becomes readable cannot hold up the game.
        if (!drawn || dice.Chance(0.2)) return;
        for (int i = 0; i < 60 && !IsRecognised(drawn->Id); ++i) Pass(FrameTime);
    }

    static bool IsTop(const Table& table, int card) {
        return table.Pile(table.PileOf(card)).Top()->Id == card;
    }

    void Touch(Vec2 at) {
        Pointer::Instance().Press(at);
        Pass(Held);
        Pointer::Instance().Release(at);
    }

    void Tap(const Plan& plan) {
        ++taps;
        // A copy, because the touch changes the table itself. It tells a tap that did nothing from
        // one that did something else.
        const Table before = Game().Table();
        Touch(plan.at);
        if (Shows(plan.expected)) return;
        ++missed;
        Note(plan.what + (Shows(before) ? ", and nothing happened" : ", and something else happened"));
    }

    void TapAgain(const Plan& plan) {
        // The gap runs from press to press; the first touch has already used up Held of it. The
        // expected table stays that of the first tap, so the second must not change anything.
        const double gap = dice.Float(0.17f, 0.35f);
        ++doubles;
        Pass(gap - Held);
        Touch(plan.at + Vec2{dice.Float(-4, 4), dice.Float(-4, 4)});
        if (Shows(plan.expected)) return;
        ++wrongDoubles;
        Note(Fmt("{0} twice within {1:F2} s", plan.what, gap));
    }

    void Note(const std::string& what) {
        constexpr int noted = 20;
        if (missed + wrongDoubles <= noted) faults += Fmt("tap {0}: {1}\n", taps, what);
    }

    // Whether a tap on the card brings the game on.
    static bool IsUseful(const Table& table, int card) {
        const int source = table.PileOf(card);
        const CardQueue& pile = table.Pile(source);
        // A card uncovers something if it is the drawn one, or the lowest open card with a closed
        // one beneath it. In a column of three with two open, that is the card at index 1. Moves
        // between columns that uncover nothing are refused, or cards could wander to and fro for
        // ever.
        const bool uncovers =
            source == Table::ExplicitStock || (pile.GetIndex(card) > 0 && pile.UpCards().front() == card);
        for (int target = Table::FirstColumn; target < Table::PileCount; ++target)
            if (table.EnablePutDown(card, target) && (uncovers || target >= Table::FirstWaste)) return true;
        return false;
    }

    Plan MakePlan() {
        const Table& table = Game().Table();
        const Eyes eyes;
        if (dice.Chance(0.03)) {
            Plan undo{"undo", MiddleOf("reverseTool"), table};
            undo.expected.Undo();
            return undo;
        }
        constexpr float rest = 20, draw = 150;  // what flies is not aimed at, but for a card that one draws
        for (int id = 0; id < 52; ++id) {
            const NormalCardItem& card = Game().Card(id);
            const int pile = table.PileOf(id);
            if (pile == Table::Stock || pile >= Table::FirstWaste) continue;
            if (pile == Table::ExplicitStock && !IsTop(table, id)) continue;
            if (!IsUseful(table, id) || !IsRecognised(id)) continue;
            // A card still on its way is left out beyond 20 units, but a drawn one may have up to
            // 150 to go.
            if (WayToGo(card).Length() > (pile == Table::ExplicitStock ? draw : rest)) continue;
            const auto spot = eyes.Find(card, FreeHeight(table.Pile(pile), id));
            if (!spot) continue;
            vainRounds = 0;
            const std::string name = CardNumbers::CardNumberToStr(card.Data->Number);
            // The visible spot is shifted by the way the card still has to go, so the finger aims
            // at where it will land.
            Plan move{Fmt("{0} in pile {1}", name, pile), *spot + WayToGo(card), table, true};
            move.expected.Click(id);
            return move;
        }
        // Each recycle without a card move in between raises vainRounds. After the second one the
        // magic tool has to help, as the stock has then been gone through in vain.
        return vainRounds < 2 ? PlanStock(table) : PlanMagic(table);
    }

    Plan PlanStock(const Table& table) {
        Plan plan{"stock", MiddleOf("recycleButton"), table};
        if (const KlondikeCard* next = table.Pile(Table::Stock).Top()) {
            plan.expected.Click(next->Id);
        } else if (table.Pile(Table::ExplicitStock).Top()) {
            plan.what = "recycle";
            plan.expected.Recycle();
            ++vainRounds;
        } else {
            return PlanMagic(table);
        }
        return plan;
    }

    Plan PlanMagic(const Table& table) {
        const Node* wand = Scene::Current().Root().FindDeep("AnimIcon");
        while (wand->ActiveSelf()) Pass(FrameTime);  // there is only one
        // The tool is given just before its tap, so there is one to use however many the player
        // owned.
        UserInfo::Instance().AddFreeTool(RewardType::MagicTool, 1);
        vainRounds = 0;
        Plan magic{"magic", MiddleOf("magicTool"), table};
        magic.expected.UseMagic();
        return magic;
    }

    // Down to the next card of a column.
    static float FreeHeight(const CardQueue& pile, int card) {
        const NormalCardItem& view = Game().Card(card);
        const size_t next = pile.GetIndex(card) + 1;
        if (next == pile.Items.size()) return view.GetNode().Size().y;
        // Taken from the places where the cards belong, not from where they are flying. A card at
        // 300 with the next at 252 leaves a strip of 48.
        return view.Place().y - Game().Card(pile.Items[next].Id).Place().y;
    }

    static Vec2 WayToGo(const NormalCardItem& card) {
        const Node& node = card.GetNode();
        return node.Parent()->LocalToWorld(card.Place().Flat()) - node.WorldPosition().Flat();
    }

    static Vec2 MiddleOf(const char* name) {
        return Scene::Current().Root().FindDeep(name)->WorldPosition().Flat();
    }

    Driver& driver;
    double pace, aiming;
    Random dice = OwnDice();
    // By card id, the game time at which the card was first read, or Never.
    std::array<double, 52> seenSince{};
    int taps = 0, missed = 0, doubles = 0, wrongDoubles = 0, vainRounds = 0;
    std::string faults;
};

}  // namespace

std::string PlayKlondikeByHand(Driver& driver, double pace, int games) {
    return Hands(driver, pace).Run(games);
}
