/*
 * Shows a shared reward context, lets the player add to it through an ad, and passes it on to the
 * popup that flies it. BeforeOpen stores the context and fills the cells. Claiming closes at once,
 * a watched ad closes after its coins are added, and BeforeClose hands the context over. An ad can
 * outlast the popup, so its callback first compares contexts to see whether the same one is still
 * on show.
 */
#include "game/rewards/collect_reward_popup.h"

#include "engine/motion/tween.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/reward_collect_anim_popup.h"

namespace Game {

COMPONENT(CollectRewardSubUI)
COMPONENT(CollectRewardPopup)

// ---- one thing

void CollectRewardSubUI::SetRewardUi(RewardEntity& reward) {
    Icon->SetSprite(RewardPicture(reward.RewardType));
    NumberText->SetText(RewardNumber(reward.RewardType, reward.RewardQuantity));
    GetNode().SetActive(true);
    if (Light) ExtensionMethod::StartRotate(*Light);
    // A source that the caller set stays; otherwise the icons fly from this cell.
    if (!reward.AnimFromTran) reward.AnimFromTran = Icon->GetNode();
}

void CollectRewardSubUI::StopLight() {
    if (Light) Tweens::Kill(*Light);
}

// ---- the popup

std::string CollectRewardPopup::Id() const {
    return PageId::CollectRewardPopup;
}

// It waits for its turn.
void CollectRewardPopup::WhenOpenFailed(const PageData& data) {
    PopupManager::Instance().Enqueue(Id(), data);
}

void CollectRewardPopup::BeforeFirstOpen() {
    claimButton->AddListener([this] { Close(false); });
    watchAdButton->AddListener([this] { WatchAd(); });
}

void CollectRewardPopup::BeforeOpen(const CollectReward& reward) {
    _Data = reward;
    SaveManager::Instance().SaveInBackground();  // it is owed from now on
    const auto& texts = LocalizationManager::Instance();
    // A title without a text of its own, or with an empty one, gets the general congratulation.
    const std::string heading = texts.GetLocalizationText("txtReward_" + _Data->Title).value_or("");
    titleText->SetText(heading.empty() ? LocalizedText("txtCongratulations") : heading);
    remark->SetText(_Data->Message);
    remark->SetActive(!_Data->Message.empty());
    // A watched ad leaves the buttons disabled up to the closing, so each opening enables them
    // anew.
    SetButtonsInteractable(true);
    ShowWatchAd();
    Display();
}

void CollectRewardPopup::ShowWatchAd() {
    ExtensionMethod::SetRewardNumber(*watchAdButton->Text(), _Data->WatchAdCoins);
    watchAdButton->SetActive(_Data->EnableWatchAd() && CommHelper::EnabledShowRewardAd(), false);
}

// The main thing is large. A second one stands beside it, more are small.
void CollectRewardPopup::Display() {
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    titlePtcl->Restart();
    // SetRewardUi only turns cells on, so those of the last opening go off first.
    for (const auto& cells : {largeRewards, smallRewards})
        for (const auto& cell : cells) cell->GetNode().SetActive(false);
    auto& lines = _Data->Rewards;
    // With two large cells, two lines both go large; three lines give one large and two small.
    const bool few = lines.size() <= largeRewards.size();
    smallContainer->SetActive(!few);
    if (lines.empty()) return;

    const auto coins = lines.find(RewardType::Coin);
    const auto main = coins == lines.end() ? lines.begin() : coins;
    largeRewards.front()->SetRewardUi(main->second);
    const auto& others = few ? largeRewards : smallRewards;
    size_t next = few ? 1 : 0;
    // Lines without a free cell are not drawn, but stay in the context.
    for (auto line = lines.begin(); line != lines.end(); ++line)
        if (line != main && next < others.size()) others[next++]->SetRewardUi(line->second);
}

void CollectRewardPopup::SetButtonsInteractable(bool interactable) {
    claimButton->SetInteractable(interactable);
    watchAdButton->SetInteractable(interactable);
}

void CollectRewardPopup::BeforeClose() {
    for (const auto& cells : {largeRewards, smallRewards})
        for (const auto& cell : cells) cell->StopLight();
    // The exchange leaves _Data null, so nothing is handed over twice and a late ad callback sees
    // that the popup has moved on.
    if (_Data) PopupManager::Instance().Insert(PageId::RewardCollectAnimPopup, std::exchange(_Data, nullptr));
}

// ---- more coins for an ad

void CollectRewardPopup::WatchAd() {
    const auto closed = [this, watched = _Data](const std::optional<RewardInfo>& reward) {
        AfterAd(watched, reward);
    };
    // Disabled before the ad is asked for. If none starts they come back here, otherwise AfterAd
    // decides.
    SetButtonsInteractable(false);
    if (!CommHelper::WatchRewardAd(Id(), RewardType::Coin, _Data->WatchAdCoins, closed))
        SetButtonsInteractable(true);
}

void CollectRewardPopup::AfterAd(const CollectReward& watched, const std::optional<RewardInfo>& reward) {
    const bool stillOpen = _Data == watched;
    if (!reward) {
        if (stillOpen) SetButtonsInteractable(true);
        return;
    }
    const Rewards earned{{reward->RewardType, reward->RewardQuantity}};
    const std::string title = "Watching in " + watched->Title;
    ExtensionMethod::ReportRewardEvent(TypeName, earned, title, "增加奖励");
    if (!stillOpen) return RewardCollectAnimPopup::PayLate(*reward, title);
    // Asked before operator[] below, which would create the line.
    const bool isNew = !_Data->Rewards.contains(reward->RewardType);
    RewardEntity& line = _Data->Rewards[reward->RewardType];
    const int before = line.RewardQuantity;
    line.RewardType = reward->RewardType;
    // Added in 64 bits: 2147483647 + 50 would overflow an int, here it is clamped.
    line.RewardQuantity = ClampToInt(int64_t(before) + reward->RewardQuantity);
    // A new line has no cell whose number could count up.
    if (isNew) return Close(false);
    StartCoroutine(CountUp(before, line.RewardQuantity));
}

// Counts in the front large cell, where Display puts coins. The number animation runs alongside;
// the waits here add up to 1.3 seconds before the popup closes.
Routine CollectRewardPopup::CountUp(int from, int to) {
    YQText& number = largeRewards.front()->Number();
    StartCoroutine(
        ExtensionMethod::DisplayToolNumAnim(&number, from, to, 0.3f, 0.5f, ResPath::RewardNumberPrefix));
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, 0.05f, 9, 0.3f);
    co_await Seconds(0.3f);
    co_await Tweens::Scale(number.RectT(), 1.2f, 0.3f).SetEase(Ease::OutSine);
    co_await Tweens::Scale(number.RectT(), 1, 0.2f).SetEase(Ease::InSine);
    co_await Seconds(0.5f);
    Close(false);
}

}  // namespace Game
