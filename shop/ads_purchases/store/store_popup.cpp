/*
 * Runs the store page: it lays out the goods, starts purchases and gives coins for a watched ad.
 * Each opening renews the offers, then either builds the shelves from scratch or updates the cards
 * already there, depending on HasRenew. A tap on any card ends in OnPurchase, which remembers the
 * card in CurrentItem; the result comes back through the checkout or the product's own popup and
 * is handed to that card. BeforeOpen and BeforeClose belong together, since one opens the checkout
 * and adds listeners and the other undoes both.
 */
#include "shop/ads_purchases/store/store_popup.h"

#include "engine/motion/tween.h"
#include "engine/scene/templates.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/log.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/collect_reward_context.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Game {

COMPONENT(StorePopup)

using IAP::IAPManager;
using IAP::ProductEntity;
using IAP::ProductType;

namespace {

bool IsForSale(const ProductEntity& product) {
    return product.IsShowOnStore && CommHelper::IsWorthSelling(product);
}

bool HasAdsToRemove() {
    const ConfigHelper& config = ConfigHelper::Instance();
    // With the banner off and no interstitial ids there is nothing to sell an end to.
    return !UserInfo::Instance().RemoveAds &&
           (config.EnableBannerAd || !config.AdmobInterstitialUnitIds.empty());
}

// Once a day.
bool EnableShowFreeReward() {
    const UserInfo& user = UserInfo::Instance();
    // The day counts from midnight: after an ad at 23:00 the next is on offer one hour later. The
    // ad is asked for last because asking makes one load, which is wasted on a buyer or on someone
    // who has had today's coins.
    return !user.Purchased() && GameContext::Since(user.LastWatchAdInStore.Date()).TotalDays() >= 1 &&
           CommHelper::EnabledShowRewardAd();
}

std::vector<Product> OnShelf(ProductType type) {
    return GameData::Instance().GetProducts([type](const ProductEntity& product) {
        return product.ProductType == type && product.ProductCagetory == IAP::ProductCagetory::MultiTimes &&
               IsForSale(product);
    });
}

}  // namespace

// The product in the answer is ignored, since CurrentItem already tells which card asked.
StorePopup::StorePopup()
    : checkout(*this, [this](const ProductEntity&, bool bought) { AfterPurchase(bought); }) {}

std::string StorePopup::Id() const {
    return PageId::StorePopup;
}

// ---- opening and closing

void StorePopup::BeforeFirstOpen() {
    // These two stay on while the store is closed, unlike those of Listen. New product data just
    // sets a flag, so an open store isn't rebuilt under the player's fingers.
    MessageHub& hub = MessageHub::Instance();
    hub.AddListener(MessageId::ProductInfoChanged, [this](const Args&) { HasRenew = true; });
    hub.AddListener(MessageId::RemoveAds, [this](const Args&) { removeAdsContainer->SetActive(false); });
    watchAd->AddListener([this] { WatchAd(); });
}

void StorePopup::BeforeOpen() {
    checkout.Open();
    // Comes before IAPManager's Initial, so that even an answer given at once finds its listeners.
    Listen();
    hasPurchase = false;
    IAPManager::Instance().Initial(GameData::Instance().ProductList, ConfigHelper::Instance().IapKey);
    watchAd->Text()->SetText(Fmt("+{0}", LocalizedNumber(ConfigHelper::WatchAdInStoreRewardCoins)));
    ShowOffers();
    scrollView->SetPosition(Axis::Y, 1);
    // The flag is cleared before the list is built, so a change that arrives during the building
    // counts for the next opening.
    if (std::exchange(HasRenew, false))
        StartCoroutine(ShowList());
    else
        Refresh();
}

void StorePopup::Listen() {
    IAP::IAPEvent& events = IAPManager::Instance().IAPEvent();
    // BeforeClose removes these by index, 0 for the failure and 1 for the prices, so the order
    // must stay the same in both places.
    listeners = {
        events.OnInitializedFailed +=
        [](const std::string&, const std::string&) { MsgBox::LocalizationToast("txtIapDefaulError"); },
        events.OnInitialPriceCompleted +=
        [this] {
            ShowOffers();
            Refresh();
        }};
}

void StorePopup::BeforeClose() {
    checkout.Close();
    IAP::IAPEvent& events = IAPManager::Instance().IAPEvent();
    events.OnInitializedFailed -= listeners[0];
    events.OnInitialPriceCompleted -= listeners[1];
    scrollView->StopMovement();
}

void StorePopup::CloseButtonClick() {
    // A product's own popup can sell something and leave the store open; leaving by the button
    // then doesn't count as cancelled.
    Close(!hasPurchase);
}

// ---- the shelves

// One card a frame: the popup opens at once, and its goods come in one after the other.
Routine StorePopup::ShowList() {
    // The map is emptied before the cards are destroyed, so a Refresh that comes between two
    // frames meets new cards alone.
    for (const auto& [id, card] : std::exchange(StoreItems, {}))
        if (card && card.Get() != removeAds.Get()) card->GetNode().Destroy();
    const auto deals = OnShelf(ProductType::Single), goods = OnShelf(ProductType::Combi);
    dealContainer->SetActive(!deals.empty());
    oneTimeContainer->SetActive(!goods.empty());
    for (const Product& product : deals) {
        Add(product, dealCard, *dealContainer);
        co_await NextFrame();
    }
    for (const Product& product : goods) {
        Add(product, oneTimeCard, *oneTimeContainer);
        co_await NextFrame();
    }
    Log::Info(Id(), "折扣商品:{0},普通商品:{1}", goods.size(), deals.size());
    // StoreItems holds the cards of the two shelves, so this can appear while an offer is on show.
    if (StoreItems.empty()) MsgBox::Toast("There is no purchasable commodity");
}

void StorePopup::Add(const Product& product, const Prefab& card, Node& shelf) {
    auto& item = Templates::Create<StoreItemUI>(card, shelf);
    item.GetNode().name = product->ProductId;
    Bind(item, product);
    item.CG().alpha = 0;
    Tweens::Fade(item.GetNode(), 1, 0.25f);
}

void StorePopup::Bind(StoreItemUI& card, const Product& product) {
    card.Initial(product, [this](StoreItemUI& chosen) { OnPurchase(chosen); });
    // One card for each product: a second would take the first one's place, and Refresh would no
    // longer reach the first.
    StoreItems[product->ProductId] = &card;
}

// What comes and goes: offers, an end to ads, free coins.
void StorePopup::ShowOffers() {
    for (const auto& offer : offers) {
        const Product product = offer->Offer();
        // Switched on before Initial, which may hide the card again if the product has been bought
        // already.
        offer->GetNode().SetActive(product != nullptr);
        if (product) offer->Initial(product, [this](StoreItemUI& chosen) { OnPurchase(chosen); });
    }
    const Product noAds = GameData::Instance().GetProduct(GameData::RemoveAdsProductId);
    const bool sellsNoAds = noAds && IsForSale(*noAds) && HasAdsToRemove();
    removeAdsContainer->SetActive(sellsNoAds);
    if (sellsNoAds) removeAds->Initial(noAds, [this](StoreItemUI& chosen) { OnPurchase(chosen); });
    freeRewardContainer->SetActive(EnableShowFreeReward());
}

void StorePopup::Refresh() {
    for (const auto& [id, card] : StoreItems)
        if (card) card->UpdateButton(true);
}

// ---- buying

void StorePopup::OnPurchase(StoreItemUI& card) {
    // Set before the two ways part, because both look here for the card when their answer comes.
    CurrentItem = &card;
    if (card.Data->DisplayModeWhenPurchase == IAP::DisplayModeWhenPurchase::Popup)
        return OpenPopupOf(*card.Data);
    checkout.Buy(card.Data);
}

void StorePopup::OpenPopupOf(const ProductEntity& product) {
    PopupManager::Instance().Open(
        product.PopupId,
        [this](bool cancelled, const PageData&) {
            hasPurchase = !cancelled;
            // Runs after a cancelled popup too; by default it is UpdateButton, which frees the
            // card that the tap had blocked.
            if (CurrentItem) CurrentItem->OnPurchaseSuccess();
        },
        product);
}

void StorePopup::AfterPurchase(bool bought) {
    if (CurrentItem) bought ? CurrentItem->OnPurchaseSuccess() : CurrentItem->OnPurchaseFailed();
    CurrentItem = {};
    // After a failed purchase the store stays open, with the card ready for another try; a success
    // ends the visit.
    if (!bought) return;
    hasPurchase = true;
    Close(false);
}

// ---- free coins

void StorePopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), RewardType::Coin, ConfigHelper::WatchAdInStoreRewardCoins,
                              [this](const std::optional<RewardInfo>& reward) {
                                  // Without a reward nothing is recorded, so the player can still
                                  // try again today.
                                  if (reward) AfterAd(*reward);
                              });
}

void StorePopup::AfterAd(const RewardInfo& reward) {
    // Starts the wait that EnableShowFreeReward measures. The container is hidden by hand because
    // that check runs again only with the next ShowOffers.
    UserInfo::Instance().LastWatchAdInStore = GameContext::Now();
    freeRewardContainer->SetActive(false);
    CommHelper::PlayAudio(ResPath::CollectRewardAudio);
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, std::make_shared<CollectRewardContext>(
                                                                    "Store Free Reward", reward.RewardType,
                                                                    reward.RewardQuantity, "商店免费奖励"));
    // The ad's answer may come when the store is no longer open, and then there is nothing to
    // close.
    if (IsActive) Close(false);
}

}  // namespace Game
