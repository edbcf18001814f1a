// The end: an open table plays itself, the cards dance in a ring, and the coins are paid.

#include <cmath>
#include <numbers>
#include <utility>

#include "engine/scene/game_time.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/hurry.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "game/klondike/controls/klondike_quit_popup.h"
#include "game/klondike/view/klondike_game.h"

namespace Game {

// With nothing hidden any more the game is won.
void KlondikeGame::CheckIsOver() {
    // The stock may still hold cards, as IsOpen looks at the columns alone. While a card is held
    // or touches are off, the game goes on.
    if (TakesTouches() && _CurrentCards.empty() && table.IsOpen()) GameOver(GameOverReason::CompletedTarget);
}

Routine KlondikeGame::AutoComplete() {
    constexpr float turning = 0.5f, interval = 0.1f, flight = 0.3f;
    Log::Info(LogTag(), "自动完成");
    StartInLevel(HurryOnTouch());
    autoCompleted->GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    autoCompleted->SetActive(true);
    Tweens::Fade(*autoCompleted, 1, 0.3f);
    CommHelper::PlayAudio(ResPath::KlondikeAutoCompleted);
    co_await Seconds(0.3f);
    // Each pass plays one step on the live table; an empty move means that no card is left outside
    // the wastes.
    while (const MoveData move = table.AutoComplete()) {
        PlayMoveSound(move);
        ShowMove(move, {.seconds = flight});
        // The turn of the stock gets 0.5 s, each card after it 0.1 s. A flight takes 0.3 s, so the
        // next cards leave while earlier ones are still in the air.
        co_await Seconds(move.Cards.front().Destion == KlondikeTable::ExplicitStock ? turning : interval);
    }
    co_await Seconds(flight);
    Tweens::Fade(*autoCompleted, 0, 0.5f);
    co_await Seconds(0.5f);
    autoCompleted->SetActive(false);
}

// From the foundations into a ring that turns and waves, until they fade one after the other.
Routine KlondikeGame::GameSuccessShapeAnim() {
    constexpr float interval = 0.03f, joining = 0.35f, fading = 0.25f, radius = 500, cardScale = 0.7f;
    constexpr float round = 7, wave = 1.2f, untilFade = 3.6f;  // seconds
    constexpr float petals = 5, waveHeight = 55;
    constexpr float fullCircle = 2 * std::numbers::pi_v<float>;
    struct Dancer {
        NormalCardItem* card;
        Vec3 start;
    };
    std::vector<Dancer> ring;
    // Goes from the last waste to the first and through each pile from its top card down, so the
    // upper cards leave first.
    for (int pile = KlondikeTable::PileCount - 1; pile >= KlondikeTable::FirstWaste; --pile) {
        const auto& items = table.Pile(pile).Items;
        for (auto item = items.rbegin(); item != items.rend(); ++item) {
            Node& node = cards[item->Id]->GetNode();
            // The card keeps its place on the screen under its new parent; LocalPosition, read
            // afterwards, gives the start of its path there.
            node.SetParent(*gameSuccessShape, Node::Keep::World);
            ring.push_back({&*cards[item->Id], node.LocalPosition()});
        }
    }
    gameSuccessShape->SetActive(true);
    // With 52 cards this is 3.6 + 0.03 * 52 + 0.25 = 5.41 s; the last card has faded at 5.38 s.
    const float count = static_cast<float>(ring.size()), end = untilFade + interval * count + fading;
    const double begin = GameTime::Now();
    for (float time = 0; time < end; time = static_cast<float>(GameTime::Now() - begin)) {
        for (size_t i = 0; i < ring.size(); ++i) {
            // Card 10 sets out at 0.3 s, has joined at 0.65 s and fades from 3.9 s to 4.15 s.
            const float turn = static_cast<float>(i) * interval;
            const float joined = std::clamp((time - turn) / joining, 0.f, 1.f);
            if (joined <= 0) continue;
            // The cards are spread evenly, and time / round takes each of them once round in 7 s.
            const float angle = fullCircle * (static_cast<float>(i) / count - time / round);
            // Five waves run along the ring, so the distance from the middle swings between 445
            // and 555.
            const float height = radius + waveHeight * std::sin(petals * angle + fullCircle * time / wave);
            Node& node = ring[i].card->GetNode();
            node.SetActive(true);
            node.SetLocalPosition(
                Lerp(ring[i].start, Vec3{std::sin(angle), std::cos(angle)} * height, joined));
            node.SetLocalEuler({0, 0, -angle * 360 / fullCircle * joined});
            node.SetLocalScale(1 + (cardScale - 1) * joined);
            ring[i].card->CG().alpha = std::clamp(1 - (time - untilFade - turn) / fading, 0.f, 1.f);
        }
        co_await NextFrame();
    }
    gameSuccessShape->SetActive(false);
}

void KlondikeGame::Pause() {
    PopupManager::Instance().Insert(
        PageId::KlondikeQuitPopup,
        [this](bool cancelled, const PageData&) {
            if (!cancelled) GameOver(GameOverReason::Cancel);
        },
        KlondikeQuitQuestion{table.CurrentCoins()});
}

Routine KlondikeGame::GameOverAnim(bool success) {
    SetUIsInteratable(false);
    if (!success) co_return;
    // The ring takes its cards from the wastes, so the table has to play itself out first.
    co_await AutoComplete();
    co_await GameSuccessShapeAnim();
    SlideControls(false, 0.3f);
    co_await Seconds(0.5f);
}

LevelCompletedData KlondikeGame::GetCompletedData(const ActiveLevel& level, GameOverReason reason) {
    LevelCompletedData data = GameBase::GetCompletedData(level, reason);
    // A copy is played to its end, so the full coins are known without touching the table on the
    // screen. Each card still in a column adds 30, each from the stock 45; a game broken off pays
    // what it has.
    KlondikeTable end = table;
    while (data.IsSucess && end.AutoComplete()) {
    }
    data.RewardCoins = end.CurrentCoins();
    return data;
}

// The coins wait to be collected, also over the end of the program, and from the first move on.
void KlondikeGame::Earn(int coins) {
    *earned = CollectRewardContext("Klondike Reward", RewardType::Coin, coins, "玩Klondike");
}

void KlondikeGame::GiveResult(const LevelCompletedData& data) {
    GameBase::GiveResult(data);
    Earn(data.RewardCoins);
}

void KlondikeGame::AfterOver(const LevelCompletedData& data) {
    if (!_Parameters.HasWatchAds) CheckInterstitialAd();
    ScreenManager::Instance().Open(PageId::HomePage);
    if (data.RewardCoins <= 0) return;
    const UserInfo& user = UserInfo::Instance();
    const bool hasWatched = user.TodayData.WatchRewardAdTimes > 0;
    // A win offers 1800 for the day's first rewarded ad and 1200 after that; a game broken off
    // gets the configured amount.
    if (UserInfoEx::ShouldWatchAd(user))
        earned->WatchAdCoins = !data.IsSucess ? ConfigHelper::WatchAdRewardCoins : hasWatched ? 1200 : 1800;
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, earned);
}

// Who closes the window in the middle of a game leaves it as well.
void KlondikeGame::PayOnQuit() {
    if (!IsPlaying() || table.CurrentCoins() <= 0) return;
    earned->GiveReward();
    // The program is closing, so the coins just given are saved at once.
    SaveManager::Instance().Save();
}

}  // namespace Game
