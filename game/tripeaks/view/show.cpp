// The table is already as it will be. Here it is decided when the player sees it.

#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr float PartnerFollows = 0.5f, NextCut = 1;
// The tool card that clears open cards: when it has turned up, and when it takes them.
constexpr float ToolCardTurns = 0.5f, ToolCardSweeps = 2.4f;

// The card of the desk that a change is about, and what leaves with it.
Cards DeskCards(const Change& change) {
    return std::visit(
        [](const auto& one) -> Cards {
            using Kind = std::decay_t<decltype(one)>;
            if constexpr (std::is_same_v<Kind, Unlocked>)
                return {one.Key, one.Lock};
            else if constexpr (std::is_same_v<Kind, Drawn> || std::is_same_v<Kind, WildPlayed> ||
                               std::is_same_v<Kind, RemoveCardsUsed>)
                return {};
            else if constexpr (requires { one.Card; })
                return {one.Card};
            else
                return {};
        },
        change);
}

bool IsCut(const Change& change) {
    const auto* cleared = std::get_if<Cleared>(&change);
    return cleared && cleared->How == Cleared::Way::Cut;
}

float Before(const Change& change) {
    const auto* cleared = std::get_if<Cleared>(&change);
    return cleared && cleared->How == Cleared::Way::Along ? PartnerFollows : 0;
}

// When the player sees each change of a move. What lies under a card waits until that one leaves.
class Timetable {
public:
    // In seconds; `cards` are those of the desk that the change is about.
    float Next(const Change& change, const Cards& cards) {
        if (std::holds_alternative<RemoveCardsUsed>(change)) at = ToolCardTurns, begin = ToolCardSweeps;
        if (IsCut(change)) begin = std::exchange(cut, cut + NextCut);
        if (cards.empty()) return at;
        at = begin + Before(change);
        for (const CardDataPtr& card : cards) at = std::max(at, uncovered[card->SerialNo]);
        for (const CardDataPtr& card : cards)
            for (const int under : card->BottomNodes) uncovered[under] = std::max(uncovered[under], at);
        return at;
    }

private:
    std::map<int, float> uncovered;  // by serial number
    float begin = 0, at = 0, cut = 0;
};

}  // namespace

void TriPeaksGame::Show(const Changes& changes) {
    AnnounceStockCards(changes);
    for (const Change& change : changes) Earn(change);
    SaveEarnings();
    ShowHeldBack();
    ShowInTurn(changes);
}

void TriPeaksGame::ShowInTurn(const Changes& changes) {
    Timetable timetable;
    for (auto next = changes.begin(); next != changes.end();) {
        const Change& change = *next++;
        if (const auto* freed = std::get_if<Freed>(&change);
            freed && IsExplainedFirst(*freed, next == changes.end() ? nullptr : &*next)) {
            _HeldBack->Rest.assign(next, changes.end());
            for (const Change& later : _HeldBack->Rest)
                for (const CardDataPtr& card : DeskCards(later)) ViewOf(card).SetWaits(true);
            break;
        }
        ShowAt(timetable.Next(change, DeskCards(change)), change);
    }
    if (_CloudLock) _CloudLock->SetCollected(_Table->CloudCollected());
    if (_Table->IsWon()) return Win();
    RefreshTable();
}

void TriPeaksGame::ShowAt(float seconds, const Change& change) {
    const auto show = [this, change] { std::visit([this](const auto& one) { ShowChange(one); }, change); };
    if (seconds == 0) return show();
    const Cards cards = DeskCards(change);
    // A card that waits to be cut may still have to turn up.
    for (const CardDataPtr& card : cards) ViewOf(card).SetWaits(!IsCut(change));
    ExpectLanding(seconds + 0.1f);  // what happens then tells how long it takes
    DelayInLevel(seconds, [this, cards, show] {
        for (const CardDataPtr& card : cards) ViewOf(card).SetWaits(false);
        show();
        RefreshTable();
        if (_NextTap && !IsWasteAwaited()) std::exchange(_NextTap, nullptr)();
    });
}

// The player has read what the card does, or goes on without.
void TriPeaksGame::ShowHeldBack() {
    if (!_HeldBack) return;
    const Changes changes = std::exchange(_HeldBack, {})->Rest;
    for (const Change& change : changes)
        for (const CardDataPtr& card : DeskCards(change)) ViewOf(card).SetWaits(false);
    ShowInTurn(changes);
}

// What may be touched now, and the signs that say so.
void TriPeaksGame::RefreshTable() {
    if (!IsPlaying()) return;
    for (CardItem* card : DeskNodes()) {
        card->SetInteractable(card->IsAvailable());
        ShowArrow(*card);
    }
    if (_HeldBack) _HeldBack->Card->SetInteractable(true);
    starProgressWidget->SetProgress(_Table->StarProgress());
    FollowCards();
    ShowBackToolButton();
    ShowBottomButtons();
    NextGuide();
    FirstLevelTip();
}

// At what a wild card may take, once it lies on the table.
void TriPeaksGame::ShowArrow(CardItem& card) {
    const bool lies = card.GetNode().Parent() == &*boardContent;
    card.AnimArrow(lies && !_Table->CanUseWild() && CanPlay(card));
}

void TriPeaksGame::Win() {
    starProgressWidget->SetProgress(_Table->StarProgress());
    SetUIsInteratable(false);
    GameOver(GameOverReason::CompletedTarget);
}

}  // namespace Game
