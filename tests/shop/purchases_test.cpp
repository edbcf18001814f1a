/*
 * Checks what happens when the store reports a finished purchase: the goods are granted once per
 * order, offers hear of it before the game is saved, and only a save that works settles the order.
 * Most tests pass the same small bundle to DealWhenPurchaseSuccess and read the result from
 * UserInfo, the ledger file or a save callback. The rest cover promised products and the price
 * that is shown.
 */
#include "engine/platform/atomic_file.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info.h"
#include "shop/ads_purchases/billing/iap_manager.h"
#include "shop/ads_purchases/billing/purchase_book.h"
#include "shop/ads_purchases/billing/purchase_outcome.h"
#include "tests/game_data/game_test.h"

using namespace Game;
using IAP::IAPManager;
using IAP::ProductEntity;

namespace {

class Purchases : public GameTest {
protected:
    Purchases() {
        bundle.ProductId = "bundle";
        bundle.SkuId = "sku";
        bundle.Price = 5;
        bundle.Coins = 100;
        bundle.Tools = {{"WildCard", 2}};
    }

    UserInfo& user = UserInfo::Instance();
    ProductEntity bundle;
};

}  // namespace

TEST_F(Purchases, BringTheGoodsOnceAnOrder) {
    const int before = user.Coins();
    bundle.Tools["NobodyKnowsThis"] = 7;
    std::string receipts;
    // Gathers the values of all parameters of all events, so that the receipt is found under
    // whatever name it might be reported.
    EventLog::Instance().OnEvent.push_back([&](const EventEntity& event) {
        for (const auto& [name, value] : event.GetAllParameters()) receipts += value.ToString();
    });
    struct Case {
        const char* order;
        int coins, tools;
    };
    // Order "a" is repeated both at once and after "b", so remembering just the latest order
    // wouldn't be enough. The two different orders cost 5 each, which makes the Costs of 10 below.
    for (const auto& [order, coins, tools] :
         {Case{"a", 100, 2}, {"a", 100, 2}, {"b", 200, 4}, {"a", 200, 4}}) {
        CommHelper::DealWhenPurchaseSuccess(
            bundle, {.OrderId = order, .SkuId = "sku", .Receipt = "secret", .Source = ""});
        EXPECT_EQ(user.Coins(), before + coins) << order;
        EXPECT_EQ(user.GetFreeToolTimes("WildCard"), tools) << order;
    }
    EXPECT_EQ(user.GetFreeToolTimes("NobodyKnowsThis"), 0);
    EXPECT_EQ(user.Costs, Decimal(10));
    EXPECT_EQ(receipts.find("secret"), receipts.npos);
}

TEST_F(Purchases, OfOffersAreInTheSameWrite) {
    struct Offer final : ISaveable {
        std::string SaveId() const override { return "Offer"; }
        std::optional<ValueMap> GetSaveData() override { return ValueMap{{"bought", bought}}; }
        bool bought = false;
    };
    // Both are static because the hub and the save manager still refer to them after this function
    // ends, and because the lambdas capture nothing.
    static Offer offer;
    static bool grantedMeanwhile;
    SaveManager::Instance().Register(offer);
    MessageHub::Instance().AddListener(MessageId::Purchase, [](const Args& data) {
        offer.bought = Arg<ProductEntity>(data, 0).ProductId == "bundle";
    });
    // Notes at each save whether the offer already knew of the purchase. If the broadcast came
    // after the save, this would stay false.
    SaveManager::Instance().AfterSave.push_back([] { grantedMeanwhile = offer.bought; });
    CommHelper::DealWhenPurchaseSuccess(bundle,
                                        {.OrderId = "c", .SkuId = "sku", .Receipt = "", .Source = ""});
    EXPECT_TRUE(grantedMeanwhile);
}

TEST_F(Purchases, AreSettledOnlyOnceTheyAreSaved) {
    const std::filesystem::path ledger = Paths::Device() / "billing";
    std::filesystem::create_directories(ledger.parent_path());
    WriteFileAtomically(ledger, R"([{"orderId": "d", "productId": "sku", "purchaseState": 0}])");
    PurchaseBook::Instance().Initial();
    IAPManager::Instance().Initial({std::make_shared<ProductEntity>(bundle)}, "");
    const int before = user.Coins();
    struct Case {
        bool canSave;
        const char* state;
    };
    // While saving is off, the goods are given but the state stays 0, so the same order can be
    // reported again. The first round that can save moves it to 2. Over all three rounds the coins
    // rise by 100 just once.
    for (const auto& [canSave, state] : {Case{false, ":0"}, {false, ":0"}, {true, ":2"}}) {
        SaveManager::Instance().EnableSave = canSave;
        CommHelper::DealWhenPurchaseSuccess(bundle,
                                            {.OrderId = "d", .SkuId = "sku", .Receipt = "", .Source = ""});
        std::string orders = ReadWholeFile(ledger).value_or("");
        std::erase(orders, ' ');
        EXPECT_NE(orders.find("\"purchaseState\"" + std::string(state)), orders.npos) << orders;
        EXPECT_EQ(user.Coins(), before + 100);
    }
}

TEST_F(Purchases, GiveWhatWasOnOffer) {
    PurchaseBook& book = PurchaseBook::Instance();
    EXPECT_EQ(book.Promised("sku"), nullptr);
    book.Promise(bundle);
    // The book must have kept a copy, so this later change doesn't reach what was promised.
    bundle.Coins = 1;
    EXPECT_EQ(book.Promised("sku")->Coins, 100);
}

TEST_F(Purchases, ShowTheStoresPriceInKnownCurrencies) {
    struct Case {
        const char *text, *currency, *shown, *code;
    };
    // The euro price is shown just as the store wrote it. The unknown currency, the missing text
    // and the missing code fall back to the bundle's own Price of 5 in dollars, and the store's
    // dollar price comes out as $5 as well.
    for (const auto& [text, currency, shown, code] : {Case{"4,99 €", "EUR", "4,99 €", "EUR"},
                                                      {"US$ 4.90", "USD", "$5", "USD"},
                                                      {"4.99 XYZ", "XYZ", "$5", "USD"},
                                                      {"", "EUR", "$5", "USD"},
                                                      {"4,99 €", "", "$5", "USD"}}) {
        IAPManager::Instance().LocalPriceInfoSet["sku"] = {.SkudId = "sku",
                                                           .LocalPrice = {},
                                                           .LocalPriceString = text,
                                                           .CurrencyCode = currency,
                                                           .CurrencySymbol = ""};
        const IAP::LocalPriceInfo price = CommHelper::GetLocalPrice(bundle);
        EXPECT_EQ(price.LocalPriceString, shown) << text;
        EXPECT_EQ(price.CurrencyCode, code) << text;
    }
}
