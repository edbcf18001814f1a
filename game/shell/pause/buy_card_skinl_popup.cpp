/*
 * Shows one card skin on sample cards and sells it for coins. BeforeOpen stores the offer that
 * Purchase later uses, and both a purchase and the close button queue the pause menu before
 * closing.
 */
#include "game/shell/pause/buy_card_skinl_popup.h"

#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"
#include "game/data/tables/res_path.h"
#include "game/shell/short_of_coins.h"

namespace Game {

COMPONENT(BuyCardSkinlPopup)

namespace {
constexpr int Samples[] = {27, 20, 12};  // ace of spades, seven of diamonds, queen of hearts
}

std::string BuyCardSkinlPopup::Id() const {
    return PageId::BuyCardSkinlPopup;
}

void BuyCardSkinlPopup::BeforeFirstOpen() {
    purchaseButton->AddListener([this] { Purchase(); });
}

void BuyCardSkinlPopup::BeforeOpen(const std::optional<CardSkinOffer>& newOffer) {
    if (newOffer) offer = *newOffer;
    purchaseButton->Text()->SetText(LocalizedNumber(CardManager::CardSkinCost));
    // The samples repeat when there are more than three cards: a fourth shows 27 again and a fifth
    // shows 20.
    for (size_t i = 0; i < cards.size(); ++i)
        if (offer.IsFront)
            cards[i]->ShowFace(offer.Skin, Samples[i % std::size(Samples)]);
        else
            cards[i]->ShowBack(offer.Skin);
}

void BuyCardSkinlPopup::Purchase() {
    UserInfo& user = UserInfo::Instance();
    // Leaves before anything has changed, so neither coins nor skin are touched when the player
    // has too little.
    if (user.Coins() < CardManager::CardSkinCost) return OfferCoins(*this);
    user.AddCoins(-CardManager::CardSkinCost);
    CardManager::Instance().PurchaseSkin(offer.Skin.Id, offer.IsFront);
    // Comes after both the payment and the unlocking, so that one save holds the two together.
    SaveManager::Instance().Save();
    ICoinController::Current().RenewCoinToUI(true);
    CommHelper::PlayAudio(ResPath::LightShine);
    PopupManager::Instance().Enqueue(PageId::PauseInGamePopup);
    Close(false);
}

void BuyCardSkinlPopup::CloseButtonClick() {
    PopupManager::Instance().Enqueue(PageId::PauseInGamePopup);
    Close(true);
}

}  // namespace Game
