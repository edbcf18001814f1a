/*
 * Fills one line of the story's list and decides which of its two buttons can be seen. Nothing
 * about progress is stored here: each question goes to the story manager or the asset manager, so
 * UpdateUI has to run again after a change there. A click only passes the line itself to the
 * handler given to Initial.
 */
#include "game/story/progress/story_task_item.h"

#include "engine/motion/tween.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(StoryTaskItem)

void StoryTaskItem::Initial(const IllustrationFragmentEntity& entity, const AssetTaskEntity* task,
                            std::function<void(StoryTaskItem&)> click) {
    Data = entity;
    // Only the pointer is kept, so the task has to outlive this line.
    Task = task;
    for (YQButton* button : {doButton.Get(), showButton.Get()}) {
        // Without this a line that is filled again would call its former handler as well.
        button->RemoveAllListeners();
        button->AddListener([this, click] { click(*this); });
    }
    UpdateUI();
}

bool StoryTaskItem::HasUnlock() const {
    return StoryManager::Instance().HasUnlock(Data.FragmentId);
}

bool StoryTaskItem::EnableDo() const {
    const IllustrationFragmentEntity* next = StoryManager::Instance().NextFragment();
    // Pieces are bought in order: only the very next one gets the button, even if its stars are
    // not there yet.
    return !IsAssetTask() && next && next->FragmentId == Data.FragmentId;
}

bool StoryTaskItem::OpensBuildings() const {
    // Task is read only after IsAssetTask, as it is null for a piece.
    return IsAssetTask() && HasUnlock() &&
           !AssetManager::Instance().IsUnlocked(
               GameData::Instance().GetAssetDetail(Task->DestionAssetDetailId).AssetId);
}

bool StoryTaskItem::WaitsOnMap() const {
    // Three stages exclude one another here: buildings still closed, repair waiting, repair done.
    return IsAssetTask() && HasUnlock() && !OpensBuildings() && !AssetManager::Instance().HasCompleted(*Task);
}

void StoryTaskItem::UpdateUI() {
    const std::string name = IsAssetTask() ? Fmt("txt_asset_task_name_{0}", Task->TaskId)
                                           : Fmt("txt_illustration_fragment_name_{0}", Data.FragmentId);
    taskName->SetText(LocalizedText(name));
    icon->SetSprite(IsAssetTask() ? AssetManager::Instance().GetTaskIcon(*Task)
                                  : StoryManager::Instance().GetIllustrationFragmentIcon(Data));
    icon->GetNode().SetActive(icon->GetSprite() != nullptr);
    completed->SetActive(IsAssetTask() ? AssetManager::Instance().HasCompleted(*Task) : HasUnlock());
    doButton->SetActive(EnableDo(), false);
    showButton->SetActive(WaitsOnMap(), false);
    doButton->Text()->SetText(std::to_string(Data.Cost));
    // Things to come are faint. A repair has no buy button, so it is bright only once its piece is
    // bought.
    CanvasGroup().alpha = HasUnlock() || EnableDo() ? 1 : 0.6f;
}

Routine StoryTaskItem::AnimOpened() {
    // Shown without asking WaitsOnMap; the caller picks the moment. The routine ends after 1.5
    // seconds, with the button back at its normal size.
    showButton->SetActive(true, false);
    Node& button = showButton->GetNode();
    co_await Tweens::Scale(button, 1.25f, 0.5f).SetEase(Ease::OutSine);
    co_await Tweens::Scale(button, 1, 0.5f).SetEase(Ease::InSine);
    co_await Seconds(0.5f);
}

}  // namespace Game
