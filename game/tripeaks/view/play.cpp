// What happens when the player touches a card of the desk.

#include "engine/scene/game_time.h"
#include "framework/core/platform/game_context.h"
#include "game/cards/card_numbers.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/cards/card_property_balloon.h"
#include "game/tripeaks/view/tri_peaks_game.h"

namespace Game {

// Turns a touch on a desk card into a move and shows what came of it. ClickDeskCard sorts the
// touch, the table plays the card, and each Cleared change sends its view off the screen, cuts it
// or flies it to the waste. Moves are refused while the card or the top of the waste still waits
// to set off; for a stock card the only other question is whether a draw is allowed. ExpectLanding
// gathers the ends of the flights in _FlightsEnd.
bool TriPeaksGame::CanPlay(const CardItem& card) const {
    if (!IsPlaying() || !CanvasGroup().interactable || card.Waits() || IsWasteAwaited()) return false;
    return card.Data->Category == CardCategory::Stock ? _Table->CanDraw() : _Table->CanPlay(*card.Data);
}

// The second card of a pair lies there already, but has yet to set off.
bool TriPeaksGame::IsWasteAwaited() const {
    return !_Table->Waste().empty() && ViewOf(_Table->Waste().back()).Waits();
}

void TriPeaksGame::ClickDeskCard(CardItem& card) {
    if (!IsPlaying()) return;
    ShowRightButtons(false);
    if (IsHeldBack(card)) return ShowHeldBack();
    // Too early is not wrong, so the tap is kept. There is room for one, a later tap replaces it,
    // and the stored call goes through all the checks again. A card that waits itself isn't kept
    // and gets the wrong sound.
    if (IsWasteAwaited() && !card.Waits()) return void(_NextTap = [this, &card] { ClickDeskCard(card); });
    if (CanPlay(card)) return Show(_Table->Play(card.Data));
    CommHelper::PlayAudio(ResPath::ClickWrong);
    card.Shake();
}

void TriPeaksGame::ShowChange(const Cleared& change) {
    CardItem& card = ViewOf(change.Card);
    SetComboNum(change.Combo);
    // Combo counts from 1, so the first card plays Streaks[0], and long runs stay on the last
    // sound. A Combo of 0 would wrap round in the unsigned subtraction.
    CommHelper::PlayAudio(ResPath::Streaks[std::min<size_t>(change.Combo, ResPath::Streaks.size()) - 1]);
    CollectCoinsAnim(change);
    PlayParticles(CardType::Common, card.GetNode());
    if (change.Gems > 0) CollectActivityTargetAnim(card, change.Gems);
    // Like the effects above, this starts from the card's place on the desk and so comes before
    // the card is sent off.
    FeedStreak(change);
    LoosenRope(card);
    if (change.How == Cleared::Way::Taken) return TakeAway(card);
    if (change.How == Cleared::Way::Cut) return CutCard(card);
    PutOnWaste(card);
    DeskAddToWastePileAnim(card);
}

void TriPeaksGame::ShowChange(const SetLoose& change) {
    CardItem& card = ViewOf(change.Card);
    if (auto* balloon = card.Property<CardPropertyBalloon>()) balloon->Cut();
    PlayParticles(CardType::Balloon, card.GetNode());
    CommHelper::PlayAudio(ResPath::BalloonWindSound);
}

// The rope of a pair goes with the first of its cards that leaves.
void TriPeaksGame::LoosenRope(CardItem& card) {
    if (!card.BindRope) return;
    Node& rope = card.BindRope->GetNode();
    // The callback holds the rope itself, as the card forgets it before the fade ends.
    Tweens::Fade(rope, 0, 0.3f).OnComplete([&rope] { ObjPool::BackToPool(rope); });
    card.BindRope = nullptr;
}

void TriPeaksGame::FeedStreak(const Cleared& change) {
    if (change.StreakSlot < 0) return;
    const Sprite* sprite = CommSprite::CardSuitImage(CardNumbers::GetCardSuit(change.Number));
    streakProgressWidget->Correct(change, GenerateImage(sprite, ViewOf(change.Card).GetNode(), sprite->size));
}

// Off the screen to the right, turning over on the way.
void TriPeaksGame::TakeAway(CardItem& card) {
    constexpr float flight = 1.2f;
    Node& node = card.GetNode();
    node.SetParent(*flightContainer, Node::Keep::World);
    node.sortOrder.reset();
    card.SetClick(nullptr);
    Tweens::Spin(node, {0, 720, 0}, flight);
    // A full width of the game area takes the card out of sight wherever it started.
    Tweens::MoveBy(node, {GameContext::GameAreaWidth, 0}, flight)
        .SetEase(Ease::InSine)
        .OnComplete([this, &card] { ReturnCard(card); });
    ExpectLanding(flight);
}

// ---- the way to the waste

void TriPeaksGame::PutOnWaste(CardItem& card) {
    // The card stays where it is on the screen, but its local position now counts from the waste,
    // so its flight can simply aim at zero.
    card.GetNode().SetParent(*wasteContainer, Node::Keep::World);
    card.GetNode().sortOrder.reset();
    card.SetClick(nullptr);
    card.SetInteractable(false);
    card.AnimArrow(false);
    card.CG().alpha = 1;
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
    // Picks the upright end that gives a turn of 180 to 540 degrees in the direction of flight.
    // From the right, a card at 10 turns by 350 and one at 350 by 370; from the left they turn by
    // -370 and -350.
    const float end = place.x > 0 ? (angle > 180 ? 720 : 360) : (angle >= 180 ? 0 : -360);
    // A tilted card just straightens up in four cases of ten. An upright one has nothing to
    // straighten, so it spins.
    if (angle != 0 && Dice().Chance(0.4))
        Tweens::Rotate(node, {}, turnTime).SetEase(Ease::OutSine);
    else
        Tweens::Spin(node, {0, 0, end - angle}, turnTime);
    // The bow rises with the height to cover: 300 units away gives 200.
    Tweens::JumpLocal(node, {}, 50 + std::abs(place.y) / 2, 1, cardJumpTime).SetEase(Ease::OutSine);
    // Takes as long as the jump, so its end serves as the landing.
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
    const Pile waste = WasteNodes();
    // Added on the left, because waste.size() - seen would wrap round below 8 cards. Of 20 cards,
    // 12 to 19 are shown.
    for (size_t i = 0; i < waste.size(); ++i) waste[i]->GetNode().SetActive(i + seen >= waste.size());
}

void TriPeaksGame::ExpectLanding(float seconds) {
    // A short flight never brings the end forward: with 11.2 noted, one of 0.4 s begun at 10
    // changes nothing.
    _FlightsEnd = std::max(_FlightsEnd, GameTime::Now() + seconds);
}

}  // namespace Game
