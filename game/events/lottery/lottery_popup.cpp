/*
 * Takes the wheel through one spin, from opening to prize. BeforeOpen resets the page and fills
 * _Rewards, which the view, the draw and the result all read by the same index. Spin is reached
 * from its button, or after an ad has raised the prizes; it pays and asks for a save, then
 * PlayAnim turns the wheel and ShowResult reveals the prize. isDrawn bars a second spin until the
 * page opens again.
 */
#include "game/events/lottery/lottery_popup.h"

#include "engine/scene/game_time.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/hurry.h"
#include "game/data/page_id.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/events/lottery/lottery.h"
#include "game/rewards/collect_reward_context.h"
#include "game/rewards/reward_targets.h"

namespace Game {

COMPONENT(LotteryPopup)

namespace {

constexpr float ShortPanel = 470, LongPanel = 756;
constexpr float SpinSeconds = 5.6f, WholeTurns = 3600;

}  // namespace

std::string LotteryPopup::Id() const {
    return PageId::LotteryPopup;
}

// ---- opening

void LotteryPopup::BeforeFirstOpen() {
    spinButton->AddListener([this] { Spin(); });
    raiseButton->AddListener([this] { WatchAd(); });
    getButton->AddListener([this] {
        RewardTargets::RenewCounters();
        Close(true);
    });
    // Kept from the untouched layout, because ShowResult moves the banner to 0 and BeforeOpen has
    // to put it back.
    _TopBannerOriginPosY = topBannerRect->AnchoredPosition().y;
    _ButtonContainerOriginW = buttonContainerRect->SizeDelta().x;
}

void LotteryPopup::BeforeOpen(const LotteryRequest& request) {
    isDrawn = false;
    afterDraw = request.AfterDraw;
    GenerateReward(request.GroupId);
    lotteryTrans->SetLocalEuler({});
    EnableButtons(true);
    spinButton->SetActive(true, false);
    raiseButton->SetActive(CommHelper::EnabledShowRewardAd(), false);
    getButton->SetActive(false, false);
    buttonContainerRect->SetSizeDelta({_ButtonContainerOriginW, ShortPanel});
    topBannerRect->SetAnchoredPosition({0, _TopBannerOriginPosY});
    resultContainer->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
}

// Copies: an ad raises them for this time only. A wheel that isn't there is replaced by the first one.
void LotteryPopup::GenerateReward(int groupId) {
    const auto& groups = GameData::Instance().LottoryConfig;
    auto group = groups.find(groupId);
    if (group == groups.end()) {
        Log::Error(Id(), "组序号:{0}", groupId);
        group = groups.begin();
    }
    // Without any group the list stays empty, and Spin then closes the page without a prize.
    _Rewards = group == groups.end() ? std::vector<LotteryEntity>() : group->second;
    // Rewards beyond the wheel's slots are dropped, so the draw can't choose one that has no view.
    if (_Rewards.size() > items.size()) _Rewards.resize(items.size());
    UpdateUI();
}

void LotteryPopup::UpdateUI() {
    for (size_t i = 0; i < items.size(); ++i) {
        const bool isUsed = i < _Rewards.size();
        items[i].RewardIcon->GetNode().SetActive(isUsed);
        items[i].RewardNumberText->SetText(isUsed ? LocalizedNumber(_Rewards[i].RewardQuantity) : "");
        if (isUsed) items[i].RewardIcon->SetSprite(RewardPicture(_Rewards[i].RewardType));
    }
}

void LotteryPopup::EnableButtons(bool enabled) {
    spinButton->Enable(enabled);
    raiseButton->Enable(enabled);
}

// ---- more for an ad

void LotteryPopup::WatchAd() {
    const auto closed = [this](const std::optional<RewardInfo>& reward) {
        // The ad may answer after the wheel was spun or the page closed; raising the prizes or
        // freeing the buttons would then be too late.
        if (isDrawn || !IsActive) return;
        reward ? RaiseReward(*reward) : EnableButtons(true);
    };
    // Turned off before the ad is asked for, so that an answer given at once isn't overridden
    // afterwards. If the call returns false, the buttons come back.
    EnableButtons(false);
    if (!CommHelper::WatchRewardAd(Id(), "Lottery", 1, closed)) EnableButtons(true);
}

void LotteryPopup::RaiseReward(const RewardInfo& watched) {
    // Has to happen before Spin, which pays the quantity it finds in _Rewards.
    for (LotteryEntity& slot : _Rewards) Lottery::Raise(slot);
    UpdateUI();
    ExtensionMethod::ReportRewardEvent(TypeName, {{watched.RewardType, watched.RewardQuantity}},
                                       "Watching For Lottery", "抽奖加注");
    Spin();
}

// ---- spinning

// The prize is the player's before the wheel turns: nobody loses it by closing the game.
void LotteryPopup::Spin() {
    // Sets the flag and reads its old value in one step: a second call leaves before anything is
    // paid.
    if (std::exchange(isDrawn, true)) return;
    EnableButtons(false);
    if (_Rewards.empty()) return Close(true);
    const size_t index = Lottery::Draw(_Rewards);
    const LotteryEntity& prize = _Rewards[index];
    ExtensionMethod::GiveReward({{prize.RewardType, prize.RewardQuantity}});
    // Runs before the save is asked for, so that what it changes can be part of it.
    if (afterDraw) afterDraw();
    SaveManager::Instance().SaveInBackground();
    CommHelper::PlayAudio(ResPath::Spin);
    StartCoroutine(PlayAnim(index), true);
}

Routine LotteryPopup::PlayAnim(size_t index) {
    // Slots lie 60 degrees apart: index 2 turns by 120 after ten whole turns, 3720 in all. Index 0
    // takes 360 instead of 0, one more round that ends at the same place.
    const float angle = index == 0 ? 360 : 60 * static_cast<float>(index);
    Log::Debug(Id(), "下标:{0},角度:{1}", index, angle);
    Tweens::Turn(*lotteryTrans, {0, 0, -(angle + WholeTurns)}, SpinSeconds).SetEase(Ease::OutQuad);
    const RoutineHandle hurry = StartCoroutine(HurryOnTouch(), true);
    // The wheel stands still for the last 0.3 seconds before the result covers it.
    co_await Seconds(SpinSeconds + 0.3f);
    // Stopped before the scale goes back to 1, so that nothing it does to the clock outlasts the
    // spin.
    hurry.Stop();
    GameTime::SetScale(1);
    ShowResult(_Rewards[index]);
}

void LotteryPopup::ShowResult(const LotteryEntity& prize) {
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    rewardIcon->SetSprite(RewardPicture(prize.RewardType));
    ExtensionMethod::SetRewardNumber(*rewardCnt, prize.RewardQuantity);
    spinButton->SetActive(false, false);
    raiseButton->SetActive(false, false);
    getButton->SetActive(true, false);
    Tweens::Size(*buttonContainerRect, {_ButtonContainerOriginW, LongPanel}, 0.3f);
    Tweens::MoveAnchoredY(*topBannerRect, 0, 0.3f);
    Tweens::Fade(*resultContainer, 1, 0.2f).SetDelay(0.1f);
}

}  // namespace Game
