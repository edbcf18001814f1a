#pragma once

#include "engine/widgets/image.h"
#include "framework/ui/pages/screen.h"
#include "game/data/records/guid_parameters.h"
#include "game/events/activities/activity_button.h"
#include "game/events/quests/collect_star_quest.h"
#include "game/events/quests/quests_popup.h"
#include "game/modes/game_parameters.h"
#include "game/shell/home/level_map_widget.h"
#include "game/story/buildings/asset_building_button.h"
#include "game/story/progress/story_button.h"
#include "game/story/progress/story_complete_context.h"

namespace Game {

// The hub: every level is started from here and leads back here, with its result.
class HomePage final : public ScreenWith<std::optional<LevelCompletedData>> {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    bool AutoCheckAfterAttach() const override { return false; }  // the scheduler decides when popups come
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<LevelCompletedData>& result) override;
    void AfterOpen() override;

protected:
    void Show(bool anim) override;
    void OnFrame() override;

private:
    void ListenToOthers();
    void RenewUI();
    void RenewTopText();
    void RenewHeadImage();
    void ShowWhetherGiftWaits();
    void UISetInteractable(bool interactable);
    void AnimUI(bool show);

    // What a level brings, in home_page_feed.cpp.
    void PlayAnimCollect(const LevelCompletedData& data);
    static void ReportProgress();
    Routine AfterCollectReward(LevelCompletedData data);
    Routine CollectStarAnim();
    Routine CheckLevelMap();

    // What comes next, one thing at a time, in home_page_scheduler.cpp.
    void DealPopup(float delay, bool firstOpen);
    Routine Deal(float delay, bool firstOpen);
    Routine OfferWhatWaits();
    bool GuidePlayer();
    bool OfferFeature();
    void PresentContest();
    bool OfferMonthlyPass();
    bool OfferQuests();
    bool StartEvent();
    PopupClosed ThenPlay();
    void CheckStartPopup(bool igoreCheck);
    Routine Pause(float seconds) const;

    // What stars have bought, in home_page_story.cpp.
    void DealStoryAbout(const StoryCompleteContext& context);
    void ShowPictureAlone(bool alone);
    void AfterStory();
    void TellStory(const IllustrationFragmentEntity& fragment, bool needOpen);
    Routine AfterUnlockFragment(IllustrationFragmentEntity fragment, std::function<void()> afterwards);
    void ShowGiftBox(size_t index, int from, int to, const std::function<void()>& afterwards);
    Routine NextChapter();
    Routine PraisePicture();
    Routine ChangeIllustrationAnim();
    void OpenBuildings(const AssetTaskEntity& task);

    Handle<Node> topContainer, bottomContainer, leftContainer, rightContainer;
    Handle<YQButton> headImage, setingButton, playButton, klondikeButton, dailyRewardButton;
    Handle<QuestButton> questButton;
    Handle<ActivityButton> activityButton;
    Handle<CollectStarQuestButton> collectStarQuest;
    Handle<StoryButton> storyButton;
    Handle<Node> giftWaits;  // on the calendar
    Handle<AssetBuildingButton> assetBuildingButton;
    Handle<Image> headPicture;
    Handle<YQText> diamonText, starText;
    Handle<Node> diamonIconRect, starIconRect;
    Handle<LevelMapWidget> levelMapWidget;

    bool _AutoBegin = false;                            // the next level is to start by itself
    bool _InHurry = false;                              // touched while there was nothing to do but watch
    bool _DealPopupExecutable = true;                   // false while a level's result is still being shown
    bool _CheckLevelMap = false;                        // the marker stands on a reward and has to go on
    std::optional<StoryCompleteContext> _StoryContext;  // waits to be shown
    bool _StartGroupLeaderBoard = false;                // a contest has begun, and has yet to be presented
    RoutineHandle levelMapCheck;
    Handle<Node> _RewardStar;
    TEMPLATE_FIELDS(HomePage, Screen, topContainer, bottomContainer, leftContainer, rightContainer, headImage,
                    setingButton, playButton, klondikeButton, dailyRewardButton, giftWaits, storyButton,
                    assetBuildingButton, headPicture, diamonText, starText, diamonIconRect, starIconRect,
                    levelMapWidget, questButton, activityButton, collectStarQuest)
};

}  // namespace Game
