/*
 * Lets a script or another program look at a TriPeaks level, start one, or have it played to its
 * end. Play asks the scene for the game in every round, serves an open guide first and otherwise
 * picks a card. Both Play and FollowGuide act through the driver's tap command at the place where
 * a node stands, so the game gets touches and not direct calls.
 */
#include "tools/playtest/level_commands.h"

#include <cmath>
#include <sstream>

#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/view/tri_peaks_game.h"
#include "tools/playtest/page_commands.h"

using namespace Game;

namespace {

// A line a card, the top card last: pile, serial number, number, kind, side, whether a tap there would play
// it now, and where to tap.
std::string PrintCards(const std::string&) {
    const TriPeaksGame* game = Scene::Current().FindFirst<TriPeaksGame>();
    if (!game) throw Driver::Failure{"no level is being played"};
    std::ostringstream out;
    const auto print = [&](const char* pile, const TriPeaksGame::Pile& cards) {
        for (const CardItem* card : cards) {
            const Vec3 place = card->GetNode().WorldPosition();
            out << pile << ' ' << card->Data->SerialNo << ' ' << GameEx::NumberStr(*card->Data) << ' '
                << EnumName(card->Data->CardType) << (card->Data->IsShow ? " up " : " down ")
                << (game->CanPlay(*card) ? "playable " : "blocked ") << std::lround(place.x) << ' '
                << std::lround(place.y) << '\n';
        }
    };
    print("desk", game->DeskNodes());
    print("waste", game->WasteNodes());
    print("stock", game->StockNodes());
    return out.str();
}

// Plays the level to its end: what a guide says, else whatever can be played, the deepest pile first, else a
// draw. Prints the guides it has read. "last" leaves the last card to whoever asks.
std::string Play(Driver& driver, const std::string& line) {
    std::istringstream words(line);
    double seconds = 0;
    // Reached without a number too, as in "play last", where the failed read would otherwise leave
    // no usable pause.
    if (!(words >> seconds)) seconds = 0.3;
    const bool leavesLast = line.ends_with("last");
    const CardItem* last = nullptr;
    std::string read, lastRead;
    // Counts rounds without progress: those spent on a guide, those with nothing to play and those
    // that tap the same card again. A new card sets it back to 0. At 0.3 s a round, 100 of them
    // give up after about 30 s.
    for (int idle = 0; idle < 100;) {
        const TriPeaksGame* game = Scene::Current().FindFirst<TriPeaksGame>();
        // Looked up anew each round, since the level may have ended during the wait. An empty desk
        // means won; any other end, or no game at all, is over.
        if (!game || game->GameState() != GameState::Playing)
            return read + (game && game->DeskNodes().empty() ? "won" : "over");
        if (const std::string guide = FollowGuide(driver); !guide.empty()) {
            // A guide stays open for several rounds, so its text is noted only when it changes.
            // The "..." of a guide without text is not noted.
            if (guide != "..." && guide != lastRead) read += "guide: " + guide + "\n";
            lastRead = guide;
            driver.Wait(seconds);
            ++idle;
            continue;
        }
        // Of the playable desk cards the one with the most BottomNodes wins, and the earlier one
        // on a tie: of 2, 3 and 3 the first 3. The stock is asked only if the desk offers nothing.
        const CardItem* next = nullptr;
        for (const CardItem* card : game->DeskNodes())
            if (game->CanPlay(*card) &&
                (!next || card->Data->BottomNodes.size() > next->Data->BottomNodes.size()))
                next = card;
        if (!next && !game->StockNodes().empty() && game->CanPlay(*game->StockNodes().back()))
            next = game->StockNodes().back();
        // Stops before the tap, and only if the chosen card is the single one left on the desk.
        if (leavesLast && next && game->Table().Desk() == Cards{next->Data}) return read + "last";
        idle = next && next != last ? 0 : idle + 1;
        last = next;
        if (next) {
            const Vec3 place = next->GetNode().WorldPosition();
            driver.Execute(Fmt("tap {0} {1}", place.x, place.y));
        }
        driver.Wait(seconds);
    }
    return read + "stuck";
}

// deal 12 DeskWild ThreeCards: that level, with these boosters.
void StartLevel(const std::string& line) {
    ExpectStarted();
    std::istringstream words(line);
    GameParameters parameters{.Source = "Playtest"};
    // Without a number the level stays as it is, and boosters are not read either, because the
    // failed read leaves the stream failed. They have to follow a number.
    if (int number = 0; words >> number) UserInfo::Instance().SetLevel(number);
    for (std::string booster; words >> booster;) parameters.Tools[booster] = 1;
    ScreenManager::Instance().ForceOpen(PageId::GamePage, parameters);
}

}  // namespace

std::string FollowGuide(Driver& driver) {
    const Popup* popup = PopupManager::Instance().GetPopupById(PageId::GuidPopup);
    if (!popup->IsActive) return "";
    std::string text;
    const Node *target = nullptr, *button = nullptr;
    popup->GetNode().Visit(false, [&](const Node& node) {
        if (node.name == "guideText") text = node.Get<YQText>()->Text();
        if (node.name == "commonContainer") target = &node;
        if (node.name == "okButton") button = &node;
    });
    // The okButton goes before the commonContainer. With neither of them there is no tap, but the
    // text is still answered, so Play waits and asks again.
    if (const Node* answer = button ? button : target) {
        const Vec3 place = answer->WorldPosition();
        driver.Execute(Fmt("tap {0} {1}", place.x, place.y));
    }
    return text.empty() ? "..." : text;
}

void AddLevelCommands(Driver& driver) {
    driver.AddCommand("cards", PrintCards);
    driver.AddCommand("play", [&driver](const std::string& pause) { return Play(driver, pause) + "\n"; });
    driver.AddCommand("deal", [](const std::string& line) { return StartLevel(line), ""; });
}
