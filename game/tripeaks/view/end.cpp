// The end of a level: what is left of the stock becomes coins.

#include "engine/graphics/pictures.h"
#include "engine/scene/game_time.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/hurry.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/controls/question_continue_game_popup.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Carries a level from the offer to go on, through the closing animation, to its result and the
// next screen. EndLevel only queues the question: cancelling leads to GameOver, a watched ad to a
// free wild card, and another answer does nothing here. RemainCardCoins prices the leftover stock
// for both the animation, which counts it up card by card, and GetCompletedData, which adds it in
// one go, so the two agree only while the stock stays as it is.
void TriPeaksGame::EndLevel() {
    ShowRightButtons(false);
    PopupManager::Instance().Enqueue(
        PageId::QuestionContinueGamePopup,
        [this](bool cancelled, const PageData& answer) {
            if (cancelled) return void(GameOver(GameOverReason::Cancel));
            if (answer.Holds<ContinueAnswer>() && answer.As<ContinueAnswer>().WatchedAd) UseWonWildCard();
        },
        ContinueQuestion{
            .Coins = _CollectedCoins, .Gems = CurrentLevel().TargetCount(), .IsPuzzle = IsPuzzle()});
}

// The ad has paid with a free wild card. Where none can be played, the player keeps it.
void TriPeaksGame::UseWonWildCard() {
    // Counted before the try, so the ad counts even where the card can't be played now.
    ++CurrentLevel().SaveData->WatchAdTimes;
    wildTool->TryToUse();
}

// Won or lost, BackToPool comes last, because it hands back the very views that the fade before it
// still shows.
Routine TriPeaksGame::GameOverAnim(bool success) {
    SetUIsInteratable(false);
    StartInLevel(HurryOnTouch());
    HideBottomButtons();
    if (success) {
        // Both are needed: _FlightsEnd is the latest landing announced through ExpectLanding,
        // _Flights holds the flights tracked card by card.
        co_await Until([this] { return GameTime::Now() >= _FlightsEnd && _Flights.empty(); });
        if (IsPuzzle()) FlyCoins(*wasteContainer, 10, _CollectedCoins);
        co_await ShowStockCoinAnim();
    }
    CommHelper::PlayAudio(success ? ResPath::GameOverSuccess : ResPath::GameOverFailed);
    co_await GameUIAnimOut();
    BackToPool();
}

// Each card that is left is worth more than the one before, the next to draw first.
std::vector<int> TriPeaksGame::RemainCardCoins() const {
    const auto reward = GameEx::GetRemainCardsReward(CurrentLevel());
    const Cards& stock = _Table->Stock();
    std::vector<int> coins;
    // The next card to draw lies at the back. The size is read before the push and so serves as
    // the card's place: 0 for the first, 1 for the second. An empty stock gives an empty list.
    for (auto card = stock.rbegin(); card != stock.rend(); ++card)
        coins.push_back(
            Rules::RemainCardCoins(static_cast<int>(coins.size()), reward, GameEx::IsNumberCard(**card)));
    return coins;
}

// Faster and faster.
Routine TriPeaksGame::ShowStockCoinAnim() {
    // The pause shrinks by 0.03 s a card: 0.3, 0.27, 0.24, until from the seventh card on it stays
    // at 0.12.
    constexpr float interval = 0.3f, shortest = 0.12f, faster = 0.03f;
    const std::vector<int> worth = RemainCardCoins();
    const Pile stock = StockNodes();
    for (int i = 0; i < static_cast<int>(stock.size()); ++i) {
        // Views are taken from the back to match worth, which starts with the next card to draw:
        // of 5 cards, i = 0 takes stock[4].
        CardItem& card = *stock[stock.size() - 1 - i];
        CommHelper::PlayAudio(ResPath::RestCard);
        // Side by side, so that each can be read.
        const float side = static_cast<float>(i % 3 - 1) * 140;
        FloatLabel(Fmt("+{0}", worth[i]), card.GetNode().WorldPosition() + Vec3{side, 80});
        CoinsLanded(worth[i]);
        // After the last card this is the same sum that LitStars works out.
        starProgressWidget->SetProgress(_Table->StarProgress() + (i + 1) * Rules::StarsPerCardLeft);
        Node& node = card.GetNode();
        Tweens::Scale(node, 1.25f, 0.25f);
        Tweens::MoveBy(node, {0, 60}, 0.25f);
        Tweens::Fade(node, 0, 0.25f);
        co_await Seconds(std::max(shortest, interval - faster * static_cast<float>(i)));
    }
    // The last card fades for 0.25 s, but its own pause may be only 0.12 s.
    co_await Seconds(0.6f);
}

Routine TriPeaksGame::GameUIAnimOut() {
    // Of the waste only the top card is seen to go.
    for (const CardDataPtr& card : _Table->Waste())
        ViewOf(card).GetNode().SetActive(card == _Table->Waste().back());
    co_await Tweens::Fade(GetNode(), 0, 0.5f);
}

LevelCompletedData TriPeaksGame::GetCompletedData(const ActiveLevel& level, GameOverReason reason) {
    LevelCompletedData data = GameBase::GetCompletedData(level, reason);
    data.RewardCoins = _CollectedCoins;
    data.RewardGems = level.TargetCount();
    // On a win, with 50 coins collected, a level reward of 100 and two stock cards worth 10 and
    // 20, NeedRewardCoins is 130 and RewardCoins 180.
    if (data.IsSucess) {
        data.NeedRewardCoins = GameEx::GetRewardCoins(level);
        for (const int coins : RemainCardCoins()) data.NeedRewardCoins += coins;
        data.RewardCoins += data.NeedRewardCoins;
        data.RewardGems += GameEx::GetCompletedRewardTargets(level);
        if (!IsPuzzle() && ConfigHelper::Instance().GroupStars) data.Stars = LitStars();
    }
    // Has to follow the sums above, as it overrides them: a lost puzzle pays nothing, not even
    // what was collected, and a won one has the full total, 180 in the example, in both fields.
    if (IsPuzzle()) {
        if (!data.IsSucess) data.RewardCoins = data.RewardGems = 0;
        data.NeedRewardCoins = data.RewardCoins;
    }
    data.EliminateDeskCards = _Table->ClearedSuits();
    data.CompleteStreaks = _Table->CurrentStreak().Stage;
    return data;
}

// As the meter shows them when the rest of the stock has been counted.
int TriPeaksGame::LitStars() const {
    // Taken from the table and not from what the meter shows, so the result doesn't depend on how
    // far the animation has got.
    const int left = static_cast<int>(_Table->Stock().size());
    return Rules::Stars(_Table->StarProgress() + left * Rules::StarsPerCardLeft, starProgressWidget->Steps());
}

void TriPeaksGame::GiveResult(const LevelCompletedData& data) {
    GiveBackBoosters();
    GameBase::GiveResult(data);
}

void TriPeaksGame::AfterOver(const LevelCompletedData& data) {
    CheckInterstitialAd();
    if (data.PlayMode == PlayMode::DailyPuzzle) return ShowPuzzleResult();
    // A lost level still gets its result page if coins or gems were earned in it.
    if (!data.IsSucess && data.RewardCoins <= 0 && data.RewardGems <= 0)
        ScreenManager::Instance().Open(PageId::HomePage);
    else
        ScreenManager::Instance().Open(PageId::LevelCompletedPage, data);
}

void TriPeaksGame::ShowPuzzleResult() {
    // Progress is what was dealt less what still lies on the desk: 30 dealt and 4 left make 26 of
    // 30.
    const int total = static_cast<int>(CurrentLevel().LevelData.GetDeskCards().size());
    const int left = static_cast<int>(_Table->Desk().size());
    ScreenManager::Instance().Open(PageId::HomePage);
    PopupManager::Instance().Insert(
        PageId::DailyPuzzleOverPopup,
        DailyPuzzleResult{total - left, total, Pictures::Get("Images/Home/Klondike")});
}

}  // namespace Game
