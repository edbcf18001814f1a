/*
 * Declares the page for spending stars and the data that opens it for counting only. Its task rows
 * are kept between openings and rebuilt when the chapter changes, whereas the books are laid out
 * anew each time. Scrolling comes before the guide or the repair animation, which run as routines.
 */
#pragma once

#include "engine/widgets/scroll_view.h"
#include "framework/core/behaviour/obj_pool.h"
#include "framework/ui/controls/progress_bar.h"
#include "framework/ui/pages/popup.h"
#include "game/story/progress/chapter_button.h"
#include "game/story/progress/story_task_item.h"

namespace Game {

// Opens the story's page only to show how its bar reaches a gift box.
struct StoryBoxReached {
    // With 3, 5 and 10 the bar runs from 3 to 5 of 10.
    int From = 0, To = 0, Total = 0;  // pieces
};

// Where stars are spent: what the present chapter's picture still lacks, and the books of those before.
class StoryMainPopup final : public PopupWith<std::optional<StoryBoxReached>> {
public:
    std::string Id() const override;
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<StoryBoxReached>& reached) override;

private:
    void SelectTab(bool tasks);
    void InitialTasks();
    void InitialRewards();
    void InitialStories();
    void ShowTasks();
    // `action` runs once the row has been scrolled to and input is possible again.
    void LocateTask(size_t index, std::function<void()> action);
    void DoTask(StoryTaskItem& item);
    void ShowBuildings();
    StoryTaskItem* WaitingRepair() const;
    Routine CountUp(StoryBoxReached reached);
    Routine AnimRepairOpened(Handle<StoryTaskItem> item);
    Routine CheckGuide();

    Handle<YQText> starText, titleText, chapterNumberText, emptyText;
    Handle<YQButton> taskButton, storyButton;
    Handle<Node> taskContainer, storyContainer, taskNormalContainer, taskCompletedContainer;
    Handle<ProgressBar> progress;
    // In the order of the chapter's boxes; surplus ones are hidden.
    std::vector<Handle<Node>> giftboxs;
    Handle<ScrollView> taskScrollRect, chapterScrollRect;
    Prefab taskItemPrefab, storyItemPrefab;
    std::optional<ObjPool> _TaskPool, _ChapterButtonPool;
    // In the order of the list, on which scrolling by index relies. The rows belong to
    // `_TaskPool`.
    std::vector<StoryTaskItem*> _Tasks;
    // The chapter `_Tasks` was built for, 0 before the first.
    int shownIllustration = 0;
    TEMPLATE_FIELDS(StoryMainPopup, Popup, starText, titleText, chapterNumberText, emptyText, taskButton,
                    storyButton, taskContainer, storyContainer, taskNormalContainer, taskCompletedContainer,
                    progress, giftboxs, taskScrollRect, chapterScrollRect, taskItemPrefab, storyItemPrefab)
};

}  // namespace Game
