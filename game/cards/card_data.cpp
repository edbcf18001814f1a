/*
 * Turns a card into one line of nine fields split by '|', with lists split by '#', reads it back,
 * and copies its layout. A malformed number or bool throws, so no half-read card comes out of the
 * constructor.
 */
#include "game/cards/card_data.h"

#include <stdexcept>

#include "framework/core/extension_helper.h"
#include "game/cards/level_text.h"

namespace Game {

namespace {

bool ReadBool(const std::string& text) {
    if (const auto value = ParseBool(text)) return *value;
    throw std::invalid_argument(Fmt("\"{0}\" is neither True nor False", text));
}

std::vector<float> ReadFloats(const std::string& text) {
    std::vector<float> values;
    for (const std::string& piece : ExtensionHelper::SplitFields(text, '#'))
        values.push_back(ExtensionHelper::ToFloatWithException(piece));
    return values;
}

}  // namespace

CardData::CardData(std::string_view content) {
    const auto fields = ExtensionHelper::SplitFields(content, '|', 9);
    // The line holds one number for both: "3|1|True|0#1.5#0|0#0#0#1|1#1#1|2|5#6|1" gives
    // SiblingIndex and SerialNo 3, Position {0, 1.5, 0}, UpNodes {5, 6} and BottomNodes {1}.
    SiblingIndex = SerialNo = ExtensionHelper::ToIntWithException(fields[0]);
    CardType = static_cast<Game::CardType>(ExtensionHelper::ToIntWithException(fields[1]));
    IsShow = ReadBool(fields[2]);
    Position = ReadFloats(fields[3]);
    Rotation = ReadFloats(fields[4]);
    Scale = ReadFloats(fields[5]);
    NodeParams = ReadInts(fields[6], '#');
    UpNodes = ReadInts(fields[7], '#');
    BottomNodes = ReadInts(fields[8], '#');
}

std::string CardData::Serialize() const {
    using ExtensionHelper::ToStr;
    // Order and count must match the constructor, which reads the fields by index.
    return Fmt("{0}|{1}|{2}|{3}|{4}|{5}|{6}|{7}|{8}", SiblingIndex, static_cast<int>(CardType), IsShow,
               ToStr(Position, "#"), ToStr(Rotation, "#"), ToStr(Scale, "#"), ToStr(NodeParams, "#"),
               ToStr(UpNodes, "#"), ToStr(BottomNodes, "#"));
}

CardDataPtr CardData::Clone() const {
    auto clone = std::make_shared<CardData>();
    // SerialNo comes from SiblingIndex, as it does when a line is read.
    clone->SiblingIndex = clone->SerialNo = SiblingIndex;
    clone->CardType = CardType;
    clone->IsShow = IsShow;
    clone->Position = Position;
    clone->Rotation = Rotation;
    clone->Scale = Scale;
    // The vectors are copied, so counting down the clone's parameters leaves this card's
    // untouched.
    clone->NodeParams = NodeParams;
    clone->UpNodes = UpNodes;
    clone->BottomNodes = BottomNodes;
    return clone;
}

}  // namespace Game
