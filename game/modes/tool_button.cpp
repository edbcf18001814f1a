/*
 * Charges the player for a tool and hands each use on to the callbacks of SetActions. UpdateUI
 * works out the price and stores it; a tap goes through TryToUse and Use, which pay by that stored
 * price, and Used counts the use and has the next one priced. So UpdateUI has to follow a change
 * of level, counts or free tools. SetActions and StartNew come before the first tap.
 */
#include "game/modes/tool_button.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/services/coins.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(ToolButton)

void ToolButton::SetActions(ShortOfCoin shortOfCoin, AfterUse afterUse) {
    _ShortOfCoin = std::move(shortOfCoin);
    _AfterUse = std::move(afterUse);
    RemoveAllListeners();
    AddListener([this] { TryToUse(); });
    MessageHub::Instance().AddListener(
        MessageId::FreeToolTimesChanged, [button = Handle<ToolButton>(this)](const Args& data) {
            // Before StartNew there is no level, and UpdateUI needs one for the price.
            if (Arg<std::string>(data, 0) == button->ToolType() && button->_Level) button->UpdateUI();
        });
}

void ToolButton::StartNew(const std::shared_ptr<ActiveLevel>& level) {
    _Level = level;
    UseTimes = _CostCoinTimes = 0;
    SetInteractable(true);
    UpdateUI();
}

bool ToolButton::HasInfinityActiv() const {
    return IGameActivities::Current().HasStart(ActivityCategory());
}

int ToolButton::FreeTimes() const {
    return UserInfo::Instance().GetFreeToolTimes(ToolType());
}

int ToolButton::GetCost() const {
    // The price depends on how many uses were paid with coins; free ones don't move it.
    return GameData::Instance().GetToolCost(_Level->Config.LevelNumber, ToolType(), _Level->Multiple.SerialNo,
                                            _CostCoinTimes);
}

void ToolButton::TryToUse() {
    if (EnableUse())
        Use();
    else if (AfterUnenableUse)
        AfterUnenableUse();
}

void ToolButton::Use() {
    // Remembered for TakeBack, which must not hand out a free tool for a first use that took none.
    if (UseTimes == 0) _FirstByActivity = _CurrentCost < 1;
    // Asked before the free tools, so none is spent while the use costs nothing.
    if (_CurrentCost < 1) return Used(0);
    if (FreeTimes() < 1) return UseWithCoin(_CurrentCost);
    UserInfo::Instance().AddFreeTool(ToolType(), -1);
    Used(0);
}

void ToolButton::UseWithCoin(int coins) {
    // Having exactly the price is enough. A refusal changes neither coins nor counts.
    if (UserInfo::Instance().Coins() < coins) {
        _ShortOfCoin(ToolType());
        if (UseSound()) CommHelper::PlayAudio(ResPath::ClickButtonAudio);
        return;
    }
    UserInfo::Instance().AddCoins(-coins);
    ICoinController::Current().RenewCoinToUI(true);
    // Counted before Used, whose UpdateUI asks for the next price.
    ++_CostCoinTimes;
    Used(coins);
}

void ToolButton::TakeBack(int cost) {
    // Counted down first, so that 0 below means the first use is coming back; if that one cost
    // nothing, nothing is returned. After a second use paid with a free tool, UseTimes drops to 1
    // and the tool goes back.
    --UseTimes;
    if (cost > 0) {
        UserInfo::Instance().AddCoins(cost);
        ICoinController::Current().RenewCoinToUI(true);
        --_CostCoinTimes;
    } else if (UseTimes > 0 || !_FirstByActivity) {
        UserInfo::Instance().AddFreeTool(ToolType(), 1);
    }
    UpdateUI();
}

void ToolButton::Used(int cost) {
    ++UseTimes;
    UpdateUI();
    _AfterUse(ToolType(), cost);
    if (UseSound()) CommHelper::PlayAudio(UseSound());
}

void ToolButton::ShowActivity(const std::string& timerId, std::function<void()> ended) {
    const ActivityParameter* activity = IGameActivities::Current().GetActivity(ActivityCategory());
    infinityContainer->SetActive(true);
    countDown->SetActive(true);
    countDown->SetValue(timerId + ToolType(), activity ? activity->EndTime : DateTime(), std::move(ended));
}

void ToolButton::UpdateUI() {
    const bool isFree = UseTimes == 0 && HasInfinityActiv();
    // Taken as 0 while the activity pays, so that at most one of the three containers is shown.
    const int freeTimes = isFree ? 0 : FreeTimes();
    _CurrentCost = isFree ? 0 : GetCost();
    freeContainer->SetActive(freeTimes > 0);
    freeNumberText->SetText(std::to_string(freeTimes));
    coinContainer->SetActive(freeTimes < 1 && _CurrentCost > 0);
    if (coinNumberText) coinNumberText->SetText(LocalizedNumber(_CurrentCost));
    // At the end of the countdown the activity is checked again and the button priced anew.
    if (isFree) return ShowActivity("Timer_", [this] { UpdateUI(); });
    infinityContainer->SetActive(false);
    countDown->SetActive(false);
}

}  // namespace Game
