// What happens when the player touches a card of the desk.

#include <algorithm>

#include "engine/scene/game_time.h"
#include "framework/core/log.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_helper.h"
#include "game/data/res_path.h"
#include "game/modes/game_ex.h"
#include "game/tripeaks/cards/card_property_balloon.h"
#include "game/tripeaks/cards/card_property_cloud_lock.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

Rules::Match TriPeaksGame::CanEliminate(const CardItem& desk) const {
    const CardData* wasteTop = _WasteNodes.empty() ? nullptr : _WasteNodes.back()->Data.get();
    const CardItem* partner = GetConnectedCard(desk);
    return Rules::CanEliminate(*desk.Data, wasteTop, !partner || partner->IsAvailable());
}

bool TriPeaksGame::CanPlay(const CardItem& card) const {
    if (!IsPlaying() || !CanvasGroup().interactable || !card.Interactable()) return false;
    return card.Data->Category == CardCategory::Stock ? CanDraw() : card.IsAvailable() && CanEliminate(card);
}

TriPeaksGame::Pile TriPeaksGame::GetActiveCards() const {
    Pile active;
    std::copy_if(_DeskNodes.begin(), _DeskNodes.end(), std::back_inserter(active),
                 [](const CardItem* card) { return card->IsAvailable(); });
    return active;
}

void TriPeaksGame::ClickDeskCard(CardItem& card) {
    if (!IsPlaying()) return;
    ShowRightButtons(false);
    const Rules::Match match = CanEliminate(card);
    if (!match) {
        CommHelper::PlayAudio(ResPath::ClickWrong);
        return card.Shake();
    }
    const CardType type = card.Data->CardType;
    if (type == CardType::Add) return FlipUpAddCard(card);
    if (card.Eliminate()) {
        AddStep(&card);
        Eliminate(card, match.IsNumber2);
    } else {
        EliminateObstacleAnim(card, type);
    }
    AfterMove();
}

void TriPeaksGame::AfterMove() {
    if (_DeskNodes.empty()) return Win();
    ShowBottomButtons();
    DeskCardAnimArrow();
}

void TriPeaksGame::AddStep(const CardItem* except) {
    const CardItem* partner = except ? GetConnectedCard(*except) : nullptr;
    const Pile cards = _DeskNodes;  // a bomb may go off on the way
    for (auto card = cards.rbegin(); card != cards.rend(); ++card)
        if (*card != except && *card != partner) (*card)->AddStepCounter(true);
}

void TriPeaksGame::Eliminate(CardItem& card, bool isNumber2) {
    const CardType type = card.Data->CardType;
    CardItem* partner = GetConnectedCard(card);
    SetComboNum(ComboNum() + 1);
    CommHelper::PlayAudio(ResPath::Streaks[std::min<size_t>(ComboNum(), ResPath::Streaks.size()) - 1]);
    const int coins = GameEx::GetComboRewardCoins(CurrentLevel(), ComboNum());
    AddCollectedCoins(coins);
    CollectCoinsAnim(card, coins);
    PlayParticles(CardType::Common, card.GetNode());
    if (card.TargetNum() > 0) CollectActivityTargetAnim(card);
    FeedStreak(card, isNumber2);

    AfterEliminateDeskCard(card);
    AddToWastePile(card);
    DeskAddToWastePileAnim(card);
    CheckCardsStatus(card.Data->BottomNodes);
    if (partner) TakePartnerAlong(card, *partner);
    if (type == CardType::Scissors) CutBalloons();
}

// The second card of a tied pair needs no match. Nothing else can be played until it has followed.
void TriPeaksGame::TakePartnerAlong(CardItem& card, CardItem& partner) {
    Log::Debug(LogTag(), "卡牌[{0}]与[{1}]相连,同时消除", partner.Data->SerialNo, card.Data->SerialNo);
    SetUIsInteratable(false);
    DelayInLevel(0.5f, [this, &partner] {
        LoosenRope(partner);
        SetUIsInteratable(true);
        partner.Eliminate();
        Eliminate(partner, false);
        AfterMove();
    });
}

void TriPeaksGame::LoosenRope(CardItem& card) {
    if (!card.BindRope) return;
    Node& rope = card.BindRope->GetNode();
    Tweens::Fade(rope, 0, 0.3f).OnComplete([&rope] { ObjPool::BackToPool(rope); });
    card.BindRope = nullptr;
}

void TriPeaksGame::FeedStreak(const CardItem& card, bool isNumber2) {
    if (!GameEx::IsNumberCard(*card.Data) || !streakProgressWidget->IsActive()) return;
    const Sprite* sprite = card.GetSuitSprite(isNumber2);
    Image* suit = sprite ? &GenerateImage(sprite, card.GetNode(), sprite->size) : nullptr;
    const int number = isNumber2 ? card.Data->Number2 : card.Data->Number;
    if (const auto reward = streakProgressWidget->Correct(number, suit)) GiveStreakReward(*reward);
}

void TriPeaksGame::CutBalloons() {
    for (CardItem* card : _DeskNodes) {
        if (card->Data->CardType != CardType::Balloon) continue;
        card->Eliminate();
        card->SetInteractable(card->IsAvailable());
        if (auto* balloon = card->Property<CardPropertyBalloon>()) balloon->Cut();
        PlayParticles(CardType::Balloon, card->GetNode());
        CommHelper::PlayAudio(ResPath::BalloonWindSound);
    }
}

void TriPeaksGame::AfterEliminateDeskCard(CardItem& card) {
    std::erase(_DeskNodes, &card);
    for (const int number : {card.Data->Number, card.Data->Number2})
        if (number > 0) ++_EliminateCards[CardNumbers::GetCardSuit(number)];
    if (_CloudLock && _CloudLock->Eliminate(card.Data->Number)) LiftCloud();
    if (CurrentLevel().LevelData.IsScrollLevel) CheckNeedMoveGameBoard();
}

void TriPeaksGame::Win() {
    SetUIsInteratable(false);
    GameOver(GameOverReason::CompletedTarget);
}

// ---- the way to the waste

void TriPeaksGame::AddToWastePile(CardItem& card) {
    card.Data->IsShow = true;
    card.Data->Category = CardCategory::Waste;
    card.GetNode().SetParent(*wasteContainer, Node::Keep::World);
    card.GetNode().sortOrder.reset();
    card.SetClick(nullptr);
    card.SetInteractable(false);
    card.CG().alpha = 1;
    _WasteNodes.push_back(&card);
}

// In a bow, with one turn in the direction of its flight.
void TriPeaksGame::DeskAddToWastePileAnim(CardItem& card) {
    constexpr float turnTime = 0.7f;
    Node& node = card.GetNode();
    Tweens::Kill(node);  // it may still be turning over
    card.RenewUI();
    card.RenewPropertyStatus(false);
    const Vec3 place = node.LocalPosition();
    const float z = node.LocalEuler().z, angle = z < 0 ? z + 360 : z;
    const float end = place.x > 0 ? (angle > 180 ? 720 : 360) : (angle >= 180 ? 0 : -360);
    if (angle != 0 && Dice().Chance(0.4))
        Tweens::Rotate(node, {}, turnTime).SetEase(Ease::OutSine);
    else
        Tweens::Spin(node, {0, 0, end - angle}, turnTime);
    Tweens::JumpLocal(node, {}, 50 + std::abs(place.y) / 2, 1, cardJumpTime).SetEase(Ease::OutSine);
    Tweens::Scale(node, 1, cardJumpTime).OnComplete([this, &card] { LandOnWaste(card); });
    card.Lift(cardJumpTime);
    ExpectLanding(cardJumpTime);
}

void TriPeaksGame::LandOnWaste(CardItem& card) {
    card.UpdateUI();
    TidyWaste();
}

// Cards far below can't be seen.
void TriPeaksGame::TidyWaste() {
    constexpr size_t seen = 8;
    for (size_t i = 0; i < _WasteNodes.size(); ++i)
        _WasteNodes[i]->GetNode().SetActive(i + seen >= _WasteNodes.size());
}

void TriPeaksGame::ExpectLanding(float seconds) {
    _FlightsEnd = std::max(_FlightsEnd, GameTime::Now() + seconds);
}

}  // namespace Game
