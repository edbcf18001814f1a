/*
 * Compares what the screen shows with what lies on the table by the rules, for TriPeaks and for
 * Klondike. The command first closes popups and lets movements end; then FindFault picks the game
 * that can be played now and passes it to FindTriPeaksFault or FindKlondikeFault. These go through
 * the piles, test place, size, face and touch, and return the first difference as text. They only
 * read, so the closing and waiting has to come before them: a card still in flight would count as
 * misplaced.
 */
#include "tools/playtest/table_check.h"

#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_numbers.h"
#include "game/klondike/view/klondike_game.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/view/tri_peaks_game.h"
#include "tools/playtest/klondike_commands.h"

using namespace Game;

namespace {

// The right side up, and on it the card's rank and suit.
bool ShowsItsFace(const CardBaseItem& card, const CardSprites& skin) {
    const CardData& data = *card.Data;
    // Exactly one side may be active, and it must be the one that the data names.
    if (card.Face().ActiveSelf() != data.IsShow || card.Back().ActiveSelf() == data.IsShow) return false;
    // A closed card shows no rank, and special cards have none to compare, so the right side is
    // enough for them.
    if (!data.IsShow || data.CardType != CardType::Common) return true;
    const auto picture = [&card](const char* name) {
        return card.Face().FindDeep(name)->Get<Image>()->GetSprite();
    };
    // Compared with the sprites of the skin passed in, so the caller must pass the one the game
    // draws with: TriPeaks the used front, Klondike the default one.
    return picture("upNumber") == CardManager::GetCardNumberSprite(skin, data.Number) &&
           picture("upSuit") == CardManager::GetCardSuitSprite(skin, data.Number);
}

// ---- TriPeaks

bool LiesRight(const CardItem& card) {
    const CardData& data = *card.Data;
    const bool isDesk = data.Category == CardCategory::Desk, isWaste = data.Category == CardCategory::Waste;
    // With a position of 120, 300 in the data, a desk card belongs at 120, 300, a stock card at
    // 120, 0, and a waste card at 0, 0.
    const Vec3 place{isWaste ? 0 : data.Position[0], isDesk ? data.Position[1] : 0};
    const Vec3 off = card.GetNode().LocalPosition() - place;
    // Desk cards have a scale of their own: one of 0.8 shown at 0.8 gives 1, like an unscaled card
    // elsewhere.
    const float size = card.GetNode().LocalScale().x / (isDesk ? data.Scale[0] : 1);
    // Leaves room for rounding: less than one unit off in x and y together, and one percent in
    // size. The alpha lets dimmed cards pass, but not faded ones.
    return std::abs(off.x) + std::abs(off.y) < 1 && std::abs(size - 1) < 0.01f &&
           card.CanvasGroup().alpha > 0.6f;
}

// Nothing lies on a free card, so its middle is its own.
bool IsTouched(const CardItem& card) {
    return Pointer::ListenerAt(card.GetNode().LocalToWorld(Vec2())) == &card;
}

std::string FindTriPeaksFault(const TriPeaksGame& game) {
    const TriPeaksTable& table = game.Table();
    const CardSprites& skin = CardManager::Instance().UsedFront();
    for (const CardItem* card : game.DeskNodes()) {
        const std::string& name = card->GetNode().name;
        // The rules and the view must agree about each card, in both directions.
        if (table.CanPlay(*card->Data) != game.CanPlay(*card)) return name + " can't be played";
        if (game.CanPlay(*card) && !IsTouched(*card)) return name + " can't be touched";
        if (GameEx::IsNumberCard(*card->Data) && !ShowsItsFace(*card, skin))
            return name + " shows another face";
    }
    if (table.CanDraw() && !(game.CanPlay(*game.StockNodes().back()) && IsTouched(*game.StockNodes().back())))
        return "the stock can't be touched";

    // Of the waste only the last eight cards stay visible. With 20 cards on the desk, 12 in the
    // waste and 5 in the stock, 33 must be seen.
    constexpr size_t seenWaste = 8;
    const auto waste = game.WasteNodes();
    std::string seen;
    size_t count = 0;
    game.GetNode().Visit(false, [&](const Node& node) {
        if (!node.Get<CardItem>()) return;
        ++count;
        // The parent's name goes with each card, so that the failure tells which pile has one too
        // many.
        seen += node.Parent()->name + "/" + node.name + " ";
    });
    if (count != table.Desk().size() + std::min(waste.size(), seenWaste) + table.Stock().size())
        return "these cards can be seen: " + seen;
    if (!waste.empty() && !ShowsItsFace(*waste.back(), skin))
        return waste.back()->GetNode().name + " shows another face";
    // Later siblings are drawn over earlier ones, so the last waste card must be the last child of
    // its parent.
    if (waste.size() > 1 && &*waste.back()->GetNode().Parent()->Children().back() != &waste.back()->GetNode())
        return waste.back()->GetNode().name + " lies under other cards of the waste";
    for (const auto& pile : {game.DeskNodes(), waste, game.StockNodes()})
        for (const CardItem* card : pile)
            if (!LiesRight(*card)) return card->GetNode().name + " is not in its place";
    return "";
}

// ---- Klondike

bool LiesRight(const KlondikeGame& game, const KlondikeCard& real, CardCategory pile, size_t index,
               size_t above) {
    constexpr size_t seenInPile = 3;
    const NormalCardItem& card = game.Card(real.Id);
    const Node& node = card.GetNode();
    const bool isColumn = pile == CardCategory::Desk;
    // Outside the columns only the top three cards are shown. In a pile of five, indexes 0 and 1
    // have four and three cards above them and must be inactive.
    if (!isColumn && above >= seenInPile) return !node.ActiveSelf();
    // In a column each open card can be picked up, elsewhere only the top one. Touch isn't tested
    // for the others.
    const bool isTouched = isColumn ? real.IsShow : above == 0;
    // Exact comparisons, with no tolerance: this is only asked while the game takes touches, when
    // cards should be at rest.
    return card.IsActive() && card.CanvasGroup().alpha == 1 && card.Data->Number == real.Number &&
           card.Data->IsShow == real.IsShow &&
           ShowsItsFace(card, CardManager::Instance().DefaultCardSprites()) &&
           node.SiblingIndex() == static_cast<int>(index) && !node.sortOrder &&
           node.LocalPosition() == card.Place() && node.LocalScale().x == 1 && node.LocalEuler().z == 0 &&
           (!isTouched || Pointer::ListenerAt(SpotOf(card)) == &card);
}

std::string FindKlondikeFault(const KlondikeGame& game) {
    for (int pile = 0; pile < KlondikeTable::PileCount; ++pile) {
        const auto& cards = game.Table().Pile(pile).Items;
        // The last argument is the number of cards above this one, 0 for the last.
        for (size_t i = 0; i < cards.size(); ++i)
            if (!LiesRight(game, cards[i], KlondikeTable::CategoryOf(pile), i, cards.size() - 1 - i))
                return Fmt("{0} in pile {1} is seen otherwise than it lies",
                           CardNumbers::CardNumberToStr(cards[i].Number), pile);
    }
    return "";
}

// Empty when all is right, or when nobody can play now.
std::string FindFault() {
    const auto* klondike = Scene::Current().FindFirst<KlondikeGame>();
    // A Klondike game that takes no touches isn't judged; the search goes on to TriPeaks.
    if (klondike && klondike->TakesTouches()) return FindKlondikeFault(*klondike);
    const auto* triPeaks = Scene::Current().FindFirst<TriPeaksGame>();
    // What lies over the middle of the screen tells whether the game is covered; a covered one
    // isn't judged.
    const Node* top = Pointer::TopmostAt({});
    const bool isCovered = triPeaks && top && !top->IsInside(triPeaks->GetNode());  // by an advertisement
    if (triPeaks && !isCovered && triPeaks->GameState() == GameState::Playing)
        return FindTriPeaksFault(*triPeaks);
    return "";
}

}  // namespace

void AddCheckCommand(Driver& driver) {
    driver.AddCommand("check", [&driver](const std::string&) {
        // Closing one popup can bring up the next, so this is done four times, 12 seconds in all.
        for (int i = 0; i < 4; ++i) {
            driver.Execute("back");  // out of a purchase
            PopupManager::Instance().CloseAllActivePopup();
            driver.Wait(3);
        }
        // The first look only decides whether to wait. A fault counts when the second look finds
        // one as well.
        if (!FindFault().empty()) driver.Wait(2);  // a bomb may have gone off just now
        if (const std::string fault = FindFault(); !fault.empty()) throw Driver::Failure{fault};
        return "";
    });
}
