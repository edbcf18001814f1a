// What a play earns: combos, coins, gems and streaks.

#include "engine/graphics/pictures.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/services/coins.h"
#include "game/data/tables/res_path.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// ---- combos

void TriPeaksGame::ShowCombo(int num) {
    constexpr int higher = 4, highest = 9;
    const char* sign = num < higher ? "1" : num < highest ? "2" : "3";
    comboSign->SetSprite(Pictures::Get(std::string("Images/Level/Combo") + sign));
    comboText->SetText(LocalizedText("txtCombo", num));
    Node& combo = *comboContainer;
    Tweens::Kill(combo);
    combo.SetActive(true);
    combo.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    combo.SetLocalScale(0.6f);
    combo.SetLocalEuler({0, 0, num % 2 == 0 ? 4.0f : -4.0f});
    Tweens::Scale(combo, 1 + 0.03f * static_cast<float>(std::min(num, 10)), 0.25f).SetEase(Ease::OutBack, 3);
    Tweens::Fade(combo, 0, 0.25f).SetDelay(1).OnComplete([this] { ClearCombo(); });
}

void TriPeaksGame::ClearCombo() {
    comboContainer->SetActive(false);
}

// ---- coins

// Whatever the level pays is the player's at once. A puzzle can be tried again and again, so it pays when it
// is solved.
void TriPeaksGame::AddCollectedCoins(int coins) {
    if (coins == 0) return;
    _CollectedCoins += coins;
    if (IsPuzzle()) return;
    UserInfo::Instance().AddCoins(coins);
    ICoinController::Current().RenewCoinToUI(true);
}

// A killed game goes back to its last save. That may give the entry back, but takes no coin away, nor a
// booster that still waits for its turn. What the last card brings is saved with the victory.
void TriPeaksGame::SaveEarnings() const {
    const UserInfo& user = UserInfo::Instance();
    if (user.Coins() > user.SavedCoins && _Boosters.empty() && !_Table->IsWon())
        SaveManager::Instance().SaveInBackground();
}

// The player has it at once, whatever still flies.
void TriPeaksGame::Earn(const Change& change) {
    int flying = 0;
    if (const auto* cleared = std::get_if<Cleared>(&change)) {
        flying = cleared->Coins;
        AddCollectedCoins(GameEx::GetComboRewardCoins(CurrentLevel(), cleared->Combo));
        CurrentLevel().SetTargetCount(CurrentLevel().TargetCount() + cleared->Gems);
    } else if (const auto* streak = std::get_if<StreakCompleted>(&change);
               streak && streak->Reward.RewardType == RewardType::Coin) {
        flying = streak->Reward.RewardQuantity;
    }
    if (!IsPuzzle()) ICoinController::Current().UnderWay += flying;
    AddCollectedCoins(flying);
}

void TriPeaksGame::CoinsLanded(int coins) {
    ICoinController::Current().UnderWay -= coins;
    ICoinController::Current().RenewCoinToUI(true);
}

// Above the waste, where the player looks next and no index is hidden; a card that comes along pays above the
// other. What doesn't go there is paid where it lay.
void TriPeaksGame::CollectCoinsAnim(const Cleared& change) {
    Node& card = ViewOf(change.Card).GetNode();
    const bool goesToWaste = change.How == Cleared::Way::Played || change.How == Cleared::Way::Along;
    const Vec3 above{change.Combo % 2 == 0 ? -10.f : 80.f, change.How == Cleared::Way::Along ? 230.f : 160.f};
    FloatLabel(Fmt("+{0}",
                   LocalizedNumber(GameEx::GetComboRewardCoins(CurrentLevel(), change.Combo) + change.Coins)),
               goesToWaste ? wasteContainer->WorldPosition() + above : card.WorldPosition());
    if (change.Coins > 0 && !IsPuzzle()) FlyCoins(card, 5, change.Coins);
}

void TriPeaksGame::FloatLabel(const std::string& text, Vec3 at) {
    YQText& label = _LabelPool->GetObject<YQText>(*flightContainer);
    Node& node = label.GetNode();
    label.SetText(text);
    label.CanvasGroup().alpha = 1;
    node.SetWorldPosition(at);
    node.SetLocalScale(0.6f);
    Tweens::Scale(node, 1, 0.2f).SetEase(Ease::OutBack);
    Tweens::MoveBy(node, {0, 110}, 1).SetEase(Ease::Linear);
    Tweens::Fade(node, 0, 0.3f).SetDelay(0.7f).OnComplete([&node] { ObjPool::BackToPool(node); });
}

// They burst out of `from` and fly to the counter. The first one that lands tells the counter of all `coins`.
void TriPeaksGame::FlyCoins(Node& from, int count, int coins) {
    constexpr float burst = 0.25f, flight = 0.55f, interval = 0.05f;
    const Vec3 goal = TopMenu::Exists() ? TopMenu::Instance()->CoinRect().WorldPosition() : Vec3{400, 880};
    const Sprite* coin = CommSprite::GetRewardSprite(RewardType::Coin);
    for (int i = 0; i < count; ++i) {
        Node& node = GenerateImage(coin, from, {76, 76}).GetNode();
        const Vec3 aside{Dice().Float(-110, 110), Dice().Float(-90, 60)};
        const Vec3 start = node.LocalPosition() + aside;
        const float height = -std::abs(goal.y - start.y) * 0.25f;
        const int brings = i == 0 ? coins : 0;
        TweenSequence way = Tweens::Sequence(node);
        way.Append(Tweens::MoveLocal(node, start, burst));
        way.AppendInterval(static_cast<float>(i) * interval);
        way.Append(Tweens::JumpWorld(node, goal, height, 1, flight).SetEase(Ease::InOutSine));
        way.AppendCallback([this, &node, brings] {
            CommHelper::PlayAudio(ResPath::CollectCoinAudio);
            CoinsLanded(brings);
            ObjPool::BackToPool(node);
        });
    }
    ExpectLanding(burst + static_cast<float>(count) * interval + flight);
}

// ---- gems

void TriPeaksGame::CollectActivityTargetAnim(CardItem& card, int gems) {
    Node& node = GenerateImage(CommSprite::TargetIcon(), card.GetNode(), {88, 88}).GetNode();
    const Vec3 goal = collectedGemIcons->GetNode().WorldPosition();
    const float height = -std::abs(goal.y - node.WorldPosition().y) * 0.25f;
    ExpectLanding(0.7f);
    Tweens::JumpWorld(node, goal, height, 1, 0.7f).SetEase(Ease::InOutSine).OnComplete([this, &node, gems] {
        ObjPool::BackToPool(node);
        CommHelper::PlayAudio(ResPath::CollectRewardAudio);
        SetGemIcon(_GemsLanded + gems);
        gemContainer->SetLocalScale(1.15f);
        Tweens::Scale(*gemContainer, 1, 0.3f).SetEase(Ease::OutBack);
    });
}

void TriPeaksGame::SetGemIcon(int count) {
    constexpr int pictures = 7;
    _GemsLanded = count;
    activityTargetNum->SetText(std::to_string(count));
    const int picture = Rules::GemPicture(count, pictures);
    collectedGemIcons->GetNode().SetActive(picture >= 0);
    if (picture >= 0)
        collectedGemIcons->SetSprite(Pictures::Get("Images/Level/GemPile" + std::to_string(picture + 1)));
}

// ---- streaks

void TriPeaksGame::ShowChange(const StreakCompleted& change) {
    Log::Info(LogTag(), "连击奖励,{0}", change.Reward);
    if (change.Reward.RewardType == RewardType::Coin) {
        const int coins = change.Reward.RewardQuantity;
        Node& sign = streakProgressWidget->FirstRewardIcon();
        if (coins == 0) return;
        return IsPuzzle() ? FloatLabel(Fmt("+{0}", coins), sign.WorldPosition()) : FlyCoins(sign, 10, coins);
    }
    float delay = 0;
    for (CardItem* card : Views(change.New)) {
        _Flights[card] = StartInLevel(AnimStreakRewardCard(card, delay));
        delay += 0.25f;
    }
}

// From the streak's sign into the fan of the stock.
Routine TriPeaksGame::AnimStreakRewardCard(CardItem* card, float delay) {
    Node& node = card->GetNode();
    ExpectLanding(delay + 2.2f);
    HideBottomButtons();
    co_await Seconds(delay + 0.5f);
    if (!_Flights.contains(card)) co_return;  // a bomb has taken it
    node.SetParent(*flightContainer, Node::Keep::World);
    node.SetWorldPosition(streakProgressWidget->FirstRewardIcon().WorldPosition());
    node.SetLocalScale(0.35f);
    streakProgressWidget->AnimShiny();
    CommHelper::PlayAudio(ResPath::CollectStreakReward);
    Tweens::Fade(node, 1, 0.2f);
    Tweens::Scale(node, 0.8f, 0.5f).SetEase(Ease::OutBack, 1);
    Tweens::Rotate(node, {0, 0, 12}, 0.5f);
    // Past the waste: its top card has to be seen.
    co_await Tweens::MoveBy(node, {-210, 40}, 0.5f).SetEase(Ease::OutBack, 1);
    if (!_Flights.contains(card)) co_return;

    const Vec3 above = stockContainer->LocalToWorld(Vec2{card->Data->Position[0], 300});
    Tweens::Rotate(node, {}, 0.3f);
    Tweens::Scale(node, stockContainer->LocalScale(), 0.6f);
    co_await Tweens::JumpWorld(node, above, 120, 1, 0.6f).SetEase(Ease::InOutSine);
    if (!_Flights.contains(card)) co_return;
    LandInStock(*card);
}

}  // namespace Game
