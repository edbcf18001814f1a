/*
 * Hands each report to ThreadManager as an action that raises the matching event. The arguments
 * are captured by copy, since the caller's references may be gone when the action runs; the
 * IAPEvent itself is captured by pointer and must outlive the queued actions.
 */
#include "shop/ads_purchases/billing/iap_event.h"

#include "framework/core/flow/thread_manager.h"

namespace Pellam::IAP {

void IAPEvent::InitialSuccess() {
    ThreadManager::Action([this] { OnInitializedSuccessfully(); });
}

void IAPEvent::InitalFailed(const std::string& describe, const std::string& error) {
    ThreadManager::Action([=, this] { OnInitializedFailed(describe, error); });
}

void IAPEvent::PurchaseSuccess(const PurchaseSuccessEntity& entity) {
    ThreadManager::Action([=, this] { OnProductPurchased(entity); });
}

void IAPEvent::PurchaseFailed(const ResultEntity& res) {
    ThreadManager::Action([=, this] { OnProductPurchasedFailed(res); });
}

void IAPEvent::InitialPriceCompleted() {
    ThreadManager::Action([this] { OnInitialPriceCompleted(); });
}

void IAPEvent::PurchasedRetrieved(const std::vector<OrderEntity>& orders) {
    ThreadManager::Action([=, this] { OnPurchasedRetrieved(orders); });
}

}  // namespace Pellam::IAP
