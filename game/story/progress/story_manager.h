#pragma once

#include "framework/core/single_instance.h"
#include "framework/core/storage/i_saveable.h"
#include "game/story/progress/story_complete_context.h"
#include "game/story/progress/story_item.h"
#include "game/story/progress/story_progress.h"

namespace Game {

// How far the player is in the story, and the picture of the present chapter behind the home screen. A piece
// is the player's as soon as its stars are gone; it appears in the picture when the home screen has told its
// story, in the next run if need be.
class StoryManager final : public ISaveable, public SingleInstanceBase<StoryManager> {
public:
    static constexpr int AllCompletedFlag = -1;  // instead of a chapter's pieces: all of them

    UnlockedFragments UnLockIllustrations;
    bool AllCompleted = false;

    // Once, when tables and player have been read. The picture is built in `container`.
    void Initial(Node& container);

    // None only when no chapter is configured.
    const IllustrationEntity* CurrentIllustration() const;
    const std::vector<IllustrationTaskReward>& CurrentBoxes() const;
    const IllustrationFragmentEntity* NextFragment() const;  // of the present chapter
    int GetCurrentFragmentTaskCost() const;                  // -1 when nothing is left
    int CountAffordable() const;                             // pieces, one after the other
    bool HasUnlock(int fragmentId) const;
    std::vector<int> GetUnlockFragments(int illustrationId) const;
    int GetCurrentIllurationUnlockFragmentCount() const;

    // Takes the stars and saves; LeftUnfinished then tells what there is to show. False when there are too
    // few stars, or the piece can't be bought now.
    bool BuyFragment(const IllustrationFragmentEntity& fragment);
    // Shows a bought piece.
    void UnlockFragment(const IllustrationFragmentEntity& fragment);
    // The gift that came with it is on its way to the player: nothing has to be made up for.
    void AfterFragmentShown() { boughtFragment = 0; }
    // On to the next chapter.
    void UnlockIllustration();
    // What was bought, but not shown yet; maybe in the last run.
    std::optional<StoryCompleteContext> LeftUnfinished() const;

    // The home screen shows the picture, all others the table.
    void ChangePage(bool isHomePage);
    const Sprite* GetChapterBtnSprite(int storyId) const;
    const Sprite* GetIllustrationFragmentIcon(const IllustrationFragmentEntity& fragment) const;

    // The progress as text, for the record and its copy in the cloud.
    std::string Serialze() const;
    // An empty or damaged text changes nothing.
    void SynchronizeData(const std::string& content);

    std::string SaveId() const override { return "StoryManager"; }
    std::optional<ValueMap> GetSaveData() override;

private:
    void LoadSaveData();
    void Check();
    void Show(const IllustrationEntity& illustration);
    bool IsComplete(int illustrationId) const;

    int _CurrentIllustrationId = -1;
    int boughtFragment = 0;  // and not shown yet
    Handle<Node> RootContainer;
    Handle<StoryItem> ActiveItem;
    bool Initialized = false;
};

}  // namespace Game
