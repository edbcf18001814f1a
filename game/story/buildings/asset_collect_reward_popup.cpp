/*
 * Works out what a harvest is worth, shows it, and pays it with or without an ad. BeforeOpen fixes
 * the amount in _CurrentRewardCnt, a watched ad raises it, and Collect pays it and starts the
 * waiting times. Two timed activities steer this: Harvest is the wait for the next harvest, Bonus
 * the wait until the extra share counts again. Both paths to a payment end in Collect, apart from
 * an ad reward that arrives after the popup has gone.
 */
#include "game/story/buildings/asset_collect_reward_popup.h"

#include <cmath>

#include "engine/basics/numbers.h"
#include "game/data/comm_ads.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/activities.h"
#include "game/data/services/coins.h"
#include "game/data/tables/game_data.h"
#include "game/rewards/reward_collect_anim_popup.h"
#include "game/story/progress/asset_manager.h"

namespace Game {

COMPONENT(AssetCollectRewardPopup)

namespace {

constexpr auto Harvest = GameActivityCategory::AssetRewardActivity;
constexpr auto Bonus = GameActivityCategory::AssetExtraAddRewardActivity;

void StartIfIdle(GameActivityCategory category, int minutes) {
    IGameActivities& activities = IGameActivities::Current();
    // A wait that is already running keeps its end time, so harvesting again doesn't push the next
    // bonus further away.
    if (!activities.HasStart(category)) activities.StartActivity(category, minutes);
}

}  // namespace

std::string AssetCollectRewardPopup::Id() const {
    return PageId::AssetCollectRewardPopup;
}

void AssetCollectRewardPopup::BeforeFirstOpen() {
    watchButton->AddListener([this] { WatchAd(); });
    collectButton->AddListener([this] { Collect(); });
    maskButton->AddListener([this] { Close(true); });
}

void AssetCollectRewardPopup::BeforeOpen() {
    const int income = AssetManager::Instance().GetAllAssetsIncome();
    const float ratio = AssetManager::Instance().GetAllAssetsIncreaseRatio();
    // The extra share is only added while its wait is not running. An income of 200 with a ratio
    // of 0.25 gives 250, or plain 200 during the wait. The cast drops any fraction of a coin.
    _CurrentRewardCnt = IGameActivities::Current().HasStart(Bonus)
                            ? income
                            : static_cast<int>((1 + ratio) * static_cast<float>(income));
    assetIncomeText->SetText(LocalizedNumber(income));
    extraIncomeMaskCg->GetNode().SetActive(ratio > 0);
    // Rounded because a float product can land just below the whole number. A ratio of 0.25 reads
    // "+25%".
    extraIncreaseText->SetText(Fmt("+{0}%", std::lrint(ratio * 100)));
    totalIncomeText->SetText(LocalizedNumber(_CurrentRewardCnt));
    // Doubled in 64 bits, since twice a large int would overflow.
    watchAdTotalText->SetText(LocalizedNumber(int64_t(_CurrentRewardCnt) * 2));
    watchButton->SetActive(CommHelper::EnabledShowRewardAd(), false);
    // With nothing to collect both buttons are dead, and the mask button remains as the way out.
    SetButtonsInteractable(_CurrentRewardCnt > 0);
    ShowBonusTimer(ratio > 0);
}

void AssetCollectRewardPopup::ShowBonusTimer(bool hasBonus) {
    // The countdown needs both a bonus and a running wait. In that case the extra share is shown
    // at half strength, as it isn't part of the total.
    const bool waits = hasBonus && IGameActivities::Current().HasStart(Bonus);
    countDown->SetActive(waits);
    extraIncomeMaskCg->alpha = waits ? 0.5f : 1;
    if (waits)
        countDown->SetValue("AssetExtraAddRewardTimer",
                            IGameActivities::Current().GetActivity(Bonus)->EndTime, [this] {
                                countDown->SetActive(false);
                                extraIncomeMaskCg->alpha = 1;
                            });
}

void AssetCollectRewardPopup::SetButtonsInteractable(bool interactable) {
    collectButton->SetInteractable(interactable);
    watchButton->SetInteractable(interactable);
}

void AssetCollectRewardPopup::WatchAd() {
    // The number of openings is captured with the callback. If the popup was closed and opened
    // again while the ad ran, the numbers differ, and the old ad can't touch the new opening.
    const auto closed = [this, opening = OpenTimes](const std::optional<RewardInfo>& reward) {
        const bool stillOpen = IsActive && !IsClosing() && opening == OpenTimes;
        if (!reward) {
            // No reward was earned, so the player gets the buttons back and may still collect the
            // plain amount.
            if (stillOpen) SetButtonsInteractable(true);
            return;
        }
        const Rewards earned{{reward->RewardType, reward->RewardQuantity}};
        const std::string title = "Watching For Harvest Reward";
        ExtensionMethod::ReportRewardEvent(TypeName, earned, title, "增加资产奖励");
        // Without this opening there is no amount to add to, so the reward is handed over on its
        // own instead of being lost.
        if (!stillOpen) return RewardCollectAnimPopup::PayLate(*reward, title);
        // Added in 64 bits and then clamped, so that a huge harvest stops at the int limit and
        // doesn't turn negative.
        _CurrentRewardCnt = ClampToInt(int64_t(_CurrentRewardCnt) + reward->RewardQuantity);
        Collect();
    };
    // The ad is asked for the same amount as the harvest, which is what makes the doubled total on
    // display come true. The buttons are blocked only if the call reports success; otherwise they
    // stay usable.
    if (CommHelper::WatchRewardAd(Id(), RewardType::Coin, _CurrentRewardCnt, closed))
        SetButtonsInteractable(false);
}

void AssetCollectRewardPopup::Collect() {
    StartIfIdle(Bonus, GameData::AssetAdditionalIntervalMinutes);
    StartIfIdle(Harvest, GameData::AssetRewardIntervalMinutes);
    // The exchange empties the amount as it is paid, so a second call would add 0 coins. The
    // upload comes after this line in order to include the new coins.
    UserInfo::Instance().AddCoins(std::exchange(_CurrentRewardCnt, 0));
    ICoinController::Current().RenewCoinToUI(false);
    UserInfoEx::UploadData(UserInfo::Instance(), false);
    // Closing with false tells the opener that the harvest was taken. The waits must have been
    // started by then, because AssetPopup reads them again when this popup closes.
    Close(false);
}

}  // namespace Game
