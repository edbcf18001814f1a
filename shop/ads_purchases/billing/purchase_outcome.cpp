/*
 * Turns the billing's answer into goods, messages and reports. A success is marked in PurchaseBook
 * and its goods are given in memory; then one save decides whether the order may be consumed. The
 * popup, the cloud record and the event follow the save and don't affect it. A failure changes
 * nothing the player owns: it ends in a toast and an event. The price and text helpers at the end
 * fall back to the catalogue's price or to the tag itself.
 */
#include "shop/ads_purchases/billing/purchase_outcome.h"

#include "framework/core/extension_helper.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/msg_box.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/collect_reward_context.h"
#include "online/cloud/record/fire_base_manager.h"
#include "online/cloud/record/paid_goods.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/purchase_book.h"

namespace Game::CommHelper {

using IAP::IAPManager;
using IAP::ProductEntity;

namespace {

void GiveGoods(const ProductEntity& product) {
    UserInfo::Instance().Purchase(product.ProductId, product.Price);
    ExtensionMethod::GiveReward(ExtensionMethod::GetRewards(product));
    if (product.RemoveAds) {
        // Ad removal is also recorded under the shared RemoveAdsProductId, whichever product
        // brought it.
        UserInfo::Instance().AfterPurchase(GameData::RemoveAdsProductId);
        RemoveAds();
    }
    // Last, so that the list is cleared with this purchase already recorded.
    GameData::Instance().RemoveUnpurchasableProduct();
}

void ShowGoods(const ProductEntity& product) {
    PlayAudio(ResPath::ShoppingCompletedAudio);
    const Rewards rewards = ExtensionMethod::GetRewards(product);
    // Without rewards there is nothing for the popup to show: ad removal gets a toast, and other
    // products pass in silence.
    if (rewards.empty()) {
        if (product.RemoveAds) MsgBox::LocalizationToast("txtPurchaseSuccess");
        return;
    }
    const auto shown = std::make_shared<CollectRewardContext>("Purchase", rewards, "购买商品");
    // GiveGoods has handed the rewards over by now, so the context goes to the popup marked as
    // rewarded.
    shown->Rewarded = true;
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, shown);
}

// Sends the player's totals as they stand after the purchase, not the single order.
void TellCloud() {
    const UserInfo& user = UserInfo::Instance();
    FireBaseManager::Instance().UpdateUserInfo(
        UserInfoEx::GetKey(user), {{"Costs", user.Costs},
                                   {"PurchasedIds", ExtensionHelper::ToStr(user.PurchasedHistory())},
                                   {"RemoveAds", user.RemoveAds}});
}

// Without the receipt: that is nobody else's business.
void ReportSuccess(const ProductEntity& product, const IAP::PurchaseSuccessEntity& res) {
    EventEntity event =
        CreateEventEntity("IAPManager", EventCategory::PurchaseSuccess, EnumName(product.ProductType),
                          product.ProductId, Fmt("购买{0}成功,金额:{1}", product.SkuId, product.Price));
    event.AddParameter("Money", product.Price);
    event.AddParameter("Coin", product.Coins);
    event.AddParameter("Tools", ExtensionHelper::ToStr(product.Tools, ";"));
    event.AddParameter("IsRemoveAds", product.RemoveAds);
    event.AddParameter("SourceId", res.Source);
    event.AddParameter("OrderId", res.OrderId);
    EventLog::Instance().Info(event);
}

// What could not be kept is still owed: the billing reports it again at the next start.
void SettleOnceSaved(const std::string& orderId) {
    if (SaveManager::Instance().Save()) IAPManager::Instance().Consume(orderId);
}

// Cancel and UnInitial have texts of their own; other codes, the empty one included, get
// txtPurchaseFailed.
const char* Excuse(const std::string& errorCode) {
    if (errorCode == ErrorCode::Cancel) return "txtCancelPurchase";
    return errorCode == ErrorCode::UnInitial ? "txtIapDefaulError" : "txtPurchaseFailed";
}

}  // namespace

void DealWhenPurchaseSuccess(const ProductEntity& product, const IAP::PurchaseSuccessEntity& res) {
    PurchaseBook& book = PurchaseBook::Instance();
    // A repeated report brings no second goods, but tries again to save and settle. If the first
    // save failed, the id is still in memory, so the second report comes straight here and
    // consumes the order once the save succeeds.
    if (book.HasGranted(res.OrderId)) return SettleOnceSaved(res.OrderId);
    // Must be taken before GiveGoods, because Add below needs the state from before this order.
    const PaidGoods::Goods before = PaidGoods::Owned();
    // Marked before the goods are given, so that a report of the same order arriving during the
    // broadcast finds it granted.
    book.Grant(res.OrderId);
    GiveGoods(product);
    // Offers give their own goods, which must be in the same write.
    Guard("Purchase", [&] { MessageHub::Instance().Broadcast(MessageId::Purchase, {product}); });
    // After the broadcast, so that what the offers gave counts as part of this order too, and
    // before the save.
    PaidGoods::Instance().Add(res.OrderId, before);
    SettleOnceSaved(res.OrderId);
    ShowGoods(product);
    TellCloud();
    ReportSuccess(product, res);
}

void DealPurchaseFailed(const ProductEntity& entity, const ResultEntity& res, const std::string& type) {
    const std::string code = res.ErrorCode.value_or("");
    MsgBox::LocalizationToast(Excuse(code));
    EventLog::Instance().Info(
        CreateEventEntity(type, EventCategory::PurchaseFailed, code, entity.ProductId,
                          "购买[" + entity.SkuId + "]失败," + res.ErrorMsg.value_or("")));
}

bool IsWorthSelling(const ProductEntity& product) {
    // A price of 0 is refused whatever the product holds; a price of 5 without rewards passes only
    // if the product removes ads.
    return product.Price > 0 && (product.RemoveAds || !ExtensionMethod::GetRewards(product).empty());
}

std::string GetProductText(const std::string& tag) {
    return LocalizationManager::Instance().GetLocalizationText(tag).value_or(tag);
}

IAP::LocalPriceInfo GetLocalPrice(const ProductEntity& product) {
    const IAP::LocalPriceInfo* local = IAPManager::Instance().GetProductLocalPrice(product.SkuId);
    // The store's price needs a text and a currency with a known symbol. Otherwise a catalogue
    // price of 5 becomes "$5" in USD, with CurrencySymbol left empty because the sign is already
    // in the text.
    if (local && !local->LocalPriceString.empty() && !IAPManager::SymbolOf(local->CurrencyCode).empty())
        return *local;
    return {.SkudId = product.SkuId,
            .LocalPrice = product.Price,
            .LocalPriceString = Fmt("${0}", product.Price),
            .CurrencyCode = "USD",
            .CurrencySymbol = "",
            .RemoveAds = product.RemoveAds};
}

}  // namespace Game::CommHelper
