/*
 * Plays levels through the driver's taps and checks that each tap does what was meant. PlayOn
 * repeats one round: Choose picks an aim from what TableSight shows, Tap carries it out, and
 * Compare tells from the state before and after what really happened. A difference is a miss,
 * noted in the report and counted by cause, and Finish fails the run when misses are too frequent.
 * The player keeps his own time in `seconds`, which every wait and tap must advance, since the
 * rules for pairs and undo depend on it.
 */
#include "tools/playtest/hands.h"

#include <algorithm>
#include <sstream>
#include <tuple>

#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/reward_type.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"
#include "tools/playtest/level_commands.h"
#include "tools/playtest/soak.h"
#include "tools/playtest/table_sight.h"

using namespace Game;

namespace {

constexpr int TapsForAMiss = 200;
constexpr double TapTime = 3.0 / 60;  // until the finger is off and the game has answered

// What a tap can do.
NAMED_ENUM(Deed, Nothing, Play, Draw, Undo, Spend, Open, Leave)

struct Aim {
    Vec2 place;
    Deed deed = Deed::Nothing;
    CardDataPtr card = nullptr;  // to be played
    bool mayDoNothing = false;   // the card was seen too short a time
};

// Null as well when a game exists but isn't in play, so callers can take null as the end of the
// level.
const TriPeaksGame* FindGame() {
    const auto* game = Scene::Current().FindFirst<TriPeaksGame>();
    return game && game->GameState() == GameState::Playing ? game : nullptr;
}

// The guide's popup counts as none, because FollowGuide deals with it and CloseWhatOpened must
// leave it alone.
std::string OpenPopup() {
    const Popup* top = PopupManager::Instance().GetTop();
    return top && top->Id() != PageId::GuidPopup ? top->Id() : "";
}

bool IsGuided() {
    return PopupManager::Instance().CheckPopupInQueue(PageId::GuidPopup);
}

bool Has(const Cards& pile, const CardDataPtr& card) {
    return std::find(pile.begin(), pile.end(), card) != pile.end();
}

// All that a tap can change.
struct Look {
    Cards desk, waste;
    // Same order as `desk`, so one index serves both. The values are copied because the cards are
    // shared with the game, which changes them while the tap takes effect.
    std::vector<std::pair<CardType, int>> kinds;  // of the desk's cards, with the hits that they still take
    int coins = 0, tools = 0;
    std::string popup;

    explicit Look(const TriPeaksGame& game)
        : desk(game.Table().Desk()), waste(game.Table().Waste()), popup(OpenPopup()) {
        for (const CardDataPtr& card : desk) kinds.emplace_back(card->CardType, card->Param());
        const UserInfo& user = UserInfo::Instance();
        // Coins and the sum of the free tools are enough to notice that something was paid,
        // whichever tool it was.
        coins = user.Coins();
        for (const char* tool : RewardType::All) tools += user.GetFreeToolTimes(tool);
    }

    // The waste's top card was thrown at the card.
    bool IsHit(const CardDataPtr& card, const Look& now) const {
        // The card must come from this look's own desk, as its place is the index into `kinds`. It
        // was hit when the waste's top card is gone from the waste while the card still lies on
        // the table with another type or count, say 1 where `kinds` has 2.
        const auto place = std::find(desk.begin(), desk.end(), card) - desk.begin();
        return !waste.empty() && waste.back()->Category == CardCategory::Waste && Has(now.desk, card) &&
               !Has(now.waste, waste.back()) && kinds[place] != std::pair{card->CardType, card->Param()};
    }
};

// What has been done since, and to which card.
std::pair<Deed, CardDataPtr> Compare(const Look& before) {
    const auto* game = Scene::Current().FindFirst<TriPeaksGame>();
    // A won game may no longer be in play, yet the tap that won it has to count as a play and not
    // as leaving.
    if (!game || !(FindGame() || game->Table().IsWon())) return {Deed::Leave, nullptr};
    const Look now(*game);
    // A popup that was open before the tap isn't the tap's doing, so just a new one counts.
    if (!now.popup.empty() && now.popup != before.popup) return {Deed::Open, nullptr};
    // This has to come before the look at the waste's size: a thrown card leaves the waste, which
    // would otherwise pass for an undo.
    for (const CardDataPtr& card : before.desk)
        if (before.IsHit(card, now)) return {Deed::Play, card};
    // A card new to the waste came from the table if it lay there before, and otherwise from the
    // stock.
    for (const CardDataPtr& card : now.waste)
        if (!Has(before.waste, card)) return {Has(before.desk, card) ? Deed::Play : Deed::Draw, card};
    // Tested before the coins, so that an undo which costs something is still reported as an undo.
    if (now.waste.size() < before.waste.size()) return {Deed::Undo, before.waste.back()};
    for (const CardDataPtr& card : before.desk)
        if (!Has(now.desk, card)) return {Deed::Play, card};  // an Add card
    // Reached when no card has moved, so what was paid is all there is to tell.
    if (now.coins < before.coins || now.tools < before.tools) return {Deed::Spend, nullptr};
    return {Deed::Nothing, nullptr};
}

std::string NameOf(const CardData& card) {
    return GameEx::IsNumberCard(card) ? GameEx::NumberStr(card) : EnumName(card.CardType);
}

// What takes a touch there.
std::string DescribeTop(Vec2 place) {
    const Node* top = Engine::Pointer::TopmostAt(place);
    if (!top) return "nothing";
    const auto* card = top->GetInParents<CardItem>();
    if (!card) return top->Parent()->name + "/" + top->name;
    const bool moves = Engine::Tweens::Any(card->GetNode());
    return Fmt("a {0} card of {1}", moves ? "moving" : "still", card->GetNode().Parent()->name);
}

class Player {
public:
    Player(Driver& driver, double pace) : driver(driver), pace(pace) {}

    void Play(int number) {
        // The same purse for each level, whatever the levels before have cost.
        UserInfo::Instance().SetCoins(50000);
        driver.Execute(Fmt("deal {0}", number));
        PlayOn();
    }

    // The level on the screen.
    void PlayOn() {
        WaitForTheDeal();
        // WaitForTheDeal starts `seconds` again from 0. Times left from the last level would lie
        // in the future: an old pairLands of 95 would keep him from undoing until second 95.
        pairLands = undoneAt = tooMany = 0;
        const int level = UserInfo::Instance().Level();
        const int tapsBefore = taps, missesBefore = misses;
        // `idle` grows by 0.1 when there is nothing to do and falls back to 0 with each aim, so
        // about 40 empty looks in a row end the level.
        for (double idle = 0; idle < Patience;) {
            const TriPeaksGame* game = FindGame();
            if (!game) break;
            // With another popup on top of the guide, this is skipped and CloseWhatOpened clears
            // it away first.
            if (IsGuided() && OpenPopup().empty()) {
                FollowGuide(driver);
                pairLands = seconds + PairTime;  // he may have been shown one
                Wait(1);  // he reads, and nothing is meant for what lay under its button at once
                tooMany = 0;
                continue;
            }
            CloseWhatOpened();
            if (const auto aim = Choose(*game)) {
                idle = 0;
                Tap(*aim);
                if (dice.Chance(0.1)) TapAgain(*aim);
                // The tap itself has taken TapTime. With a pace of 0.25 s that is 0.05 s for the
                // tap and 0.2 s of waiting, so taps start 0.25 s apart.
                Wait(pace - TapTime);
            } else if (tooMany > 0) {
                DrawOnInVain();
            } else {
                Wait(0.1);
                idle += 0.1;
            }
        }
        const TriPeaksGame* game = FindGame();
        const size_t left = game ? game->Table().Desk().size() : 0;
        report << Fmt("level {0}: {1} taps, {2} missed, {3} cards left\n", level, taps - tapsBefore,
                      misses - missesBefore, left);
        CheckLog(driver);
        // The table would accept this card, yet TableSight hasn't offered it while he waited, so a
        // player couldn't have known.
        if (const Cards unseen = game ? game->Table().PlayableCards() : Cards(); !unseen.empty())
            throw Driver::Failure{report.str() + NameOf(*unseen.front()) +
                                  " can be played, but doesn't look so"};
        // Cards could still be drawn, but through all his patience the stock didn't look ready for
        // it.
        if (game && game->Table().CanDraw()) throw Driver::Failure{report.str() + "he waits for ever"};
    }

    std::string Finish() const {
        std::string text = report.str() + Fmt("{0} taps, {1} missed\n", taps, misses);
        std::vector<std::pair<int, std::string>> sorted;
        for (const auto& [cause, count] : causes) sorted.emplace_back(count, cause);
        // Sorted backwards with the count first, so the most frequent cause leads the list.
        std::sort(sorted.rbegin(), sorted.rend());
        for (const auto& [count, cause] : sorted) text += Fmt("{0} x {1}\n", count, cause);
        // Multiplied instead of divided, so no taps at all is no problem. Of 1000 taps 5 may miss,
        // as 5 x 200 isn't more than 1000, and the sixth miss fails the run.
        if (misses * TapsForAMiss > taps) throw Driver::Failure{text};
        return text;
    }

private:
    static constexpr double Patience = 4;     // seconds without anything to do
    static constexpr double DoubleTap = 0.5;  // no move after it is taken back within this time
    static constexpr double PairTime = 0.6;   // until the second card has followed the first

    void Wait(double length) {
        driver.Wait(length);
        seconds += length;
    }

    void WaitForTheDeal() {
        constexpr double longestDeal = 30;
        // Being in play isn't enough: the level also has to accept touches, or the first taps
        // would count as misses. Starting at 0, the loop sets the clock that the whole level uses.
        for (seconds = 0; seconds < longestDeal; Wait(0.1))
            if (const TriPeaksGame* game = FindGame(); game && game->CanvasGroup().interactable) return;
        throw Driver::Failure{"the level is never dealt"};
    }

    // Somewhere near the middle.
    Vec2 PlaceOn(const CardItem& card) {
        // At most 0.3 of the size from the node's origin in either direction. On a card of 100 by
        // 140 that is 30 across and 42 up or down.
        const Vec2 size = card.GetNode().Size();
        return card.GetNode().LocalToWorld(size * Vec2{dice.Float(-0.3f, 0.3f), dice.Float(-0.3f, 0.3f)});
    }

    std::optional<Aim> Choose(const TriPeaksGame& game) {
        const TableSight sight(game);
        // Undo is left alone while a pair is landing, shortly after the last undo and while the
        // stock grows. With pairLands at 12.6 and an undo at 12.2, he waits until 12.7.
        const bool isQuiet = seconds > std::max(pairLands, undoneAt + DoubleTap) && !sight.StockGrows();
        // The dice are rolled last, so a number is used up just when an undo is possible. Another
        // order would change all later choices of a run with the same seed.
        if (const auto* undo = Scene::Current().FindFirst<BackButton>(); isQuiet && undo && dice.Chance(0.03))
            if (const Node& button = undo->GetNode(); !Engine::Tweens::Any(button))
                return Aim{button.LocalToWorld(button.LocalRect().Center()), Deed::Undo};
        const CardItem* best = nullptr;
        // Takes the card with the longest BottomNodes list. Among equals the first one stays.
        for (const CardItem* card : sight.Playable())
            if (!best || card->Data->BottomNodes.size() > best->Data->BottomNodes.size()) best = card;
        if (best) return Aim{PlaceOn(*best), Deed::Play, best->Data};
        // Drawing comes last, when no card can be played. The place is kept for DrawOnInVain,
        // which taps there when the stock has nothing left to aim at.
        if (const CardItem* top = sight.StockTop(); top && game.Table().CanUseWild() && !sight.CardsCome())
            return Aim{stockPlace = PlaceOn(*top), Deed::Draw};
        return std::nullopt;
    }

    // In the same place before he has seen what the first tap has done.
    void TapAgain(const Aim& first) {
        // From tap to tap 0.1 to 0.2 s pass, of which the first tap has already used TapTime.
        Wait(dice.Float(0.1f, 0.2f) - TapTime);
        const TriPeaksGame* game = FindGame();
        // Tap needs a running game, and the first tap may have ended it.
        if (!game || IsGuided()) return;
        const TableSight sight(*game);
        // No deed is expected from a second tap on the button, so taking back another move would
        // be a miss.
        if (first.deed == Deed::Undo) return Tap({first.place});
        if (first.deed == Deed::Draw && sight.StockTop() && game->Table().CanUseWild())
            return Tap({first.place, Deed::Draw});
        const CardItem* card = sight.CardAt(first.place);
        // The card that has come up may be played by this tap. Nothing happening is excused too,
        // because it has hardly been visible.
        if (card && sight.IsPlayable(*card)) return Tap({first.place, Deed::Play, card->Data, true});
        Tap({first.place});
    }

    // The finger is faster than the eye, whatever comes up under it.
    void DrawOnInVain() {
        // The count is taken out at once, because Tap overwrites tooMany. These taps are meant to
        // do nothing, so one that buys or draws something is a miss.
        for (int left = std::exchange(tooMany, 0); left > 0 && FindGame(); --left) {
            Tap({stockPlace});
            Wait(pace - TapTime);
        }
    }

    void Tap(const Aim& aim) {
        // Needs a running game. The look and the description of what lies there have to be taken
        // before the tap changes them.
        const Look before(*FindGame());
        const std::string top = DescribeTop(aim.place);
        const double at = seconds;
        ++taps;
        driver.Execute(Fmt("tap {0} {1}", aim.place.x, aim.place.y));
        seconds += TapTime;
        auto [deed, card] = Compare(before);
        // The second card of a pair is still on its way: the game may remember the tap.
        while (deed == Deed::Nothing && aim.deed != deed && seconds < pairLands) {
            // Looks again frame by frame, but no longer than until pairLands, and just when
            // something was meant and nothing has come of it.
            Wait(1.0 / 60);
            std::tie(deed, card) = Compare(before);
        }
        // A play comes from Compare with its card, so `card` isn't null here.
        if (deed == Deed::Play && card->CardType == CardType::Connected) pairLands = seconds + PairTime;
        if (deed == Deed::Undo) undoneAt = seconds;
        // Allows CloseWhatOpened one popup, the one that this tap has opened.
        hasOpened |= deed == Deed::Open;
        tooMany = 0;
        // When the last card of the stock has been drawn, up to three more taps follow out of
        // habit.
        if (deed == Deed::Draw) tooMany = FindGame()->Table().Stock().empty() ? dice.Between(0, 3) : 0;
        if (deed == Deed::Spend && aim.deed == Deed::Undo) return;  // of what time has done
        // For a play the card has to agree as well: meaning one card and playing its neighbour is
        // a miss, though both are plays.
        if (deed == aim.deed && (deed != Deed::Play || card == aim.card)) return;
        if (deed == Deed::Nothing && (aim.mayDoNothing || IsGuided())) return;
        ++misses;
        // Without time and place, so that equal misses fall together under one count. The report
        // below has both.
        ++causes[Fmt("meant {0}, done {1}, under the finger {2}", aim.deed, deed, top)];
        report << Fmt("  {0:F2} s, at {1:F0} {2:F0}: ", at, aim.place.x, aim.place.y)
               << Fmt("meant {0}{1}, done {2}{3}, ", aim.deed, aim.card ? " " + NameOf(*aim.card) : "", deed,
                      card ? " " + NameOf(*card) : "")
               << "under the finger " << top << "\n";
    }

    void CloseWhatOpened() {
        if (OpenPopup().empty()) return;
        // The flag is used up here. A popup that no tap has accounted for ends the run, because a
        // player would be interrupted by it.
        if (!std::exchange(hasOpened, false)) throw Driver::Failure{OpenPopup() + " has opened by itself"};
        PopupManager::Instance().CloseAllActivePopup();
        Wait(1);
    }

    Driver& driver;
    const double pace;
    double seconds = 0;  // since the level began
    double pairLands = 0, undoneAt = 0;
    int taps = 0, misses = 0;
    std::map<std::string, int> causes;
    std::ostringstream report;
    Vec2 stockPlace;
    bool hasOpened = false;
    int tooMany = 0;  // taps that still go to the empty stock
    Engine::Random dice = OwnDice();
};

// hands [S] [FROM TO]
std::string Play(Driver& driver, const std::string& line) {
    std::istringstream words(line);
    std::vector<double> numbers;
    for (double number = 0; words >> number;) numbers.push_back(number);
    // The loop ends at the first word that is no number, such as "fast". Only a line read to its
    // end is accepted.
    if (numbers.size() > 3 || !words.eof()) throw Driver::Failure{"hands [SECONDS] [FROM TO]"};
    // An odd count means that the pace comes first. "0.3 5 9" plays levels 5 to 9 at 0.3 s, "5 9"
    // plays the same at 0.25 s, and a single number is a pace.
    const bool hasPace = numbers.size() % 2 == 1;
    Player player(driver, hasPace ? numbers.front() : 0.25);
    // Without a range, a game in progress is played on from where it stands. Without such a game
    // all levels follow, from 1 to the size of the dictionary.
    if (numbers.size() < 2 && FindGame()) {
        player.PlayOn();
        return player.Finish();
    }
    int from = 1, to = static_cast<int>(TriPeaksNormalHandler::Instance().LevelDictionary.size());
    if (numbers.size() >= 2) {
        from = static_cast<int>(numbers[numbers.size() - 2]);
        to = static_cast<int>(numbers.back());
    }
    // One player for all levels, so the taps and misses add up and the limit in Finish applies to
    // the whole run.
    for (int number = from; number <= to; ++number) player.Play(number);
    return player.Finish();
}

}  // namespace

void AddHandsCommand(Driver& driver) {
    // The reference to the driver holds, as the driver itself keeps the command.
    driver.AddCommand("hands", [&driver](const std::string& line) { return Play(driver, line); });
}
