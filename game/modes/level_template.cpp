/*
 * Reads and writes the text form of level templates, nested by four separators: commas between
 * fields, semicolons between groups, bars inside a group and # between its card numbers. For
 * example 12,3,2,1|0|5#6;2|1|7 is template 3 of layout 12, rated Ease, with cards 5 and 6 in group
 * 1 and card 7 in group 2.
 */
#include "game/modes/level_template.h"

#include "game/cards/level_text.h"

namespace Game {

using ExtensionHelper::SplitFields;
using ExtensionHelper::ToIntWithException;
using ExtensionHelper::ToStr;

GroupEntity::GroupEntity(std::string_view content) {
    // An empty group keeps its defaults and has no cards.
    if (content.empty()) return;
    const auto fields = SplitFields(content, '|', 3);
    GroupNumber = ToIntWithException(fields[0]);
    KeyPosition = ToIntWithException(fields[1]);
    SerialNoList = ReadInts(fields[2], '#');
}

std::string GroupEntity::Serialize() const {
    return Fmt("{0}|{1}|{2}", GroupNumber, KeyPosition, ToStr(SerialNoList, "#"));
}

LevelTemplate::LevelTemplate(std::string_view content) {
    const auto fields = SplitFields(content, ',', 4);
    LayoutId = ToIntWithException(fields[0]);
    TemplateId = ToIntWithException(fields[1]);
    Difficulty = static_cast<LevelDifficulty>(ToIntWithException(fields[2]));
    for (const std::string& group : SplitFields(fields[3], ';')) Groups.emplace_back(group);
}

std::string LevelTemplate::Serialize() const {
    std::vector<std::string> groups;
    for (const GroupEntity& group : Groups) groups.push_back(group.Serialize());
    // The difficulty goes out as its number, because the constructor reads it as one.
    return Fmt("{0},{1},{2},{3}", LayoutId, TemplateId, static_cast<int>(Difficulty), ToStr(groups, ";"));
}

}  // namespace Game
