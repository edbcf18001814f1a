/*
 * Takes a level from its start to its end, whichever game derives from it. StartGame has the play
 * handler set the level up, then switches the state to Playing and starts the clock; GameOver
 * stops the clock, collects the result, pays it, saves, and only then plays the end. The state is
 * what lets a level end just once. Time is kept in two parts, the stretch now running in
 * playingSince and the sum in the level's TotalTime, so StopCountdown has to come before the sum
 * is read or saved.
 */
#include "game/modes/game_base.h"

#include <algorithm>
#include <cmath>

#include "engine/basics/clock.h"
#include "engine/motion/tween.h"
#include "engine/scene/game_time.h"
#include "engine/scene/scene.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/widgets/top_menu.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/player/user_info.h"
#include "game/data/player/user_info_ex.h"
#include "game/data/services/ads.h"
#include "game/data/services/coins.h"
#include "game/data/tables/game_data.h"
#include "game/modes/game_ex.h"
#include "game/modes/level_results.h"
#include "game/modes/tool_button.h"
#include "game/rewards/strip_reward.h"

namespace Game {

COMPONENT(GameBase)

// ---- the start of a level

void GameBase::BeforeFirstShow() {
    _ToolButtons = GetToolButtons();
    menuButton->AddListener([this] { Pause(); });
    MessageHub::Instance().AddListener(MessageId::AdjustForAd, [this](const Args&) { MakeRoomForBanner(); });
}

void GameBase::StartGame(const GameParameters& par) {
    // Checked before any member is assigned, so a refused start leaves the earlier parameters and
    // handler in place.
    if (!par.GamePlay) throw std::runtime_error("nobody has levels for this game");
    _Parameters = par;
    GamePlay = par.GamePlay;
    // CurrentLevel dereferences what the handler holds, so the handler comes first; StartCountdown
    // and the event below already read the level.
    GamePlay->StartPlay(par);
    GamePlay->AfterPlay();
    SetGameState(Game::GameState::Playing);
    StartCountdown();

    const ActiveLevel& level = CurrentLevel();
    const int price = GameData::Instance().GetLevelPrice(par.Category, par.PlayMode, level.LevelNumber(),
                                                         level.Multiple.Multiple);
    Log::Info(LogTag(), "开始关卡:{0},类别:{1},模式:{2},门票价格:{3},倍率:{4},{5}", level.LevelNumber(),
              par.Category, par.PlayMode, price, level.Multiple, *level.SaveData);
    EventEntity event = LevelEvent(EventCategory::StartPlay, "开始关卡[{0}]");
    event.AddParameter("CurrentLevel", level.LevelNumber());
    event.AddParameter("Source", par.Source);
    event.AddParameter("IsFirstPlay", !level.SaveData->Completed);
    event.AddParameter("Times", level.SaveData->StartTimes);
    event.AddParameter("Multiple", level.Multiple.Multiple);
    event.AddParameter("CostCoins", price);
    event.AddParameter("LayoutId", level.Config.LayoutId);
    event.AddParameter("TemplateId", level.Template ? Value(level.Template->TemplateId) : Value(""));
    event.AddParameter("SeqId", level.CardNumSeq ? Value(level.CardNumSeq->SerialNo) : Value(""));
    EventLog::Instance().Info(event);
}

void GameBase::BeforeShow() {
    GetNode().SetActive(true);
    MakeRoomForBanner();
    topContainer->SetActive(true);
    // ShowEnd switches this off after the end animation, so it has to be switched on again for the
    // next play.
    TopContainerCg().blocksRaycasts = true;
    SetComboNum(0);
}

// A banner lies below what is played with, not over it.
void GameBase::MakeRoomForBanner() {
    constexpr float free = 14;  // there is nothing at the very edge
    // A banner 60 high lifts the container by 46; one of 10, or none, gives 0 and not a negative
    // height that would push it down.
    AdjustLayout(std::max(0.f, CommHelper::BannerHeight() - free));
}

void GameBase::AdjustLayout(float height) {
    bottomContainer->SetAnchoredPosition({0, height});
}

void GameBase::Show() {
    if (!TopMenu::Exists()) return;
    TopMenu::Instance()->IsShow = true;
    TopMenu::Instance()->SetActive(true, true);
}

void GameBase::BeforeHide() {
    // Leaving the Playing state makes GameOver refuse from here on. A level that has already ended
    // keeps End.
    if (IsPlaying()) SetGameState(Game::GameState::None);
    // Adds the last stretch to TotalTime first, so that the handler saves the level with it.
    StopCountdown();
    GamePlay->SaveLevelData();
    ClearToolButtonMask();
    // Unlocks the menu directly, because SetUIsInteratable(true) does nothing once the state is no
    // longer Playing.
    if (TopMenu::Exists()) TopMenu::Instance()->SetInteractable(true);
}

void GameBase::SetUIsInteratable(bool interatable) {
    if (interatable && !IsPlaying()) return;
    CanvasGroup().interactable = interatable;
    if (TopMenu::Exists()) TopMenu::Instance()->SetInteractable(interatable);
}

void GameBase::Restart() {
    // Adds the running stretch to TotalTime for the event below, and empties playingSince so that
    // StartCountdown begins afresh.
    StopCountdown();
    ClearToolButtonMask();
    // Read before the handler resets the level, since ActiveLevel::Reset sets TotalTime to 0.
    const long played = std::lrint(CurrentLevel().SaveData->TotalTime);
    GamePlay->Reset();
    EventEntity event = CommHelper::CreateEventEntity(LogTag(), EventCategory::Feedback, "Restart",
                                                      EnumName(_Parameters.Category), "重新开始");
    event.AddParameter("PlayTime", played);
    EventLog::Instance().Info(event);
    CheckInterstitialAd();
    _Parameters.Tools.clear();
    SetGameState(Game::GameState::Playing);
    StartCountdown();
    BeforeShow();
    Show();
}

void GameBase::SetGameState(Game::GameState value) {
    if (value != _GameState) Log::Info(LogTag(), "游戏状态:{0}-->{1}", _GameState, value);
    _GameState = value;
}

void GameBase::StartCountdown() {
    // A clock that is already running keeps its start, so a second call loses no time.
    if (!playingSince) playingSince = Clock::Current().RealSeconds();
    Log::Info(LogTag(), "[{0}-{1}]开始计时", _Parameters.PlayMode, CurrentLevel().LevelNumber());
}

// Moves the running stretch into the sum: with TotalTime at 40, a start at 100 and the clock now
// at 125, the sum becomes 65. Without a running stretch it does nothing, so callers needn't know
// whether one is open.
void GameBase::StopCountdown() {
    if (!playingSince) return;
    float& total = CurrentLevel().SaveData->TotalTime;
    const auto played = static_cast<float>(Clock::Current().RealSeconds() - *playingSince);
    Log::Info(LogTag(), "[{0}-{1}]游戏时长:{2}-->{3},当前耗时:{4}s", _Parameters.PlayMode,
              CurrentLevel().LevelNumber(), total, total + played, played);
    total += played;
    playingSince.reset();
}

// ---- while it is played

void GameBase::SetComboNum(int value) {
    _ComboNum = value;
    // A single play is no combo yet: 0 and 1 clear the display, 2 is the first number shown.
    if (value < 2)
        ClearCombo();
    else
        ShowCombo(value);
}

void GameBase::AfterUseTool(const std::string& type, int cost) {
    if (cost > 0) ICoinController::Current().RenewCoinToUI(true);
    UserInfo::Instance().AddTimes(type, 1);
    EventEntity event = CommHelper::CreateEventEntity(LogTag(), EventCategory::UseTool, type,
                                                      std::to_string(cost), "使用" + type + "道具");
    event.AddParameter("GameCategory", _Parameters.Category);
    event.AddParameter("PlayMode", _Parameters.PlayMode);
    EventLog::Instance().Info(event);
}

void GameBase::LackOfCoinWhenUseTool(const std::string& type) {
    EventEntity event = CommHelper::CreateEventEntity(LogTag(), EventCategory::ShortageOfCoin,
                                                      EnumName(_Parameters.PlayMode), type, "金币不足");
    event.AddParameter("GameCategory", _Parameters.Category);
    EventLog::Instance().Info(event);
    CommHelper::LeadToCoins();
}

void GameBase::SetToolButtonMask(const std::vector<YQButton*>& excepList) {
    // All tools go below the mask before the exceptions are raised, which also takes back the
    // exceptions of an earlier call.
    for (const ToolButton* tool : _ToolButtons) SetToolButtonEnabled(*tool, true);
    for (const YQButton* button : excepList) SetToolButtonEnabled(*button, false);
    ShowMask(true);
}

void GameBase::ClearToolButtonMask() {
    // BeforeHide and Restart call this whether or not a mask is up; without the check, each would
    // start a fade and reorder the buttons.
    if (!isMasked) return;
    for (const ToolButton* tool : _ToolButtons) SetToolButtonEnabled(*tool, false);
    ShowMask(false);
}

void GameBase::ShowMask(bool show) {
    isMasked = show;
    // A fade still under way is dropped first, so that it doesn't work against the new one.
    Tweens::Kill(*toolMask);
    // Active in both directions, since fading out must be seen too; the mask is switched off only
    // when that fade completes.
    toolMask->SetActive(true);
    Tweens::Fade(*toolMask, show ? 1 : 0, 0.3f).OnComplete([this, show] { toolMask->SetActive(show); });
}

// Below the mask, or above it. Some buttons stand in a place of their own, which goes along.
void GameBase::SetToolButtonEnabled(const YQButton& button, bool showMask) {
    // Climbs to the ancestor that is a direct child of toolButtonsContainer, because only its
    // order among the siblings counts. The button must lie somewhere inside that container, or the
    // climb never meets it.
    Node* place = &button.GetNode();
    while (place->Parent() != &*toolButtonsContainer) place = place->Parent();
    showMask ? place->SetSiblingIndex(0) : place->SetAsLastSibling();
}

RoutineHandle GameBase::StartInLevel(Routine routine) {
    // The level's node is made when the first routine needs it, and then owns the routines started
    // here.
    if (!_Level) EndLevelRoutines();
    return Routines::Start(std::move(routine), nullptr, _Level.Get());
}

// Destroys the node that owns the running routines and puts an empty one in its place, so _Level
// can be used right after the call.
void GameBase::EndLevelRoutines() {
    if (_Level) _Level->GetNode().Destroy();
    _Level = Scene::Current().Create("level", GetNode()).Add<UIBaseBehaviour>();
}

// ---- its end

bool GameBase::GameOver(GameOverReason reason) {
    // The first call leaves the Playing state, so a second one returns here and nothing is paid
    // twice.
    if (!IsPlaying()) {
        Log::Debug(LogTag(), "重复调用GameOver函数");
        return false;
    }
    SetGameState(Game::GameState::End);
    Log::Info(LogTag(), "游戏结束，通过关卡:{0}", GameEx::Success(reason));
    // Whatever speed the play ran at, the end is shown at normal speed.
    GameTime::SetScale(1);
    // Must precede GetCompletedData, which copies TotalTime into the result.
    StopCountdown();
    // Collected before the handler closes the level: ActiveLevel::Over sets the score to 0 and
    // EverWon to true on a win, after which neither the score nor a first win could be told.
    const LevelCompletedData data = GetCompletedData(CurrentLevel(), reason);
    GamePlay->PlayOver(data);
    GiveResult(data);
    // All that follows only shows it: whoever closes the window now has everything.
    SaveManager::Instance().Save();
    StartInLevel(ShowEnd(data));
    return true;
}

// Takes the data by value, because the routine goes on after GameOver has returned and its local
// copy is gone.
Routine GameBase::ShowEnd(LevelCompletedData data) {
    co_await GameOverAnim(data.IsSucess);
    TopContainerCg().blocksRaycasts = false;
    AfterOver(data);
    if (data.IsSucess) UserInfoEx::UploadData(UserInfo::Instance(), true);
}

// Fills in what every game has. Coins, gems, stars and streaks keep their defaults of 0 unless a
// game's override sets them.
LevelCompletedData GameBase::GetCompletedData(const ActiveLevel& level, GameOverReason reason) {
    LevelCompletedData data;
    data.Category = level.GameCategory;
    data.PlayMode = level.PlayMode;
    data.Level = level.LevelData;
    data.IsSucess = GameEx::Success(reason);
    data.IsFirstCompleted = !level.SaveData->EverWon;
    data.Score = level.SaveData->CurrentScore;
    data.PlayTime = level.SaveData->TotalTime;
    data.OverReason = reason;
    return data;
}

void GameBase::Pay(const LevelCompletedData& data) {
    UserInfo& user = UserInfo::Instance();
    user.AddCoins(data.NeedRewardCoins);
    if (data.RewardGems > 0) user.AddGems(data.RewardGems);
    if (data.Score > 0) user.Context.AddScore(data.Score);
    if (EarnsStar(data)) {
        user.AddScore(1);
        StripReward::Owe(data.Level.LevelNumber);
    }
    LevelResults::OnOver(data);
    // A lost level still brings its coins, gems and score; only the counts of completed levels are
    // kept for wins.
    if (!data.IsSucess) return;
    user.Context.GameLevelCompleted(data.IsFirstCompleted);
    if (data.Category == GameCategory::TriPeaks) ++user.TodayData.CompletedLevels;
}

void GameBase::GiveResult(const LevelCompletedData& data) {
    Pay(data);
    // Pay has already credited these coins to the player; this tells the coin controller the same
    // amount.
    ICoinController::Current().UnderWay += data.NeedRewardCoins;
    EventEntity event = LevelEvent(EventCategory::EndPlay, "完成关卡[{0}]");
    event.AddParameter("CurrentLevel", data.Level.LevelNumber);
    event.AddParameter("Success", data.IsSucess);
    event.AddParameter("FirstPlay", data.IsFirstCompleted ? "True" : "False");
    event.AddParameter("PlayTime", std::lrint(data.PlayTime));
    event.AddParameter("RewardScore", data.Score);
    event.AddParameter("RewardCoins", data.RewardCoins);
    event.AddParameter("RewardGems", data.RewardGems);
    EventLog::Instance().Info(event);
}

// The remark is a format whose {0} becomes the level number, so level 12 turns "完成关卡[{0}]" into
// "完成关卡[12]".
EventEntity GameBase::LevelEvent(EventCategory category, const char* remark) const {
    return CommHelper::CreateEventEntity(LogTag(), category, EnumName(_Parameters.PlayMode),
                                         EnumName(_Parameters.Category),
                                         Fmt(remark, CurrentLevel().LevelNumber()));
}

void GameBase::CheckInterstitialAd() {
    // Only blacklisted players see one between levels.
    const UserInfo& user = UserInfo::Instance();
    if (!user.RemoveAds && user.InBlacklist && IMobileAdsHelper::Current().EnableShowInterstitialAd())
        IMobileAdsHelper::Current().ShowInterstitialAd();
}

}  // namespace Game
