/*
 * Turns a level layout into one line of text and back. The constructor and Serialize have to agree
 * on the nine comma-separated fields and their order, with the cards joined by semicolons in the
 * eighth. The scroll flag is not written but worked out again from the card positions on reading.
 */
#include "game/modes/level_data.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/platform/game_context.h"

namespace Game {

LevelData::LevelData(std::string_view content) {
    // Empty text gives the default layout without cards instead of an error.
    if (content.empty()) return;
    const auto fields = ExtensionHelper::SplitFields(content, ',', 9);
    int index = 0;
    // The list is in field order: 12,0,28,28,1,29,23 reads as layout 12 with 28 desk cards from 0,
    // one waste card at 28 and 23 stock cards from 29.
    for (int* number : {&LevelNumber, &DesktopNodePointer, &DesktopNodeCount, &WasteNodePointer,
                        &WasteNodeCount, &StockNodePointer, &StockNodeCount})
        *number = ExtensionHelper::ToIntWithException(fields[index++]);
    for (const std::string& card : ExtensionHelper::SplitFields(fields[7], ';'))
        Cards.push_back(std::make_shared<CardData>(card));
    InitialDeck = ExtensionHelper::ToIntWithException(fields[8]);
    // One card beyond the threshold is enough, whichever pile it belongs to; a card exactly on it
    // does not count.
    IsScrollLevel = std::any_of(Cards.begin(), Cards.end(), [](const CardDataPtr& card) {
        return card->Position[0] > ScrollWidthThreshold();
    });
}

std::string LevelData::Serialize() const {
    std::vector<std::string> cards;
    for (const CardDataPtr& card : Cards) cards.push_back(card->Serialize());
    return Fmt("{0},{1},{2},{3},{4},{5},{6},{7},{8}", LevelNumber, DesktopNodePointer, DesktopNodeCount,
               WasteNodePointer, WasteNodeCount, StockNodePointer, StockNodeCount,
               ExtensionHelper::ToStr(cards, ";"), InitialDeck);
}

LevelData LevelData::Clone() const {
    LevelData clone = *this;
    // The copied vector still shares its records with the original until each is replaced here.
    for (CardDataPtr& card : clone.Cards) card = card->Clone();
    return clone;
}

std::string LevelData::ToString() const {
    std::vector<std::string> cards;
    for (const CardDataPtr& card : Cards) cards.push_back(card->Serialize());
    // Counts come before pointers here, unlike in Serialize, so the constructor can't read this
    // text.
    return Fmt(
        "Level Number:{0},Desktop Node Count:{1},Waste Node Count:{2},Stock Node Count:{3},Desktop Node "
        "Pointer:{4},Waste Node Pointer:{5},Stock Node Pointer:{6},Initial Deck:{7},Is Scroll "
        "Level:{8},Cards:{9}",
        LevelNumber, DesktopNodeCount, WasteNodeCount, StockNodeCount, DesktopNodePointer, WasteNodePointer,
        StockNodePointer, InitialDeck, IsScrollLevel, ExtensionHelper::ToStr(cards));
}

float LevelData::ScrollWidthThreshold() {
    return GameContext::IsPortrait() ? 675 : GameContext::ReferenceResolutionX / 2;
}

}  // namespace Game
