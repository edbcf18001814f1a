/*
 * Shows the product on sale and turns the player's choice into an error code for the caller. The
 * buy button gives an empty code, the cancel button and the back key give Cancel, and the fail
 * button gives Refused. They all meet in Answer, which passes on the first choice and drops later
 * ones.
 */
#include "shop/ads_purchases/billing/sandbox/purchase_sheet.h"

#include "engine/input/keys.h"
#include "engine/motion/tween.h"
#include "framework/core/result_entity.h"
#include "framework/ui/widgets/sprite_sheet_manager.h"
#include "game/rewards/collect_reward_context.h"
#include "shop/ads_purchases/billing/purchase_book.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"

namespace Pellam::IAP {

COMPONENT(PurchaseSheet)

void PurchaseSheet::Open(const std::string& sku, std::function<void(const std::string&)> newAnswered) {
    answered = std::move(newAnswered);
    buyButton->AddListener([this] { Answer(""); });
    cancelButton->AddListener([this] { Answer(ErrorCode::Cancel); });
    failButton->AddListener([this] { Answer(Refused); });

    const Game::Product product = Game::PurchaseBook::Instance().Promised(sku);
    // The sku stands in for an unknown product, and the number of coins for a product without a
    // name.
    nameText->SetText(!product ? sku
                      : product->ProductName.empty()
                          ? Game::RewardNumber(Game::RewardType::Coin, product->Coins)
                          : Game::CommHelper::GetProductText(product->ProductName));
    priceText->SetText(product ? Game::CommHelper::GetLocalPrice(*product).LocalPriceString : "");
    const Sprite* image =
        product ? SpriteSheetManager::GetSprite(SpriteSheetManager::Iap, product->ImageName) : nullptr;
    // Without a sprite the picture keeps what the template gave it.
    if (image) picture->SetSprite(image);

    // The template's position is the goal, so it is read before the paper is moved 900 away to
    // slide back in.
    const Vec2 place = paper->AnchoredPosition();
    paper->SetAnchoredPosition(place - Vec2{0, 900});
    Tweens::MoveAnchored(*paper, place, 0.3f).SetEase(Ease::OutCirc);
}

void PurchaseSheet::OnFrame() {
    if (!Keys::BackWentDown()) return;
    Keys::TakeBack();
    Answer(ErrorCode::Cancel);
}

// Once: the sheet is gone before the store answers.
void PurchaseSheet::Answer(const std::string& errorCode) {
    // Emptying `answered` first makes a second press find null; the local copy is still callable
    // after the node is destroyed.
    const auto answer = std::exchange(answered, nullptr);
    if (!answer) return;
    GetNode().Destroy();
    answer(errorCode);
}

}  // namespace Pellam::IAP
