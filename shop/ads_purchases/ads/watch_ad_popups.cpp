/*
 * Offers a reward for watching an ad, in four popups that share one pattern. The button is wired
 * once, before the first opening, and a press asks CommHelper for the ad. The callback gets the
 * reward, or nothing if none was earned, and only then is something granted or reported. As the
 * popup may have closed while the ad ran, each callback checks IsActive before closing it.
 */
#include "shop/ads_purchases/ads/watch_ad_popups.h"

#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(FreeRewardByWatchAdPopup)
COMPONENT(WatchAdForDiscountPopup)
COMPONENT(WatchAdForGameToolPopup)
COMPONENT(WatchForContinuePopup)

namespace {

void Report(const Popup& popup, const RewardInfo& reward, const std::string& title,
            const std::string& remark) {
    ExtensionMethod::ReportRewardEvent(popup.Id(), {{reward.RewardType, reward.RewardQuantity}}, title,
                                       remark);
}

// The cyclone has a text key of its own, while the two wild cards build theirs from the reward
// type. Other types give an empty name.
std::string ToolName(const std::string& rewardType) {
    if (rewardType == RewardType::RemoveThreeCards) return LocalizedText("txtTool_Cyclone_Name");
    if (rewardType != RewardType::WildCard && rewardType != RewardType::RedBlackWild) return "";
    return LocalizedText("txtTool_" + rewardType + "_Name");
}

}  // namespace

// ---- coins and cards

std::string FreeRewardByWatchAdPopup::Id() const {
    return PageId::FreeRewardByWatchAdPopup;
}

void FreeRewardByWatchAdPopup::BeforeFirstOpen() {
    const auto closed = [this](const std::optional<RewardInfo>& earned) {
        if (!earned) return;
        // The goods are fixed here: 1500 coins and one FiveCards, whatever `earned` holds. It only
        // tells that the ad was watched.
        const Rewards rewards{{RewardType::Coin, 1500}, {RewardType::FiveCards, 1}};
        PopupManager::Instance().Insert(
            PageId::CollectRewardPopup,
            std::make_shared<CollectRewardContext>("Free Reward", rewards, "日常免费奖励"));
        if (IsActive) Close(false);
    };
    watchaAd->AddListener([this, closed] { CommHelper::WatchRewardAd(Id(), closed); });
}

// ---- cheaper entries

std::string WatchAdForDiscountPopup::Id() const {
    return PageId::WatchAdForDiscountPopup;
}

void WatchAdForDiscountPopup::BeforeFirstOpen() {
    watchAdButton->AddListener([this] {
        // Read once per press, so the ad request and the activity started afterwards use the same
        // number of minutes.
        const int minutes = ConfigHelper::Instance().TicketDiscountValidMinutes;
        CommHelper::WatchRewardAd(Id(), "TicketDiscount", minutes,
                                  [this, minutes](const std::optional<RewardInfo>& reward) {
                                      if (!reward) return;
                                      Report(*this, *reward, reward->RewardType, "门票打折");
                                      // The discount starts even if the popup has closed
                                      // meanwhile; only the closing depends on IsActive.
                                      IGameActivities::Current().StartActivity(
                                          GameActivityCategory::TicketDiscountActivity, minutes);
                                      if (IsActive) Close(false);
                                  });
    });
}

void WatchAdForDiscountPopup::BeforeOpen() {
    // The ratio is a fraction, so it is multiplied by 100 for the percent text.
    describeText->SetText(LocalizedText("txtDiscountOffer",
                                        Fmt("{0}%", ConfigHelper::TicketDiscountRatio * 100),
                                        ConfigHelper::Instance().TicketDiscountValidMinutes));
}

// ---- a tool

std::string WatchAdForGameToolPopup::Id() const {
    return PageId::WatchAdForGameToolPopup;
}

void WatchAdForGameToolPopup::BeforeFirstOpen() {
    watchAdButton->AddListener([this] {
        // The button is wired once, but _Offer is read at each press, so the request names the
        // tool of the current opening.
        CommHelper::WatchRewardAd(Id(), _Offer.RewardType, 1,
                                  [this](const std::optional<RewardInfo>& reward) { AfterAd(reward); });
    });
}

void WatchAdForGameToolPopup::BeforeOpen(const std::optional<GameToolOffer>& offer) {
    // Opening without an offer falls back to the defaults: a wild card and no action.
    _Offer = offer.value_or(GameToolOffer{});
    toolIcon->SetSprite(RewardPicture(_Offer.RewardType));
    describeText->SetText(
        LocalizedText("txtToolOffer", Fmt(ConfigHelper::ColorNumber, ToolName(_Offer.RewardType))));
}

void WatchAdForGameToolPopup::AfterAd(const std::optional<RewardInfo>& reward) {
    if (!reward) return;
    Report(*this, *reward, "Free Wild Card", "免费万能牌");
    if (IsActive) Close(false);
    // Runs after the popup has closed, and also when it was closed before. An offer without an
    // action is allowed.
    if (_Offer.AfterAction) _Offer.AfterAction();
}

// ---- going on

std::string WatchForContinuePopup::Id() const {
    return PageId::WatchForContinuePopup;
}

void WatchForContinuePopup::BeforeFirstOpen() {
    watchAdButton->AddListener([this] { WatchAd(); });
}

void WatchForContinuePopup::WatchAd() {
    const auto closed = [this](const std::optional<RewardInfo>& reward) {
        if (reward) Report(*this, *reward, "Continue By RewardedAd", "继续游戏");
        // Close(true) means cancelled. An ad that ends without a reward therefore closes the popup
        // as cancelled instead of leaving it open for another try.
        if (IsActive) Close(!reward);
    };
    const bool started = CommHelper::WatchRewardAd(Id(), RewardType::Coin, 1000, closed);
    // Locks the button while an ad is under way, so a second press can't ask again. If none
    // started it stays usable; BeforeOpen unlocks it for the next opening.
    watchAdButton->SetInteractable(!started);
}

}  // namespace Game
