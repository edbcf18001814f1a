#include "game/tripeaks/rules/tri_peaks_table.h"

#include <algorithm>

#include "game/cards/card_numbers.h"
#include "game/data/reward_type.h"
#include "game/modes/game_ex.h"

namespace Game {

TriPeaksTable::TriPeaksTable(const ActiveLevel& level, Random& dice, std::vector<StreakEntity> streakStages)
    : dice(&dice),
      streakStages(std::move(streakStages)),
      numbers(level.CardNumbers.rbegin(), level.CardNumbers.rend()) {
    DealDesk(level.LevelData);
    const auto dealPile = [&](Cards cards, CardCategory category) {
        for (CardDataPtr& card : cards) card = std::make_shared<CardData>(*card);
        std::stable_sort(cards.begin(), cards.end(), [](const CardDataPtr& a, const CardDataPtr& b) {
            return a->SiblingIndex < b->SiblingIndex;
        });
        for (const CardDataPtr& card : cards) card->Category = category;
        return cards;
    };
    const auto number = [&](const CardDataPtr& card) {
        if (GameEx::IsNumberCard(*card)) card->Number = GetANumber();
    };
    waste = dealPile(level.LevelData.GetWasteCards(), CardCategory::Waste);
    std::for_each(waste.begin(), waste.end(), number);
    stock = dealPile(level.LevelData.GetStockCards(), CardCategory::Stock);
    std::for_each(stock.rbegin(), stock.rend(), number);
}

TriPeaksTable::TriPeaksTable(const TriPeaksTable& other)
    : dice(other.dice),
      streakStages(other.streakStages),
      numbers(other.numbers),
      desk(other.desk),
      waste(other.waste),
      stock(other.stock),
      freeCards(other.freeCards),
      steps(other.steps),
      bombMoves(other.bombMoves),
      cloudSuits(other.cloudSuits),
      scrolls(other.scrolls),
      lastX(other.lastX),
      viewLeft(other.viewLeft),
      run(other.run),
      stage(other.stage) {
    for (Cards* pile : {&desk, &waste, &stock})
        for (CardDataPtr& card : *pile) card = std::make_shared<CardData>(*card);
}

void TriPeaksTable::DealDesk(const LevelData& level) {
    int highest = 0;
    const Cards layout = level.GetDeskCards();
    for (const CardDataPtr& record : layout) {
        auto card = std::make_shared<CardData>(*record);
        Rules::OpenFreeRandomCard(layout, *card);
        highest = std::max(highest, card->SerialNo);
        if (GameEx::IsNumberCard(*card)) {
            card->Number = GetANumber();
            if (card->CardType == CardType::Increase)
                card->Number = CardNumbers::Add(card->Number, -card->Param(), true);
            if (card->CardType == CardType::Reduce)
                card->Number = CardNumbers::Add(card->Number, card->Param(), true);
            if (card->CardType == CardType::Larger) card->Number2 = GetANumber();
        }
        desk.push_back(card);
        lastX = std::max(lastX, card->Position[0]);
    }
    scrolls = level.IsScrollLevel;
    viewLeft = Rules::ViewLeft(desk, lastX);
    freeCards.resize(highest + 1);
    steps.resize(highest + 1);
    bombMoves.resize(highest + 1);
    for (const CardDataPtr& card : desk) freeCards[card->SerialNo] = !Rules::HasUpCards(desk, *card);
    cloudSuits = Rules::ChooseCloudSuits(desk);
}

int TriPeaksTable::GetANumber() {
    if (numbers.empty()) {
        numbers = CardNumbers::GenerateDeckNumbers(1);
        dice->Shuffle(numbers);
    }
    const int number = numbers.back();
    numbers.pop_back();
    return number;
}

bool TriPeaksTable::IsPartnerAvailable(const CardData& card) const {
    const CardDataPtr* partner = Rules::Find(desk, card.Param());
    return !partner || IsAvailable(**partner);
}

bool TriPeaksTable::CanPlay(const CardData& card) const {
    if (!IsAvailable(card)) return false;
    const bool isPartnerAvailable = card.CardType != CardType::Connected || IsPartnerAvailable(card);
    return Rules::CanEliminate(card, WasteTop(), isPartnerAvailable).IsAllowed;
}

TriPeaksTable::Cards TriPeaksTable::PlayableCards() const {
    Cards playable;
    for (const CardDataPtr& card : desk)
        if (CanPlay(*card)) playable.push_back(card);
    return playable;
}

bool TriPeaksTable::CanDraw() const {
    return !stock.empty() && !(WasteTop() && GameEx::IsWildCard(WasteTop()->CardType));
}

void TriPeaksTable::Play(CardDataPtr card) {
    const CardType type = card->CardType;
    if (type == CardType::Add) return TurnIntoStock(card);
    PlayOnWaste(card, type);
    TickTimeBombs();
}

void TriPeaksTable::PlayOnWaste(const CardDataPtr& card, CardType type) {
    if (!Rules::Eliminate(*card)) {
        waste.pop_back();
        if (waste.empty() && !stock.empty()) DrawTop();
        return;
    }
    AddStep(card.get());
    Leave(card);
    PutOnWaste(card);
    Reveal(card->BottomNodes);
    if (type == CardType::Connected) {
        if (const CardDataPtr* found = Rules::Find(desk, card->Param())) {
            const CardDataPtr partner = *found;
            Leave(partner);
            PutOnWaste(partner);
            Reveal(partner->BottomNodes);
        }
    }
    if (type == CardType::Scissors)
        for (const CardDataPtr& other : desk)
            if (other->CardType == CardType::Balloon) Rules::Eliminate(*other);
}

void TriPeaksTable::Draw() {
    run = 0;
    DrawTop();
    TickTimeBombs();
}

void TriPeaksTable::DrawTop() {
    const CardDataPtr card = stock.back();
    stock.pop_back();
    PutOnWaste(card);
    AddStep(nullptr);
}

void TriPeaksTable::UseWild() {
    PutOnWaste(NewStockCard(CardType::Wild));
}

void TriPeaksTable::PutOnWaste(const CardDataPtr& card) {
    card->Category = CardCategory::Waste;
    card->IsShow = true;
    waste.push_back(card);
}

void TriPeaksTable::AddStep(const CardData* except) {
    const int partner = except && except->CardType == CardType::Connected ? except->Param() : -1;
    for (auto place = desk.rbegin(); place != desk.rend(); ++place) {
        CardData& card = **place;
        if (&card == except || card.SerialNo == partner || !IsAvailable(card)) continue;
        ++steps[card.SerialNo];
        if (GameEx::IsNumberChangableCard(card)) card.Number = Rules::NextNumber(card, true);
        if (card.CardType == CardType::StepBomb && steps[card.SerialNo] >= Rules::BombLength) Bomb(card);
    }
}

void TriPeaksTable::TickTimeBombs() {
    for (const CardDataPtr& card : desk)
        if (card->CardType == CardType::TimeBomb && (IsAvailable(*card) || bombMoves[card->SerialNo] > 0) &&
            ++bombMoves[card->SerialNo] > TimeBombMoves)
            Bomb(*card);
}

void TriPeaksTable::Bomb(CardData& card) {
    card.CardType = CardType::Common;
    const int lost = std::min<int>(Rules::BombedCards, static_cast<int>(stock.size()));
    stock.erase(stock.begin(), stock.begin() + lost);
}

void TriPeaksTable::Leave(const CardDataPtr& card) {
    CountStreak(*card);
    TakeOff(card);
}

void TriPeaksTable::TakeOff(const CardDataPtr& card) {
    std::erase(desk, card);
    if (scrolls) viewLeft = Rules::ViewLeft(desk, lastX);
    FeedCloud(card->Number);
}

void TriPeaksTable::FeedCloud(int number) {
    const auto wanted = std::find(cloudSuits.begin(), cloudSuits.end(), CardNumbers::GetCardSuit(number));
    if (wanted == cloudSuits.end()) return;
    cloudSuits.erase(wanted);
    if (!cloudSuits.empty()) return;
    const auto found = std::find_if(desk.rbegin(), desk.rend(), [](const CardDataPtr& card) {
        return card->CardType == CardType::LockAndCloud;
    });
    if (found == desk.rend()) return;
    const CardDataPtr cloud = *found;
    std::erase(desk, cloud);
    Reveal(cloud->BottomNodes);
}

void TriPeaksTable::Reveal(const std::vector<int>& serials) {
    const Cards freed = Rules::FreedCards(desk, serials);
    for (const CardDataPtr& card : freed) freeCards[card->SerialNo] = true;
    for (const CardDataPtr& card : freed) FlipUp(card);
}

void TriPeaksTable::FlipUp(const CardDataPtr& card) {
    card->IsShow = true;
    switch (card->CardType) {
        case CardType::Add:
            TurnIntoStock(card);
            break;
        case CardType::Key:
        case CardType::Lock:
            RemoveKeyAndLock(card);
            break;
        case CardType::Random:
            Rules::DecideRandomCard(*card, *dice, [this] { return GetANumber(); });
            break;
        default:
            break;
    }
}

void TriPeaksTable::RemoveKeyAndLock(const CardDataPtr& item) {
    // A key and its lock that become free together are both turned; the first one takes the second along.
    if (std::find(desk.begin(), desk.end(), item) == desk.end()) return;
    const CardDataPtr partner = Rules::FindKeyPartner(desk, *item);
    if (!partner) return;
    TakeOff(item);
    TakeOff(partner);
    Reveal(item->BottomNodes);
    Reveal(partner->BottomNodes);
}

void TriPeaksTable::TurnIntoStock(const CardDataPtr& addCard) {
    for (int i = 0; i < addCard->Param(); ++i) stock.insert(stock.begin(), NewStockCard(CardType::Common));
    TakeOff(addCard);
    Reveal(addCard->BottomNodes);
}

CardDataPtr TriPeaksTable::NewStockCard(CardType type) {
    auto card = std::make_shared<CardData>();
    card->CardType = type;
    card->Category = CardCategory::Stock;
    if (GameEx::IsNumberCard(*card)) card->Number = GetANumber();
    return card;
}

void TriPeaksTable::CountStreak(const CardData& card) {
    if (streakStages.empty() || card.Number == 0) return;
    const StreakEntity& reward = streakStages[std::min(stage, streakStages.size() - 1)];
    if (++run < reward.Total) return;
    run = 0;
    ++stage;
    GiveReward(reward);
}

void TriPeaksTable::GiveReward(const StreakEntity& reward) {
    const bool isWild = reward.RewardType == RewardType::WildCard;
    if (!isWild && reward.RewardType != RewardType::OneCard) return;
    for (int i = 0; i < (isWild ? 1 : reward.RewardQuantity); ++i) {
        const int place = Rules::RandomStockPlace(static_cast<int>(stock.size()), *dice);
        stock.insert(stock.begin() + place, NewStockCard(isWild ? CardType::Wild : CardType::Common));
    }
}

}  // namespace Game
