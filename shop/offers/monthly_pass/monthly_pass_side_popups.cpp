/*
 * Explains the pass in a short animated sequence and sells its gold track. The introduction hides
 * its parts, brings them in one after another from a coroutine and accepts the closing tap at the
 * end. The purchase popup hands the product to its checkout, whose callback decides whether the
 * popup closes or the player may try again.
 */
#include "shop/offers/monthly_pass/monthly_pass_side_popups.h"

#include "engine/motion/tween.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"
#include "shop/offers/monthly_pass/monthly_pass_manager.h"

namespace Game {

COMPONENT(MonthlyPassIntroductionPopup)
COMPONENT(MonthlyPassPurchasePopup)

// ---- how it works

std::string MonthlyPassIntroductionPopup::Id() const {
    return PageId::MonthlyPassIntroductionPopup;
}

void MonthlyPassIntroductionPopup::BeforeFirstOpen() {
    tapArea->AddListener([this] { Close(false); });
}

void MonthlyPassIntroductionPopup::BeforeOpen() {
    ResetUI();
    StartCoroutine(Display(), true);
}

// Runs before each Display, since the last opening has left everything visible and the tap area
// on.
void MonthlyPassIntroductionPopup::ResetUI() {
    tapArea->SetInteractable(false);
    for (const auto& panel : introTranList) panel->SetLocalScale(0);
    for (const auto& arrow : arrowImages) arrow->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    goldPassTran->SetLocalScale(0);
    tapTip->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
}

// Each tween takes 0.3 seconds and each step 0.4, so one part is in place before the next begins.
// With three panels and two arrows the tap area comes on after eight steps, 3.2 seconds.
Routine MonthlyPassIntroductionPopup::Display() {
    constexpr float step = 0.4f;
    co_await Seconds(step);
    for (size_t i = 0; i < introTranList.size(); ++i) {
        Tweens::Scale(*introTranList[i], 1, 0.3f).SetEase(Ease::OutBack);
        CommHelper::PlayAudio(ResPath::Jump);
        co_await Seconds(step);
        // Arrows stand between panels, so the last panel may have none after it.
        if (i >= arrowImages.size()) continue;
        Tweens::Fade(*arrowImages[i], 1, 0.3f);
        CommHelper::PlayAudio(ResPath::CardBoxOpen, 4);
        co_await Seconds(step);
    }
    Tweens::Scale(*goldPassTran, 1, 0.3f).SetEase(Ease::OutBack);
    CommHelper::PlayAudio(ResPath::CardBoxOpen, 4);
    co_await Seconds(step);
    Tweens::Fade(*tapTip, 1, 0.3f);
    co_await Seconds(step);
    tapArea->SetInteractable(true);
}

// ---- the gold pass

MonthlyPassPurchasePopup::MonthlyPassPurchasePopup()
    : checkout(
          *this,
          [this](const IAP::ProductEntity&, bool bought) {
              // The button comes back whatever the outcome, so that a purchase that did not go
              // through can be tried again.
              purchaseButton->SetInteractable(true);
              if (bought) Close(false);
          },
          "月度令牌") {}

std::string MonthlyPassPurchasePopup::Id() const {
    return PageId::MonthlyPassPurchasePopup;
}

void MonthlyPassPurchasePopup::BeforeFirstOpen() {
    purchaseButton->AddListener([this] { Buy(); });
}

void MonthlyPassPurchasePopup::BeforeOpen() {
    checkout.Open();
    // Buy switches the button off until the checkout reports back, so an opening must not rely on
    // how the last one left it.
    purchaseButton->SetInteractable(true);
    titleTxt->SetText(
        LocalizedText("txtMonthlyPass_PurchaseTitle",
                      Fmt(ConfigHelper::ColorNumber, LocalizedText("txtMonthlyPass_GoldPass"))));
    // The price comes from the product table, and without a product the button keeps its text. Buy
    // asks the manager instead, which has no product while the pass is not running.
    if (const Product product = GameData::Instance().GetProduct(GameData::GoldPassProductId))
        purchaseButton->Text()->SetText(CommHelper::GetLocalPrice(*product).LocalPriceString);
    ultimateRewardInstruction->Initial(MonthlyPassManager::GoldPassFinalReward());
}

void MonthlyPassPurchasePopup::Buy() {
    const Product product = MonthlyPassManager::Instance().GetProduct();
    // Leaves before the button is switched off, as no checkout callback would switch it on again.
    if (!product) return MsgBox::LocalizationToast("txtIapDefaulError");
    purchaseButton->SetInteractable(false);
    checkout.Buy(product);
}

}  // namespace Game
