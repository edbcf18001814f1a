/*
 * Keeps a booster's button in step with the player's level, free uses, multiplier and timed
 * activities. A tap selects or deselects the booster, or hands over to the purchase callback when
 * free uses are too few. UpdateUI is where the selection is brought into line with these
 * conditions, so whatever changes one of them has to call it.
 */
#include "game/shell/start_game/booster_tool.h"

#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/game_data.h"

namespace Game {

COMPONENT(BoosterTool)
COMPONENT(RemoveThreeCardsTool)
COMPONENT(RemoveCardsTool)
COMPONENT(DeskWildTool)

void BoosterTool::SetPurchase(std::function<void(BoosterTool&)> newPurchase) {
    purchase = std::move(newPurchase);
    // Without this a second call would leave two listeners, and one tap would select and deselect
    // at once.
    RemoveAllListeners();
    AddListener([this] { Tap(); });
}

void BoosterTool::SetMultiple(int multiple) {
    Multiple = multiple;
    UpdateUI();
}

int BoosterTool::FreeTimes() const {
    return UserInfo::Instance().GetFreeToolTimes(ToolType());
}

int BoosterTool::UnlockLevel() const {
    const auto& levels = GameData::Instance().BoosterToolUnlockInfo;
    const auto level = levels.find(ToolType());
    // A booster without a row stays locked at any level a player can reach.
    return level == levels.end() ? std::numeric_limits<int>::max() : level->second;
}

bool BoosterTool::IsLock() const {
    return UserInfo::Instance().Level() < UnlockLevel();
}

void BoosterTool::Tap() {
    if (IsLock()) return MsgBox::Toast(LocalizedText("txtUnlockLevel", UnlockLevel()));
    if (HasInfinityActiv()) return;
    // Only selecting needs enough uses; a selected booster can be put back regardless.
    if (!IsSelected && FreeTimes() < Multiple) return purchase(*this);
    IsSelected = !IsSelected;
    UpdateUI();
}

void BoosterTool::UpdateUI() {
    const bool locked = IsLock(), free = !locked && HasInfinityActiv();
    const int freeTimes = FreeTimes();
    // An activity forces the selection, a lock or too few uses clears it, and otherwise the
    // player's choice stands. With a multiplier of 3 and 2 free uses the selection goes, the coin
    // mark shows and the text is 2/3.
    if (free)
        IsSelected = true;
    else if (locked || freeTimes < Multiple)
        IsSelected = false;
    lockContainer->SetActive(locked);
    selected->SetActive(IsSelected);
    coinContainer->SetActive(!locked && !IsSelected && freeTimes < Multiple);
    freeContainer->SetActive(!locked && !free && freeTimes > 0);
    freeNumberText->SetText(Multiple > 1 ? Fmt("{0}/{1}", freeTimes, Multiple) : std::to_string(freeTimes));
    ShowActivity(free);
    ShowShiny(IsSelected);
}

void BoosterTool::ShowShiny(bool show) {
    shiny->Stop();
    shiny->SetFactor(0);
    if (show) shiny->Play();
}

void BoosterTool::ShowActivity(bool runs) {
    countDown->SetActive(runs);
    const ActivityParameter* activity =
        runs ? IGameActivities::Current().GetActivity(ActivityCategory()) : nullptr;
    if (!activity) return;
    countDown->SetValue("ToolActivity_" + ToolType(), activity->EndTime, [this] {
        // Cleared first, since with enough free uses UpdateUI would keep the selection that the
        // activity had forced.
        IsSelected = false;
        UpdateUI();
    });
}

}  // namespace Game
