/*
 * Shows one quest, or an empty place when there is none or it is over. Initial stores the quest
 * and the collect callback, then UpdateUI chooses between the two looks and fills in text, reward
 * and progress. The progress bar and the collect button take turns: new progress is counted up
 * first, and a bar that has become full then shrinks away to make room for the button.
 */
#include "game/events/quests/quests_item_ui.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "framework/ui/localization_manager.h"
#include "game/events/quests/quests_manager.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(QuestsItemUI)

void QuestsItemUI::Initial(const Quest& quest, bool ranOut, std::function<void(const Quest&)> onCollect) {
    // Compared before Data is replaced, so that another quest doesn't count up from the progress
    // of the one shown before.
    if (quest != Data) progressBar->SetValue(0.f, false);
    Data = quest;
    done->SetActive(!ranOut);
    timeUp->SetActive(ranOut);
    doneText->SetLocalizationText(ranOut ? "txtQuestsTimeUp" : "txtQuestsDone");
    // Initial can run again on the same item; a listener left over would call onCollect twice for
    // one click.
    collectButton->RemoveAllListeners();
    collectButton->AddListener([this, onCollect = std::move(onCollect)] { onCollect(Data); });
    UpdateUI();
    if (!Data) return;
    const bool isTimed = Data->IsDaily() && Data->EndTime && !Data->CanCollect();
    countDownControl->SetActive(isTimed);
    if (isTimed)
        countDownControl->SetValue(Fmt("DailyQuest_{0}", Data->Id), *Data->EndTime,
                                   [this] { countDownControl->SetActive(false); });
}

void QuestsItemUI::SetEmpty() {
    emptyContainer->SetActive(true);
    contentContainer->SetActive(false);
    countDownControl->RemoveTimer();
}

void QuestsItemUI::UpdateUI() {
    const auto text = Data ? Data->GetCurrentQuestsStage() : std::nullopt;
    if (!text) return SetEmpty();
    emptyContainer->SetActive(false);
    contentContainer->SetActive(true);
    headerImage->SetSprite(QuestsManager::GetSprite(*Data));
    titleText->SetLocalizationText("txtDailyTask");
    describeText->SetText(*text);
    ShowReward();
    ShowProgress();
}

void QuestsItemUI::ShowReward() {
    const Rewards& rewards = Data->StageDetail.Reward;
    rewardImg->GetNode().SetActive(!rewards.empty());
    rewardText->SetText("");
    if (rewards.empty()) return;
    const auto& [type, quantity] = *rewards.begin();
    rewardImg->SetSprite(RewardPicture(type));
    rewardText->SetText(RewardNumber(type, quantity));
}

// What has come since the last look is counted up.
void QuestsItemUI::ShowProgress() {
    const int value = Data->StageDetail.DisplayValue(), total = std::max(1, Data->StageDetail.DisplayTotal());
    const auto shown = progressBar->GetProgressText();
    // Counting goes on from the number on the bar only while the total is the same; a new stage
    // starts from 0.
    const int before = shown && shown->second == total ? shown->first : 0;
    ShowCollectButton(value >= total && value == before);
    progressBar->SetValue(before, total);
    if (value == before) return;
    // From 5 to 10 of 20 takes 0.5 s; the limits keep a small step visible and a large one short.
    const float seconds =
        std::clamp(2.f * static_cast<float>(value - before) / static_cast<float>(total), 0.2f, 0.6f);
    StartCoroutine(
        progressBar->TextAnim(seconds, before, value, total, "", 0.5f, [this] { TurnIntoButton(); }), true);
}

void QuestsItemUI::ShowCollectButton(bool show) {
    Node& bar = progressBar->GetNode();
    Tweens::Kill(bar);
    // TurnIntoButton leaves the bar faded out and shrunk to nothing, which has to be undone before
    // it can be shown again.
    bar.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    bar.SetLocalScale(1);
    bar.SetActive(!show);
    collectButton->SetActive(show, false);
}

void QuestsItemUI::TurnIntoButton() {
    // Called when the counting ends, by which time the item may hold another quest or the reward
    // may be gone.
    if (!Data || !Data->CanCollect()) return;
    Node& bar = progressBar->GetNode();
    Tweens::Fade(bar, 0, 0.3f).SetEase(Ease::Linear);
    Tweens::Scale(bar, 0, 0.3f).SetEase(Ease::InBack).OnComplete([this] { ShowCollectButton(true); });
}

}  // namespace Game
