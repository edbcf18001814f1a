#include "online/service/letters.h"

namespace Cloud {

using namespace Engine;

Value MessagesFor(DatabaseTree& tree, const TreePath& path, DateTime now) {
    constexpr int week = 7;
    constexpr int coins = 600;  // no tool: who has one gets no help when he is short of coins
    const Value messages = tree.Read(path);
    ValueList all;
    if (const auto* list = messages.If<ValueList>()) all = *list;
    const DateTime monday = now.Date().AddDays(-((now.DayOfWeek() + week - 1) % week));
    all.push_back(ValueMap{{"Id", "letter-" + monday.ToString("yyyy-MM-dd")},
                           {"Title", "A letter for you"},
                           {"Describe", "Something for your next levels. Have a good week."},
                           {"RewardType", "Coin"},
                           {"RewardQuantity", coins}});
    return all;
}

}  // namespace Cloud
