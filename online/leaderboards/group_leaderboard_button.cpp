/*
 * Shows the round on the home screen and queues the popups that announce a new one. The round
 * manager's events drive it: a start sets hasBegun and has the home screen reconsider, and Offer
 * then queues the popups, while rank changes add up until AfterLevel plays them. Requests to show
 * the button end in SetActive, which decides from the round's state and fills in the texts.
 */
#include "online/leaderboards/group_leaderboard_button.h"

#include "engine/motion/tween.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/rewards/collect_reward_context.h"
#include "online/leaderboards/group_leaderboard_manager.h"

namespace Game {

COMPONENT(GroupLeaderboardButton)

namespace {

constexpr Color Better{239 / 255.f, 111 / 255.f, 37 / 255.f}, Worse{33 / 255.f, 201 / 255.f, 78 / 255.f};

GroupLeaderboardManager& Round() {
    return GroupLeaderboardManager::Instance();
}

void PlayUnlessCancelled(bool cancelled, const PageData&) {
    if (!cancelled) IHomeScreen::Current().Play();
}

}  // namespace

void GroupLeaderboardButton::Init() {
    YQButton::Init();
    AddListener([this] { Click(); });
    Round().AfterStart += [this] {
        hasBegun = true;
        IHomeScreen::Current().Reconsider();
    };
    Round().AfterOver += [this] { SetActive(false, false); };
    // A smaller rank is better, so climbing adds a negative number: 8 to 5 and then 5 to 6 leaves
    // -2, a climb of two places.
    Round().AfterRankChanged += [this](int before, int now) { rankChange += now - before; };
}

void GroupLeaderboardButton::Click() {
    const bool hasBoard = Round().IsRunning() || Round().Context.Status == GroupLeaderBoardStatus::Completed;
    if (Round().HasStart() && hasBoard)
        PopupManager::Instance().Insert(PageId::GroupLeaderboardPopup, PlayUnlessCancelled);
    Renew();
}

void GroupLeaderboardButton::Renew() {
    SetActive(true, false);
}

// show only permits: the button also needs a running or completed round, more rows than the
// invented ones, and HasPopup, which Offer sets.
void GroupLeaderboardButton::SetActive(bool show, bool /*playAnim*/) {
    const GroupLeaderboardContext& round = Round().Context;
    const bool isOn =
        Round().IsRunning() || (Round().HasStart() && round.Status == GroupLeaderBoardStatus::Completed);
    const bool hasBoard = Round().LeaderBoardList.size() > GroupRules::VirtualUserCount;
    GetNode().SetActive(show && isOn && hasBoard && round.HasPopup);
    if (!ActiviSelf()) return;
    rankText->SetText(std::to_string(round.MyRank));
    scoreText->SetText(LocalizedNumber(round.Score));
    RenewTimer();
}

void GroupLeaderboardButton::RenewTimer() {
    const bool runs = Round().IsRunning();
    // A completed round can keep its button but has no time left to show.
    countDownControl->SetActive(runs);
    if (runs)
        countDownControl->SetValue("GroupLeaderboardIconTimer", Round().Context.EndTime,
                                   [this] { countDownControl->SetActive(false); });
}

// ---- a round begins

bool GroupLeaderboardButton::Offer() {
    // exchange clears the flag even when the round no longer runs, so one start is offered once at
    // the most.
    if (!std::exchange(hasBegun, false) || !Round().IsRunning()) return false;
    PopupManager& popups = PopupManager::Instance();
    Round().Context.HasPopup = true;
    rankChange = 0;
    if (IGameActivities::Current().HasStart(GameActivityCategory::FreePlayActivity)) {
        popups.Enqueue(PageId::GroupLeaderboardPopup, PlayUnlessCancelled);
        return true;
    }
    // Here the gift comes last and so carries the callback that starts play; on the board's popup
    // it would start play before the gift was seen.
    popups.Enqueue(PageId::GroupLeaderboardPopup);
    const int minutes = ConfigHelper::FreePlayMinutes;
    const auto gift = std::make_shared<CollectRewardContext>("Free Play", RewardType::InfinityTicket, minutes,
                                                             "限时无限门票");
    gift->Message = LocalizedText("txtFreePlayActivity", minutes);
    popups.Enqueue(PageId::CollectRewardPopup, PlayUnlessCancelled, gift);
    return true;
}

// ---- what a level brings

RoutineHandle GroupLeaderboardButton::AfterLevel(const LevelCompletedData& level) {
    Renew();
    // Renew has to run first, as ActiviSelf depends on it. The sum is cleared even when nothing is
    // shown, so it can't turn up after a later level.
    const int change = std::exchange(rankChange, 0);
    if (level.Stars > 0 && ActiviSelf()) StartCoroutine(ShowLevel(level.Stars, change), true);
    return {};
}

Routine GroupLeaderboardButton::ShowLevel(int stars, int change) {
    ShowAddStarAnim(stars);
    // The star animation lasts 1.3 seconds and isn't awaited, so the rank change begins while it
    // is still visible.
    co_await Seconds(0.6f);
    if (change != 0) co_await AnimRankChange(change);
}

void GroupLeaderboardButton::ShowAddStarAnim(int starNum) {
    addStarNumTxt->SetText(Fmt("+{0}", starNum));
    Node& pop = *addStarContainerRect;
    // An earlier sequence could still be running, and its last step would hide the node in the
    // middle of this one.
    Tweens::Kill(pop);
    pop.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
    pop.SetLocalScale(0);
    pop.SetActive(true);
    TweenSequence show = Tweens::Sequence(pop);
    show.Append(Tweens::Scale(pop, 1.2f, 0.5f).SetEase(Ease::OutBack));
    show.AppendInterval(0.5f);
    show.Append(Tweens::Fade(pop, 0, 0.3f));
    show.AppendCallback([&pop] { pop.SetActive(false); });
}

Routine GroupLeaderboardButton::AnimRankChange(int change) {
    // A change of -2 is shown as "+2" in the Better colour, 3 as "-3" in the Worse one.
    rankChangeText->SetText(change < 0 ? Fmt("+{0}", -change) : Fmt("-{0}", change));
    rankChangeText->TextUI()->SetColor(change < 0 ? Better : Worse);
    Node& tip = *animRankTip;
    tip.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    tip.SetActive(true);
    cupIcon->Play();
    co_await Seconds(0.5f);
    Tweens::Fade(tip, 1, 0.1f);
    co_await Tweens::Scale(*rankBg, 1.2f, 0.2f);
    co_await Tweens::Scale(*rankBg, 1, 0.2f);
    co_await Seconds(0.7f);
    co_await Tweens::Fade(tip, 0, 0.1f);
}

}  // namespace Game
