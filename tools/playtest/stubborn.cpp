/*
 * Plays somebody who taps, drags and goes back at random, and checks that the game still answers
 * him. Play repeats DoSomething, a wait and CheckLog, and calls ExpectReaction at intervals and
 * once at the end. ExpectReaction compares texts made by Look, which describe the screen, its
 * popups, places and words, and fails when neither time nor a tap changes them. StayInTheGame
 * closes the question about quitting most of the time; when the game does quit, HasLeft ends the
 * run without a failure.
 */
#include "tools/playtest/stubborn.h"

#include <algorithm>
#include <set>

#include "engine/host/application.h"
#include "engine/input/pointer.h"
#include "engine/scene/draw_list.h"
#include "engine/scene/scene.h"
#include "engine/widgets/text.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/tripeaks/view/tri_peaks_game.h"
#include "shop/ads_purchases/billing/sandbox/sandbox_billing.h"
#include "tools/playtest/soak.h"

using namespace Game;

namespace {

constexpr int ActionsBetweenChecks = 8;
constexpr double LongestScene = 30;  // seconds in which a player may only watch

class StubbornPlayer {
public:
    explicit StubbornPlayer(Driver& driver) : driver(driver) {}

    void Play(int actions) {
        // Counts from 1, so that the first check follows the eighth action: `stubborn 20` checks
        // after 8, after 16 and at the end.
        for (int i = 1; i <= actions && !HasLeft(); ++i) {
            DoSomething();
            driver.Wait(dice.Chance(0.1) ? dice.Float(1, 8) : dice.Float(0, 0.8f));
            if (i % ActionsBetweenChecks == 0) ExpectReaction();
            CheckLog(driver);
        }
        ExpectReaction();
    }

private:
    // What can be touched, where.
    std::vector<Vec2> TouchablePlaces() const {
        std::vector<Vec2> places;
        // One list serves all the questions below; nothing moves while the scene is visited.
        const Engine::DrawList list(Scene::Current().Root());
        Scene::Current().Root().Visit(false, [&](Node& node) {
            const auto* listener = node.Get<Engine::PointerListener>();
            if (!listener) return;
            const Vec2 middle = node.LocalToWorld(node.LocalRect().Center());
            // The origin is the middle of the screen, so half its size is the edge.
            if (std::abs(middle.x) > ScreenSize.x / 2 || std::abs(middle.y) > ScreenSize.y / 2) return;
            const auto* top = list.Touched(middle);
            // The topmost thing there must take touches, and the nearest listener from its graphic
            // upwards must be this one. A button touched through its own label counts, one under a
            // popup doesn't.
            if (top && top->interactable &&
                top->graphic->GetNode().GetInParents<Engine::PointerListener>() == listener)
                places.push_back(middle);
        });
        return places;
    }

    void DoSomething() {
        StayInTheGame();
        ChangeFortune();
        // One draw decides: below 0.1 the back key, up to 0.25 a drag, up to 0.5 a playable card,
        // and else a tap. When there is no card to play, that share becomes taps too.
        const float mood = dice.Float();
        if (mood < 0.1f) return void(driver.Execute("back"));
        // Serves as the end of a drag, and as the place itself when nothing can be touched or in
        // one case out of ten.
        const Vec2 anywhere{dice.Float(-530, 530), dice.Float(-950, 950)};
        const auto places = TouchablePlaces();
        const Vec2 place = places.empty() || dice.Chance(0.1) ? anywhere : dice.Pick(places);
        if (mood < 0.25f)
            driver.Execute(Fmt("drag {0} {1} {2} {3} {4}", place.x, place.y, anywhere.x, anywhere.y,
                               dice.Float(0.05f, 0.5f)));
        else if (mood < 0.5f && PlayCard())
            return;
        else
            Tap(place, dice.Chance(0.3) ? dice.Between(2, 3) : 1);
    }

    void Tap(Vec2 place, int times) {
        for (; times > 0; --times) driver.Execute(Fmt("tap {0} {1}", place.x, place.y));
    }

    // Taps the first playable card. False means that nothing was tapped, and DoSomething then taps
    // elsewhere.
    bool PlayCard() {
        const auto* game = Scene::Current().FindFirst<TriPeaksGame>();
        if (!game || game->GameState() != GameState::Playing) return false;
        for (const CardItem* card : game->DeskNodes())
            if (game->CanPlay(*card)) return Tap(card->GetNode().WorldPosition().Flat(), 1), true;
        return false;
    }

    // Rich or poor, and sometimes what he buys comes late.
    void ChangeFortune() {
        // One action in twenty, so about ten times in `stubborn 200`.
        if (!dice.Chance(0.05)) return;
        UserInfo& user = UserInfo::Instance();
        user.SetCoins(dice.Chance(0.5) ? 0 : 50000);
        user.SetGems(dice.Between(0, 20));
        user.SetScore(dice.Between(0, 3));
        using Pellam::IAP::BillingFault;
        // This value is static and outlives the player, so a later command finds the fault that
        // was set last.
        Pellam::IAP::SandboxBilling::Fault = dice.Chance(0.5) ? BillingFault::Late : BillingFault::None;
    }

    static bool HasLeft() { return Engine::Application::Quitting(); }

    // He seldom really leaves.
    void StayInTheGame() {
        PopupManager& popups = PopupManager::Instance();
        if (dice.Chance(0.9) && popups.GetTop() && popups.GetTop()->Id() == PageId::QuitTipPopup)
            popups.GetTop()->Close(true);
    }

    // What changes when something reacts. Clocks and counters run by themselves.
    static std::string Look() {
        // Two equal texts mean that nothing noticeable has happened.
        std::string look = ScreenManager::Instance().CurrentScreenId();
        const auto addWords = [&look](const std::string& text) {
            // "Coins 1200" and "Coins 1250" both become "Coins ", so a running number is no
            // reaction. The cast is needed because isdigit is undefined for negative characters.
            for (const char letter : text)
                if (!std::isdigit(static_cast<unsigned char>(letter))) look += letter;
        };
        Scene::Current().Root().Visit(false, [&](Node& node) {
            if (node.Get<Popup>()) look += " " + node.name;
            if (node.Get<Engine::PointerListener>()) {
                const Vec3 place = node.WorldPosition();
                // Rounded to steps of 20, so small swaying mostly goes unnoticed: 100 and 105 both
                // give 5, while 111 gives 6.
                look += Fmt(" {0}:{1}:{2}", node.name, std::lround(place.x / 20), std::lround(place.y / 20));
            }
            if (const auto* text = node.Get<Engine::Text>()) addWords(" " + text->GetText());
        });
        return look;
    }

    // Some touch must change something, as soon as nothing moves by itself.
    void ExpectReaction() {
        // At most 60 passes of half a second. The time spent on the taps below isn't counted.
        for (double waited = 0; waited < LongestScene; waited += 0.5) {
            StayInTheGame();
            const std::string before = Look();
            driver.Wait(0.5);
            if (HasLeft()) return;
            // Something still moves by itself, so a tap now would prove nothing.
            if (Look() != before) continue;
            // Goes through the places until one tap changes the look. If none does, the next pass
            // tries again, until the time is up.
            for (const Vec2 place : TouchablePlaces()) {
                Tap(place, 1);
                driver.Wait(0.4);
                if (HasLeft() || Look() != before) return;
            }
        }
        std::string open;
        for (const Popup* popup : Scene::Current().Root().GetAllInChildren<Popup>(false))
            open += " " + popup->Id();
        // The origin is the middle of the screen; what lies there is often what blocks the rest.
        const Node* top = Engine::Pointer::TopmostAt({});
        throw Driver::Failure{
            Fmt("nothing reacts; {0} lies on top, open:{1}", top ? top->Path() : "nothing", open)};
    }

    Driver& driver;
    Engine::Random dice = OwnDice();
};

}  // namespace

void AddStubbornCommand(Driver& driver) {
    driver.AddCommand("stubborn", [&driver](const std::string& actions) {
        StubbornPlayer(driver).Play(std::stoi(actions));
        return "";
    });
}
