/*
 * Sells a chosen number of uses of one booster for coins. The offer is the popup's state:
 * BeforeOpen fills it, Step changes its count, and Refresh derives the buttons and the total from
 * it. Buying or closing leads back to the start popup, while a lack of coins goes through
 * OfferCoins, which reopens this popup without a new offer.
 */
#include "game/shell/start_game/buy_booster_tool_popup.h"

#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"
#include "game/data/tables/game_data.h"
#include "game/shell/short_of_coins.h"
#include "game/shell/start_game/start_game_popup.h"

namespace Game {

COMPONENT(BuyBoosterToolPopup)

std::string BuyBoosterToolPopup::Id() const {
    return PageId::BuyBoosterToolPopup;
}

void BuyBoosterToolPopup::BeforeFirstOpen() {
    decreaseButton->AddListener([this] { Step(-1); });
    increaseButton->AddListener([this] { Step(1); });
    purchaseButton->AddListener([this] { Purchase(); });
}

void BuyBoosterToolPopup::BeforeOpen(const std::optional<BoosterOffer>& newOffer) {
    // Without a new offer the old one stays, with the count that the player had reached before he
    // went for coins.
    if (newOffer) offer = *newOffer;
    titleText->SetText(LocalizedText("txtTool_" + offer.ToolType + "_Name"));
    remarkText->SetText(LocalizedText("txtTool_" + offer.ToolType + "_Desc"));
    toolIcon->SetSprite(CommSprite::GetRewardSprite(offer.ToolType));
    Refresh();
}

void BuyBoosterToolPopup::Step(int by) {
    // Taps at either end leave the count within 1 and the maximum.
    offer.Count = std::clamp(offer.Count + by, 1, GameData::MaxBoosterToolCount);
    Refresh();
}

void BuyBoosterToolPopup::Refresh() {
    decreaseButton->Enable(offer.Count > 1);
    increaseButton->Enable(offer.Count < GameData::MaxBoosterToolCount);
    numberText->SetText(Fmt("×{0}", offer.Count));
    purchaseButton->Text()->SetText(Fmt("{0} +{1}", LocalizedText("txtBuy"), offer.Count));
    coinText->SetText(LocalizedNumber(offer.Price * offer.Count));
}

void BuyBoosterToolPopup::Purchase() {
    UserInfo& user = UserInfo::Instance();
    // Price is for one use: at 200 coins and a count of 3 the player needs 600.
    const int total = offer.Price * offer.Count;
    if (user.Coins() < total) return OfferCoins(*this);
    // Coins and uses both change before the save, so that neither is stored without the other.
    user.AddCoins(-total);
    user.AddFreeTool(offer.ToolType, offer.Count);
    SaveManager::Instance().Save();
    ICoinController::Current().RenewCoinToUI(true);
    BackToLevel(true);
}

void BuyBoosterToolPopup::CloseButtonClick() {
    BackToLevel(false);
}

void BuyBoosterToolPopup::BackToLevel(bool bought) {
    // Sets no level in the request, so the start popup keeps its game and the chosen multiplier.
    PopupManager::Instance().Enqueue(PageId::StartGamePopup,
                                     StartGameRequest{.BoughtBooster = bought ? offer.ToolType : ""});
    Close(!bought);
}

}  // namespace Game
