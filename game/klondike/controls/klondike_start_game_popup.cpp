/*
 * Offers a game of Klondike: free while today's free plays last, after that for an ad, and without
 * ads not before tomorrow. BeforeOpen picks the case, and both buttons end in StartGame, which
 * counts the play and opens the game page.
 */
#include "game/klondike/controls/klondike_start_game_popup.h"

#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/modes/game_parameters.h"

namespace Game {

COMPONENT(KlondikeStartGamePopup)

namespace {

constexpr const char* AdReward = "PlayKlondike";

}  // namespace

std::string KlondikeStartGamePopup::Id() const {
    return PageId::KlondikeStartGamePopup;
}

void KlondikeStartGamePopup::BeforeFirstOpen() {
    freePlayButton->AddListener([this] { StartGame(false); });
    watchAdButton->AddListener([this] { WatchAd(); });
}

void KlondikeStartGamePopup::BeforeOpen() {
    // Games played for an ad count too, so the difference can fall below zero: 3 free plays and 5
    // played give 0, not -2.
    const int left = std::max(
        0, ConfigHelper::Instance().KlondikeFreePlayTimes - UserInfo::Instance().TodayData.PlayKlondikeTimes);
    const bool isOver = left < 1 && !IMobileAdsHelper::Current().HasRewardedAds();
    freePlayTxt->SetText(isOver ? LocalizedText("txtKlondikeTomorrow")
                                : LocalizedText(freePlayTxt->LocalizationTag(), left));
    // At most one of the two buttons shows, and neither when isOver.
    freePlayButton->SetActive(left > 0, false);
    watchAdButton->SetActive(left < 1 && !isOver, false);
    watchAdButton->SetInteractable(true);
}

void KlondikeStartGamePopup::WatchAd() {
    const bool isShown =
        CommHelper::WatchRewardAd(Id(), AdReward, 1, [this](const std::optional<RewardInfo>& reward) {
            watchAdButton->SetInteractable(true);
            // No reward, or a popup closed during the ad, starts no game.
            if (!reward || !IsActive) return;
            ExtensionMethod::ReportRewardEvent(TypeName, {{AdReward, 1}}, AdReward, "看视频玩Klondike");
            StartGame(true);
        });
    // Blocks a second press while the ad is on; the callback and the next opening release the
    // button.
    if (isShown) watchAdButton->SetInteractable(false);
}

void KlondikeStartGamePopup::StartGame(bool hasWatchAds) {
    Close(false);
    ++UserInfo::Instance().TodayData.PlayKlondikeTimes;
    ScreenManager::Instance().ForceOpen(
        PageId::GamePage,
        {GameParameters{.Category = GameCategory::Klondike, .Source = Id(), .HasWatchAds = hasWatchAds}});
}

}  // namespace Game
