/*
 * Decides which cards fit, what a hit does to a card and which cards lie over or under it, working
 * only on what is passed in. Cards name their neighbours by serial number, and a serial counts
 * only while Find sees it in the desk list; removing a card from the list is what frees those
 * below. IsAvailable comes before the CanEliminate that takes the waste's top card, and Eliminate
 * then changes the card but not the list.
 */
#include "game/tripeaks/rules/rules.h"

#include <algorithm>
#include <unordered_set>

#include "framework/core/reports/log.h"
#include "game/cards/card_numbers.h"
#include "game/modes/game_ex.h"

namespace Game::Rules {

namespace {

void SetParam(CardData& card, int value) {
    if (card.NodeParams.empty()) card.NodeParams.push_back(0);
    card.NodeParams.front() = value;
}

Cards Walk(const Cards& desk, const CardDataPtr& from, std::vector<int> CardData::*cover) {
    Cards found{from};
    std::unordered_set<int> seen{from->SerialNo};
    // The list grows while it is walked, hence the index: push_back would invalidate iterators.
    // `seen` keeps a card reached by two ways from appearing twice.
    for (size_t i = 0; i < found.size(); ++i)
        for (const int serial : (*found[i]).*cover)
            if (const CardDataPtr* card = Find(desk, serial); card && seen.insert(serial).second)
                found.push_back(*card);
    return found;
}

}  // namespace

Match CanEliminate(const CardData& desk, const CardData& compare) {
    using Numbers = CardNumbers;
    // Before the colour test, so that a wild card on the waste takes Smaller cards of either
    // colour.
    if (compare.CardType == CardType::Wild) return {true};
    if ((desk.CardType == CardType::Smaller || compare.CardType == CardType::Smaller) &&
        !Numbers::IsSameColor(desk.Number, compare.Number)) {
        Log::Info("TriPeaksGame", "小牌必须同颜色才可消除");
        return {};
    }
    const bool isLarger = desk.CardType == CardType::Larger;
    // For each number of the waste card, the desk card's first number is tried before its second;
    // only the second sets IsNumber2.
    if (Numbers::IsAdjacent(desk.Number, compare.Number)) return {true};
    if (isLarger && Numbers::IsAdjacent(desk.Number2, compare.Number)) return {true, true};
    if (compare.CardType != CardType::Larger) return {};
    if (Numbers::IsAdjacent(desk.Number, compare.Number2)) return {true};
    if (isLarger && Numbers::IsAdjacent(desk.Number2, compare.Number2)) return {true, true};
    return {};
}

bool IsAvailable(const CardData& card, bool isCovered, bool isInView) {
    if (!card.IsShow) return false;
    switch (card.CardType) {
        case CardType::Key:
        case CardType::Lock:
        case CardType::LockAndCloud:
        case CardType::Balloon:
            return false;
        default:
            break;
    }
    if (card.Category != CardCategory::Desk) return true;
    // Cover and view matter on the desk alone, and `isCovered` has no effect on a card without
    // UpNodes.
    return !(isCovered && !card.UpNodes.empty()) && isInView;
}

Match CanEliminate(const CardData& desk, const CardData* wasteTop, bool isPartnerAvailable) {
    // An empty waste refuses even wild and Add cards, which otherwise go without comparing
    // numbers.
    if (!wasteTop) return {};
    if (GameEx::IsWildCard(desk.CardType) || desk.CardType == CardType::Add) return {true};
    if (desk.CardType == CardType::Connected && !isPartnerAvailable) return {};
    return CanEliminate(desk, *wasteTop);
}

bool Eliminate(CardData& card) {
    if (!GameEx::NeedEliminateMulitiTimes(card) && card.CardType != CardType::Random) return true;
    // Three hits become two, and so on; the last one turns the card into a Common card that still
    // lies there, so it takes one more play to remove it.
    const int hitsLeft = GameEx::HitsToTake(card) - 1;
    if (hitsLeft > 0)
        card.NodeParams.front() = hitsLeft;
    else
        card.CardType = CardType::Common;
    return false;
}

int NextNumber(const CardData& card, bool increase) {
    // True when kind and direction agree: an Increase card goes up by a move and down when it is
    // taken back, a Reduce card the other way round.
    const bool rises = (card.CardType == CardType::Increase) == increase;
    return CardNumbers::Add(card.Number, rises ? 1 : -1, true);
}

void DecideRandomCard(CardData& card, Random& dice, const std::function<int()>& getANumber) {
    // Of 50 values, 10 give Wild, 10 Add, 5 each Obstacle, Increase and Reduce, and 15 Common.
    // Only the last four kinds ask for a number.
    const int chance = dice.Between(0, 49);
    if (chance <= 9) {
        card.CardType = CardType::Wild;
    } else if (chance <= 19) {
        card.CardType = CardType::Add;
        SetParam(card, dice.Between(1, 5));
    } else {
        card.Number = getANumber();
        card.CardType = chance <= 24   ? CardType::Obstacle
                        : chance <= 29 ? CardType::Increase
                        : chance <= 34 ? CardType::Reduce
                                       : CardType::Common;
        if (card.CardType == CardType::Obstacle) SetParam(card, 1);
    }
}

void OpenFreeRandomCard(const Cards& desk, CardData& card) {
    if (card.CardType != CardType::Random || !card.IsShow || HasUpCards(desk, card)) return;
    Log::Info("TriPeaksGame", "开局可消除的随机牌转为万能牌");
    card.CardType = CardType::Wild;
}

// The pointer leads into the list and is lost when the list changes.
const CardDataPtr* Find(const Cards& desk, int serialNo) {
    for (const CardDataPtr& card : desk)
        if (card->SerialNo == serialNo) return &card;
    return nullptr;
}

bool HasUpCards(const Cards& desk, const CardData& card) {
    return std::any_of(card.UpNodes.begin(), card.UpNodes.end(),
                       [&](int serial) { return Find(desk, serial); });
}

Cards FindDownCards(const Cards& desk, const CardDataPtr& card) {
    return Walk(desk, card, &CardData::BottomNodes);
}

Cards FindUpCards(const Cards& desk, const CardDataPtr& card) {
    return Walk(desk, card, &CardData::UpNodes);
}

Cards FreedCards(const Cards& desk, const std::vector<int>& serials) {
    Cards freed;
    // The card that left must be out of `desk` already, or it still covers the others.
    for (const CardDataPtr& card : desk)
        if (std::find(serials.begin(), serials.end(), card->SerialNo) != serials.end() &&
            !HasUpCards(desk, *card))
            freed.push_back(card);
    return freed;
}

CardDataPtr FindKeyPartner(const Cards& desk, const CardData& item) {
    const CardType wanted = item.CardType == CardType::Key ? CardType::Lock : CardType::Key;
    // From the end, so of several free partners with the same Param(1) the last in the layout is
    // taken.
    for (auto card = desk.rbegin(); card != desk.rend(); ++card)
        if ((*card)->CardType == wanted && (*card)->IsShow && (*card)->Param(1) == item.Param(1) &&
            !HasUpCards(desk, **card))
            return *card;
    return nullptr;
}

std::vector<CardSuit> ChooseCloudSuits(const Cards& desk) {
    const auto cloud = std::find_if(desk.begin(), desk.end(), [](const CardDataPtr& card) {
        return card->CardType == CardType::LockAndCloud;
    });
    if (cloud == desk.end()) return {};
    const Cards under = FindDownCards(desk, *cloud);
    OrderedMap<CardSuit, int> counts;
    // `under` includes the cloud card itself, so neither it nor what it covers is counted.
    for (const CardDataPtr& card : desk)
        if (std::find(under.begin(), under.end(), card) == under.end())
            ++counts[CardNumbers::GetCardSuit(card->Number)];

    std::vector<CardSuit> suits;
    for (const auto& [suit, count] : counts)
        if (suits.size() < CloudSuitCount) suits.push_back(suit);
    // Repeats a suit only as often as it was counted: counts of 4 and 1 give one of each, then the
    // first again. Few cards may yield fewer than three.
    for (const auto& [suit, count] : counts)
        for (int i = 1; i < count && suits.size() < CloudSuitCount; ++i) suits.push_back(suit);
    return suits;
}

float CalculateStockCardPosX(int index, int count, float first, float padding) {
    // Below the twentieth card from the top, all share one place.
    return first - padding * static_cast<float>(std::min(19, count - 1 - index));
}

int RandomStockPlace(int count, Random& dice) {
    // 20 cards give places 5 to 19.
    return count == 0 ? 0 : dice.Between(count / 4, count - 1);
}

float ViewLeft(const Cards& desk, float lastX) {
    float firstX = lastX;
    for (const CardDataPtr& card : desk) firstX = std::min(firstX, card->Position[0]);
    // With lastX 2000, a leftmost card at 500 gives 300; one at 1500 gives 1000, the limit. An
    // empty desk gives the limit too.
    return std::min(firstX - ScrollMargin, lastX + ScrollMargin - ViewWidth);
}

bool IsInView(const CardData& card, float viewLeft) {
    constexpr float cardWidth = 190;
    const float half = cardWidth / 2 * card.Scale[0];
    // The card must be in view with its whole scaled width.
    return card.Position[0] - half >= viewLeft && card.Position[0] + half <= viewLeft + ViewWidth;
}

}  // namespace Game::Rules
