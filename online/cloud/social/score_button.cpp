/*
 * Shows the player's score on a button that opens the share popup, and can play the gain of
 * points. ScoreImageAnim sets the number back, sends stars flying to the button and, when the
 * first one lands, lets PlayAnim run the number up again. The score itself must already include
 * the gain, for the animation only subtracts it for show.
 */
#include "online/cloud/social/score_button.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/tween.h"
#include "framework/ui/anim_helper.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/reward_collect_anim_popup.h"

namespace Game {

COMPONENT(ScoreButton)

namespace {

constexpr int MaxAnimCnt = 10;
constexpr float Interval = 0.1f, Flight = 0.5f;

}  // namespace

void ScoreButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::SharePopup); });
}

void ScoreButton::SetActive(bool show, bool showAnim) {
    // Ends a zoom that may still be running, so that it can't go on changing a button that is
    // shown or hidden anew.
    Tweens::Kill(GetNode());
    if (!show || !showAnim) return GetNode().SetActive(show);
    RenewScoreToUI();
    AnimHelper::AnimShowByZoom(GetNode());
}

void ScoreButton::RenewScoreToUI() {
    scoreText->SetText(std::to_string(UserInfo::Instance().Score()));
}

// ---- counting

Routine ScoreButton::ScoreImageAnim(const Node* from, int score) {
    // The pool is made at the first flight, as only some buttons have a template for it.
    if (!scoreImagePool) scoreImagePool.emplace(scoreImageTemplate, 0, GetNode().Parent());
    scoreImagePool->BackToPool();
    const int num = std::min(MaxAnimCnt, score);
    if (num == 0) co_return;
    scoreText->SetText(std::to_string(UserInfo::Instance().Score() - score));
    // One star leaves every 0.1 seconds. With 25 points ten stars fly: they leave from 0 to 0.9
    // seconds and land from 0.5 to 1.4, while the number runs from 0.5 to 1.5.
    for (int i = 0; i < num; ++i) FlyStar(from->WorldPosition(), Interval * static_cast<float>(i));
    co_await Seconds(Flight);
    co_await PlayAnim(score, Interval * static_cast<float>(num));
}

void ScoreButton::FlyStar(Vec3 from, float delay) {
    FlyingReward& star = scoreImagePool->GetObject<FlyingReward>();
    const Vec3 goal = scoreImage->WorldPosition();
    star.Begin(CommSprite::Star(), from);
    // The arc rises by 0.6 of the difference in height, so by 3 for a start 5 above the goal.
    Tweens::JumpWorld(star.GetNode(), goal, std::abs(from.y - goal.y) * 0.6f, 1, Flight)
        .SetDelay(delay)
        .OnStart([&star] {
            star.CanvasGroup().alpha = 1;
            star.SetOff();
        })
        .OnComplete([&star] { star.Land(); });
}

// The button wobbles while the number runs, and jumps for joy at the end.
Routine ScoreButton::PlayAnim(int addScore, float seconds) {
    Node& node = GetNode();
    const int end = UserInfo::Instance().Score();
    CommHelper::LoopPlayAudio(ResPath::AddScoreAudio, Interval, std::min(MaxAnimCnt, addScore), Interval);
    node.SetLocalScale({1.05f, 0.95f, 1});
    Tween wobble = Tweens::Scale(node, {0.95f, 1.05f, 1}, Interval);
    // Loops without end, so it must be killed below before the closing jump scales the same node.
    wobble.SetEase(Ease::InOutQuad).SetLoops(-1, Tween::LoopKind::ThereAndBack);
    co_await ExtensionMethod::DisplayToolNumAnim(scoreText, end - addScore, end, 0, seconds, "", nullptr);
    wobble.Kill();
    co_await Tweens::Scale(node, 1.2f, 0.1f);
    CommHelper::PlayAudio(ResPath::CompletedNewLevelAudio);
    co_await Tweens::Scale(node, 1, 0.1f);
}

}  // namespace Game
