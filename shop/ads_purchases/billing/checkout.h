#pragma once

#include "framework/core/result_entity.h"
#include "framework/ui/pages/popup.h"
#include "game/data/tables/game_data.h"

namespace Pellam::IAP {

// Where a popup sells for money. It covers the popup while the player pays and tells how that ended, once.
// The goods are granted in any case, also when the popup has closed meanwhile.
class Checkout {
public:
    using Ended = std::function<void(const ProductEntity& product, bool bought)>;

    // `goods` is what the reports call them.
    Checkout(Popup& popup, Ended ended, const char* goods = "商品")
        : popup(popup), ended(std::move(ended)), goods(goods) {}

    void Open();   // in the popup's BeforeOpen
    void Close();  // in its BeforeClose
    void Buy(const Game::Product& product);

private:
    void AfterFailure(const ResultEntity& result);
    void End(bool bought);

    Popup& popup;
    const Ended ended;
    const char* const goods;
    Game::Product underWay;
    int purchased = 0, failed = 0;
};

}  // namespace Pellam::IAP
