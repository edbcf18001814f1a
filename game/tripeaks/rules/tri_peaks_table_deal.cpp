// How a level comes to lie on the table.

#include <algorithm>

#include "framework/core/reports/log.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/rules/rewards.h"
#include "game/tripeaks/rules/tri_peaks_table.h"

namespace Game {

namespace {

constexpr int CoinCards = 5, GemCards = 3;

// Records of the table's own, in the order in which they lie.
Cards TakePile(Cards cards, CardCategory category) {
    // Stable, so cards with an equal SiblingIndex keep the level's order.
    std::stable_sort(cards.begin(), cards.end(), [](const CardDataPtr& a, const CardDataPtr& b) {
        return a->SiblingIndex < b->SiblingIndex;
    });
    for (CardDataPtr& card : cards) {
        // The level's records stay untouched, and the same level can be dealt again.
        card = std::make_shared<CardData>(*card);
        card->Category = category;
    }
    return cards;
}

}  // namespace

// Numbers go to the desk first, then to the waste, then to the stock from its top card on.
TriPeaksTable::TriPeaksTable(const ActiveLevel& level, Random& dice, std::vector<StreakEntity> streakStages)
    : dice(&dice), streakStages(std::move(streakStages)), keysForSale(level.KeysInAddStockCard) {
    // Reversed because GetANumber takes from the back: 7, 20, 33 is stored as 33, 20, 7 and dealt
    // as 7 first.
    now.numbers.assign(level.CardNumbers.rbegin(), level.CardNumbers.rend());
    // Comes before the coins and gems, since it sizes the purses they fill.
    DealDesk(level.LevelData);
    DealCoins(GameEx::GetCardCoins(level));
    const auto number = [&](const CardDataPtr& card) {
        // Number cards in the stock lie face down until PutOnWaste shows them; other kinds are
        // open from the start.
        card->IsShow = card->Category == CardCategory::Waste || !GameEx::IsNumberCard(*card);
        if (GameEx::IsNumberCard(*card)) card->Number = GetANumber();
    };
    now.waste = TakePile(level.LevelData.GetWasteCards(), CardCategory::Waste);
    std::for_each(now.waste.begin(), now.waste.end(), number);
    now.stock = TakePile(level.LevelData.GetStockCards(), CardCategory::Stock);
    // Backwards, because the last card is the stock's top and must get the first of the numbers
    // left.
    std::for_each(now.stock.rbegin(), now.stock.rend(), number);
    // After the coins, so that gems can keep to cards without any.
    DealGems(GameEx::GetTotalTartgets(level));
}

void TriPeaksTable::DealDesk(const LevelData& level) {
    int highest = 0;
    const Cards layout = level.GetDeskCards();
    for (const CardDataPtr& record : layout) {
        auto card = std::make_shared<CardData>(*record);
        card->Category = CardCategory::Desk;
        Rules::OpenFreeRandomCard(layout, *card);
        highest = std::max(highest, card->SerialNo);
        if (GameEx::IsNumberCard(*card)) {
            card->Number = GetANumber();
            // A Larger card uses up two numbers of the row, which shifts what all later cards get.
            if (card->CardType == CardType::Larger) card->Number2 = GetANumber();
            // Here Param is an offset from the dealt number: with a Param of 2, Increase is moved
            // by -2 and Reduce by +2.
            if (card->CardType == CardType::Increase)
                card->Number = CardNumbers::Add(card->Number, -card->Param(), true);
            if (card->CardType == CardType::Reduce)
                card->Number = CardNumbers::Add(card->Number, card->Param(), true);
        }
        // Zero stands for not drawn yet, hence the range from 1. It is drawn once, and a level
        // without Random cards uses no dice for it.
        if (card->CardType == CardType::Random && fate == 0) fate = dice->Between(1, 1 << 30);
        now.desk.push_back(card);
        lastX = std::max(lastX, card->Position[0]);
    }
    scrolls = level.IsScrollLevel;
    now.viewLeft = Rules::ViewLeft(now.desk, lastX);
    // These lists are indexed by serial number, which may have gaps: serials 3, 7 and 12 need 13
    // entries.
    now.marks.resize(highest + 1);
    purses.resize(highest + 1);
    seconds.resize(highest + 1);
    // Needs the whole desk in place, as a covering card may come later in the layout than the one
    // it covers.
    for (const CardDataPtr& card : now.desk)
        now.marks[card->SerialNo].isFree = !Rules::HasUpCards(now.desk, *card);
    cloudSuits = Rules::ChooseCloudSuits(now.desk);
    now.cloudCollected.resize(cloudSuits.size());
}

int TriPeaksTable::GetANumber() {
    if (now.numbers.empty()) {
        Log::Debug("TriPeaksTable", "没有剩余牌,新增一副牌");
        // Never runs dry: once the level's own numbers are used up, a full shuffled deck follows.
        now.numbers = CardNumbers::GenerateDeckNumbers(1);
        dice->Shuffle(now.numbers);
    }
    const int number = now.numbers.back();
    now.numbers.pop_back();
    return number;
}

// Makes the card but leaves it to the caller to put it somewhere. The kind is set first, because
// it decides whether a number is used up and whether the card is open.
CardDataPtr TriPeaksTable::NewStockCard(CardType type) {
    auto card = std::make_shared<CardData>();
    card->CardType = type;
    card->Category = CardCategory::Stock;
    card->IsShow = !GameEx::IsNumberCard(*card);
    if (GameEx::IsNumberCard(*card)) card->Number = GetANumber();
    return card;
}

void TriPeaksTable::DealCoins(int coins) {
    if (coins <= 0) return;
    const std::vector<int> heaps = Rules::SpreadCoins(coins, CoinCards, *dice);
    auto heap = heaps.begin();
    // Starts with the desk's last card and ends when either the heaps or the cards run out.
    for (auto card = now.desk.rbegin(); card != now.desk.rend() && heap != heaps.end(); ++card)
        if ((*card)->CardType == CardType::Common) purses[(*card)->SerialNo].coins = *heap++;
}

void TriPeaksTable::DealGems(int gems) {
    if (gems <= 0) return;
    Cards plain;
    // Only Common cards without coins qualify, so no card carries both coins and gems.
    std::copy_if(now.desk.rbegin(), now.desk.rend(), std::back_inserter(plain), [&](const CardDataPtr& card) {
        return card->CardType == CardType::Common && Coins(*card) == 0;
    });
    if (plain.empty()) return Log::Error("TriPeaksTable", "无常规非金币牌,无法放置目标物");
    // With just two such cards the gems are spread over two heaps instead of three.
    const int count = std::min<int>(GemCards, static_cast<int>(plain.size()));
    if (count < GemCards)
        Log::Error("TriPeaksTable", "常规非金币牌数量为:{0},小于预期数量:{1}", count, GemCards);
    const std::vector<int> heaps = Rules::SpreadTargets(gems, count, *dice);
    for (int i = 0; i < count; ++i) purses[plain[i]->SerialNo].gems = heaps[i];
}

}  // namespace Game
