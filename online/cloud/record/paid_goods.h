#pragma once

#include <map>

#include "engine/basics/record.h"
#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "online/cloud/record/firebase_entity.h"

namespace Game {

// What the player has paid for, by order. Each copy of his record in the cloud names the orders whose goods
// are in it. One that he takes in place of his own gets what is left of the others.
class PaidGoods final : public ISaveable, public SingleInstanceBase<PaidGoods> {
public:
    using Goods = std::map<std::string, int>;

    void Initial();

    // Of all that orders bring, what another copy replaces.
    static Goods Owned();
    // `before` is what the player owned before this order.
    void Add(const std::string& orderId, const Goods& before);
    // From now on, no other account gets them.
    void BelongToAccount();

    std::string Orders() const;
    // The copy as the player would get it.
    FirebaseEntity AddTo(FirebaseEntity copy) const;
    // The same, for good.
    FirebaseEntity CarryOver(const FirebaseEntity& copy);

    std::string SaveId() const override { return "PaidGoods"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    struct Order {
        Goods Brought;  // nothing when another computer knows
        std::string Account;
        RECORD(Brought, Account)
    };

    std::map<std::string, Order> orders;
};

}  // namespace Game
