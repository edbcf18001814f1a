#pragma once

#include "framework/ui/pages/screen.h"
#include "game/modes/home_feature.h"
#include "game/shell/home/level_map_widget.h"
#include "game/shell/settings/inner_head_image_item_ui.h"
#include "game/story/progress/story_complete_context.h"

namespace Game {

// The hub: every level is started from here and leads back here, with its result. What else can be done here
// joins it as a HomeFeature; so do the popups that are attached to the page.
class HomePage final : public ScreenWith<std::optional<LevelCompletedData>>,
                       public HomeFeature,
                       public IHomeScreen {
public:
    std::string Id() const override;
    bool EnableShowAd() const override { return false; }
    bool AutoCheckAfterAttach() const override { return false; }  // the scheduler decides when popups come
    void BeforeFirstOpen() override;
    void BeforeOpen(const std::optional<LevelCompletedData>& result) override;
    void AfterOpen() override;

    HomeTurn Turn() const override { return HomeTurn::Waiting; }
    bool Offer() override { return CheckPopup(); }

    void Reconsider() override;
    void Play() override;

protected:
    void Show(bool anim) override;
    void OnFrame() override;

private:
    void ListenToOthers();
    void RenewUI();
    void BeginDay();
    void RenewFeatures();
    void RenewTopText();
    void UISetInteractable(bool interactable);
    void AnimUI(bool show);

    // What a level brings, in home_page_feed.cpp.
    void PlayAnimCollect(const LevelCompletedData& data);
    static void ReportProgress();
    Routine AfterCollectReward(LevelCompletedData data, std::vector<RoutineHandle> shown);
    void ShowNewStar();
    void CollectStarAnim();
    Routine CelebrateLastLevel();
    Routine CheckLevelMap();

    // What comes next, one thing at a time, in home_page_scheduler.cpp.
    std::vector<HomeFeature*> Features() const;
    void DealPopup(float delay);
    Routine Deal(float delay);
    bool OfferSomething();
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
    static Routine ShowPraise(Handle<Node> praise, float seconds);
    Routine ChangeIllustrationAnim();
    void OpenBuildings(const AssetTaskEntity& task);

    Handle<Node> topContainer, bottomContainer, leftContainer, rightContainer;
    Handle<InnerHeadImageItemUI> headImage;
    Handle<YQButton> setingButton, playButton, klondikeButton;
    Handle<YQText> diamonText, starText;
    Handle<Node> diamonIconRect, starIconRect;
    Handle<LevelMapWidget> levelMapWidget;

    bool _AutoBegin = false;                            // the next level is to start by itself
    bool _InHurry = false;                              // touched while something was still being shown
    bool _DealPopupExecutable = true;                   // false while a level's result is still being shown
    bool _CheckLevelMap = false;                        // the marker stands on a reward and has to go on
    std::optional<StoryCompleteContext> _StoryContext;  // waits to be shown
    RoutineHandle levelMapCheck;
    DateTime _Day;
    Handle<Node> _RewardStar;
    TEMPLATE_FIELDS(HomePage, Screen, topContainer, bottomContainer, leftContainer, rightContainer, headImage,
                    setingButton, playButton, klondikeButton, diamonText, starText, diamonIconRect,
                    starIconRect, levelMapWidget)
};

}  // namespace Game
