#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/cards/card_types.h"

namespace Game {

// One card of a level. Piles, views and the undo history share the record, so it is always held by pointer.
struct CardData {
    int SiblingIndex = 0;  // later cards are drawn over earlier ones
    Game::CardType CardType{};
    CardCategory Category = CardCategory::Desk;
    bool IsShow = false;  // face up
    std::vector<float> Position{0, 0, 0};
    std::vector<float> Rotation{0, 0, 0, 1};
    std::vector<float> Scale{1, 1, 1};

    // Obstacle: hits left. Key, Lock: unused, number of the pair. Connected: partner's serial number.
    // Increase, Reduce: moves until the card shows its planned number. Add: cards for the stock.
    std::vector<int> NodeParams;
    std::vector<int> UpNodes;      // serial numbers of the cards lying on this one
    std::vector<int> BottomNodes;  // and of those it lies on

    std::string Id;
    int SerialNo = 0;
    int Number = 0;
    int Number2 = 0;  // of a Larger card
    bool IsKeyCard = false;
    int GroupNumber = -1;
    int GroupIndex = 0;  // from 1
    std::string Extension;

    CardData() = default;
    // Reads the line that Serialize writes; throws where it is malformed.
    explicit CardData(std::string_view content);
    std::string Serialize() const;

    // As the card stands in its layout: without id, pile, number and group.
    std::shared_ptr<CardData> Clone() const;

    bool HasGroup() const { return GroupNumber >= 0; }
    // The parameter at `index`, 0 where the card has none.
    int Param(size_t index = 0) const { return index < NodeParams.size() ? NodeParams[index] : 0; }
};

using CardDataPtr = std::shared_ptr<CardData>;
using Cards = std::vector<CardDataPtr>;

}  // namespace Game
