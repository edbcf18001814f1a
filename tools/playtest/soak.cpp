#include "tools/playtest/soak.h"

#include <malloc.h>

#include "engine/basics/random.h"
#include "engine/motion/routine.h"
#include "engine/scene/scene.h"
#include "game/data/user_info.h"
#include "game/modes/tri_peaks_normal_handler.h"
#include "game/tripeaks/view/tri_peaks_game.h"

using namespace Game;

namespace {

constexpr double AllowedGrowth = 300e3;  // bytes, whatever the number of levels

class Soak {
public:
    explicit Soak(Driver& driver) : driver(driver) {}

    std::string Run(int levels) {
        // The first round makes what the largest levels need.
        const int round = static_cast<int>(TriPeaksNormalHandler::Instance().LevelDictionary.size());
        for (int i = 0; i < levels; ++i) {
            if (i == round) before = Measure();
            StartLevel(i < round ? i + 1 : dice.Between(1, round));
            PlayAtRandom();
            CheckLog();
        }
        const Size after = Measure();
        const std::string report =
            Fmt("{0} levels, {1} won; {2:F0} KB and {3} nodes, then {4:F0} KB and {5}\n", levels, won,
                before.bytes / 1e3, before.nodes, after.bytes / 1e3, after.nodes);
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
        size.bytes = static_cast<double>(mallinfo2().uordblks);
        Scene::Current().Root().Visit(true, [&](Node&) { ++size.nodes; });
        return size;
    }

    void StartLevel(int number) {
        driver.Execute(Fmt("deal {0}", number));
        driver.Wait(dice.Chance(0.2) ? dice.Float(0, 5) : 6);
    }

    // Until it is over, or until the player has had enough, whatever is in the air then.
    void PlayAtRandom() {
        const int patience = dice.Between(0, 200);
        const double skill = dice.Chance(0.5) ? 1 : dice.Float();
        for (int taps = 0; taps < patience; ++taps) {
            const auto* game = Scene::Current().FindFirst<TriPeaksGame>();
            if (!game || game->GameState() != GameState::Playing) {
                won += !game || game->DeskNodes().empty();
                return driver.Wait(dice.Float(0, 8));
            }
            if (const CardItem* card = Choose(*game, skill)) {
                const Vec3 place = card->GetNode().WorldPosition();
                driver.Execute(Fmt("tap {0} {1}", place.x, place.y));
            }
            driver.Wait(dice.Float(0, 0.6f));
        }
        if (dice.Chance(0.5)) GiveUp();
    }

    static void CheckInSight(const CardItem& card) {
        const Vec3 place = card.GetNode().WorldPosition();
        if (std::abs(place.x) > 540 || std::abs(place.y) > 960)
            throw Driver::Failure{Fmt("{0} can be played, but lies off the screen", card.GetNode().name)};
    }

    const CardItem* Choose(const TriPeaksGame& game, double skill) {
        for (const CardItem* card : game.DeskNodes())
            if (game.CanPlay(*card)) CheckInSight(*card);
        for (const CardItem* card : game.DeskNodes())
            if (game.CanPlay(*card) && dice.Chance(skill)) return card;
        const auto pile =
            game.StockNodes().empty() || dice.Chance(0.2) ? game.DeskNodes() : game.StockNodes();
        return pile.empty() ? nullptr : dice.Pick(pile);
    }

    void GiveUp() {
        for (const char* button : {"menuButton", "quitButton", "giveupButton"}) {
            try {
                driver.Execute(std::string("tap ") + button);
            } catch (const Driver::Failure&) {
                return;  // the level has just begun or ended, or has no menu
            }
            driver.Wait(0.6);
        }
        driver.Wait(dice.Float(0, 3));
    }

    void CheckLog() {
        const std::string log = driver.Execute("log");
        if (log.find("[ERROR]") != log.npos || log.find("xception") != log.npos) throw Driver::Failure{log};
    }

    Driver& driver;
    Random dice{1};
    Size before;
    int won = 0;
};

}  // namespace

void AddSoakCommand(Driver& driver) {
    driver.AddCommand("soak",
                      [&driver](const std::string& levels) { return Soak(driver).Run(std::stoi(levels)); });
}
