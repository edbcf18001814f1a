/*
 * Gathers rewards that are shown or promised but not yet paid, and writes their sums into the
 * save. Initial turns the record of the last run into one new context and attaches its popup to
 * the home page. Because contexts are shared, paying one in a popup sets the flag that drops it
 * from the next save.
 */
#include "game/rewards/owed_rewards.h"

#include <set>

#include "framework/core/extension_helper.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/page_id.h"

namespace Game {

void OwedRewards::Initial() {
    Rewards owed;
    if (const ValueMap* saved = SaveManager::Instance().LoadSave(*this))
        for (const auto& [type, quantity] : *saved)
            if (const int number = ExtensionHelper::Parse(*saved, type, 0); number > 0) owed[type] = number;
    SaveManager::Instance().Register(*this);
    Screen* home = ScreenManager::Instance().GetScreenById(PageId::HomePage);
    if (owed.empty() || !home) return;
    // Kept in left as well, so it still counts as owed while its popup waits.
    left = std::make_shared<CollectRewardContext>("Left Behind", owed, "上次未领取");
    left->Message = LocalizedText("txtLeftBehind");
    home->AttachPopup({PageId::CollectRewardPopup, nullptr, left});
}

void OwedRewards::Owe(const CollectReward& reward) {
    // Paid ones leave the list here. Each entry is dereferenced, so reward must not be null.
    std::erase_if(promised, [](const CollectReward& known) { return known->Rewarded; });
    promised.push_back(reward);
}

std::optional<ValueMap> OwedRewards::GetSaveData() {
    std::vector<CollectReward> owed = promised;
    owed.push_back(left);
    for (const PageData& data : PopupManager::Instance().DataInUse())
        if (data.Holds<CollectReward>()) owed.push_back(data.As<CollectReward>());
    std::set<CollectReward> counted;  // between two popups it belongs to both
    OrderedMap<std::string, int64_t> sums;
    for (const CollectReward& reward : owed) {
        // One context of 500 coins, both promised and in a popup, counts 500; a second context of
        // 300 makes 800.
        if (!reward || reward->Rewarded || !counted.insert(reward).second) continue;
        for (const auto& [type, line] : reward->Rewards)
            if (line.RewardQuantity > 0) sums[type] += line.RewardQuantity;
    }
    ValueMap record;
    for (const auto& [type, quantity] : sums) record[type] = ClampToInt(quantity);
    return record;
}

}  // namespace Game
