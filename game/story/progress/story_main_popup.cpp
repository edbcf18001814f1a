/*
 * Runs the page where stars buy pieces of the present chapter's picture and where the books of
 * told chapters stand. Each opening refreshes both tabs from the story manager, then either counts
 * the bar up to a gift box and closes, or scrolls to what can be done next. A purchase or a newly
 * opened repair is broadcast as a `StoryCompleteContext`, and the page closes so that the home
 * screen can show it. Input is blocked while the page moves by itself, and waiting routines check
 * that it is still open before they go on.
 */
#include "game/story/progress/story_main_popup.h"

#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/story/progress/story_manager.h"

namespace Game {

COMPONENT(StoryMainPopup)

namespace {

void Tell(const StoryCompleteContext& context) {
    MessageHub::Instance().Broadcast(MessageId::CompleteStoryTask, {context});
}

}  // namespace

std::string StoryMainPopup::Id() const {
    return PageId::StoryMainPopup;
}

void StoryMainPopup::BeforeFirstOpen() {
    taskButton->AddListener([this] { SelectTab(true); });
    storyButton->AddListener([this] { SelectTab(false); });
    _TaskPool.emplace(taskItemPrefab, 1,
                      &ObjPool::CreatePoolContainer(taskScrollRect->GetNode(), Id() + "_Task"));
    _ChapterButtonPool.emplace(storyItemPrefab, 1,
                               &ObjPool::CreatePoolContainer(chapterScrollRect->GetNode(), Id() + "_Book"));
}

void StoryMainPopup::SelectTab(bool tasks) {
    taskButton->RectT().Find("onContainer")->SetActive(tasks);
    storyButton->RectT().Find("onContainer")->SetActive(!tasks);
    taskContainer->SetActive(tasks);
    storyContainer->SetActive(!tasks);
}

void StoryMainPopup::BeforeOpen(const std::optional<StoryBoxReached>& reached) {
    const StoryManager& story = StoryManager::Instance();
    starText->SetText(std::to_string(UserInfo::Instance().Score()));
    taskCompletedContainer->SetActive(story.AllCompleted);
    taskNormalContainer->SetActive(!story.AllCompleted);
    // The counting and repair animations close the page while it is still blocked, so each opening
    // must unblock it.
    SetAnimContainerInterable(true);
    SelectTab(true);
    InitialTasks();
    InitialRewards();
    InitialStories();
    // Opened for a gift box, the page only counts and closes, so it neither scrolls nor points at
    // a task.
    if (reached)
        StartCoroutine(CountUp(*reached), true);
    else if (!story.AllCompleted)
        ShowTasks();
}

// ---- the list

void StoryMainPopup::InitialTasks() {
    const StoryManager& story = StoryManager::Instance();
    const IllustrationEntity* illustration = story.CurrentIllustration();
    if (!illustration) return;
    const int id = illustration->IllustrationId;
    chapterNumberText->SetText(LocalizedText(Fmt("txt_story_name_{0}", id)));
    titleText->SetText(LocalizedText(Fmt("txt_story_title_{0}", id)));
    const int total = CountForAllBoxes(story.CurrentBoxes());
    // Capped like the bar on the home screen, because pieces may outnumber what the boxes ask for.
    progress->SetValue(std::min(story.GetCurrentIllurationUnlockFragmentCount(), total), total);
    // The rows are built once for each chapter. While it stays the same, they keep their places
    // and only renew their state.
    if (std::exchange(shownIllustration, id) == id) {
        for (StoryTaskItem* task : _Tasks) task->UpdateUI();
        return;
    }
    _TaskPool->BackToPool();
    // These pointers lead to rows that have just gone back to the pool, so they must go too.
    _Tasks.clear();
    const auto repairs = GameData::Instance().GetAssetTasks();
    // A row for a piece has no `task`, while a repair's row also gets the piece that opens it.
    const auto add = [this](const auto& fragment, const AssetTaskEntity* task, auto click) -> StoryTaskItem& {
        auto& row = _TaskPool->GetObject<StoryTaskItem>(*taskScrollRect->content);
        row.Initial(fragment, task, click);
        _Tasks.push_back(&row);
        return row;
    };
    for (const IllustrationFragmentEntity& fragment : illustration->Fragments) {
        add(fragment, nullptr, [this](StoryTaskItem& item) { DoTask(item); }).GetNode().name =
            Fmt("Task{0}", fragment.SerialNo);
        // Repairs stand directly below their piece. A piece that opens none is simply followed by
        // the next.
        if (const auto opened = repairs.find(fragment.FragmentId); opened != repairs.end())
            for (const AssetTaskEntity* task : opened->second)
                add(fragment, task, [this](StoryTaskItem&) { ShowBuildings(); }).GetNode().name =
                    Fmt("Repair{0}", task->TaskId);
    }
}

// Gift boxes stand on the bar where they will be reached; the last one at its end.
void StoryMainPopup::InitialRewards() {
    const auto& boxes = StoryManager::Instance().CurrentBoxes();
    const int total = CountForAllBoxes(boxes);
    const int unlocked = StoryManager::Instance().GetCurrentIllurationUnlockFragmentCount();
    const float width = progress->GetNode().Size().x;
    int sum = 0;
    // Boxes of 3, 3 and 4 pieces are reached at 3, 6 and 10. On a bar 500 wide with a total of 10
    // they stand at -100, 50 and 250, measured from its middle.
    for (size_t i = 0; i < giftboxs.size(); ++i) {
        const bool used = i < boxes.size();
        if (used) sum += boxes[i].FragmentsCount;
        // A box that has been reached disappears, and so does one this chapter doesn't use.
        giftboxs[i]->SetActive(used && unlocked < sum);
        if (used && total > 0)
            giftboxs[i]->SetLocalPosition({width * float(sum) / float(total) - width / 2, 0, 0});
    }
}

StoryTaskItem* StoryMainPopup::WaitingRepair() const {
    const auto row = std::ranges::find_if(_Tasks, &StoryTaskItem::OpensBuildings);
    return row == _Tasks.end() ? nullptr : *row;
}

void StoryMainPopup::ShowTasks() {
    // A repair waiting to be shown goes before the next piece. Its animation ends by closing the
    // page, so the guide isn't started as well.
    if (StoryTaskItem* repair = WaitingRepair()) {
        const auto index = static_cast<size_t>(std::ranges::find(_Tasks, repair) - _Tasks.begin());
        return LocateTask(index, [this, repair] { StartCoroutine(AnimRepairOpened(repair), true); });
    }
    const auto next = std::ranges::find_if(_Tasks, &StoryTaskItem::EnableDo);
    if (next == _Tasks.end()) return;
    LocateTask(static_cast<size_t>(next - _Tasks.begin()), [this] { StartCoroutine(CheckGuide(), true); });
}

void StoryMainPopup::LocateTask(size_t index, std::function<void()> action) {
    // Turns a row's index into a scroll position from 1 for the first row to 0 for the last: of
    // five rows, the second gives (4 - 1) / 4 = 0.75. A single row has no distance to divide by
    // and gets 1.
    const float last = static_cast<float>(_Tasks.size()) - 1;
    const float target = last > 0 ? std::clamp((last - static_cast<float>(index)) / last, 0.f, 1.f) : 1;
    SetAnimContainerInterable(false);
    taskScrollRect->MoveTo(Axis::Y, target, 0.5f).OnComplete([this, action] {
        // Unblocked before `action` runs, because the routines started there block the page again
        // themselves.
        SetAnimContainerInterable(true);
        action();
    });
}

Routine StoryMainPopup::AnimRepairOpened(Handle<StoryTaskItem> item) {
    SetAnimContainerInterable(false);
    co_await Seconds(0.5f);
    co_await item->AnimOpened();
    co_await Seconds(0.2f);
    // If the page was closed during the animation, nothing is broadcast.
    if (!IsActive) co_return;
    Tell({.Type = AdditionalType::UnlockDecoration, .Parmeter = *item->Task});
    Close(false);
}

Routine StoryMainPopup::CheckGuide() {
    const auto next = std::ranges::find_if(_Tasks, &StoryTaskItem::EnableDo);
    const UserInfo& user = UserInfo::Instance();
    // The hint is left out when no row can be done, when it was given before, or when the stars
    // don't suffice.
    if (next == _Tasks.end() || user.HasGuid(GuideType::DoStoryTask) || user.Score() < (*next)->Data.Cost)
        co_return;
    SetAnimContainerInterable(false);
    co_await Seconds(0.2f);
    SetAnimContainerInterable(true);
    if (!IsActive) co_return;
    ExtensionMethod::Guide({.GuideType = GuideType::DoStoryTask,
                            .GuideTarget = (*next)->Button(),
                            .FingerFade = true,
                            .ExtraX = 5,
                            .ExtraY = 5},
                           false);
}

// ---- spending

void StoryMainPopup::DoTask(StoryTaskItem& item) {
    // Too few stars lead to the other dialogue, while this page stays open behind it.
    if (UserInfo::Instance().Score() < item.Data.Cost)
        return PopupManager::Instance().Open(PageId::ShortOfStarPopup);
    // Refused when another bought piece has yet to appear or this one isn't next in line; the page
    // then stays as it is.
    if (!StoryManager::Instance().BuyFragment(item.Data)) return;
    starText->SetText(std::to_string(UserInfo::Instance().Score()));
    // After a successful purchase there is always something left: the bought piece, or, after the
    // last one, the next chapter.
    Tell(*StoryManager::Instance().LeftUnfinished());
    Close(false);
}

void StoryMainPopup::ShowBuildings() {
    Close(false);
    PopupManager::Instance().Enqueue(PageId::AssetPopup);
}

Routine StoryMainPopup::CountUp(StoryBoxReached reached) {
    SetAnimContainerInterable(false);
    // `InitialTasks` has already set the bar to the new count, so it is put back to where the
    // counting starts.
    progress->SetValue(reached.From, reached.Total);
    co_await progress->TextAnim(0.5f, reached.From, reached.To, reached.Total, "", 0.5f);
    co_await Seconds(0.3f);
    if (IsActive) Close(false);
}

// ---- the shelf

void StoryMainPopup::InitialStories() {
    const StoryManager& story = StoryManager::Instance();
    const IllustrationEntity* current = story.CurrentIllustration();
    _ChapterButtonPool->BackToPool();
    int books = 0;
    for (const auto& [id, entity] : GameData::Instance().Story) {
        // The present chapter has no book while a piece is missing. Once the last is unlocked its
        // book appears, even before the next chapter begins.
        const bool isBeingTold = current && current->IllustrationId == id && story.NextFragment();
        if (!story.UnLockIllustrations.contains(id) || isBeingTold) continue;
        auto& button = _ChapterButtonPool->GetObject<ChapterButton>(*chapterScrollRect->content);
        button.Initial(entity, [](const StoryEntity& chosen) {
            PopupManager::Instance().Open(PageId::StoryBookPopup, chosen);
        });
        ++books;
    }
    // Either the books or the text for an empty shelf is shown, never both.
    emptyText->SetActive(books == 0);
    chapterScrollRect->GetNode().SetActive(books > 0);
}

}  // namespace Game
