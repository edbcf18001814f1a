// Lays the cards of a level out.

#include <algorithm>

#include "framework/core/extension_helper.h"
#include "framework/core/log.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_helper.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

namespace {

constexpr int CoinCards = 5, TargetCards = 3;

std::vector<CardDataPtr> BySibling(std::vector<CardDataPtr> cards) {
    std::stable_sort(cards.begin(), cards.end(), [](const CardDataPtr& a, const CardDataPtr& b) {
        return a->SiblingIndex < b->SiblingIndex;
    });
    return cards;
}

}  // namespace

// Numbers go to the desk first, then to the waste, then to the stock from its top card on.
void TriPeaksGame::GenerateBoard() {
    const ActiveLevel& level = CurrentLevel();
    _CardNumberList = level.CardNumbers;
    InitialDeskCards(level.LevelData);
    DealCoinCards();
    InitialWasteCards(level.LevelData);
    InitialStockCards(level.LevelData);
    const int gems = GameEx::GetTotalTartgets(level);
    gemContainer->SetActive(gems > 0);
    if (gems > 0) DealTargetCards();
    Log::Info(LogTag(),
              "卡牌总数:{0},桌牌数:{1},弃牌数:{2},备用牌数:{3},金币数:{4},目标物数:{5},关卡数据:{6}",
              level.LevelData.Cards.size(), _DeskNodes.size(), _WasteNodes.size(), _StockNodes.size(),
              GameEx::GetCardCoins(level), gems, level.LevelData);
    StartInLevel(GameStartAnim());
}

int TriPeaksGame::GetANumber() {
    if (_CardNumberList.empty()) {
        Log::Debug(LogTag(), "没有剩余牌,新增一副牌");
        _CardNumberList = CardNumbers::GenerateDeckNumbers(1);
        CommHelper::RandomSort(_CardNumberList);
    }
    const int number = _CardNumberList.front();
    _CardNumberList.erase(_CardNumberList.begin());
    return number;
}

void TriPeaksGame::DealNumber(CardData& data) {
    if (!GameEx::IsNumberCard(data)) return;
    data.Number = GetANumber();
    if (data.CardType == CardType::Larger) data.Number2 = GetANumber();
    if (!GameEx::IsNumberChangableCard(data)) return;
    const int offset = data.CardType == CardType::Increase ? -data.Param() : data.Param();
    data.Number = CardNumbers::Add(data.Number, offset, true);
}

void TriPeaksGame::InitialDeskCards(const LevelData& level) {
    lastX = 0;
    const std::vector<CardDataPtr> cards = level.GetDeskCards();
    for (const CardDataPtr& data : cards) {
        Rules::OpenFreeRandomCard(cards, *data);
        DealNumber(*data);
        if (data->CardType != CardType::Common)
            Log::Info(LogTag(), "卡牌[{0}]类型:{1},参数:{2}", data->SerialNo, data->CardType,
                      ExtensionHelper::ToStr(data->NodeParams));
        lastX = std::max(lastX, data->Position[0]);
        AddToDesk(data);
    }
    if (_CloudLock) _CloudLock->SetSuits(Rules::ChooseCloudSuits(Desk()));
    for (CardItem* card : _DeskNodes) card->SetInteractable(card->IsAvailable());
}

CardItem& TriPeaksGame::AddToDesk(const CardDataPtr& data) {
    data->Category = CardCategory::Desk;
    CardPropertyBase* overlay = GenerateCardProperty(data->CardType);
    if (auto* cloudLock = dynamic_cast<CardPropertyCloudLock*>(overlay)) _CloudLock = cloudLock;
    CardItem& card = GenerateCard(data, *boardContent, overlay, &board);
    card.GetNode().sortOrder = 2 * data->SiblingIndex;  // room for ropes between them
    card.SetClick([this](CardItem& clicked) { ClickDeskCard(clicked); });
    _DeskNodes.push_back(&card);
    return card;
}

void TriPeaksGame::InitialWasteCards(const LevelData& level) {
    for (const CardDataPtr& data : BySibling(level.GetWasteCards())) {
        data->Category = CardCategory::Waste;
        DealNumber(*data);
        AddToWastePile(GenerateCard(data, *wasteContainer));
    }
}

void TriPeaksGame::InitialStockCards(const LevelData& level) {
    const std::vector<CardDataPtr> cards = BySibling(level.GetStockCards());
    for (auto data = cards.rbegin(); data != cards.rend(); ++data) {
        (*data)->Category = CardCategory::Stock;
        DealNumber(**data);
        AddToStock(GenerateCard(*data, *stockContainer), 0);
    }
}

void TriPeaksGame::DealCoinCards() {
    const int coins = GameEx::GetCardCoins(CurrentLevel());
    if (coins <= 0) return;
    const std::vector<int> heaps = Rules::SpreadCoins(coins, CoinCards, Dice());
    auto heap = heaps.begin();
    for (auto card = _DeskNodes.rbegin(); card != _DeskNodes.rend() && heap != heaps.end(); ++card)
        if ((*card)->Data->CardType == CardType::Common) (*card)->AddCoins(*heap++);
}

void TriPeaksGame::DealTargetCards() {
    Pile plain;
    std::copy_if(_DeskNodes.rbegin(), _DeskNodes.rend(), std::back_inserter(plain), [](const CardItem* card) {
        return card->Data->CardType == CardType::Common && card->Coins() == 0;
    });
    if (plain.empty()) return Log::Error(LogTag(), "无常规非金币牌,无法放置目标物");
    const int count = std::min<int>(TargetCards, static_cast<int>(plain.size()));
    if (count < TargetCards)
        Log::Error(LogTag(), "常规非金币牌数量为:{0},小于预期数量:{1}", count, TargetCards);
    const std::vector<int> heaps =
        Rules::SpreadTargets(GameEx::GetTotalTartgets(CurrentLevel()), count, Dice());
    for (int i = 0; i < count; ++i) plain[i]->AddTarget(heaps[i]);
}

// With a wild card on the waste the player sees where it may take him.
void TriPeaksGame::DeskCardAnimArrow() {
    const bool isWild = !_WasteNodes.empty() && GameEx::IsWildCard(_WasteNodes.back()->Data->CardType);
    for (CardItem* card : _DeskNodes) card->AnimArrow(isWild && CanPlay(*card));
}

}  // namespace Game
