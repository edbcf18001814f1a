#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/popup.h"
#include "game/common.h"
#include "game/data/records/reward_type.h"
#include "game/data/services/ads.h"

// Popups that offer something for an ad.
namespace Game {

// Coins and five more cards.
class FreeRewardByWatchAdPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;

private:
    Handle<YQButton> watchaAd;
    TEMPLATE_FIELDS(FreeRewardByWatchAdPopup, Popup, watchaAd)
};

// Cheaper entries for a while.
class WatchAdForDiscountPopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override;

private:
    Handle<YQText> describeText;
    Handle<YQButton> watchAdButton;
    TEMPLATE_FIELDS(WatchAdForDiscountPopup, Popup, describeText, watchAdButton)
};

struct GameToolOffer {
    std::string RewardType = Game::RewardType::WildCard;
    std::function<void()> AfterAction{};  // gives it
};

// A tool in the middle of a level.
class WatchAdForGameToolPopup final : public PopupWith<std::optional<GameToolOffer>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<GameToolOffer>& offer) override;

private:
    void AfterAd(const std::optional<RewardInfo>& reward);

    Handle<YQText> describeText;
    Handle<YQButton> watchAdButton;
    Handle<Image> toolIcon;
    GameToolOffer _Offer;
    TEMPLATE_FIELDS(WatchAdForGameToolPopup, Popup, describeText, watchAdButton, toolIcon)
};

// Closes as cancelled unless the ad was watched.
class WatchForContinuePopup final : public Popup {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen() override { watchAdButton->SetInteractable(true); }

private:
    void WatchAd();

    Handle<YQButton> watchAdButton;
    TEMPLATE_FIELDS(WatchForContinuePopup, Popup, watchAdButton)
};

}  // namespace Game
