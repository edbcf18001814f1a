/*
 * Gives the player uses of a Klondike tool, as a pack for coins or for watching an ad. BeforeOpen
 * stores the offer, and the price, the purchase and the ad all work from that copy. Whoever lacks
 * the coins is led to get some and then comes back here, without a new offer.
 */
#include "game/klondike/controls/get_klondike_tool_popup.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"

namespace Game {

COMPONENT(GetKlondikeToolPopup)

std::string GetKlondikeToolPopup::Id() const {
    return PageId::GetKlondikeToolPopup;
}

void GetKlondikeToolPopup::BeforeFirstOpen() {
    purchase->AddListener([this] { Purchase(); });
    watchAd->AddListener([this] { WatchAd(); });
}

void GetKlondikeToolPopup::BeforeOpen(const std::optional<KlondikeToolOffer>& newOffer) {
    // Set before the early return, because ads can come and go while the offer stays the same.
    watchAd->SetActive(CommHelper::EnabledShowRewardAd(), false);
    if (!newOffer) return;
    offer = *newOffer;
    titleText->SetLocalizationText("txtTool_" + offer.ToolType + "_Name");
    remark->SetLocalizationText("txtTool_" + offer.ToolType + "_Desc");
    for (const auto& icon : {largeIcon, smallIconLeft, smallIconRight})
        icon->SetSprite(CommSprite::GetRewardSprite(offer.ToolType));
    // Price reads the stored offer, so this must follow the assignment. A cost of 200 for one use
    // shows 600.
    purchase->Text()->SetText(LocalizedNumber(Price()));
    ExtensionMethod::SetRewardNumber(*packSize, UsesInPack);
}

void GetKlondikeToolPopup::Purchase() {
    UserInfo& user = UserInfo::Instance();
    // Having exactly the price is enough. The test comes before any change, so a refusal takes
    // nothing.
    if (user.Coins() < Price()) return LackOfCoins();
    user.AddCoins(-Price());
    user.AddFreeTool(offer.ToolType, UsesInPack);
    ICoinController::Current().RenewCoinToUI(true);
    // Saved once the coins are taken and the tool is added, so that the save holds both.
    SaveManager::Instance().SaveInBackground();
    Close(false);
}

void GetKlondikeToolPopup::LackOfCoins() {
    EventEntity event = CommHelper::CreateEventEntity(TypeName, EventCategory::ShortageOfCoin, "Normal",
                                                      offer.ToolType, "金币不足");
    event.AddParameter("GameCategory", "Klondike");
    EventLog::Instance().Info(event);
    Close(true);
    // The callback ignores what came of it, so this popup is queued again with or without new
    // coins.
    CommHelper::LeadToCoins(
        [](bool, const PageData&) { PopupManager::Instance().Enqueue(PageId::GetKlondikeToolPopup); });
}

void GetKlondikeToolPopup::WatchAd() {
    CommHelper::WatchRewardAd(Id(), offer.ToolType, 1, [this](const std::optional<RewardInfo>& reward) {
        if (!reward) return;
        UserInfo::Instance().AddFreeTool(reward->RewardType, reward->RewardQuantity);
        ExtensionMethod::ReportRewardEvent(TypeName, {{reward->RewardType, reward->RewardQuantity}},
                                           offer.ToolType, "Klondike免费道具");
        // The tool is granted even if the popup was closed in the meantime; only the closing
        // depends on it.
        if (IsActive) Close(false);
    });
}

}  // namespace Game
