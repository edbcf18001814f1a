/*
 * Shows the reward of one stage on one track of the monthly pass and lets the player collect it.
 * Initial fixes the track and the stage; UpdateUI then reads lock, claim button and collected mark
 * from MonthlyPassManager, so it can be called whenever the pass changes. Claim records the stage,
 * hands the rewards to the collecting popup and closes the pass page, which returns afterwards.
 * The final gold cell shares all this but keeps its own picture and text.
 */
#include "shop/offers/monthly_pass/monthly_pass_item.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_helper.h"
#include "game/data/extension_method.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/collect_reward_context.h"

namespace Game {

COMPONENT(MonthlyPassItem)
COMPONENT(MonthlyPassFinalGoldItem)

namespace {

MonthlyPassManager& Pass() {
    return MonthlyPassManager::Instance();
}

// What runs from now on comes first, and the player is told of it, unless there are several.
std::pair<Rewards, std::string> TimedFirst(const Rewards& rewards) {
    const auto isTimed = [](const auto& line) { return RewardType::IsActivity(line.first); };
    if (std::ranges::count_if(rewards, isTimed) != 1) return {rewards, ""};
    const auto [type, minutes] = *std::ranges::find_if(rewards, isTimed);
    // Relies on Rewards keeping the order in which keys go in: coins 100 and a timed 30 become the
    // timed 30, then coins 100. The loop meets the timed line again and writes the same number to
    // the same place.
    Rewards sorted{{type, minutes}};
    for (const auto& [other, quantity] : rewards) sorted[other] = quantity;
    return {sorted, LocalizedText("txt" + EnumName(ExtensionMethod::ParseActivityCategory(type)), minutes)};
}

}  // namespace

void MonthlyPassItem::Initial(const Rewards& rewardDic, MonthlyPassCategory itsCategory, int stageIdx,
                              Clicked click) {
    _RewardDic = rewardDic;
    category = itsCategory;
    _StageIdx = stageIdx;
    // The index must be set by now, for it alone tells the final reward from a stage. It counts
    // from 0 and the name from 1, so index 4 is named Stage5.
    GetNode().name =
        IsFinalGoldReward() ? "FinalGoldReward" : Fmt("{0}-Stage{1}", EnumName(category), stageIdx + 1);
    if (!categoryBkg.empty()) rewardBkg->SetSprite(categoryBkg.at(static_cast<int>(category)));
    const bool isMixed = _RewardDic.size() > 1;
    rewardIcon->AddListener([this, click = std::move(click), isMixed] { click(*this, isMixed); });
    claimBtn->AddListener([this] { Claim(); });
    UpdateUI();
}

void MonthlyPassItem::SetRewardItemUI() {
    if (_RewardDic.size() > 1) {
        rewardIcon->Bkg()->SetSprite(CommSprite::TreasureBox(0).boxClosed);
        return rewardNum->SetText("");
    }
    // There must be at least one line here, since the first is read without a check.
    const auto& [type, quantity] = *_RewardDic.begin();
    rewardIcon->Bkg()->SetSprite(CommSprite::GetRewardSprite(type));
    rewardNum->SetText(RewardType::IsActivity(type) ? LocalizedText("txtMinutes", quantity)
                                                    : LocalizedNumber(quantity));
}

void MonthlyPassItem::UpdateUI() {
    SetRewardItemUI();
    const bool canCollect = Pass().CanCollect(category, _StageIdx);
    const bool isGold = category == MonthlyPassCategory::Gold;
    // The lock depends on the purchase, not on progress: once the pass is bought, a gold stage not
    // yet reached shows neither lock nor claim button.
    lockContainerCg->SetActive(isGold && !Pass().Context.HasPurchased);
    claimBtn->GetNode().SetActive(canCollect);
    collectedIcon->SetActive(Pass().HasCollected(category, _StageIdx));
    if (stageContainer) ShowStage();
}

// Free cells bear the stages' numbers, and the line that joins them.
void MonthlyPassItem::ShowStage() {
    stageContainer->SetActive(category == MonthlyPassCategory::Free);
    // CalulateStage counts from 1. With stage 4 under way current is 3: cells 0 to 2 have the
    // passed picture, but the stripe is on for cells 0 and 1 alone, since that of cell 2 leads to
    // a stage still under way.
    const int current = Pass().CalulateStage().Stage - 1;
    stageNum->SetText(Fmt("{0}", _StageIdx + 1));
    stageIcon->SetSprite(stageBkg.at(_StageIdx < current ? 0 : 1));
    const bool isLast = _StageIdx == Pass().Context.StageNum - 1;
    stripeBkg->SetActive(!isLast);
    stripe->SetActive(!isLast && _StageIdx < current - 1);
}

void MonthlyPassItem::UnlockAnim() {
    Node& lock = *lockContainerCg;
    // An UpdateUI after the purchase may have hidden the lock already, and then there would be
    // nothing to see opening.
    lock.SetActive(true);
    TweenSequence open = Tweens::Sequence(lock);
    open.Append(Tweens::Scale(lock, IsFinalGoldReward() ? 1.5f : 1.3f, 0.2f).SetEase(Ease::Linear));
    open.AppendCallback([] { CommHelper::PlayAudio(ResPath::CardBoxOpen, 3); });
    open.Append(Tweens::MoveBy(*lockIconTop, {0, 12}, 0.2f));
    open.AppendInterval(0.2f);
    open.AppendCallback([this] {
        // Comes before the fade, so the button is in place when the lock clears.
        if (Pass().CanCollect(category, _StageIdx)) claimBtn->SetActive(true, true);
    });
    open.Append(Tweens::Fade(lock, 0, 0.3f));
    open.OnComplete([this, &lock] {
        // The lock is hidden, not destroyed, and is needed again when a new month locks the track.
        // Without these three steps it would return open, too large and transparent.
        Tweens::MoveBy(*lockIconTop, {0, -12}, 0);
        lock.SetLocalScale(1);
        lock.GetOrAdd<Engine::CanvasGroup>().alpha = 1;
        UpdateUI();
    });
}

void MonthlyPassItem::Claim() {
    if (!Pass().CanCollect(category, _StageIdx)) return UpdateUI();  // a new month has begun meanwhile
    // Recorded before the popup appears, so a second tap fails the check above and the reward
    // isn't given twice.
    Pass().SetCollectedStageInfo(category, _StageIdx);
    const auto [rewards, message] = TimedFirst(_RewardDic);
    const auto reward = std::make_shared<CollectRewardContext>(
        "MonthlyPass", rewards,
        Fmt(IsFinalGoldReward() ? "{0}令牌:阶段{1}" : "令牌[{0}]:阶段[{1}]", EnumName(category), _StageIdx));
    reward->Message = message;
    reward->AfterCollect = [] { PopupManager::Instance().Insert(PageId::MonthlyPassPopup); };
    PopupManager::Instance().Insert(PageId::CollectRewardPopup, reward);
    PopupManager::Instance().Close(PageId::MonthlyPassPopup);
}

void MonthlyPassFinalGoldItem::UpdateUI() {
    MonthlyPassItem::UpdateUI();
    // The base class leaves this text alone, because SetRewardItemUI is empty here; it describes
    // the bonus instead of giving a number.
    rewardNum->SetText(LocalizedText(Pass().Context.HasPurchased ? "txtMonthlyPass_BonusDescUnlocked"
                                                                 : "txtMonthlyPass_BonusDescLocked"));
}

}  // namespace Game
