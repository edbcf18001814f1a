#pragma once

#include <string_view>
#include <vector>

#include "game/common.h"

namespace Game {

// The numbers of one group. In files they are ranks, 1 to 13; dealing turns them into card numbers.
struct CardNumSeqDetailEntity {
    int GroupNumber = 0;
    int CombinationRouteId = 0;
    int KeyNumber = 0;
    std::vector<int> CardSerialNos;
    std::vector<int> Numbers;         // one for each of CardSerialNos
    std::vector<int> UnvalidNumbers;  // fillers dealt into the hand before the key

    CardNumSeqDetailEntity() = default;
    explicit CardNumSeqDetailEntity(std::string_view content);
    std::string Serialize() const;  // throws without cards
};

// The numbers of a whole deal, for one template of a layout.
struct CardNumSeqEntity {
    int LayoutId = 0;
    int TemplateId = 0;
    int SerialNo = 0;
    std::vector<CardNumSeqDetailEntity> Detail;
    std::vector<int> TailUnvalidNumbers;   // fillers after the last key
    OrderedMap<int, int> ExtraParameters;  // serial number → parameter of an Increase or Reduce card
    int Offset = -1;                       // turns all ranks by 0 to 12 when dealt; never written

    CardNumSeqEntity() = default;
    // Reads the line that Serialize writes; throws where it is malformed.
    explicit CardNumSeqEntity(std::string_view content);
    std::string Serialize() const;
    // Undealt, with its offset still to be chosen.
    CardNumSeqEntity Clone() const;

    // Sequences with the same code count as the same.
    std::string Code() const;
};

}  // namespace Game
