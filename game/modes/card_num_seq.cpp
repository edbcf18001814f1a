/*
 * Turns the numbers of a deal into one line of text and back. The separators nest: commas part the
 * fields of the sequence, semicolons its groups, bars the fields of a group, # its cards, and a
 * colon the two halves of a card. The constructors read fields by position, so a change of order
 * in Serialize needs the same change there.
 */
#include "game/modes/card_num_seq.h"

#include <stdexcept>

#include "game/cards/level_text.h"

namespace Game {

using ExtensionHelper::SplitFields;
using ExtensionHelper::ToIntWithException;
using ExtensionHelper::ToStr;

CardNumSeqDetailEntity::CardNumSeqDetailEntity(std::string_view content) {
    const auto fields = SplitFields(content, '|', 4);
    GroupNumber = ToIntWithException(fields[0]);
    CombinationRouteId = ToIntWithException(fields[1]);
    KeyNumber = ToIntWithException(fields[2]);
    // Fills two lists in step: "5:12#6:3" gives serial numbers {5, 6} and numbers {12, 3}.
    for (const std::string& card : SplitFields(fields[3], '#')) {
        const auto pair = SplitFields(card, ':', 2);
        CardSerialNos.push_back(ToIntWithException(pair[0]));
        Numbers.push_back(ToIntWithException(pair[1]));
    }
    if (fields.size() > 4) UnvalidNumbers = ReadInts(fields[4], '#');
}

std::string CardNumSeqDetailEntity::Serialize() const {
    if (CardSerialNos.empty()) throw std::invalid_argument(Fmt("group {0} has no cards", GroupNumber));
    std::vector<std::string> cards;
    for (size_t i = 0; i < CardSerialNos.size(); ++i)
        cards.push_back(Fmt("{0}:{1}", CardSerialNos[i], Numbers.at(i)));
    return Fmt("{0}|{1}|{2}|{3}|{4}", GroupNumber, CombinationRouteId, KeyNumber, ToStr(cards, "#"),
               ToStr(UnvalidNumbers, "#"));
}

CardNumSeqEntity::CardNumSeqEntity(std::string_view content) {
    const auto fields = SplitFields(content, ',', 4);
    LayoutId = ToIntWithException(fields[0]);
    TemplateId = ToIntWithException(fields[1]);
    SerialNo = ToIntWithException(fields[2]);
    for (const std::string& detail : SplitFields(fields[3], ';')) Detail.emplace_back(detail);
    if (fields.size() > 4) TailUnvalidNumbers = ReadInts(fields[4], ';');
    // The sixth field may be missing or empty; both leave ExtraParameters empty.
    if (fields.size() < 6 || fields[5].empty()) return;
    for (const std::string& extra : SplitFields(fields[5], ';')) {
        const auto pair = SplitFields(extra, ':', 2);
        ExtraParameters[ToIntWithException(pair[0])] = ToIntWithException(pair[1]);
    }
}

std::string CardNumSeqEntity::Serialize() const {
    std::vector<std::string> details;
    for (const CardNumSeqDetailEntity& detail : Detail) details.push_back(detail.Serialize());
    return Fmt("{0},{1},{2},{3},{4},{5}", LayoutId, TemplateId, SerialNo, ToStr(details, ";"),
               ToStr(TailUnvalidNumbers, ";"), ToStr(ExtraParameters, ";"));
}

CardNumSeqEntity CardNumSeqEntity::Clone() const {
    CardNumSeqEntity clone = *this;
    clone.Offset = -1;
    return clone;
}

std::string CardNumSeqEntity::Code() const {
    std::vector<int> routes;
    // Routes alone make the code, in group order, so two sequences with different numbers but the
    // same routes share one.
    for (const CardNumSeqDetailEntity& detail : Detail) routes.push_back(detail.CombinationRouteId);
    return ToStr(routes);
}

}  // namespace Game
