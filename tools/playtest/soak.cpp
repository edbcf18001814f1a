/*
 * Plays many TriPeaks levels at random and watches the log, the table and the memory meanwhile.
 * Run starts each level with `deal`, lets PlayAtRandom tap cards, press buttons, run `check` or
 * give up, and then calls CheckLog, which the stubborn player uses too. Memory is measured once
 * when the first round of levels is over and once at the end, both times on Home, so that the two
 * sizes can be compared. The random choices come from one Random, so a call added or moved changes
 * what follows it.
 */
#include "tools/playtest/soak.h"

#include <malloc.h>

#include "engine/input/pointer.h"
#include "engine/motion/routine.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/yq_button.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/reward_type.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "game/tripeaks/view/tri_peaks_game.h"

using namespace Game;

namespace {

constexpr double AllowedGrowth = 600e3;  // bytes, whatever the number of levels

class Soak {
public:
    explicit Soak(Driver& driver) : driver(driver) {}

    std::string Run(int levels) {
        // The first round makes what the largest levels need.
        const int round = static_cast<int>(TriPeaksNormalHandler::Instance().LevelDictionary.size());
        for (int i = 0; i < levels; ++i) {
            // With 100 levels in the dictionary and `soak 300`, passes 0 to 99 play levels 1 to
            // 100 in order, the measure is taken at pass 100, and the other 200 passes draw their
            // level.
            if (i == round) before = Measure();
            StartLevel(i < round ? i + 1 : dice.Between(1, round));
            PlayAtRandom();
            CheckLog(driver);
        }
        const Size after = Measure();
        // The loop never got to its measure then, and `before` would still be all zeros, which
        // would look like growth.
        if (levels <= round) before = after;  // too few of them to tell
        const std::string report =
            Fmt("{0} levels, {1} won; {2:F0} KB and {3} nodes, then {4:F0} KB and {5}\n", levels, won,
                before.bytes / 1e3, before.nodes, after.bytes / 1e3, after.nodes);
        // From 50000 KB and 1000 nodes, the run fails above 50600 KB or above 1200 nodes.
        if (after.bytes - before.bytes > AllowedGrowth || after.nodes > before.nodes * 1.2)
            throw Driver::Failure{"the game grows: " + report};
        return report;
    }

private:
    struct Size {
        double bytes = 0;
        int nodes = 0;
    };

    // Always of the same quiet screen.
    Size Measure() {
        driver.Execute("open Home");
        driver.Wait(3);
        Size size;
        // The bytes that malloc has handed out and not got back, so free memory which the
        // allocator keeps doesn't count as growth.
        size.bytes = static_cast<double>(mallinfo2().uordblks);
        Scene::Current().Root().Visit(true, [&](Node&) { ++size.nodes; });
        return size;
    }

    void StartLevel(int number) {
        // Each of the four boosters comes with a chance of 0.1, so about two levels in three have
        // none (0.9 to the fourth is 0.66).
        std::string boosters;
        for (const char* type : {RewardType::ThreeCards, RewardType::RemoveThreeCards,
                                 RewardType::RemoveCards, RewardType::DeskWild})
            if (dice.Chance(0.1)) boosters += std::string(" ") + type;
        UserInfo::Instance().SetCoins(dice.Chance(0.2) ? 0 : 50000);
        driver.Execute(Fmt("deal {0}", number) + boosters);
        // One level in five is played after 0 to 5 seconds already, the others after 6.
        driver.Wait(dice.Chance(0.2) ? dice.Float(0, 5) : 6);
    }

    // Until it is over, or until the player has had enough, whatever is in the air then.
    void PlayAtRandom() {
        // Counts passes of the loop, also those that tap no card. At 0 the level is left
        // untouched.
        const int patience = dice.Between(0, 200);
        // Half of the levels have full skill and half no mischief, so about a quarter are played
        // straight, apart from the checks.
        const double skill = dice.Chance(0.5) ? 1 : dice.Float(), mischief = dice.Chance(0.5) ? 0 : 0.2;
        for (int taps = 0; taps < patience; ++taps) {
            const auto* game = Scene::Current().FindFirst<TriPeaksGame>();
            if (!game || game->GameState() != GameState::Playing) {
                // Won when the game has gone from the scene or no card is left on the desk.
                won += !game || game->DeskNodes().empty();
                return driver.Wait(dice.Float(0, 8));
            }
            if (dice.Chance(0.02)) {
                driver.Execute("check");
            } else if (dice.Chance(mischief)) {
                PressAnything();
            } else if (const CardItem* card = Choose(*game, skill)) {
                const Vec3 place = card->GetNode().WorldPosition();
                driver.Execute(Fmt("tap {0} {1}", place.x, place.y));
            }
            driver.Wait(dice.Float(0, 0.6f));
        }
        if (dice.Chance(0.5)) driver.Execute("check");
        // Otherwise the level is left as it stands, and the next `deal` or `open Home` comes on
        // top of it.
        if (dice.Chance(0.5)) GiveUp();
    }

    // Any button in sight, some of them several times at once, or the back key.
    void PressAnything() {
        PopupManager& popups = PopupManager::Instance();
        // Pressing a button of this question could end the game, and the run with it.
        if (popups.CheckPopupIsActive(PageId::QuitTipPopup)) return popups.Close(PageId::QuitTipPopup);
        std::vector<Vec2> buttons;
        Scene::Current().Root().Visit(false, [&](Node& node) {
            const YQButton* button = node.Get<YQButton>();
            const Vec2 middle = node.LocalToWorld(node.LocalRect().Center());
            // Only a button that would itself get a press on its middle counts; covered ones are
            // left out.
            if (button && Pointer::ListenerAt(middle) == button) buttons.push_back(middle);
        });
        if (buttons.empty() || dice.Chance(0.1)) return void(driver.Execute("back"));
        Vec2 place = dice.Pick(buttons);
        if (const auto* undo = Scene::Current().FindFirst<BackButton>(); undo && dice.Chance(0.4))
            place = undo->GetNode().LocalToWorld(Vec2());
        // No wait lies between the presses, so a button gets the second one before any game time
        // has passed.
        for (int times = dice.Chance(0.5) ? 1 : 3; times > 0; --times) {
            Pointer::Instance().Press(place);
            Pointer::Instance().Release(place);
        }
    }

    void CheckInSight(const CardItem& card) {
        const auto isOff = [&card] {
            const Vec3 place = card.GetNode().WorldPosition();
            return std::abs(place.x) > 540 || std::abs(place.y) > 960;
        };
        // The position is read anew on the second call, so only a card still outside after a
        // second fails.
        if (isOff()) driver.Wait(1);  // the board follows an undo
        if (isOff())
            throw Driver::Failure{Fmt("{0} can be played, but lies off the screen", card.GetNode().name)};
    }

    const CardItem* Choose(const TriPeaksGame& game, double skill) {
        // Looks at each playable card, not just the chosen one, before any is picked.
        for (const CardItem* card : game.DeskNodes())
            if (game.CanPlay(*card)) CheckInSight(*card);
        // With skill 1 the first playable card is taken. With 0.5 and two playable cards, both are
        // passed over in a quarter of the cases, and the choice falls to a random card below.
        for (const CardItem* card : game.DeskNodes())
            if (game.CanPlay(*card) && dice.Chance(skill)) return card;
        // Mostly the stock, but one time in five, or when the stock is empty, any card of the
        // desk, playable or not.
        const auto pile =
            game.StockNodes().empty() || dice.Chance(0.2) ? game.DeskNodes() : game.StockNodes();
        return pile.empty() ? nullptr : dice.Pick(pile);
    }

    void GiveUp() {
        for (const char* button : {"menuButton", "quitButton", "giveupButton"}) {
            // The buttons lead from one to the next, so the first that can't be tapped ends the
            // attempt, without a failure.
            try {
                driver.Execute(std::string("tap ") + button);
            } catch (const Driver::Failure&) {
                return;  // the level has just begun or ended, or has no menu
            }
            driver.Wait(0.6);
        }
        driver.Wait(dice.Float(0, 3));
    }

    Driver& driver;
    Random dice = OwnDice();
    Size before;
    int won = 0;
};

}  // namespace

void CheckLog(Driver& driver) {
    const std::string log = driver.Execute("log");
    // Matches "Exception" and "exception" alike. The whole log becomes the failure's text.
    if (log.find("[ERROR]") != log.npos || log.find("xception") != log.npos) throw Driver::Failure{log};
}

void AddSoakCommand(Driver& driver) {
    driver.AddCommand("soak",
                      [&driver](const std::string& levels) { return Soak(driver).Run(std::stoi(levels)); });
}
