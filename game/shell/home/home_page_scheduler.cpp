#include "engine/scene/game_time.h"
#include "framework/ui/localization_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/game_data.h"
#include "game/events/activities/event_rules.h"
#include "game/events/quests/quests_manager.h"
#include "game/rewards/collect_reward_context.h"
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
    // Whoever has gone on to play meanwhile is left alone.
    if (PopupManager::Instance().HasActivePopup() || !IsActive) co_return;
    if (CheckPopup() || StripReward::Offer()) co_return;
    UISetInteractable(true);
    if (GuidePlayer() || OfferFeature()) co_return;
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
    const auto pointAt = [](GuideType guide, Node& button, float delay) {
        return ExtensionMethod::Guide({.GuideType = guide,
                                       .GuideTarget = button,
                                       .FingerFade = true,
                                       .Delay = delay,
                                       .ExtraX = 5,
                                       .ExtraY = 5},
                                      true);
    };
    const UserInfo& user = UserInfo::Instance();
    if (std::ranges::find(guides, GuideType::PlayGame) != guides.end() && !user.HasGuid(GuideType::PlayGame))
        return pointAt(GuideType::PlayGame, playButton->RectT(), 1);  // the house is seen first
    const int cost = StoryManager::Instance().GetCurrentFragmentTaskCost();
    if (!user.HasGuid(GuideType::ClickStoryButton) && cost > 0 && user.Score() >= cost)
        return pointAt(GuideType::ClickStoryButton, storyButton->RectT(), 0);
    const auto& repairs = AssetManager::Instance().CurrentTasks();
    if (!user.HasGuid(GuideType::GoToAssets) && !repairs.empty() && user.Gems() >= repairs.front()->Cost())
        return pointAt(GuideType::GoToAssets, assetBuildingButton->RectT(), 0);
    return false;
}

// The first that has something for the player; a contest waits for nobody.
bool HomePage::OfferFeature() {
    if (std::exchange(_StartGroupLeaderBoard, false)) PresentContest();
    return OfferMonthlyPass() || OfferQuests() || StartEvent();
}

void HomePage::PresentContest() {
    PopupManager::Instance().Enqueue(PageId::GroupLeaderboardPopup);
    IGroupLeaderboardManager::Current().HasPopup = true;
    if (IGameActivities::Current().HasStart(GameActivityCategory::FreePlayActivity)) return;
    const int minutes = ConfigHelper::FreePlayMinutes;
    const auto gift = std::make_shared<CollectRewardContext>("Free Play", RewardType::InfinityTicket, minutes,
                                                             "限时无限门票");
    gift->Message = LocalizedText("txtFreePlayActivity", minutes);
    PopupManager::Instance().Enqueue(PageId::CollectRewardPopup, ThenPlay(), gift);
}

bool HomePage::OfferMonthlyPass() {
    IMonthlyPassManager& pass = IMonthlyPassManager::Current();
    ExtensionMethod::Start(pass);
    if (!pass.HasStart() || std::exchange(pass.HasPopup, true)) return false;
    PopupManager::Instance().Enqueue(PageId::MonthlyPassPopup);
    return true;
}

bool HomePage::OfferQuests() {
    QuestsManager& quests = QuestsManager::Instance();
    if (!quests.HasStart() || quests.Context.HasPopup) return false;
    if (UserInfo::Instance().Level() < ConfigHelper::Instance().DailyQustStartLevel) return false;
    if (!quests.ActiveDailyQuest()) return false;
    questButton->SetActive(true, false);
    PopupManager::Instance().Enqueue(PageId::QuestsPopup);
    return true;
}

bool HomePage::StartEvent() {
    const auto start = [this](GameActivityCategory event, int minutes, const char* page) {
        IGameActivities::Current().StartActivity(event, minutes);
        PopupManager::Instance().Enqueue(page, ThenPlay());
        return true;
    };
    if (EnableStartCollectCloverActivity())
        return start(GameActivityCategory::CollectTargetActivity,
                     ConfigHelper::Instance().CollectCloverMinutes, PageId::CollectCloverPopup);
    if (EnableStartKeepWinActivity())
        return start(GameActivityCategory::KeepWinActivity, ConfigHelper::Instance().KeepWinMinutes,
                     PageId::KeepWinPopup);
    return false;
}

PopupClosed HomePage::ThenPlay() {
    return [this](bool, const PageData&) { CheckStartPopup(true); };
}

void HomePage::CheckStartPopup(bool igoreCheck) {
    if (!(igoreCheck || _AutoBegin) || !IsActive || PopupManager::Instance().HasActivePopup()) return;
    _AutoBegin = false;
    playButton->InvokeClick();
}

}  // namespace Game
