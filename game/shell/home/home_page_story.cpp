/*
 * Plays the story scenes on the home page once a story task is complete: a fragment of the
 * picture, a whole picture or a building. DealStoryAbout locks the interface and the page's popup
 * handling, then picks one of three paths by the context's type. The fragment path may pass
 * through a dialogue and a gift box, the picture path awaits its animations one after another, and
 * the building path finishes within the call. All three end in AfterStory, which takes both locks
 * off again, so a new path must reach it too.
 */
#include <cmath>

#include "engine/input/pointer.h"
#include "engine/scene/game_time.h"
#include "engine/scene/templates.h"
#include "engine/widgets/hole_mask.h"
#include "framework/core/reports/log.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/collect_reward_context.h"
#include "game/shell/boot/ui_controller.h"
#include "game/shell/home/home_page.h"
#include "game/story/buildings/asset_building_button.h"
#include "game/story/dialogue/dialogue_popup.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_main_popup.h"
#include "game/story/progress/story_manager.h"

namespace Game {

namespace {
// Seconds the praise stays if nobody touches the screen.
constexpr float PraiseTime = 3.5f;
}

// Parmeter has to hold the entity that belongs to Type, since std::get throws on any other
// alternative.
void HomePage::DealStoryAbout(const StoryCompleteContext& context) {
    Log::Debug(_LogTag(), "{0}", context.Type);
    RenewTopText();
    UISetInteractable(false);
    _DealPopupExecutable = false;
    if (context.Type == AdditionalType::UnlockIllustration)
        StartCoroutine(NextChapter(), true);
    else if (context.Type == AdditionalType::UnlockFragment)
        TellStory(std::get<IllustrationFragmentEntity>(context.Parmeter), context.NeedOpen);
    else if (context.Type == AdditionalType::UnlockDecoration)
        OpenBuildings(std::get<AssetTaskEntity>(context.Parmeter));
}

// The top menu is not part of what AnimUI moves, so it is switched separately. Each call with true
// needs a later one with false, or the page stays bare.
void HomePage::ShowPictureAlone(bool alone) {
    AnimUI(!alone);
    TopMenu::Instance()->SetActive(!alone, true);
}

// Undoes the two locks of DealStoryAbout. The features are renewed first, so that the player gets
// the page back already showing the new state.
void HomePage::AfterStory() {
    RenewFeatures();
    UISetInteractable(true);
    _DealPopupExecutable = true;
    UserInfoEx::UploadData(UserInfo::Instance(), false);
}

// ---- a piece of the picture

void HomePage::TellStory(const IllustrationFragmentEntity& fragment, bool needOpen) {
    // Auto begin is off while the story is told, and its former value is kept for the end. If it
    // was true, it reads false through dialogue, unlock and gift, and afterwards sets it to true
    // again.
    const bool autoBegin = std::exchange(_AutoBegin, false);
    const auto afterwards = [this, autoBegin, needOpen] {
        _AutoBegin = autoBegin;
        if (needOpen)
            PopupManager::Instance().Enqueue(PageId::StoryMainPopup);
        else
            DealPopup(0);
    };
    // Has the signature of a popup callback, so it serves both after a dialogue and as a direct
    // call when the fragment has none. It captures by value because TellStory has returned by the
    // time the dialogue calls it.
    const auto show = [this, fragment, afterwards](bool, const PageData&) {
        StartCoroutine(AfterUnlockFragment(fragment, afterwards), true);
    };
    if (GameData::Instance().Dialogues.contains(fragment.DialogueId))
        PopupManager::Instance().Enqueue(PageId::DialoguePopup, show, DialogueRequest{fragment.DialogueId});
    else
        show(false, {});
}

// Both parameters are taken by value: the coroutine outlives its caller's locals, and references
// to them would dangle after the first co_await.
Routine HomePage::AfterUnlockFragment(IllustrationFragmentEntity fragment, std::function<void()> afterwards) {
    StoryManager& story = StoryManager::Instance();
    ShowPictureAlone(true);
    co_await Seconds(0.5f);
    // Must be read before UnlockFragment. ReachedBox compares the counts on both sides of the
    // unlock, for instance 3 and 4, and equal counts would hide the step.
    const int from = story.GetCurrentIllurationUnlockFragmentCount();
    story.UnlockFragment(fragment);
    co_await Seconds(1.5f);
    ShowPictureAlone(false);
    const int to = story.GetCurrentIllurationUnlockFragmentCount();
    // The test asks whether there is a box, not for its index, so the first box with index 0
    // counts as well.
    if (const auto box = ReachedBox(story.CurrentBoxes(), from, to)) {
        RenewFeatures();
        ShowGiftBox(*box, from, to, afterwards);
        // ShowGiftBox takes over AfterFragmentShown, AfterStory and afterwards. Going on from here
        // would run them a second time.
        co_return;
    }
    story.AfterFragmentShown();
    AfterStory();
    afterwards();
}

// The bar on the story's page reaches the box, then it opens.
void HomePage::ShowGiftBox(size_t index, int from, int to, const std::function<void()>& afterwards) {
    const auto& boxes = StoryManager::Instance().CurrentBoxes();
    // A copy, because the callback runs later, when the list of boxes may no longer be the same.
    const IllustrationTaskReward box = boxes[index];
    const auto open = [this, box, index, afterwards](bool, const PageData&) {
        // The index counts from 0 and the label from 1, so index 0 is written as stage 1.
        const auto reward = std::make_shared<CollectRewardContext>(
            "Illustration Reward", box.Rewards, Fmt("插画[{0}]阶段[{1}]奖励", box.IllustrationId, index + 1));
        reward->BoxStyle = static_cast<int>(index);
        // Handed on instead of called here, so auto begin stays off until the reward runs it.
        reward->AfterCollect = afterwards;
        // The gift is owed from here on, and may be saved at once: nothing must bring it a second time.
        StoryManager::Instance().AfterFragmentShown();
        PopupManager::Instance().Insert(PageId::RewardBoxCollectAnimPopup, reward);
        AfterStory();
    };
    PopupManager::Instance().Enqueue(PageId::StoryMainPopup, open,
                                     StoryBoxReached{from, to, CountForAllBoxes(boxes)});
}

// ---- a whole picture

Routine HomePage::NextChapter() {
    StoryManager& story = StoryManager::Instance();
    // The picture needs at least one fragment, as back() on an empty list is undefined. The one
    // unlocked here is the last in the list.
    const IllustrationFragmentEntity last = story.CurrentIllustration()->Fragments.back();
    ShowPictureAlone(true);
    co_await Seconds(0.5f);
    story.UnlockFragment(last);
    co_await Seconds(1);
    // The praise has to come before the change: it takes its title and book from the current
    // illustration, and ChangeIllustrationAnim unlocks the next.
    co_await PraisePicture();
    co_await ChangeIllustrationAnim();
    ShowPictureAlone(false);
    AfterStory();
    PopupManager::Instance().Enqueue(PageId::StoryMainPopup);
}

// The last piece has made it whole, and its book is written.
Routine HomePage::PraisePicture() {
    const int chapter = StoryManager::Instance().CurrentIllustration()->IllustrationId;
    Node& praise = Templates::Create("Home/ChapterCompleted", UIController::Instance()->SpecialContainer());
    // The chapter's number completes the text key: chapter 3 gives txt_story_title_3.
    praise.Find("ribbon/titleText")
        ->Get<YQText>()
        ->SetText(LocalizedText(Fmt("txt_story_title_{0}", chapter)));
    Node& book = *praise.Find("book");
    book.Get<ChapterButton>()->Initial({chapter, {}}, nullptr);
    book.SetLocalScale(0.4f);
    // Not awaited, so the book grows from 0.4 to full size during the first half second of the
    // praise.
    Tweens::Scale(book, 1, 0.5f).SetEase(Ease::OutBack, 2);
    CommHelper::PlayAudio(ResPath::GameOverSuccess);
    co_await ShowPraise(praise, PraiseTime);
}

// Who is in a hurry touches the screen.
Routine HomePage::ShowPraise(Handle<Node> praise, float seconds) {
    // A fixed point in time, not a countdown: called at 10 with 3.5 seconds, the wait ends at 13.5
    // or at the first touch.
    const double end = GameTime::Now() + seconds;
    co_await Until([end] { return GameTime::Now() >= end || Pointer::Instance().WentDownThisFrame(); });
    // The fade is awaited because it still works on the node that is destroyed next.
    co_await Tweens::Fade(*praise, 0, 0.2f);
    praise->Destroy();
}

// The picture closes like an eye, and opens as the next one.
Routine HomePage::ChangeIllustrationAnim() {
    Node& dark = Templates::Create("Home/Iris", UIController::Instance()->SpecialContainer());
    HoleMask& mask = *dark.Get<HoleMask>();
    const Vec2 size = RectT().Size();
    // Half the diagonal, so that a circle around the centre reaches the corners: a page of 600 by
    // 800 gives 500. It is shared because the tween's two functions go on using it after moveTo
    // has returned.
    const auto radius = std::make_shared<float>(std::hypot(size.x, size.y) / 2);
    const auto moveTo = [&, radius](float to, float seconds) {
        return Tweens::Float(
            dark, [radius] { return *radius; },
            [radius, &mask](float value) {
                *radius = value;
                // Only the hole is kept at 0.1 or more. The stored radius does reach 0, and the
                // opening tween starts from there.
                mask.SetHole({}, std::max(value, 0.1f));
            },
            to, seconds);
    };
    // Kept apart, since the shared radius is 0 once the picture has closed.
    const float open = *radius;
    co_await moveTo(0, 1);
    // The pictures are swapped while the iris is shut, so the player doesn't see the change
    // itself.
    StoryManager::Instance().UnlockIllustration();
    RenewFeatures();
    co_await Seconds(0.3f);
    co_await moveTo(open, 1.5f);
    // Both tweens write to the mask on this node, so it may go only after the last one has been
    // awaited.
    dark.Destroy();
}

// ---- buildings

void HomePage::OpenBuildings(const AssetTaskEntity& task) {
    // The task names an asset detail, not the asset, so the asset's id is looked up through the
    // detail.
    AssetManager::Instance().UnlockAsset(
        GameData::Instance().GetAssetDetail(task.DestionAssetDetailId).AssetId);
    AfterStory();
    // Comes after AfterStory, when the features are renewed and the page takes input again.
    GetNode().GetInChildren<AssetBuildingButton>()->PointAt();
}

}  // namespace Game
