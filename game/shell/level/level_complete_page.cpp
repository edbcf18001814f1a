/*
 * Shows how a level went and leads on to the home screen. BeforeOpen keeps a copy of the result in
 * _Data, ShowResult puts the widgets in their starting state with the buttons disabled, and
 * Display then runs the timed part and gives the buttons back. A watched ad goes through
 * RequestAd, RewardByWatchAd and CelebrateBonus, which raise the coins in _Data and count up the
 * difference. The claim button and the end of that celebration both arrive at PlayNext, which
 * passes _Data on with whatever was added.
 */
#include "game/shell/level/level_complete_page.h"

#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/ads.h"
#include "game/data/services/coins.h"
#include "game/data/tables/res_path.h"
#include "game/modes/level_results.h"

namespace Game {

COMPONENT(LevelCompletePage)

namespace {
constexpr float CountSoundInterval = 0.05f;
}

std::string LevelCompletePage::Id() const {
    return PageId::LevelCompletedPage;
}

void LevelCompletePage::BeforeFirstOpen() {
    claimButton->AddListener([this] { PlayNext(); });
    watchAdButton->AddListener([this] { RequestAd(); });
}

void LevelCompletePage::BeforeOpen(const LevelCompletedData& result) {
    CommHelper::ChangeBackgroundMusic();
    _Data = result;
    // PlayNext leaves this true, so without the reset a page opened again could not be left.
    left = false;
    ShowResult();
    constexpr float free = 44;  // below the pass
    // Raises the content only by the part of the banner that exceeds the free space: a banner of
    // 100 gives 56, one of 30 gives 0.
    content->SetAnchoredPosition({0, std::max(0.f, CommHelper::BannerHeight() - free)});
    // The table stays from the level; only what lies on it is new.
    content->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    Tweens::Fade(*content, 1, 0.3f);
    StartCoroutine(Display(), true);
}

void LevelCompletePage::ShowResult() {
    const bool won = _Data.IsSucess;
    successContainer->SetActive(won);
    failedContainer->SetActive(!won);
    // Hidden after a win too; PopStar brings it in a moment later.
    star->SetActive(false);
    resultText->SetText(LocalizedText(won ? "txtWin" : "txtFail"));
    levelTitle->SetText(LocalizedText("txtLevel", _Data.Level.LevelNumber));
    claimButton->Text()->SetText(LocalizedText(won ? "txtContinue" : "txtRetry"));
    gemContainer->SetActive(_Data.RewardGems > 0);
    coinText->RectT().SetLocalScale(1);
    ExtensionMethod::SetRewardNumber(*coinText, 0);
    ExtensionMethod::SetRewardNumber(*gemText, 0);
    watchAdButton->RectT().SetActive(CommHelper::EnabledShowRewardAd());
    activityWidget->Hide();
    if (IGameActivities::Current().HasStart(GameActivityCategory::KeepWinActivity))
        activityWidget->Show(GameActivityCategory::KeepWinActivity, true);
    for (ResultFeature* feature : GetNode().GetAllInChildren<ResultFeature>())
        Guard(Id(), [&] { feature->ShowResult(_Data); });
    // Display enables them again at its end.
    EnableButtons(false);
}

Routine LevelCompletePage::Display() {
    if (_Data.IsSucess) StartCoroutine(PopStar(), true);
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, CountSoundInterval, 12);
    StartCoroutine(ExtensionMethod::DisplayToolNumAnim(coinText, 0, _Data.RewardCoins, 0, 0.7f,
                                                       ResPath::RewardNumberPrefix),
                   true);
    // The counting coroutines are started but not awaited, so coins and gems overlap. Only the two
    // waits here decide when the buttons return: 0.2 + 0.6 = 0.8 seconds after the start.
    co_await Seconds(0.2f);
    ICoinController::Current().RenewCoinToUI(true);
    StartCoroutine(ExtensionMethod::DisplayToolNumAnim(gemText, 0, _Data.RewardGems, 0, 0.5f,
                                                       ResPath::RewardNumberPrefix),
                   true);
    co_await Seconds(0.6f);
    EnableButtons(true);
}

Routine LevelCompletePage::PopStar() {
    co_await Seconds(0.25f);
    star->SetActive(true);
    // Starts from nothing, so that the tween has something to grow; OutBack runs past 1 before it
    // settles there.
    star->SetLocalScale(0);
    Tweens::Scale(*star, 1, 0.5f).SetEase(Ease::OutBack, 2.5f);
    co_await Seconds(0.2f);
    CommHelper::PlayAudio(ResPath::LightShine);
    confetti->Play();
}

void LevelCompletePage::EnableButtons(bool enabled) {
    claimButton->Enable(enabled);
    watchAdButton->Enable(enabled);
}

// ---- twice the coins for an ad

void LevelCompletePage::RequestAd() {
    const auto closed = [this](const std::optional<RewardInfo>& reward) { RewardByWatchAd(reward); };
    // Buttons are disabled only if the call returns true; otherwise the player can still tap
    // either one.
    if (CommHelper::WatchRewardAd(Id(), RewardType::Coin, _Data.RewardCoins, closed)) EnableButtons(false);
}

void LevelCompletePage::RewardByWatchAd(const std::optional<RewardInfo>& reward) {
    // Without a reward the page is as before the ad, and the player may try again or go on.
    if (!reward) return EnableButtons(true);
    // Taken before the sum is raised, so that the count goes on from the number on screen: with 50
    // coins and 50 more it runs from 50 to 100.
    const int from = _Data.RewardCoins;
    _Data.RewardCoins += reward->RewardQuantity;
    UserInfo::Instance().AddCoins(reward->RewardQuantity);
    ExtensionMethod::ReportRewardEvent(TypeName, {{reward->RewardType, reward->RewardQuantity}},
                                       "Watching For Level Reward", "增加关卡奖励");
    StartCoroutine(CelebrateBonus(from), true);
}

Routine LevelCompletePage::CelebrateBonus(int from) {
    co_await Seconds(0.3f);
    StartCoroutine(ExtensionMethod::DisplayToolNumAnim(coinText, from, _Data.RewardCoins, 0, 0.5f,
                                                       ResPath::RewardNumberPrefix),
                   true);
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, CountSoundInterval, 9);
    ICoinController::Current().RenewCoinToUI(true);
    co_await Tweens::Scale(coinText->RectT(), 1.2f, 0.3f).SetEase(Ease::OutSine);
    co_await Tweens::Scale(coinText->RectT(), 1, 0.2f).SetEase(Ease::InSine);
    co_await Seconds(0.5f);
    // The buttons have stayed disabled since the ad was requested, so the page leaves by itself
    // here.
    PlayNext();
}

void LevelCompletePage::PlayNext() {
    // The exchange sets the flag and returns its old value, so the first call goes through and
    // later ones stop here until BeforeOpen resets it.
    if (std::exchange(left, true)) return;
    EnableButtons(false);
    ScreenManager::Instance().ForceOpen(PageId::HomePage, _Data);
}

}  // namespace Game
