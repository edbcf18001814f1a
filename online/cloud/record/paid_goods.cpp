/*
 * Keeps a saved list of what each order brought, so that a cloud copy which replaces the player's
 * record still gets the goods it lacks. Add stores what an order changed, and BelongToAccount ties
 * orders without an owner to the current account. AddTo works on a copy and leaves the list alone,
 * while CarryOver also notes the copy's orders. Both must run before the copy replaces the
 * player's goods, because AddTo looks at what he owns now.
 */
#include "online/cloud/record/paid_goods.h"

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/player/user_info_ex.h"

namespace Game {

using namespace ExtensionHelper;

namespace {

void Put(FirebaseEntity& copy, const std::string& type, int more) {
    if (type == RewardType::Coin) {
        // Added in 64 bits and then clamped, as the sum of two large ints could overflow.
        copy.Coins = ClampToInt(int64_t(copy.Coins) + more);
    } else if (type == RewardType::Gem) {
        copy.Diamond = ClampToInt(int64_t(copy.Diamond) + more);
    } else {
        const auto tools = ToDic(copy.Remark, std::identity(), ParseInt);
        const auto tool = tools.find(type);
        // A missing, unreadable or negative number counts as 0. The new total is appended and the
        // old entry stays: `x:2` with 3 more becomes `x:2,x:5`, which TakeTools in merge.cpp reads
        // as 5.
        const int has = tool == tools.end() ? 0 : std::max(0, tool->second.value_or(0));
        copy.Remark += Fmt(",{0}:{1}", type, int64_t(has) + more);  // the largest number of a tool counts
    }
}

}  // namespace

void PaidGoods::Initial() {
    SaveManager::Instance().Register(*this);
    const ValueMap* saved = SaveManager::Instance().LoadSave(*this);
    if (saved && saved->contains("Orders"))
        Guard(SaveId(), [&] { ReadValue(saved->find("Orders")->second, orders); });
}

std::optional<ValueMap> PaidGoods::GetSaveData() {
    return ValueMap{{"Orders", ToValue(orders)}};
}

PaidGoods::Goods PaidGoods::Owned() {
    const UserInfo& user = UserInfo::Instance();
    Goods owned(user.FreeToolTimes().begin(), user.FreeToolTimes().end());
    owned[RewardType::Coin] = user.Coins();
    owned[RewardType::Gem] = user.Gems();
    return owned;
}

void PaidGoods::Add(const std::string& orderId, const Goods& before) {
    Order& order = orders[orderId];
    for (const auto& [type, count] : Owned()) {
        const auto earlier = before.find(type);
        // Only gains are kept: 10 coins before and 60 now give 50, a type not owned before counts
        // from 0, and what shrank is left out.
        const int more = count - (earlier == before.end() ? 0 : earlier->second);
        if (more > 0) order.Brought[type] = more;
    }
    // Until both records are compared, the account's copy may never get them.
    if (UserInfo::Instance().CheckUserData) BelongToAccount();
}

void PaidGoods::BelongToAccount() {
    const UserInfo& user = UserInfo::Instance();
    if (user.FacebookId.empty()) return;
    // An account once set stays, so a later change of account doesn't move older orders.
    for (auto& [id, order] : orders)
        if (order.Account.empty()) order.Account = UserInfoEx::GetKey(user);
}

std::string PaidGoods::Orders() const {
    std::vector<std::string> ids;
    for (const auto& [id, order] : orders) ids.push_back(id);
    return ToStr(ids);
}

// What he has spent already went with the progress that he gives up.
FirebaseEntity PaidGoods::AddTo(FirebaseEntity copy) const {
    const auto included = Split(copy.PaidOrders, ',');
    Goods paid;
    for (const auto& [id, order] : orders) {
        // An order without an account fits any copy, one with an account only the copy of that id.
        // Orders that the copy already names are skipped, so their goods aren't added twice.
        const bool isHis = order.Account.empty() || order.Account == copy.Id;
        if (!isHis || order.Brought.empty() || std::ranges::count(included, id)) continue;
        copy.PaidOrders += "," + id;
        for (const auto& [type, count] : order.Brought) paid[type] = ClampToInt(int64_t(paid[type]) + count);
    }
    const Goods owned = Owned();
    // The limit applies to the sum of all missing orders: if they brought 50 coins and 20 are
    // left, the copy gets 20.
    for (const auto& [type, count] : paid)
        if (const auto left = owned.find(type); left != owned.end() && left->second > 0)
            Put(copy, type, std::min(count, left->second));
    return copy;
}

FirebaseEntity PaidGoods::CarryOver(const FirebaseEntity& copy) {
    const FirebaseEntity whole = AddTo(copy);
    // Indexing creates an empty order for an id that is new here and leaves a known one as it is.
    for (const std::string& id : Split(whole.PaidOrders, ',')) orders[id];
    return whole;
}

}  // namespace Game
