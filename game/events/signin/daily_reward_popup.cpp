/*
 * Shows the row of seven daily rewards and collects today's without being asked. BeforeOpen
 * redraws the cards from the history; if today is not in it, Display waits for the card's beating
 * or a press and calls Collect. Collect records the day, feeds the login quest and hands the
 * rewards to the collect popup, which then brings this one back with today collected. The button
 * reads the same history for its flag.
 */
#include "game/events/signin/daily_reward_popup.h"

#include <algorithm>

#include "engine/input/pointer.h"
#include "engine/scene/templates.h"
#include "framework/core/platform/game_context.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/res_path.h"
#include "game/events/quests/quests_manager.h"
#include "game/events/signin/daily_reward.h"

namespace Game {

COMPONENT(DailyRewardItem)
COMPONENT(DailyRewardPopup)
COMPONENT(DailyRewardButton)

// ---- a day

void DailyRewardItem::Initial(int day) {
    // Puts the card back to a plain, uncollected day, so SetToday and SetCollectedFlag(true) have
    // to come after it.
    Rewards = DailyReward::GetRewards(day);
    rewardItems->Initial(Rewards);
    commonContainer->SetActive(true);
    todayContainer->SetActive(false);
    SetCollectedFlag(false);
}

void DailyRewardItem::SetToday() {
    commonContainer->SetActive(false);
    todayContainer->SetActive(true);
}

void DailyRewardItem::SetCollectedFlag(bool hasCollected) {
    HasCollected = hasCollected;
    collected->SetActive(hasCollected);
    // A card without a mask leaves its rewards visible; one with a mask shows either the mask or
    // the rewards.
    if (!mask) return;
    mask->SetActive(!hasCollected);
    rewardItems->GetNode().SetActive(hasCollected);
}

// ---- the week

std::string DailyRewardPopup::Id() const {
    return PageId::DailyRewardPopup;
}

void DailyRewardPopup::BeforeFirstOpen() {
    // Creates the cards of days 1 to 6. The seventh, gift, is pushed last so that index i stands
    // for day i + 1.
    for (int day = 1; day < DailyReward::NDays; ++day)
        _Items.push_back(Templates::Create<DailyRewardItem>(dayItem, *content));
    _Items.push_back(gift);
}

void DailyRewardPopup::RenewDays() {
    const DailyReward::Row row = DailyReward::RowOn(ExtensionMethod::ToInt(GameContext::Today()),
                                                    UserInfo::Instance().CollectDailyRewardHistory);
    for (int i = 0; i < DailyReward::NDays; ++i) {
        _Items[i]->Initial(i + 1);
        _Items[i]->SetCollectedFlag(i < row.Collected);
    }
    // With three days collected and today still open, cards 0 to 2 carry the flag and card 3
    // becomes today's.
    _Today = _Items[row.Today];
    _Today->SetToday();
}

void DailyRewardPopup::BeforeOpen() {
    // Has to come first, as it sets _Today for everything below.
    RenewDays();
    for (size_t i = 0; i < _Items.size(); ++i)
        _Items[i]->Text()->SetText(_Items[i] == _Today ? LocalizedText("txtToday")
                                                       : LocalizedText(Fmt("Day_{0}", i + 1)));
    // Closing is locked until today's reward has been collected.
    closeButton->SetInteractable(_Today->HasCollected);
    if (!_Today->HasCollected) StartCoroutine(Display(), true);
}

Routine DailyRewardPopup::Display() {
    CommHelper::PlayAudio(ResPath::DailyRewardShow);
    co_await Seconds(0.6f);
    // The beating runs alongside the wait and takes 4 × 0.35 = 1.4 seconds, so without a press the
    // reward comes after about two seconds. A press in the first 0.6 seconds has no effect,
    // because nobody asks for it yet.
    const RoutineHandle beating = StartCoroutine(Beat(), true);
    const auto isSeen = [beating] { return beating.Ended() || Pointer::Instance().WentDownThisFrame(); };
    co_await Until(isSeen);
    Collect();
}

Routine DailyRewardPopup::Beat() {
    Node& card = _Today->RectT();
    for (const float scale : {1.08f, 1.f, 1.08f, 1.f}) co_await Tweens::Scale(card, scale, 0.35f);
}

void DailyRewardPopup::Collect() {
    // Keeps a day from being paid twice, and a popup that is no longer active from paying at all.
    if (_Today->HasCollected || !IsActive) return;
    _Today->SetCollectedFlag(true);
    // Recorded before the collect popup opens: when this popup returns, RowOn finds today and
    // Display does not start again.
    UserInfo::Instance().CollectDailyRewardHistory.push_back(ExtensionMethod::ToInt(GameContext::Today()));
    QuestsManager::Instance().AddProgress(TriggerId::Login, 1);
    const auto reward = std::make_shared<CollectRewardContext>("Daily Reward", _Today->Rewards, "签到");
    reward->AfterCollect = [id = Id()] { PopupManager::Instance().Insert(id); };
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    Close(false);
}

// ---- the button

void DailyRewardButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::DailyRewardPopup); });
}

void DailyRewardButton::Renew() {
    const auto& collected = UserInfo::Instance().CollectDailyRewardHistory;
    // An entry for today means collected, the same test that RowOn makes.
    giftWaits->SetActive(!std::ranges::count(collected, ExtensionMethod::ToInt(GameContext::Today())));
}

}  // namespace Game
