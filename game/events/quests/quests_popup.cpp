/*
 * Shows the running daily quests, a short banner for a finished quest, and the button that leads
 * to the quests. The popup and the button take their state from QuestsManager and redraw when its
 * StatusChangedAction fires. Level results reach the manager through the button: the whole result
 * at LevelResults::OnOver, and coins gained after that in AfterLevel. A collected reward goes to
 * the collect popup, which brings the quests back as long as one is still active.
 */
#include "game/events/quests/quests_popup.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "framework/core/reports/log.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/player/user_info.h"
#include "game/data/services/activities.h"
#include "game/data/tables/config_helper.h"
#include "game/events/quests/quests_manager.h"
#include "game/modes/level_results.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(QuestsPopup)
COMPONENT(QuestsFinishMessagePopup)
COMPONENT(QuestButton)

namespace {

// "Wild cards are free for 20 minutes"
std::string MessageFor(const Rewards& rewards) {
    // The first activity in the list decides the message, and later ones are not mentioned.
    for (const auto& [type, quantity] : rewards)
        if (RewardType::IsActivity(type))
            return LocalizedText("txt" + EnumName(ExtensionMethod::ParseActivityCategory(type)), quantity);
    return "";
}

bool HasActiveDailyTask() {
    const QuestsManager& quests = QuestsManager::Instance();
    return quests.ActiveOfLevels() || quests.ActiveOfStreaks();
}

// It may be one that begins when the player looks at it.
bool HasDailyQuest() {
    return std::ranges::any_of(QuestsManager::Instance().Quests,
                               [](const Quest& quest) { return quest->IsDaily() && !quest->IsOver(); });
}

bool RewardWaits() {
    return std::ranges::any_of(QuestsManager::Instance().Quests,
                               [](const Quest& quest) { return quest->IsDaily() && quest->CanCollect(); });
}

}  // namespace

// ---- the quests

std::string QuestsPopup::Id() const {
    return PageId::QuestsPopup;
}

void QuestsPopup::BeforeFirstOpen() {
    // Subscribed once and kept while the popup is closed, hence the IsActive test; BeforeOpen
    // redraws anyway at the next opening. A change to a quest that neither card shows is ignored.
    QuestsManager::Instance().StatusChangedAction += [this](const Quest& quest) {
        if (IsActive && (quest == left->Data || quest == right->Data)) Renew();
    };
}

void QuestsPopup::BeforeOpen() {
    // The date is checked before the quests are marked as seen, so that the mark belongs to
    // today's set and not to yesterday's.
    QuestsManager::Instance().CheckDay();
    QuestsManager::Instance().Context.HasPopup = true;
    Renew();
}

void QuestsPopup::Renew() {
    QuestsManager& quests = QuestsManager::Instance();
    // Starting comes first: the getters below return only active quests, so a chain whose next
    // quest has not begun would look empty. Either may still be null when its chain has nothing
    // left to start.
    quests.ActiveDailyQuest();
    const auto collect = [this](const Quest& quest) { OnCollect(quest); };
    left->Initial(quests.ActiveOfLevels(), quests.Context.LevelsRanOut, collect);
    right->Initial(quests.ActiveOfStreaks(), quests.Context.StreaksRanOut, collect);
}

// Comes back for the next one, when the reward has landed.
void QuestsPopup::OnCollect(const Quest& quest) {
    if (!quest->CanCollect()) return Log::Error(Id(), "当前状态不允许收集奖励");
    const Rewards rewards = QuestsManager::Instance().CollectRewards(*quest);
    const auto reward = std::make_shared<CollectRewardContext>(
        "Quest", rewards, Fmt("完成任务[{0}-{1}]", quest->Name, quest->StageDetail.CollectIndex));
    reward->Message = MessageFor(rewards);
    // Runs after this popup has closed, so it holds copies of the id and the quest instead of
    // this. The manager is told first, because HasActiveDailyTask has to see the state that the
    // collecting leaves behind.
    reward->AfterCollect = [id = Id(), quest] {
        QuestsManager::Instance().AfterCollectReward(quest);
        if (HasActiveDailyTask()) PopupManager::Instance().Enqueue(id);
    };
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    Close(false);
}

// ---- the message

std::string QuestsFinishMessagePopup::Id() const {
    return PageId::QuestsFinishMessagePopup;
}

// The popup can be shown for several quests in turn, so the bar and the flag are put back to their
// start before Slide plays.
void QuestsFinishMessagePopup::BeforeOpen(const Quest& quest) {
    headerImage->SetSprite(QuestsManager::GetSprite(*quest));
    titleText->SetText(quest->GetLatestCompletedStage().value_or(""));
    progressBar->SetValue(0.f, false);
    progressBar->SetText("");
    questsCompleteFlag->SetActive(false);
    StartCoroutine(Slide(), true);
}

// Each step waits for the one before: the banner drops from 316 to 0, the bar plays, the flag
// appears and stays for 1.2 seconds, and the popup closes only once the banner is back above.
Routine QuestsFinishMessagePopup::Slide() {
    constexpr float above = 316;
    banner->SetAnchoredPosition({0, above});
    co_await Tweens::MoveAnchoredY(*banner, 0, 0.3f);
    co_await progressBar->PlayAnim(0.5f, 1, 0.1f);
    questsCompleteFlag->SetActive(true);
    co_await Seconds(1.2f);
    co_await Tweens::MoveAnchoredY(*banner, above, 0.3f);
    Close(false);
}

// ---- the button

void QuestButton::Init() {
    YQButton::Init();
    AddListener([] { PopupManager::Instance().Insert(PageId::QuestsPopup); });
    // Passes on the present visibility, so that a status change updates the flag and can hide the
    // button, but does not show a hidden one.
    QuestsManager::Instance().StatusChangedAction += [this](const Quest&) { SetActive(ActiviSelf(), false); };
    LevelResults::OnOver += [this](const LevelCompletedData& level) {
        // Gathers over several levels until Offer takes it. AddLevel stands on the right of |=, so
        // it runs even when isDue is already true.
        isDue |= QuestsManager::Instance().AddLevel(level);
        coinsCounted = level.RewardCoins;
    };
}

// An ad on the page of the result may have brought more coins.
RoutineHandle QuestButton::AfterLevel(const LevelCompletedData& level) {
    // Adds only what came after OnOver. With 800 coins counted there and 1200 now, more is 400 and
    // 1200 is stored; a second call with the same result finds 0 and adds nothing.
    const int more = level.RewardCoins - std::exchange(coinsCounted, level.RewardCoins);
    if (more > 0) isDue |= QuestsManager::Instance().AddProgress(TriggerId::CollectCoins, more);
    Renew();
    return {};
}

// When a level has completed one, and once a day by themselves.
bool QuestButton::Offer() {
    QuestsManager& quests = QuestsManager::Instance();
    // The order matters: ActiveDailyQuest starts quests, so it is reached only when quests are
    // open, today's are unseen and the level is high enough.
    const bool isNew = quests.HasStart() && !quests.Context.HasPopup &&
                       UserInfo::Instance().Level() >= ConfigHelper::Instance().DailyQustStartLevel &&
                       (quests.ActiveDailyQuest() || RewardWaits());
    // The exchange stands first so that isDue is cleared in every case, also when isNew alone
    // would be reason enough.
    if (!std::exchange(isDue, false) && !isNew) return false;
    Renew();
    PopupManager::Instance().Enqueue(PageId::QuestsPopup);
    return true;
}

void QuestButton::Renew() {
    QuestsManager::Instance().Start();
    QuestsManager::Instance().CheckDay();
    SetActive(true, false);
}

void QuestButton::SetActive(bool show, bool /*playAnim*/) {
    // Showing is only a request: the level must be reached and a daily quest must be left that is
    // not over.
    const bool isOpen = UserInfo::Instance().Level() >= ConfigHelper::Instance().DailyQustStartLevel;
    GetNode().SetActive(show && isOpen && HasDailyQuest());
    newFlag->SetActive(RewardWaits());
}

}  // namespace Game
