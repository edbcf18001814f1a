/*
 * Shows a group round outside its board: a small button with place and stars, an invitation popup
 * and a popup that presents a prize. The button and the invitation read the round from the one
 * GroupLeaderboardManager through Round(), while the prize popup works from what it is handed. The
 * button needs Renew first, because ScoreIncrease and RankChange count on from the figures it
 * shows. Both popups add their button listener once in BeforeFirstOpen; it uses the fields that
 * BeforeOpen refills at each opening.
 */
#include "online/leaderboards/group_leaderboard_extras.h"

#include "engine/motion/tween.h"
#include "framework/core/extension_helper.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/res_path.h"
#include "game/modes/offer_level.h"
#include "online/leaderboards/group_leaderboard_manager.h"

namespace Game {

COMPONENT(GroupLeaderboardCupButton)
COMPONENT(GroupLeaderboardBeginPopup)
COMPONENT(GroupLeaderboardRewardPopup)

namespace {

GroupLeaderboardManager& Round() {
    return GroupLeaderboardManager::Instance();
}

}  // namespace

// ---- the small cup

void GroupLeaderboardCupButton::Init() {
    YQButton::Init();
    AddListener([this] { Click(); });
}

// An Initialized round leads to the invitation, a Started or Completed one to the board. In the
// other states, WaitReward among them, a click does nothing.
void GroupLeaderboardCupButton::Click() {
    if (!Round().HasStart()) return;
    const GroupLeaderBoardStatus status = Round().Context.Status;
    if (status == GroupLeaderBoardStatus::Initialized)
        return PopupManager::Instance().Enqueue(PageId::GroupLeaderboardBeginPopup);
    if (status != GroupLeaderBoardStatus::Started && status != GroupLeaderBoardStatus::Completed) return;
    PopupManager::Instance().Enqueue(PageId::GroupLeaderboardPopup);
    Renew();
}

void GroupLeaderboardCupButton::SetActive(bool show, bool playAnim) {
    // Asking for the button outside a running round leaves it hidden. Its figures are renewed
    // before it appears, so no stale place is seen.
    const bool isOn = show && Round().IsRunning();
    if (isOn) Renew();
    YQButton::SetActive(isOn, playAnim);
}

void GroupLeaderboardCupButton::Renew() {
    // _AnimCount is the number on display and may lag behind Context.Score while stars arrive one
    // by one. Renewing ends that lag: with 12 shown and a score of 15, the text jumps to 15.
    _AnimCount = Round().Context.Score;
    scoreText->SetText(LocalizedNumber(_AnimCount));
    rankText->SetText(std::to_string(Round().Context.MyRank));
    animRankTip->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
}

void GroupLeaderboardCupButton::ScoreIncrease() {
    scoreText->SetText(LocalizedNumber(++_AnimCount));
    RankChange();
}

void GroupLeaderboardCupButton::RankChange() {
    // The label itself remembers the old place between calls; text that is no number counts as
    // place 1.
    const int before = ExtensionHelper::ToInt(rankText->Text(), 1), now = Round().Context.MyRank;
    rankText->SetText(std::to_string(now));
    if (now != before) AnimRankChange(now - before);
}

void GroupLeaderboardCupButton::AnimRankChange(int change) {
    // A smaller place number is a gain: from 9 to 6 the change is -3 and shows as +3, from 6 to 8
    // it shows as -2.
    rankChangeText->SetText(change < 0 ? Fmt("+{0}", -change) : Fmt("-{0}", change));
    CommHelper::PlayAudio(ResPath::AddScoreAudio);
    Node& tip = *animRankTip;
    tip.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    TweenSequence show = Tweens::Sequence(tip);
    show.Append(Tweens::Fade(tip, 1, 0.1f));
    show.AppendInterval(0.3f);
    show.Append(Tweens::Fade(tip, 0, 0.1f));
}

// ---- the invitation

std::string GroupLeaderboardBeginPopup::Id() const {
    return PageId::GroupLeaderboardBeginPopup;
}

void GroupLeaderboardBeginPopup::BeforeFirstOpen() {
    playButton->AddListener([this] {
        Close(false);
        if (_CallBack) return _CallBack();
        OfferLevel({.Source = Id()});
    });
}

void GroupLeaderboardBeginPopup::BeforeOpen(const std::optional<RoundInvitation>& invitation) {
    // Overwritten at each opening, with nothing when there is no invitation, so a callback from an
    // earlier opening can't run.
    _CallBack = invitation ? invitation->CallBack : nullptr;
    ExtensionMethod::StartRotate(*backGroundLight);
    playButtonText->SetText(LocalizedText("txtRoundPlay", UserInfo::Instance().Level()));
    countDownControl->SetActive(true);
    if (Round().IsRunning())
        countDownControl->SetValue(Id(), Round().Context.EndTime,
                                   [this] { countDownControl->SetDefaultValue(); });
    else
        countDownControl->SetDefaultValue();
}

void GroupLeaderboardBeginPopup::BeforeClose() {
    countDownControl->SetActive(false);
    Tweens::Kill(*backGroundLight);
}

// ---- the prize

std::string GroupLeaderboardRewardPopup::Id() const {
    return PageId::GroupLeaderboardRewardPopup;
}

void GroupLeaderboardRewardPopup::BeforeFirstOpen() {
    claimButton->AddListener([this] {
        // Switched off first, so that a second tap can't queue the same reward twice. BeforeOpen
        // switches it on again for the next prize.
        claimButton->SetInteractable(false);
        PopupManager::Instance().Enqueue(PageId::CollectRewardPopup, _Data);
        Close(false);
    });
}

void GroupLeaderboardRewardPopup::BeforeOpen(const RoundPrize& prize) {
    _Data = prize.Reward;
    ExtensionMethod::StartRotate(*backGroundLight);
    // Shows one quantity, that of the first entry, and 0 when there are no entries. The reward
    // itself must not be null.
    const int first = _Data->Rewards.empty() ? 0 : _Data->Rewards.begin()->second.RewardQuantity;
    coinText->SetText(LocalizedNumber(first));
    rankText->SetText(std::to_string(prize.Rank));
    describeText->SetText(LocalizedText(describeText->LocalizationTag(), prize.Rank));
    claimButton->SetInteractable(true);
}

void GroupLeaderboardRewardPopup::BeforeClose() {
    Tweens::Kill(*backGroundLight);
}

}  // namespace Game
