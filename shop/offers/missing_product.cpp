/*
 * Reports an offer whose product id can't be found, with the same text as an error in the log and
 * as a feedback event that names the offer.
 */
#include "shop/offers/missing_product.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/data/comm_events.h"

namespace Game {

void ReportMissingProduct(const std::string& logTag, const std::string& offer, const std::string& productId) {
    const std::string text = "无有效商品(ID:" + productId + ")";
    Log::Error(logTag, text);
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(logTag, EventCategory::Feedback, offer, "MissingProduct", text));
}

}  // namespace Game
