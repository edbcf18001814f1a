#include "engine/scene/game_time.h"
#include "game/data/extension_method.h"
#include "game/data/game_data.h"
#include "game/data/user_info.h"
#include "game/shell/home/home_page.h"
#include "game/shell/home/strip_reward.h"
#include "game/story/progress/asset_manager.h"
#include "game/story/progress/story_manager.h"

namespace Game {

void HomePage::DealPopup(float delay, bool firstOpen) {
    if (_CheckLevelMap && levelMapCheck.Ended()) levelMapCheck = StartCoroutine(CheckLevelMap());
    if (!_DealPopupExecutable) return;
    if (_StoryContext && IsActive && !PopupManager::Instance().HasActivePopup()) {
        const StoryCompleteContext context = *_StoryContext;
        _StoryContext.reset();
        return DealStoryAbout(context);
    }
    StartCoroutine(Deal(delay, firstOpen));
}

Routine HomePage::Deal(float delay, bool firstOpen) {
    if (!firstOpen && !IsActive) {
        UISetInteractable(true);
        co_return;
    }
    if (PopupManager::Instance().HasActivePopup()) co_return;
    if (delay > 0) co_await Pause(delay);
    if (CheckPopup() || StripReward::Offer()) co_return;
    UISetInteractable(true);
    if (GuidePlayer()) co_return;
    co_await Pause(1);
    CheckStartPopup(false);
}

// Who is in a hurry doesn't wait.
Routine HomePage::Pause(float seconds) const {
    const double end = GameTime::Now() + seconds;
    const auto over = [this, end] { return _InHurry || GameTime::Now() >= end; };
    co_await Until(over);
}

// Left unclaimed, or not shown any more, by the last run.
Routine HomePage::OfferWhatWaits() {
    co_await Seconds(0.5f);
    if (PopupManager::Instance().HasActivePopup()) co_return;
    if (_StoryContext)
        DealPopup(0, false);
    else if (!CheckPopup())
        StripReward::Offer();
}

bool HomePage::GuidePlayer() {
    const auto guides = GameData::Instance().GetLevelGuideList(-1);
    const auto pointAt = [](GuideType guide, Node& button, float delay, bool once) {
        ExtensionMethod::Guide({.GuideType = guide,
                                .GuideTarget = button,
                                .FingerFade = true,
                                .Delay = delay,
                                .ExtraX = 5,
                                .ExtraY = 5},
                               true, once);
        return true;
    };
    if (std::ranges::find(guides, GuideType::PlayGame) != guides.end())
        return pointAt(GuideType::PlayGame, playButton->RectT(), 1, false);  // the house is seen first
    const UserInfo& user = UserInfo::Instance();
    const int cost = StoryManager::Instance().GetCurrentFragmentTaskCost();
    if (!user.HasGuid(GuideType::ClickStoryButton) && cost > 0 && user.Score() >= cost)
        return pointAt(GuideType::ClickStoryButton, storyButton->RectT(), 0, true);
    const auto& repairs = AssetManager::Instance().CurrentTasks();
    if (!user.HasGuid(GuideType::GoToAssets) && !repairs.empty() && user.Gems() >= repairs.front()->Cost())
        return pointAt(GuideType::GoToAssets, assetBuildingButton->RectT(), 0, true);
    return false;
}

void HomePage::CheckStartPopup(bool igoreCheck) {
    if (!(igoreCheck || _AutoBegin) || !IsActive || PopupManager::Instance().HasActivePopup()) return;
    _AutoBegin = false;
    playButton->InvokeClick();
}

}  // namespace Game
