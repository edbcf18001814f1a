// Lays the cards of a level out.

#include "framework/core/extension_helper.h"
#include "framework/core/reports/log.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

void TriPeaksGame::GenerateBoard() {
    const ActiveLevel& level = CurrentLevel();
    // The table comes first: the loops, the star progress and the start animation below read it.
    // StreakStages asks the streak widget, which has to be set up by then.
    _Table.emplace(level, Dice(), StreakStages());
    _Table->KeepHistory();
    for (const CardDataPtr& data : _Table->Desk()) {
        if (data->CardType != CardType::Common)
            Log::Info(LogTag(), "卡牌[{0}]类型:{1},参数:{2}", data->SerialNo, data->CardType,
                      ExtensionHelper::ToStr(data->NodeParams));
        AddToDesk(data);
    }
    // AddToDesk notes the cloud lock while it builds the overlays, so the suits can be set only
    // after the desk loop.
    if (_CloudLock) _CloudLock->SetSuits(_Table->CloudSuits());
    for (const CardDataPtr& data : _Table->Waste()) PutOnWaste(GenerateCard(data, *wasteContainer));
    for (const CardDataPtr& data : _Table->Stock()) AddToStock(data);
    // With a duration of 0 the fan takes its place at once.
    UpdateStockCardsPosition(0);
    // A scroll still running would pull the board away from the position set next.
    Tweens::Kill(*boardContent);
    boardX = BoardX();
    boardContent->SetLocalPosition({boardX, boardContent->LocalPosition().y});
    Tweens::Kill(*scrollLeft);
    scrollLeft->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    scrollLeft->SetActive(showsScrollArrow = false);

    starProgressWidget->Begin(static_cast<int>(_Table->Desk().size()));
    StartInLevel(starProgressWidget->GameOverAnim());
    const int gems = GameEx::GetTotalTartgets(level);
    gemContainer->SetActive(gems > 0);
    Log::Info(LogTag(),
              "卡牌总数:{0},桌牌数:{1},弃牌数:{2},备用牌数:{3},金币数:{4},目标物数:{5},关卡数据:{6}",
              level.LevelData.Cards.size(), _Table->Desk().size(), _Table->Waste().size(),
              _Table->Stock().size(), GameEx::GetCardCoins(level), gems, level.LevelData);
    StartInLevel(GameStartAnim());
}

// Without an active streak widget the table gets no stages. Otherwise stage i belongs to the i-th
// streak id of the level.
std::vector<StreakEntity> TriPeaksGame::StreakStages() const {
    std::vector<StreakEntity> stages;
    if (!streakProgressWidget->IsActive()) return stages;
    for (size_t i = 0; i < CurrentLevel().Config.StreakIds.size(); ++i)
        stages.push_back(GameEx::GetStreakInfo(CurrentLevel(), static_cast<int>(i)));
    return stages;
}

CardItem& TriPeaksGame::AddToDesk(const CardDataPtr& data) {
    CardPropertyBase* overlay = GenerateCardProperty(data->CardType);
    if (auto* cloudLock = dynamic_cast<CardPropertyCloudLock*>(overlay)) _CloudLock = cloudLock;
    CardItem& card = GenerateCard(data, *boardContent, overlay);
    // Sibling indices 3 and 4 become 6 and 8, which leaves 7 free.
    card.GetNode().sortOrder = 2 * data->SiblingIndex;  // room for ropes between them
    card.SetClick([this](CardItem& clicked) { ClickDeskCard(clicked); });
    return card;
}

CardItem& TriPeaksGame::AddToStock(const CardDataPtr& data) {
    CardItem& card = GenerateCard(data, *stockContainer);
    // Whichever card of the fan is hit, the click goes to the stock as a whole.
    card.SetClick([this](CardItem&) { ClickStockCard(); });
    card.SetInteractable(true);
    return card;
}

// The order of the cards is kept; callers that step a position or a delay from view to view rely
// on it. The pointers are only borrowed.
TriPeaksGame::Pile TriPeaksGame::Views(const Cards& cards) const {
    Pile views;
    for (const CardDataPtr& card : cards) views.push_back(&ViewOf(card));
    return views;
}

}  // namespace Game
