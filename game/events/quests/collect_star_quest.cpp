/*
 * Drives the star quest from two places: a button with a progress bar and a treasure box, and a
 * popup that tells how many stars are missing. Both fetch the quest from QuestsManager by its id
 * when they need it and keep no copy. AddStar feeds the progress and then redraws the button, at
 * once or after counting up. A click on a full bar collects and queues the lottery popup;
 * otherwise the instruction popup is queued.
 */
#include "game/events/quests/collect_star_quest.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/page_inputs.h"
#include "game/data/tables/config_helper.h"
#include "game/events/quests/quests_manager.h"
#include "game/modes/offer_level.h"

namespace Game {

COMPONENT(CollectStarQuestButton)
COMPONENT(CollectStarInstructionPopup)

namespace {

constexpr int Wheel = 1;

Quest StarQuest() {
    return QuestsManager::Instance().Find(QuestsManager::CollectStarQuestId);
}

}  // namespace

// ---- the button

void CollectStarQuestButton::Init() {
    YQButton::Init();
    AddListener([this] { Click(); });
}

void CollectStarQuestButton::SetActive(bool show, bool /*playAnim*/) {
    GetNode().SetActive(show && StarQuest());
    if (ActiviSelf()) SetCollectStatus();
}

// The wheel is the reward.
void CollectStarQuestButton::Click() {
    const Quest quest = StarQuest();
    if (quest && quest->CanCollect()) {
        QuestsManager::Instance().CollectRewards(*quest);
        PopupManager::Instance().Enqueue(PageId::LotteryPopup, LotteryRequest{Wheel});
    } else {
        PopupManager::Instance().Enqueue(PageId::CollectStarInstructionPopup);
    }
    if (quest) SetCollectStatus();
}

// Needs the quest to exist, which SetActive, Click and AddStar check beforehand.
void CollectStarQuestButton::SetCollectStatus() {
    const Quest quest = StarQuest();
    const bool isFull = quest->CanCollect();
    normalContainer->SetActive(!isFull);
    completedContainer->SetActive(isFull);
    progressBar->SetValue(quest->StageDetail.DisplayValue(), quest->StageDetail.DisplayTotal());
    Node& box = *treasureBox;
    // The bounce below loops without end, so a running one is stopped and its half-done scale
    // undone first; otherwise repeated calls would pile up bounces on the same box.
    Tweens::Kill(box);
    box.SetLocalScale(1);
    if (!isFull) return;
    TweenSequence bounce = Tweens::Sequence(box);
    bounce.AppendInterval(0.3f);
    for (const auto& [x, y, seconds] :
         {Vec3{1.15f, 0.8f, 0.2f}, {0.85f, 1.15f, 0.2f}, {1, 1, 0.1f}, {0.9f, 1.1f, 0.1f}, {1, 1, 0.1f}})
        bounce.Append(Tweens::Scale(box, Vec3{x, y, 1}, seconds).SetEase(Ease::Linear));
    bounce.AppendInterval(0.7f);
    bounce.SetLoops(-1);
}

void CollectStarQuestButton::AddStar(int num, bool anim) {
    const Quest quest = StarQuest();
    if (!quest || num < 1) return;
    // Read before the progress is added, which may complete the stage. At 7 of 9 with 4 new stars
    // the bar counts from 7 to 9, not to 11.
    const int from = quest->StageDetail.DisplayValue(), total = quest->StageDetail.DisplayTotal();
    QuestsManager::Instance().AddProgress(TriggerId::CollectStars, num);
    if (anim)
        StartCoroutine(TextAnim(from, std::min(from + num, total), total), true);
    else
        SetCollectStatus();
}

Routine CollectStarQuestButton::TextAnim(int from, int to, int total) {
    // A tenth of a second per star, so 7 to 9 takes 0.2 s. A bar that was full already skips the
    // counting.
    if (from < to) co_await progressBar->TextAnim(static_cast<float>(to - from) / 10, from, to, total);
    co_await Seconds(0.2f);
    SetCollectStatus();
}

// ---- what is missing

std::string CollectStarInstructionPopup::Id() const {
    return PageId::CollectStarInstructionPopup;
}

void CollectStarInstructionPopup::BeforeFirstOpen() {
    okButton->AddListener([this] {
        OfferLevel({.Source = Id()});
        Close(false);
    });
}

void CollectStarInstructionPopup::BeforeOpen() {
    const Quest quest = StarQuest();
    const int missing =
        quest ? std::max(0, quest->StageDetail.DisplayTotal() - quest->StageDetail.DisplayValue()) : 0;
    remark->SetText(LocalizedText("txtCollectStarsTip", Fmt(ConfigHelper::ColorNumber, missing)));
}

}  // namespace Game
