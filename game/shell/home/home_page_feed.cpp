/*
 * Shows what a won or lost level brings before the page goes on to anything else. PlayAnimCollect
 * lets each feature start its own show, and AfterCollectReward waits for these or for a touch. A
 * new star then appears or flies to the counter, and CheckLevelMap moves the marker on.
 * _DealPopupExecutable stays false along the way; each path has to set it again and call
 * DealPopup, or nothing more would be offered.
 */
#include <algorithm>

#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/shell/boot/ui_controller.h"
#include "game/shell/home/home_page.h"

namespace Game {

namespace {

// Up to the thirtieth, every fifth counts.
bool IsMilestone(int number) {
    return number >= 1 && number <= 30 && number % 5 == 0;
}

void ReportMilestone(const std::string& name, const std::string& remark) {
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity("HomePage", EventCategory::Marketing, name, "", remark));
}

}  // namespace

void HomePage::PlayAnimCollect(const LevelCompletedData& data) {
    Log::Info(_LogTag(), "完成关卡{0},奖励金币:{1},奖励宝石:{2},分数:{3},星星:{4}", data.Level.LevelNumber,
              data.RewardCoins, data.RewardGems, data.Score, data.Stars);
    // The next level starts by itself unless something is offered first; CheckStartPopup uses this
    // up.
    if (data.Category == GameCategory::TriPeaks) _AutoBegin = true;
    // Writes the true totals. For a new star the text is then set back by one: a score of 42 reads
    // 41 until ShowNewStar writes it again.
    RenewTopText();
    if (EarnsStar(data)) {
        // The new star counts already, but has yet to fly there.
        starText->SetText(std::to_string(UserInfo::Instance().Score() - 1));
        ReportProgress();
    }
    std::vector<RoutineHandle> shown;
    for (HomeFeature* feature : Features()) Guard(Id(), [&] { shown.push_back(feature->AfterLevel(data)); });
    // The routine outlives this call, so it takes its own copy of the data and owns the handles.
    StartCoroutine(AfterCollectReward(data, std::move(shown)), true);
}

void HomePage::ReportProgress() {
    const UserInfo& user = UserInfo::Instance();
    const int level = user.Level(), today = user.TodayData.CompletedLevels;
    // Holds back the daily milestone too, not only the one for the level.
    if (level < 2) return;
    if (IsMilestone(level)) ReportMilestone(Fmt("Level{0}", level), Fmt("达到关卡{0}", level));
    if (IsMilestone(today)) ReportMilestone(Fmt("CompletedLevel{0}", today), Fmt("完成{0}个关卡", today));
}

// Whoever has seen enough touches what he likes: it happens, and the rest is cut short.
Routine HomePage::AfterCollectReward(LevelCompletedData data, std::vector<RoutineHandle> shown) {
    constexpr float grace = 0.3f;  // for the touch that led here
    // From here on OnFrame takes a touch as hurry and DealPopup doesn't start Deal.
    _DealPopupExecutable = false;
    co_await Seconds(grace);
    // Forgets touches made during the grace time.
    _InHurry = false;
    // After winning level 200 this is true if the table has no level 201.
    const bool isLast =
        EarnsStar(data) && !GameData::Instance().LevelConfig.contains(data.Level.LevelNumber + 1);
    // After the last level the page stays locked through the celebration. A touch still cuts the
    // shows short, since OnFrame reads the pointer itself.
    UISetInteractable(!isLast);
    // With no shows at all this is true at once. The reference is good across the wait because
    // `shown` lives in the routine.
    const auto isSeen = [this, &shown] {
        return _InHurry || std::ranges::all_of(shown, &RoutineHandle::Ended);
    };
    co_await Until(isSeen);
    if (EarnsStar(data)) {
        // In a hurry the number jumps to its new value without the flight.
        _InHurry ? ShowNewStar() : CollectStarAnim();
        if (isLast) co_await CelebrateLastLevel();
        // _DealPopupExecutable is still false here; CheckLevelMap sets it once the marker has come
        // to rest.
        levelMapCheck = StartCoroutine(CheckLevelMap(), true);
        co_return;
    }
    // Without a new star the marker has no way to go, so the offers can begin.
    _DealPopupExecutable = true;
    DealPopup(0.2f);
}

void HomePage::ShowNewStar() {
    RenewTopText();
    RenewFeatures();  // the star may buy something
}

// A star flies from the level that was won to the player's stars.
void HomePage::CollectStarAnim() {
    // The node is made once and used again for later stars. The last flight left it hidden, in
    // full size and under the icon, so everything is reset below.
    if (!_RewardStar) {
        Node& star = Scene::Current().Create("RewardStar", *starIconRect);
        auto& image = star.Add<Image>();
        image.touchable = false;
        image.SetSprite(CommSprite::Star());
        image.SetNativeSize();
        _RewardStar = star;
    }
    Node& star = *_RewardStar;
    star.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    star.SetLocalScale(0);
    star.SetActive(true);
    // Without a current level item the star stays under its last parent, at first the icon, and
    // appears there.
    if (levelMapWidget->CurrentLevelItem) star.SetParent(levelMapWidget->CurrentLevelItem->RectT());
    star.SetLocalPosition({});
    Tweens::Scale(star, 0.5f, 0.2f);
    const auto arrived = [this, star = _RewardStar] {
        ShowNewStar();
        star->SetActive(false);
    };
    const auto fly = [this, star = _RewardStar, arrived] {
        // Keeping the world position leaves the star where it is seen while its parent changes.
        // Moving to the local origin then carries it to the icon.
        star->SetParent(*starIconRect, Node::Keep::World);
        Tweens::Scale(*star, 1, 0.8f);
        Tweens::MoveLocal(*star, {}, 0.8f).SetEase(Ease::OutSine).OnComplete(arrived);
    };
    Tweens::Fade(star, 1, 0.2f).OnComplete(fly);
}

// There is no next level to go on to. The last chapter's chest follows.
Routine HomePage::CelebrateLastLevel() {
    // Appearing takes 0.2 seconds and the flight 0.8, so 1.3 leaves a short rest before the
    // praise.
    constexpr float starFlies = 1.3f, celebrates = 8;
    // Otherwise CheckStartPopup would press play for a level that isn't there.
    _AutoBegin = false;
    co_await Seconds(starFlies);
    Node& praise = Templates::Create("Home/AllLevelsWon", UIController::Instance()->SpecialContainer());
    praise.Find("ribbon/titleText")
        ->Get<YQText>()
        ->SetText(LocalizedText("txtAllLevels", GameData::Instance().LevelConfig.size()));
    Node& star = *praise.Find("star");
    star.SetLocalScale(0.2f);
    Tweens::Scale(star, 1, 0.8f).SetEase(Ease::OutBack, 2);
    CommHelper::PlayAudio(ResPath::GameOverSuccess);
    co_await ShowPraise(praise, celebrates);
}

// Moves the marker on until it stands on a level, or on something that opens.
Routine HomePage::CheckLevelMap() {
    // Each round moves the marker and looks at where it stands. A level, or no item, ends the loop
    // and frees the offers; something that opens ends the routine; anything else leads to another
    // round.
    for (;;) {
        co_await levelMapWidget->UpdateProgress();
        GameData::Instance().CheckData();
        const MapItemEntity* item = levelMapWidget->CurrentLevel();
        co_await Pause(0);
        // Whoever has gone on to something else gets it afterwards.
        const bool mayOffer = IsActive && !PopupManager::Instance().HasActivePopup();
        _CheckLevelMap = item && !item->IsLevel && mayOffer && levelMapWidget->Offer();
        // _CheckLevelMap stays set, so the next DealPopup, for instance when the popups close,
        // starts this routine again and the marker goes on.
        if (_CheckLevelMap) co_return;
        if (!item || item->IsLevel) break;
        Log::Debug(_LogTag(), "解锁类型:{0},关联ID:{1}", item->AdditionalType, item->ReleationId);
    }
    _DealPopupExecutable = true;
    DealPopup(0.5f);
}

}  // namespace Game
