#pragma once

#include "engine/basics/event.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/data/tables/game_data.h"
#include "shop/offers/offer.h"

namespace Game {

namespace PageId {
inline constexpr auto PiggyBankPopup = "PiggyBankPopup";
}

struct PiggyBankParameters {
    std::string ProductId;
    int LevelInterval = 0;
    int MaxCoins = 0;
    int CoinIncreaseUnit = 0;
};

// A pig that gets coins with every new level that is won, and sells what is in it. Once bought, it comes back
// some levels later; after the last level, with the next start of the game.
class PiggyBankManager final : public Offer, public ISaveable, public SingleInstanceBase<PiggyBankManager> {
public:
    struct PiggyBankContext {
        int CurrentCoin = 0;
        int CoinsBefore = 0;  // the last level that was won
        bool HasMaxedOut = false;
        bool HasPopup = false;  // the full pig has offered itself
        bool HasPurchased = false;
        int NextStartLevel = 0;  // after a purchase
        Game::Product Product;
        PiggyBankParameters Parameters;
        bool HasLoadData = false;
    };

    PiggyBankContext Context;
    Event<> OnPurchased;

    void Start() override;
    void Initial(const PiggyBankParameters& parameters);
    bool HasStart() const { return hasStart; }
    bool HasValid() const { return hasStart; }

    void AddLevel(const LevelCompletedData& level) override;
    void AddCoins();
    void AfterPurchased();
    // What is sold now: exactly what is in the pig. None while it is away.
    Product GetProduct();
    // How much more one gets than for the same money in the store, in per cent; 0 when it is not worth a
    // word.
    int GetPigyyDiscount() const;

    std::string SaveId() const override { return "PiggyBankManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadData();
    bool IsAway() const;
    bool FindProduct();

    bool hasStart = false;
    int _InitialCoins = 0;  // with which it comes back
};

}  // namespace Game
