/*
 * Plays one reward card from the box to its place in the row. Initial must run first, while the
 * card still stands where the layout put it, because that position becomes the end point; SetValue
 * later moves the card back to the box. SetValue also chooses which of two end points the next
 * AnimCard uses, so it has to run before each animation.
 */
#include "game/rewards/reward_card_item.h"

#include "engine/motion/tween.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/tables/res_path.h"

namespace Game {

COMPONENT(RewardCardItem)

namespace {

constexpr Vec2 InTheBox{0, 330};
constexpr Vec2 IconSize{170, 170};

}  // namespace

void RewardCardItem::Initial(Vec2 midwayPos) {
    _AnimEndPos = rewardCardContainer->AnchoredPosition();
    _AnimMidwayPos = midwayPos;
    // A card laid out at x -250 gets -200 as its second end point; one at 0 or 250 keeps the
    // default of 200.
    if (_AnimEndPos.x < -100) _AnimEndPos2.x = -200;
}

void RewardCardItem::SetValue(int rewardNum, const std::string& rewardType, bool adjust) {
    Node& card = *rewardCardContainer;
    Tweens::Kill(card);
    card.SetActive(false);
    card.SetAnchoredPosition(InTheBox);
    card.SetLocalScale(0);
    card.SetLocalEuler({});
    rewardCardMask->SetActive(true);
    SetNumber(rewardNum);
    ExtensionMethod::SetImageWithOriginSize(*rewardIcon, RewardPicture(rewardType), IconSize);
    _ToUseEndPos = adjust ? _AnimEndPos2 : _AnimEndPos;
}

void RewardCardItem::SetNumber(int rewardNum) {
    ExtensionMethod::SetRewardNumber(*rewarNumber, rewardNum);
}

Routine RewardCardItem::AnimCard(float xBias, float delay) {
    Node& card = *rewardCardContainer;
    co_await NextFrame();
    card.SetActive(true);
    Tweens::Scale(card, 1.1f, 0.3f).SetDelay(delay);
    Tweens::MoveAnchored(card, _AnimMidwayPos + Vec2{0, 45}, 0.25f).SetDelay(delay).SetEase(Ease::OutSine);
    // The two tweens above aren't awaited, so this wait covers the longer one, 0.3 s plus the
    // delay.
    co_await Seconds(0.3f + delay);
    // At 90 degrees the card is edge-on, which hides the sideways shift and the removal of the
    // mask.
    co_await Tweens::Turn(card, {10, 90, 0}, 0.18f).SetEase(Ease::Linear);
    card.SetLocalPosition(card.LocalPosition() + Vec3{xBias, 0});
    rewardCardMask->SetActive(false);
    co_await Tweens::Turn(card, {}, 0.18f).SetEase(Ease::Linear);
    card.SetLocalEuler({});
    Tweens::Scale(card, 0.8f, 0.1f).SetEase(Ease::Linear);
    co_await Tweens::MoveAnchored(card, _ToUseEndPos, 0.1f).SetEase(Ease::Linear);
    CommHelper::PlayAudio(ResPath::RewardCardShow);
    AnimCardPtcl(true);
    Tweens::Scale(card, 1, 0.05f).SetEase(Ease::Linear);
}

void RewardCardItem::AnimCardPtcl(bool anim) {
    // An earlier scale tween would otherwise keep changing the size that is reset here.
    Tweens::Kill(*CardPtcl);
    CardPtcl->SetActive(anim);
    CardPtcl->SetLocalScale(1);
    if (anim) Tweens::Scale(*CardPtcl, 1.25f, 0.2f).SetEase(Ease::OutSine);
}

}  // namespace Game
