/*
 * Rejects a layout that can't be dealt or played, by throwing std::invalid_argument with the first
 * fault found. CheckPlayable looks at the pile ranges, then at each card alone, and last at how
 * the desk cards cover one another. The order matters: the desk is cut out of the card list only
 * after its range is known to fit.
 */
#include <cmath>
#include <map>
#include <set>
#include <stdexcept>

#include "game/modes/level_data.h"

namespace Game {

namespace {

constexpr int MaxDecks = 10;
constexpr int MaxAddedCards = 52;

void Require(bool holds, const std::string& fault) {
    if (!holds) throw std::invalid_argument(fault);
}

bool AllFinite(const std::vector<float>& values) {
    for (const float value : values)
        if (!std::isfinite(value)) return false;
    return true;
}

void CheckCard(const CardData& card) {
    const auto require = [&](bool holds, const char* fault) {
        Require(holds, Fmt("card {0} ({1}): {2}", card.SerialNo, card.CardType, fault));
    };
    require(card.Rotation.size() == 4, "its rotation needs four values");
    require(AllFinite(card.Position) && AllFinite(card.Rotation) && AllFinite(card.Scale),
            "its place is no number");
    // Only these types have parameters to check; the others pass on their place alone.
    switch (card.CardType) {
        case CardType::Obstacle:
            require(card.Param() >= 1 && card.Param() <= 3, "it takes 1 to 3 hits");
            break;
        case CardType::Key:
        case CardType::Lock:
            require(card.NodeParams.size() >= 2, "the number of its pair is missing");
            break;
        case CardType::Connected:
        case CardType::Increase:
        case CardType::Reduce:
            require(!card.NodeParams.empty(), "its parameter is missing");
            break;
        case CardType::Add:
            // 0 is accepted, but the parameter has to be there.
            require(card.Param() >= 0 && card.Param() <= MaxAddedCards && !card.NodeParams.empty(),
                    "it can't add that many cards");
            break;
        default:
            break;
    }
}

using CardsBySerial = std::map<int, const CardData*>;

// Follows one of the two cover lists; `path` holds the cards passed on the way.
void CheckCovering(const CardsBySerial& cards, const CardData& card, std::vector<int> CardData::*cover,
                   std::set<int>& path, std::set<int>& checked) {
    // A finished card is known to lead to no loop, so one reached from several cards is followed
    // only once.
    if (checked.contains(card.SerialNo)) return;
    // The insert fails when the card is already on the way that led here: if 1 names 2 and 2 names
    // 1, the second visit to 1 throws.
    Require(path.insert(card.SerialNo).second, Fmt("card {0} covers itself", card.SerialNo));
    // Numbers that belong to no desk card are passed over.
    for (const int serial : card.*cover)
        if (const auto next = cards.find(serial); next != cards.end())
            CheckCovering(cards, *next->second, cover, path, checked);
    // Off the path again, since another branch may reach the card without a loop.
    path.erase(card.SerialNo);
    checked.insert(card.SerialNo);
}

}  // namespace

void CheckPlayable(const LevelData& level) {
    // In 64 bits pointer + count can't overflow. With 52 cards, pointer 40 and count 12 just fit;
    // pointer 41 with the same count fails.
    const auto total = static_cast<int64_t>(level.Cards.size());
    const auto checkRange = [&](const char* pile, int64_t pointer, int64_t count) {
        Require(
            pointer >= 0 && count >= 0 && pointer + count <= total,
            Fmt("the {0} needs cards {1} to {2}, there are {3}", pile, pointer, pointer + count - 1, total));
    };
    checkRange("desk", level.DesktopNodePointer, level.DesktopNodeCount);
    checkRange("waste", level.WasteNodePointer, level.WasteNodeCount);
    checkRange("stock", level.StockNodePointer, level.StockNodeCount);
    Require(level.DesktopNodeCount > 0, "the desk is empty");
    Require(level.InitialDeck >= 1 && level.InitialDeck <= MaxDecks,
            Fmt("it can't be dealt from {0} decks", level.InitialDeck));
    for (const CardDataPtr& card : level.Cards) CheckCard(*card);

    const auto desk = level.GetDeskCards();
    // The map holds plain pointers to records that desk keeps alive.
    CardsBySerial cards;
    for (const CardDataPtr& card : desk)
        Require(cards.emplace(card->SerialNo, card.get()).second,
                Fmt("two desk cards have the number {0}", card->SerialNo));
    // Each list gets its own walk with fresh sets: two cards that name each other in opposite
    // lists form no loop.
    for (const auto cover : {&CardData::UpNodes, &CardData::BottomNodes}) {
        std::set<int> path, checked;
        for (const CardDataPtr& card : desk) CheckCovering(cards, *card, cover, path, checked);
    }
}

}  // namespace Game
