/*
 * Shows the packages as cards, popups and home screen buttons on top of the two managers. A card's
 * click goes to its popup, which hands priced products to its checkout; success closes the popup,
 * failure is passed back to the card. The buttons show themselves only while their package runs,
 * and their countdown ends it through the manager, whose event then hides the button. The welcome
 * popup also hands out two free gifts, which bypass the checkout.
 */
#include "shop/offers/packages/package_views.h"

#include "framework/core/platform/game_context.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/rewards/collect_reward_context.h"
#include "shop/offers/packages/gift_package_manager.h"
#include "shop/offers/packages/independent_package_manager.h"

namespace Game {

COMPONENT(GiftPackage)
COMPONENT(GiftPackagePopup)
COMPONENT(GiftPackageButton)
COMPONENT(IndependentPcakageItem)
COMPONENT(StarterPackagePopup)
COMPONENT(WelcomePackagePopup)
COMPONENT(WelcomePackButton)

namespace {

// Ids for the two gifts, which are built here and not looked up in the catalogue; OnPurchase and
// CollectGift tell them apart by these.
constexpr auto FirstGift = "Free1", SecondGift = "Free2";
constexpr auto Goods = "礼包";

IndependentPackageManager& Packs() {
    return IndependentPackageManager::Instance();
}

// Sets no price, since OnPurchase treats whatever is not above zero as a gift.
Product MakeGift(const char* id, int coins, const Rewards& tools) {
    const auto gift = std::make_shared<IAP::ProductEntity>();
    gift->ProductId = gift->SkuId = id;
    gift->Coins = coins;
    gift->Tools = tools;
    return gift;
}

}  // namespace

// ---- gift packages

void GiftPackage::UpdateButton(bool showItem) {
    StoreItemUI::UpdateButton(showItem);
    if (!Data) return;
    ShowDiscount();
    ExtensionMethod::StartRotate(*backGroundLight);
    // A package without an end, or past it, shows no countdown.
    const bool isTimed = Data->EndTime && *Data->EndTime > GameContext::Now();
    countDownControl->SetActive(isTimed);
    // The product's id is part of the timer's id, so cards of different packages do not share one.
    if (isTimed) countDownControl->SetValue("GiftPackTimer_" + Data->ProductId, *Data->EndTime);
}

GiftPackagePopup::GiftPackagePopup()
    : checkout(
          *this,
          [this](const IAP::ProductEntity&, bool bought) {
              bought ? Close(false) : giftPackage->OnPurchaseFailed();
          },
          Goods) {}

std::string GiftPackagePopup::Id() const {
    return PageId::GiftPackagePopup;
}

void GiftPackagePopup::BeforeOpen(const Product& package) {
    checkout.Open();
    giftPackage->ShowAnimWhenClick = false;
    giftPackage->Initial(package, [this](StoreItemUI& card) { checkout.Buy(card.Data); });
}

void GiftPackageButton::Init() {
    YQButton::Init();
    AddListener([] { GiftPackageManager::Instance().ShowGiftPackage(); });
    GiftPackageManager::Instance().AfterOver += [this] { SetActive(false, false); };
    // Hidden until SetActive finds a running package.
    GetNode().SetActive(false);
}

// Showing the button is also what drives the package: Start chooses one if needed and Begin starts
// its clock, so its time does not run before the button is asked to appear.
void GiftPackageButton::SetActive(bool show, bool /*playAnim*/) {
    GiftPackageManager& packages = GiftPackageManager::Instance();
    if (show) {
        packages.Start();
        packages.Begin();
    }
    // Asked again after Begin, which may have refused because of the dates.
    const bool runs = show && packages.HasStart() && packages.Context.IsRunning;
    GetNode().SetActive(runs);
    if (!runs) return countDownControl->RemoveTimer();
    // The end can be dereferenced because each way of choosing or restoring a package requires or
    // sets one. When it is reached, Over raises AfterOver, and that hides this button and removes
    // the timer.
    countDownControl->SetValue("GiftPackageButtonTimer", *packages.Context.CurrentGiftPackage->EndTime,
                               [&packages] { packages.Over(); });
}

// ---- starter and welcome packs

void IndependentPcakageItem::UpdateButton(bool showItem) {
    StoreItemUI::UpdateButton(showItem);
    if (!Data) return;
    ShowDiscount();
    // A gift shows the localized word for free instead of a price.
    if (Data->Price == 0) Text()->SetText(LocalizedText("txtFree"));
}

StarterPackagePopup::StarterPackagePopup()
    : checkout(
          *this,
          [this](const IAP::ProductEntity&, bool bought) {
              bought ? Close(false) : item->OnPurchaseFailed();
          },
          Goods) {}

std::string StarterPackagePopup::Id() const {
    return PageId::StarterPackagePopup;
}

void StarterPackagePopup::BeforeOpen() {
    checkout.Open();
    item->ShowAnimWhenClick = false;
    item->Initial(GameData::Instance().GetProduct(GameData::StarterProductId),
                  [this](StoreItemUI& card) { checkout.Buy(card.Data); });
}

WelcomePackagePopup::WelcomePackagePopup()
    : checkout(
          *this,
          [this](const IAP::ProductEntity&, bool bought) {
              if (!bought) return item2->OnPurchaseFailed();
              Close(false);
              // Opens again after the purchase, so that BeforeOpen shows the product as bought and
              // the second gift unlocked.
              PopupManager::Instance().Enqueue(Id());
          },
          Goods) {}

std::string WelcomePackagePopup::Id() const {
    return PageId::WelcomePackagePopup;
}

// The cards get their products and click handler once; what changes between openings is left to
// RenewStatus.
void WelcomePackagePopup::BeforeFirstOpen() {
    const auto buy = [this](StoreItemUI& card) { OnPurchase(card); };
    for (auto* card : {&*item1, &*item2, &*item3}) card->ShowAnimWhenClick = false;
    item1->Initial(MakeGift(FirstGift, 2000, {}), buy);
    item2->Initial(GameData::Instance().GetProduct(GameData::WelcomeProductId), buy);
    item3->Initial(
        MakeGift(SecondGift, 8900,
                 {{RewardType::BackTool, 3}, {RewardType::WildCard, 3}, {RewardType::FiveCards, 3}}),
        buy);
}

void WelcomePackagePopup::BeforeOpen() {
    checkout.Open();
    RenewStatus();
}

void WelcomePackagePopup::RenewStatus() {
    // A taken card cannot be clicked and shows its flag in place of the button text. UpdateButton
    // goes first, so that these settings have the last word.
    const auto show = [](IndependentPcakageItem& card, Node& flag, bool taken) {
        card.UpdateButton(true);
        card.SetInteractable(!taken);
        card.Text()->GetNode().SetActive(!taken);
        flag.SetActive(taken);
    };
    const bool bought = Packs().Context.LastHasPurchase;
    show(*item1, *collectedFalg1, Packs().HasCollected(IndependentPackageManager::First));
    show(*item2, *collectedFalg2, bought);
    show(*item3, *collectedFalg3, Packs().HasCollected(IndependentPackageManager::Second));
    // The lock goes by the purchase alone, whether or not the first gift has been collected.
    lockContainer->SetActive(!bought);
}

// The priced product goes to the checkout. The first gift can be collected at any time, the second
// only after the purchase; before that a toast explains the lock and the card stays clickable.
void WelcomePackagePopup::OnPurchase(StoreItemUI& card) {
    if (card.Data->Price > 0) return checkout.Buy(card.Data);
    if (card.Data->ProductId == FirstGift || Packs().Context.LastHasPurchase) return CollectGift(*card.Data);
    MsgBox::LocalizationToast("txtWelcomePackLockInfo");
    card.SetInteractable(true);
}

void WelcomePackagePopup::CollectGift(const IAP::ProductEntity& gift) {
    // Recorded before the popup closes, because this call may end the pack and the check below
    // depends on it.
    Packs().CollectFreeReward(gift.ProductId == FirstGift ? IndependentPackageManager::First
                                                          : IndependentPackageManager::Second);
    PopupManager& popups = PopupManager::Instance();
    popups.Insert(PageId::CollectRewardPopup,
                  std::make_shared<CollectRewardContext>("WelcomePack" + gift.ProductId,
                                                         ExtensionMethod::GetRewards(gift), "礼包免费奖励"));
    Close(false);
    // After one gift the pack still runs and the popup comes back; after the second it has just
    // ended, so it does not.
    if (Packs().HasStartWelComePack()) popups.Enqueue(Id());
}

void WelcomePackButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Enqueue(PageId::WelcomePackagePopup); });
    Packs().Over += [this] { SetActive(false, false); };
    GetNode().SetActive(false);
}

// Unlike the gift package's button, this one starts nothing and only shows a pack that already
// runs.
void WelcomePackButton::SetActive(bool show, bool /*playAnim*/) {
    const bool runs = show && Packs().HasStartWelComePack();
    GetNode().SetActive(runs);
    if (!runs) return countDownControl->RemoveTimer();
    // At the end OverWelcomePack raises Over, which calls this method with false and removes the
    // timer.
    countDownControl->SetValue("WelcomePackButtonTimer", Packs().Context.WelcomePackEndTime,
                               [] { Packs().OverWelcomePack(); });
}

}  // namespace Game
