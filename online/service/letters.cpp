#include "online/service/letters.h"

#include "engine/basics/fmt.h"
#include "online/service/configuration.h"

namespace Cloud {

using namespace Engine;

Value MessagesFor(DatabaseTree& tree, const TreePath& path, DateTime now) {
    constexpr int week = 7;
    constexpr const char* tools[] = {"WildCard", "BackTool", "FiveCards"};
    Value messages = tree.Read(path);
    const Value texts = ReadServiceData("letters");
    const Value language = tree.Read({"UserInfo", path.back(), "Language"});
    const Value& own = texts[language.ToString()];
    const Value& text = own.IsNull() ? texts["English"] : own;

    const DateTime monday = now.Date().AddDays(-((now.DayOfWeek() + week - 1) % week));
    const int number = (monday - DateTime(2024, 1, 1)).Days() / week;
    ValueList all;
    if (const auto* list = messages.If<ValueList>()) all = *list;
    all.push_back(ValueMap{{"Id", "letter-" + monday.ToString("yyyy-MM-dd")},
                           {"Title", text["Title"]},
                           {"Describe", text["Describe"]},
                           {"RewardType", tools[((number % 3) + 3) % 3]},
                           {"RewardQuantity", 1}});
    return all;
}

}  // namespace Cloud
