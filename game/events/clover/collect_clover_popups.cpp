/*
 * Shows the clover hunt: a widget with the current stage, a page that explains the event and a
 * page that lists the stages. The widget's Add has Clover::Add book and pay everything at once and
 * then replays it stage by stage, with _Unseen holding what has not been shown yet. When the last
 * stage is done it queues the list page with CloversComplete; that value makes both pages drop
 * their timer and makes the list page end the hunt.
 */
#include "game/events/clover/collect_clover_popups.h"

#include <algorithm>

#include "engine/graphics/pictures.h"
#include "engine/scene/templates.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "framework/ui/pages/screen_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/events/activities/game_activities.h"
#include "game/modes/offer_level.h"

namespace Game {

COMPONENT(CollectCloverActivityWidget)
COMPONENT(CollectCloverPopup)
COMPONENT(CollectCloverRewardItem)
COMPONENT(CollectCloverRewardDetailPopup)

namespace {

constexpr auto TheHunt = GameActivityCategory::CollectTargetActivity;

// Also gives the total of a hunt that is over, and 0 when there has never been one.
int Found() {
    const ActivityParameter* hunt = IGameActivities::Current().GetActivity(TheHunt);
    return hunt ? hunt->Progress : 0;
}

// The page closes when the hunt is over.
void CountDown(CountDownControl& countDown, Popup& page) {
    IGameActivities& activities = IGameActivities::Current();
    // Without a running hunt no timer is set, and the page stays open.
    if (!activities.HasStart(TheHunt)) return;
    countDown.SetValue("CloverActivity", activities.GetActivity(TheHunt)->EndTime, [&page] {
        if (page.IsActive) page.Close(true);
    });
}

}  // namespace

// ---- the current stage

void CollectCloverActivityWidget::UpdateUI() {
    const Clover::Place place = Clover::CalulateStage(Found());
    progressBar->SetValue(place.Progress, Clover::GetTotal(place.Stage));
    Show(Clover::GetRewards(place.Stage), *rewardIcon, *rewardNum);
    // Undoes what an Add that was cut short may leave behind: a scaled icon and a visible number.
    rewardIcon->GetNode().SetLocalScale(1);
    addCloverNum->SetActive(false);
}

Routine CollectCloverActivityWidget::Add(int clovers, ActivityShowRewardWidget& prize) {
    // The old place is kept because the next line already moves the stored total; the animation
    // starts from here.
    Clover::Place place = Clover::CalulateStage(Found());
    // The rewards are paid by this call. From here on only their display is outstanding.
    _Unseen = Clover::Add(clovers);
    AnimAddNumTxt(true, clovers);
    co_await Seconds(0.3f);
    while (!_Unseen.empty()) {
        // A copy, since the entry is erased before the reward is used for the last time.
        const CollectReward reward = _Unseen.front();
        const int total = Clover::GetTotal(place.Stage);
        co_await FillBar(place, total);
        // Takes off what this stage used up: 14 clovers from 3 of 5 leave 12, and the 10 of stage
        // 2 then leave 2.
        clovers -= total - place.Progress;
        ExtensionMethod::SetRewardNumber(*addCloverNum, clovers);
        co_await Tweens::Scale(rewardIcon->GetNode(), 1.2f, 0.3f);
        co_await prize.ShowUI(reward);
        // Erased once the player has claimed it and before its animation opens, so CollectUnseen
        // can't show it a second time. Until then it stays in the list in case the display is
        // broken off.
        _Unseen.erase(_Unseen.begin());
        PopupManager::Instance().Open(PageId::RewardCollectAnimPopup, reward);
        place = {place.Stage + 1, 0};
        co_await Begin(place.Stage);
        // The next stage waits until the collecting animation is gone, so that the two don't
        // overlap.
        co_await Until(
            [] { return !PopupManager::Instance().CheckPopupIsActive(PageId::RewardCollectAnimPopup); });
    }
    // By now place has moved on once per paid stage, so it is the stage of the stored total and
    // only the rest is left to fill.
    co_await FillBar(place, Clover::CalulateStage(Found()).Progress);
    AnimAddNumTxt(false);
    if (place.Stage > Clover::NStages)
        PopupManager::Instance().Enqueue(PageId::CollectCloverRewardDetailPopup, CloversComplete{});
}

Routine CollectCloverActivityWidget::Begin(int stage) {
    progressBar->SetValue(0, Clover::GetTotal(stage));
    Show(Clover::GetRewards(stage), *rewardIcon, *rewardNum);
    rewardIcon->GetNode().SetLocalScale(0);
    co_await Tweens::Scale(rewardIcon->GetNode(), 1, 0.3f).SetEase(Ease::OutBack);
}

void CollectCloverActivityWidget::CollectUnseen() {
    // The list is emptied as it is taken, so a second call shows nothing. The rewards themselves
    // were given earlier, in Clover::Add.
    for (const CollectReward& reward : std::exchange(_Unseen, {}))
        PopupManager::Instance().Insert(PageId::RewardCollectAnimPopup, reward);
}

Routine CollectCloverActivityWidget::FillBar(Clover::Place from, int to) {
    const int total = Clover::GetTotal(from.Stage);
    // The share of the bar to be filled sets the first argument of TextAnim: 3 of 10 gives 0.6,
    // half a bar or more gives 1, and small steps get at least 0.3.
    const float part = static_cast<float>(to - from.Progress) / static_cast<float>(total);
    return progressBar->TextAnim(std::clamp(2 * part, 0.3f, 1.f), from.Progress, to, total);
}

void CollectCloverActivityWidget::AnimAddNumTxt(bool show, int clovers) {
    Node& number = addCloverNum->GetNode();
    // Showing and hiding move the same scale. Without this, a shrink still under way could switch
    // the number off after it has been shown again.
    Tweens::Kill(number);
    if (!show) {
        Tweens::Scale(number, 0, 0.3f).SetEase(Ease::InBack).OnComplete([&number] {
            number.SetActive(false);
        });
        return;
    }
    ExtensionMethod::SetRewardNumber(*addCloverNum, clovers);
    number.SetActive(true);
    number.SetLocalScale(0);
    Tweens::Scale(number, 1, 0.3f).SetEase(Ease::OutBack, 1.5f);
}

void CollectCloverActivityWidget::Show(const Rewards& rewards, Image& icon, YQText& number) {
    // The list must not be empty. A single reward shows its own picture and number, such as the
    // gems of stage 2; several, as in stage 6, become a closed box without a number.
    const auto& [type, quantity] = *rewards.begin();
    const bool isBox = rewards.size() > 1;
    icon.SetSprite(isBox ? CommSprite::TreasureBox(0).boxClosed : RewardPicture(type));
    number.SetText(isBox ? "" : RewardNumber(type, quantity));
}

// ---- what it is about

std::string CollectCloverPopup::Id() const {
    return PageId::CollectCloverPopup;
}

void CollectCloverPopup::BeforeFirstOpen() {
    goButton->AddListener([this] { Close(false); });
}

void CollectCloverPopup::BeforeOpen(const std::optional<CloversComplete>& complete) {
    prize->HideUI();
    for (Node* part : {&cloverWidget->GetNode(), &goButton->GetNode(), &*grandPrizeContainer})
        part->SetActive(!complete);
    countDownTimer->SetActive(!complete);
    // Leaves before the widget and the timer are filled, as both are hidden for a finished hunt.
    if (complete) return descriptionTxt->SetLocalizationText("txtCollectCloverActivity_Complete");
    cloverWidget->UpdateUI();
    descriptionTxt->SetText(
        LocalizedText("txtCollectCloverActivity_Describe",
                      Fmt("<color=#B5502E>{0}</color>", LocalizedText("txtCollectCloverActivity_Reward"))));
    CountDown(*countDownTimer, *this);
}

// ---- a stage in the list

void CollectCloverRewardItem::Initial(int number, std::function<void(CollectCloverRewardItem&)> click) {
    stage = number;
    GetNode().name = Fmt("Stage{0}", stage);
    stageNum->SetText(std::to_string(stage));
    // The last stage has none, as no further one follows it.
    stripe->SetActive(stage < Clover::NStages);
    CollectCloverActivityWidget::Show(Clover::GetRewards(stage), *rewardIcon->Bkg(), *rewardNum);
    rewardIcon->AddListener([this, click = std::move(click)] { click(*this); });
}

void CollectCloverRewardItem::UpdateUI(int currentStage) {
    // With neither flag set, this is the current stage. The list page passes 26 for a finished
    // hunt, which marks all 25 as done.
    const bool isDone = stage < currentStage;
    const bool isLocked = stage > currentStage;
    circle->SetSprite(Pictures::Get(isDone     ? "Images/UI/LevelDone"
                                    : isLocked ? "Images/UI/LevelLocked"
                                               : "Images/UI/LevelCurrent"));
    rewardIcon->GetNode().SetActive(!isDone);
    rewardNum->SetActive(!isDone);
    collectedIcon->SetActive(isDone);
    lockIcon->SetActive(isLocked);
    currentStageLight->SetActive(!isDone && !isLocked);
}

// ---- all stages

std::string CollectCloverRewardDetailPopup::Id() const {
    return PageId::CollectCloverRewardDetailPopup;
}

void CollectCloverRewardDetailPopup::BeforeFirstOpen() {
    goButton->AddListener([this] { Close(false); });
    helpButton->AddListener([this] { OpenHelp(); });
    // The bubble is placed by the position of an item, which no longer fits once the list moves.
    scrollRect->OnMoved += [this] { rewardInstructionContainer->GetNode().SetActive(false); };
    // The items are made once and kept; later openings only update their state.
    for (int stage = 1; stage <= Clover::NStages; ++stage) {
        _RewardItems.push_back(
            Templates::Create<CollectCloverRewardItem>(rewardItemPrefab, *scrollRect->content));
        _RewardItems.back()->Initial(stage, [this](CollectCloverRewardItem& item) { ShowContents(item); });
    }
}

void CollectCloverRewardDetailPopup::BeforeOpen(const std::optional<CloversComplete>& complete) {
    _CompleteAllStage = complete.has_value();
    rewardInstructionContainer->GetNode().SetActive(false);
    cloverWidget->GetNode().SetActive(!complete);
    goButton->SetActive(!complete, false);
    countDownTimer->SetActive(!complete);
    const int current = complete ? Clover::NStages + 1 : Clover::CalulateStage(Found()).Stage;
    for (const auto& item : _RewardItems) item->UpdateUI(current);
    LocateCurrentStage(current);
    if (!complete) {
        cloverWidget->UpdateUI();
        return CountDown(*countDownTimer, *this);
    }
    GameActivities& activities = GameActivities::Instance();
    // Reaching the last stage ends the hunt before its time. EndTime is left as it was, so the
    // rest before the next hunt still counts from the planned end. If the hunt is already over,
    // Stop does nothing.
    if (ActivityParameter* hunt = activities.GetActivity(TheHunt)) activities.Stop(*hunt);
}

// The second of those in view.
void CollectCloverRewardDetailPopup::LocateCurrentStage(int currentStage) {
    constexpr int inView = 3;
    // There are 22 steps from one end to the other: stages 1 and 2 give 0, stage 13 gives 11/22 =
    // 0.5, and from stage 24 on it is 1.
    const float place = static_cast<float>(std::clamp(currentStage - 2, 0, Clover::NStages - inView)) /
                        static_cast<float>(Clover::NStages - inView);
    // The flag is cleared even when there is nothing to scroll. Afterwards the list jumps to its
    // place instead of gliding.
    if (!std::exchange(_FirstOpen, false) || place <= 0) return scrollRect->SetPosition(Axis::X, place);
    // Grows with the distance, 0.3 for stage 3, and stops at 0.8 from stage 8 on.
    scrollRect->MoveTo(Axis::X, place, std::min(0.8f, 0.1f * static_cast<float>(currentStage)))
        .SetDelay(0.4f);
}

// Of a box.
void CollectCloverRewardDetailPopup::ShowContents(CollectCloverRewardItem& item) {
    const Rewards rewards = Clover::GetRewards(item.Stage());
    Node& bubble = rewardInstructionContainer->GetNode();
    bubble.SetActive(rewards.size() > 1);
    // A single reward is already visible on the item, so the bubble stays hidden.
    if (rewards.size() < 2) return;
    rewardInstructionContainer->Initial(rewards);
    const Vec3 below = item.GetNode().WorldPosition();
    // Follows the item sideways but keeps its own height; an item at x = 350 gets its bubble at
    // 200.
    bubble.SetWorldPosition({std::clamp(below.x, -200.f, 200.f), bubble.WorldPosition().y});
}

void CollectCloverRewardDetailPopup::OpenHelp() {
    // Takes a copy of the id and not the page, because this page is closed by the time the
    // callback runs.
    const auto closed = [id = Id()](bool cancelled, const PageData&) {
        const bool isHome = ScreenManager::Instance().CurrentScreenId() == PageId::HomePage;
        // Going on from the help at home leads to a level; cancelling it, or being on another
        // screen, queues this page again.
        if (!cancelled && isHome) return OfferLevel({.Source = PageId::CollectCloverPopup});
        PopupManager::Instance().Enqueue(id);
    };
    // Passes the finished state on, so that the help shows the closing text too.
    PopupManager::Instance().Open(PageId::CollectCloverPopup, closed,
                                  _CompleteAllStage ? PageData(CloversComplete{}) : PageData());
    // Closed as cancelled, so that a callback such as the one of ActivityButton doesn't start play
    // while the help is open.
    Close(true);
}

}  // namespace Game
