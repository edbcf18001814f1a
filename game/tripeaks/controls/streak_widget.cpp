/*
 * Keeps the row of cards played in a streak and shows it with the rewards of this stage and the
 * next. The data runs ahead of the picture: Correct changes `now` at once, while the slot takes
 * its colour when the flying suit lands. Back replaces the streak and redraws without delay, and
 * `breaks` tells suits still in the air that their row is gone. Begin has to come first, since the
 * rewards are read from its level.
 */
#include "game/tripeaks/controls/streak_widget.h"

#include "engine/motion/tween.h"
#include "framework/core/behaviour/obj_pool.h"
#include "game/cards/card_numbers.h"
#include "game/cards/comm_sprite.h"
#include "game/data/extension_method.h"
#include "game/modes/game_ex.h"

namespace Game {

COMPONENT(StreakWidget)

namespace {

constexpr Color RedCard{0.88f, 0.22f, 0.2f}, BlackCard{0.5f, 0.54f, 0.68f};
constexpr Vec2 FirstIconSize{96, 96}, SecondIconSize{62, 62};

void ShowReward(Image& icon, const StreakEntity& reward, Vec2 size) {
    ExtensionMethod::SetImageWithOriginSize(icon, CommSprite::GetRewardSprite(reward.RewardType), size);
}

}  // namespace

StreakEntity StreakWidget::Reward(int stage) const {
    return GameEx::GetStreakInfo(*_Level, stage);
}

void StreakWidget::Begin(const std::shared_ptr<ActiveLevel>& level) {
    _Level = level;
    Back({});
}

void StreakWidget::Correct(const Cleared& card, Image& suit) {
    now.Numbers.push_back(card.Number);
    // The last card of stage 2 leaves stage 3 with no numbers. The full row stays in view until
    // the suit lands and AnimRewards redraws it.
    if (card.FillsRow) now = {Stage() + 1, {}};
    AnimSuit(card, suit);
}

void StreakWidget::Back(Streak streak) {
    // Suits in flight remember the old count, so after this they no longer touch the slots.
    ++breaks;
    now = std::move(streak);
    UpdateUI();
}

// ---- the row of cards

void StreakWidget::UpdateUI() {
    const auto total = static_cast<size_t>(Total());
    // If Total() is 5 and two numbers are held, five borders show and the first two slots are
    // filled.
    for (size_t i = 0; i < strikeItems.size(); ++i) {
        strikeItems[i].border->SetActive(i < total);
        strikeItems[i].content->GetNode().SetActive(i < now.Numbers.size());
        if (i < now.Numbers.size()) Colour(i, now.Numbers[i]);
    }
    ShowRewards();
}

void StreakWidget::Colour(size_t slot, int cardNumber) {
    strikeItems.at(slot).content->SetColor(CardNumbers::IsRedColor(cardNumber) ? RedCard : BlackCard);
}

// The suit flies in a bow and becomes the card in its slot.
void StreakWidget::AnimSuit(const Cleared& card, Image& suit) {
    constexpr float flight = 0.5f;
    const auto slot = static_cast<size_t>(card.StreakSlot);
    Node& node = suit.GetNode();
    const Vec2 way = (strikeItems.at(slot).border->WorldPosition() - node.WorldPosition()).Flat();
    // Half as long as the way and at right angles to it. A way of {100, 0} gives {0, -50}, and so
    // does {-100, 0}, so the bow hangs down from either side.
    const Vec2 aside = Vec2{-way.y, way.x} * (way.x > 0 ? -0.5f : 0.5f);
    node.SetLocalScale(1);
    Tweens::Scale(node, 0.3f, flight).SetEase(Ease::InSine);
    Tweens::MoveBy(node, aside, flight / 2);
    // Both moves add up: `aside` and `way - aside` make `way`, so the suit ends at the slot's
    // border.
    Tweens::MoveBy(node, way - aside, flight).OnComplete([this, card, slot, suit = &suit, before = breaks] {
        // Done before the test for a break, so that the suit returns to its pool in either case.
        ObjPool::BackToPool(suit->GetNode());
        if (before != breaks) return;
        Colour(slot, card.Number);
        Node& content = strikeItems[slot].content->GetNode();
        content.SetActive(true);
        content.SetLocalScale(1.5f);
        Tweens::Scale(content, 1, 0.25f).SetEase(Ease::OutBack);
        // The rewards wait for the landing, so the last card is put into the row before the row is
        // cleared.
        if (card.FillsRow) AnimRewards();
    });
}

// ---- the rewards

void StreakWidget::ShowRewards() {
    for (const auto& icon : {firstRewardIcon, secondRewardIcon}) {
        // AnimRewards may still be running, and its tweens would go on changing the colour and
        // scale set here.
        Tweens::Kill(icon->GetNode());
        icon->SetColor({});
        icon->GetNode().SetLocalScale(1);
    }
    ShowReward(*firstRewardIcon, Reward(Stage()), FirstIconSize);
    ShowReward(*secondRewardIcon, Reward(Stage() + 1), SecondIconSize);
}

// The next reward moves up, and another one appears behind it.
void StreakWidget::AnimRewards() {
    // This has to come first: it sets the icons of the new stage and ends old tweens, and would
    // end those started below as well.
    UpdateUI();
    Node& first = firstRewardIcon->GetNode();
    Node& second = secondRewardIcon->GetNode();
    // The first icon takes the second's place and, at 62/96 or about 0.65, its size, so the old
    // second reward seems to grow into the first. The place must be read before the second icon is
    // moved away.
    first.SetWorldPosition(second.WorldPosition());
    first.SetLocalScale(SecondIconSize.x / FirstIconSize.x);
    Tweens::MoveAnchored(first, {}, 0.5f).SetEase(Ease::OutSine);
    Tweens::Scale(first, 1, 0.5f).SetEase(Ease::OutBack);
    second.SetAnchoredPosition({80, 0});
    secondRewardIcon->SetColor({1, 1, 1, 0});
    Tweens::FadeGraphic(second, 1, 0.5f).SetEase(Ease::Linear);
    // The delay of 0.1 and the move of 0.4 end together with the other tweens, at 0.5 seconds.
    Tweens::MoveAnchored(second, {}, 0.4f).SetDelay(0.1f).SetEase(Ease::OutSine);
}

void StreakWidget::AnimShiny() {
    rewardShiny->Play();
}

void StreakWidget::AnimStreakShake() {
    // The swings are relative moves, so a second shake isn't laid over one that still runs.
    if (Tweens::Any(GetNode())) return;
    TweenSequence swings = Tweens::Sequence(GetNode());
    // 6 - 12 + 12 - 6 is 0, so the widget ends where it began. A change to one swing has to keep
    // that sum.
    for (const auto& [way, seconds] : {std::pair{6, 0.1f}, {-12, 0.2f}, {12, 0.2f}, {-6, 0.1f}})
        swings.Append(Tweens::MoveBy(GetNode(), {static_cast<float>(way), 0}, seconds));
    swings.SetEase(Ease::InOutQuad);
}

}  // namespace Game
