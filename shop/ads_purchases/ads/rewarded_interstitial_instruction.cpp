/*
 * Counts down on a page and then shows a rewarded interstitial. BeforeOpen starts PlayAnim, which
 * runs the bar, starts PlayAudio beside it for the ticking and the number, and ends in ShowAd.
 * Both routines are kept so that BeforeClose can stop them; otherwise a page closed early would
 * still go on to the ad.
 */
#include "shop/ads_purchases/ads/rewarded_interstitial_instruction.h"

#include "engine/basics/clock.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/sound_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/res_path.h"
#include "shop/ads_purchases/ads/mobile_ads_helper.h"

namespace Game {

COMPONENT(RewardedInterstitialInstruction)

namespace {
constexpr float Delay = 0.4f;
}

std::string RewardedInterstitialInstruction::Id() const {
    return PageId::RewardedInterstitialInstruction;
}

void RewardedInterstitialInstruction::BeforeOpen() {
    progressBar->SetValue(1.f, true);
    _Coroutine = StartCoroutine(PlayAnim(), true);
}

void RewardedInterstitialInstruction::BeforeClose() {
    _Coroutine.Stop();
    _CoroutineAudio.Stop();
    // The sound manager may already be gone, so it is checked before use.
    if (SoundManager* sounds = SoundManager::Instance()) sounds->Stop(ResPath::CountDown);
}

// Who sees it for the first time has longer to read.
Routine RewardedInterstitialInstruction::PlayAnim() {
    // The counter rises at each opening. The first one gives 5 seconds if the player's record also
    // says it is the first time; all others give 3.
    const int duration = ++_Counter == 1 && UserInfo::Instance().IsFirstTimeOpen() ? 5 : 3;
    timerText->SetText(std::to_string(duration));
    _CoroutineAudio = StartCoroutine(PlayAudio(duration), true);
    co_await progressBar->PlayAnim(static_cast<float>(duration), 0, Delay, 1);
    ShowAd();
}

Routine RewardedInterstitialInstruction::PlayAudio(int duration) {
    // The end is fixed in real time and the number is worked out from it, so small delays in the
    // waits don't add up.
    const double end = Clock::Current().RealSeconds() + duration;
    co_await Seconds(Delay + soundInterval);
    // One tick fewer than the intervals that fit: for 3 seconds and an interval of 1 there would
    // be two.
    for (int ticks = static_cast<int>(static_cast<float>(duration) / soundInterval) - 1; ticks > 0; --ticks) {
        // Never below zero, even if the last tick comes late.
        const double left = std::max(0.0, end - Clock::Current().RealSeconds());
        timerText->SetText(std::to_string(std::lrint(left)));
        CommHelper::PlayAudio(ResPath::CountDown);
        co_await Seconds(soundInterval);
    }
}

void RewardedInterstitialInstruction::ShowAd() {
    Ads::MobileAdsHelper& ads = Ads::MobileAdsHelper::Instance();
    // A no also makes the networks load, so a later visit may find an ad.
    if (!ads.EnableShowRewardedInterstitialAd()) {
        MsgBox::LocalizationToast("txtRewardedInterstitialAdLoaging");
        return Close(true);
    }
    ads.ShowRewardedInterstitial(
        {Id(), RewardType::Coin, 1000, [this](const std::optional<RewardInfo>& reward) {
             if (reward)
                 ExtensionMethod::ReportRewardEvent(Id(), {{reward->RewardType, reward->RewardQuantity}},
                                                    "Continue By RewardedInterstitial", "继续游戏");
             // The page may have closed while the ad ran. Without a reward it closes with true,
             // just as when there was no ad; with one, with false.
             if (IsActive) Close(!reward);
         }});
}

}  // namespace Game
