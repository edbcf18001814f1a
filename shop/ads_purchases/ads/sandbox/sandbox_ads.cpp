/*
 * Serves made-up ads from the game's own templates. A load waits for the configured seconds and
 * then reports success or failure; showing a full-screen ad opens a panel, and closing that panel
 * reports the reward and the end. Each ad copies the rules when it is made, so its timing and
 * fault stay fixed. A banner has no strip on the screen until a load succeeds, and keeps the
 * position and visibility asked for until then.
 */
#include "shop/ads_purchases/ads/sandbox/sandbox_ads.h"

#include "engine/motion/routine.h"
#include "engine/platform/shipped_settings.h"
#include "engine/scene/templates.h"
#include "framework/core/extension_helper.h"
#include "game/shell/boot/ui_controller.h"
#include "shop/ads_purchases/ads/sandbox/test_ad_panel.h"

namespace Pellam::Ads {

namespace {

Node& OverEverything() {
    return Game::UIController::Instance()->SpecialContainer();
}

// Holds the ad weakly, so a pending load doesn't keep a dropped ad alive. If the ad is gone after
// the wait, nothing is reported.
template <class Ad>
Routine LoadLater(std::weak_ptr<Ad> weak, SandboxRules rules) {
    co_await RealSeconds(rules.LoadSeconds);
    if (const auto ad = weak.lock()) ad->AfterLoading(rules.Fault != AdFault::NoFill);
}

class TestAd final : public FullScreenAd, public std::enable_shared_from_this<TestAd> {
public:
    TestAd(AdType type, SandboxRules rules) : type(type), rules(rules) {}

    void Load() override { Routines::Start(LoadLater(weak_from_this(), rules), nullptr, nullptr); }
    void AfterLoading(bool success) {
        isLoaded = success;
        success ? Callbacks.Loaded() : Callbacks.FailedToLoad("the sandbox has no ad");
    }
    bool IsLoaded() const override { return isLoaded; }

    void Show() override {
        // Showing uses the ad up, even when it then stays silent, so IsLoaded is false until
        // another Load succeeds.
        isLoaded = false;
        if (rules.Fault == AdFault::Silent) return;
        Callbacks.Opening();
        // Chooses only the panel's texts. Whether a reward is reported depends on `watched` and on
        // EarnedReward being set.
        const bool earns = type != AdType::InterstitialAd;
        // The panel's callback owns a share of the ad, so the ad lives until its end is told, even
        // if its owner lets go earlier.
        Templates::Create("Ads/TestAd", OverEverything())
            .Get<TestAdPanel>()
            ->Open(earns, rules.ShowSeconds, [ad = shared_from_this()](bool watched) { ad->End(watched); });
    }

private:
    void End(bool watched) {
        // With Twice a watched ad reports reward, closed, reward, closed. The reward comes before
        // the close, so a listener knows at the close whether something was earned.
        for (int times = rules.Fault == AdFault::Twice ? 2 : 1; times > 0; --times) {
            if (watched && Callbacks.EarnedReward) Callbacks.EarnedReward();
            Callbacks.Closed();
        }
    }

    const AdType type;
    const SandboxRules rules;
    bool isLoaded = false;
};

class TestBanner final : public BannerView, public std::enable_shared_from_this<TestBanner> {
public:
    explicit TestBanner(SandboxRules rules) : rules(rules) {}
    ~TestBanner() override {
        if (strip) strip->Destroy();
    }

    void Load() override { Routines::Start(LoadLater(weak_from_this(), rules), nullptr, nullptr); }
    void AfterLoading(bool success) {
        if (!success) return Callbacks.FailedToLoad("the sandbox has no ad");
        strip = Templates::Create("Ads/TestBanner", OverEverything());
        // Applies what was asked for before the strip existed. Without an earlier Show it stays
        // hidden.
        strip->SetActive(isShown);
        SetPosition(isAtTop);
        Callbacks.Loaded();
    }
    void SetPosition(bool top) override {
        isAtTop = top;
        if (!strip) return;
        // Anchor and pivot take the same edge, 1 for the top and 0 for the bottom, so the strip
        // lies inside the screen.
        const float edge = top ? 1 : 0;
        strip->SetAnchors({0, edge}, {1, edge});
        strip->SetPivot({0.5f, edge});
    }
    void Show() override { SetShown(true); }
    void Hide() override { SetShown(false); }

private:
    void SetShown(bool shown) {
        isShown = shown;
        if (strip) strip->SetActive(shown);
    }

    const SandboxRules rules;
    Handle<Node> strip;
    bool isShown = false, isAtTop = false;
};

}  // namespace

SandboxRules SandboxRules::Shipped() {
    SandboxRules rules;
    rules.LoadSeconds = ExtensionHelper::ToFloat(ShippedSetting("test_ads_load_seconds"), rules.LoadSeconds);
    rules.ShowSeconds = ExtensionHelper::ToInt(ShippedSetting("test_ads_seconds"), rules.ShowSeconds);
    // A text that names no AdFault counts as None.
    rules.Fault = ParseEnum<AdFault>(ShippedSetting("test_ads_fault")).value_or(AdFault::None);
    return rules;
}

std::shared_ptr<FullScreenAd> SandboxAds::MakeFullScreen(AdType type, const std::string&) {
    return std::make_shared<TestAd>(type, rules);
}

std::shared_ptr<BannerView> SandboxAds::MakeBanner(const std::string&) {
    return std::make_shared<TestBanner>(rules);
}

}  // namespace Pellam::Ads
