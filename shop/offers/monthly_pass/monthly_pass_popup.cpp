/*
 * Shows the month's reward track and leads on to its introduction and its purchase. BeforeOpen
 * sets the timer, texts and progress at once, then starts Display, a coroutine that makes the
 * reward items if there are none, plays the unlock show after a purchase and brings the items up
 * to date. The state of the pass comes from MonthlyPassManager, whose OnPurchased event asks for
 * the unlock show. Items must exist before UpdateItems or ShowUnlockAnim runs, so Display keeps
 * that order.
 */
#include "shop/offers/monthly_pass/monthly_pass_popup.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/scene/templates.h"
#include "framework/core/flow/message_hub.h"
#include "framework/core/flow/message_id.h"
#include "framework/ui/localization_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/tables/config_helper.h"
#include "game/data/tables/res_path.h"
#include "shop/offers/monthly_pass/pass_time.h"

namespace Game {

COMPONENT(MonthlyPassPopup)

namespace {

// Where things stand on the track, from its left end.
constexpr float FirstStage = 112, StageWidth = 200, GoldRow = 190, FreeRow = -106;
constexpr int StagesAFrame = 5;
constexpr int StagesBeforeCurrent = 2;

MonthlyPassManager& Pass() {
    return MonthlyPassManager::Instance();
}

}  // namespace

std::string MonthlyPassPopup::Id() const {
    return PageId::MonthlyPassPopup;
}

void MonthlyPassPopup::BeforeFirstOpen() {
    helpButton->AddListener([this] { GoTo(PageId::MonthlyPassIntroductionPopup); });
    purchaseButton->AddListener([this] { GoTo(PageId::MonthlyPassPurchasePopup); });
    maskBtn->AddListener([this] { rewardInstructionContainer->SetActive(false); });
    // The bubble is placed once, from where its cell stood at the click, and would not follow a
    // moving track.
    scrollRect->OnMoved += [this] { rewardInstructionContainer->SetActive(false); };
    // The purchase may come while this popup is closed, so it just leaves a flag for the next
    // Display.
    Pass().OnPurchased += [this] { _ShowUnlockAnim = true; };
    // MonthlyPassButton::Offer no longer brings up the popup by itself once this is set, even if
    // the player came here by hand.
    Pass().Context.HasPopup = true;
}

// … and back.
void MonthlyPassPopup::GoTo(const char* popupId) {
    PopupManager::Instance().Insert(
        popupId, [id = Id()](bool, const PageData&) { PopupManager::Instance().Insert(id); });
    Close(false);
}

void MonthlyPassPopup::BeforeOpen() {
    rewardInstructionContainer->SetActive(false);
    ShowPassTime(*countDownTimer, "MonthlyPassPopupTimer");
    SetPurchaseBtnStatus();
    SetStageProgress();
    StartCoroutine(Display(), true);
}

void MonthlyPassPopup::BeforeClose() {
    countDownTimer->RemoveTimer();
    // MonthlyPassWidget listens for this and redraws itself if the level results are on screen.
    if (Pass().CheckHasClaimAllReward())
        MessageHub::Instance().Broadcast(MessageId::MonthlyPassClaimAllReward);
}

Routine MonthlyPassPopup::Display() {
    SetAnimContainerInterable(false);
    // The flag is used up even if there are no items yet. In that case there is nothing locked on
    // screen to open, and UpdateItems simply draws the bought state.
    const bool unlock = std::exchange(_ShowUnlockAnim, false) && !_GoldItems.empty();
    if (_GoldItems.empty()) co_await MakeItems();
    if (unlock) co_await ShowUnlockAnim();
    UpdateItems();
    if (!unlock) LocateCurrentStage();
    SetAnimContainerInterable(true);
}

// ---- the tracks

Routine MonthlyPassPopup::MakeItems() {
    const auto gold = Pass().GetRewardInfo(MonthlyPassCategory::Gold);
    const auto free = Pass().GetRewardInfo(MonthlyPassCategory::Free);
    const auto click = [this](MonthlyPassItem& item, bool show) { Click(item, show); };
    const auto make = [&](const Rewards& rewards, MonthlyPassCategory category, int stage, float row) {
        auto& item = Templates::Create<MonthlyPassItem>(rewardItemPrefab, *scrollContentRect);
        // Stages count from 0 here, so stage 3 stands at 112 + 3 * 200 = 712.
        item.RectT().SetAnchoredPosition({FirstStage + StageWidth * static_cast<float>(stage), row});
        item.Initial(rewards, category, stage, click);
        return &item;
    };
    // The last gold entry belongs to the separate final item, whose index is one past the stages
    // of the track.
    finalGoldReward->Initial(gold.back(), MonthlyPassCategory::Gold, Pass().Context.StageNum, click);
    for (int stage = 0; stage < Pass().Context.StageNum; ++stage) {
        _GoldItems.push_back(make(gold[stage], MonthlyPassCategory::Gold, stage, GoldRow));
        _FreeItems.push_back(make(free[stage], MonthlyPassCategory::Free, stage, FreeRow));
        // Creation is spread over frames, ten items in each, with a pause after stages 4, 9, 14
        // and so on.
        if (stage % StagesAFrame == StagesAFrame - 1) co_await NextFrame();
    }
}

void MonthlyPassPopup::UpdateItems() {
    for (const auto& items : {_GoldItems, _FreeItems})
        for (MonthlyPassItem* item : items) item->UpdateUI();
    finalGoldReward->UpdateUI();
    // Counts from 1 and exceeds StageNum once all stages are done, when there is no current stage
    // to point at.
    const int stage = Pass().CalulateStage().Stage;
    indicateIcon->SetActive(stage <= Pass().Context.StageNum);
    indicateIcon->SetAnchoredPosition(
        {FirstStage + StageWidth * static_cast<float>(stage - 1), indicateIcon->AnchoredPosition().y});
}

// Scroll positions run from 0 at the left end to 1 at the right, so the distance is divided by the
// width of the content that does not fit into the view. Two passed stages are left in sight: at
// stage 10, passed is 9 and the view begins (9 - 2) * 200 = 1400 units in.
void MonthlyPassPopup::LocateCurrentStage() {
    const int passed = std::min(Pass().CalulateStage().Stage, Pass().Context.StageNum) - 1;
    const float hidden = scrollContentRect->Size().x - scrollRect->GetNode().Size().x;
    const float place = StageWidth * static_cast<float>(std::max(0, passed - StagesBeforeCurrent)) / hidden;
    // The first glide takes longer the further it goes: 0.5 seconds after three passed stages, 0.8
    // from six on.
    if (std::exchange(_FirstOpen, false))
        scrollRect->MoveTo(Axis::X, place, std::clamp(0.2f + 0.1f * static_cast<float>(passed), 0.2f, 0.8f));
    else
        scrollRect->SetPosition(Axis::X, place);
}

// From the end, where the largest things are, back to the first stage.
Routine MonthlyPassPopup::ShowUnlockAnim() {
    constexpr size_t atEnd = 4, atBeginning = 5;
    scrollRect->SetPosition(Axis::X, 1);
    co_await Seconds(0.4f);
    finalGoldReward->UnlockAnim();
    co_await Seconds(0.5f);
    for (size_t i = 1; i <= atEnd; ++i) {
        _GoldItems[_GoldItems.size() - i]->UnlockAnim();
        co_await Seconds(0.5f);
    }
    // With thirty items, 29 to 26 have had their show and 4 to 0 get theirs after the scroll.
    // Those between must have their new look before the track runs past them.
    for (size_t i = atBeginning; i < _GoldItems.size() - atEnd; ++i) _GoldItems[i]->UpdateUI();
    scrollRect->MoveTo(Axis::X, 0, 1).SetEase(Ease::Linear);
    CommHelper::LoopPlayAudio(ResPath::CardBoxOpen, 0.1f, 10);
    co_await Seconds(1);
    for (size_t i = atBeginning; i > 0; --i) {
        _GoldItems[i - 1]->UnlockAnim();
        co_await Seconds(0.5f);
    }
    co_await Seconds(0.2f);
}

// ---- around them

void MonthlyPassPopup::SetPurchaseBtnStatus() {
    const bool bought = Pass().Context.HasPurchased;
    const std::string name = Fmt(ConfigHelper::ColorNumber, LocalizedText("txtMonthlyPass_GoldPass"));
    goldPassLockDesc->SetText(LocalizedText("txtMonthlyPass_LockedDesc", name));
    goldPassUnlockDesc->SetText(LocalizedText("txtMonthlyPass_UnlockedDesc", name));
    goldPassLockDesc->GetNode().SetActive(!bought);
    purchaseButton->GetNode().SetActive(!bought);
    goldPassUnlockDesc->GetNode().SetActive(bought);
    goldPassUnlockIcon->SetActive(bought);
    if (bought) goldPassShiny->Play();
}

void MonthlyPassPopup::SetStageProgress() {
    const auto [stage, points] = Pass().CalulateStage();
    const bool isComplete = Pass().HasCompletedAllStages();
    progressStageIcon->SetSprite(stageIconList.at(isComplete ? 0 : 1));
    progressStageTxt->SetText(Fmt("{0}", std::min(stage, Pass().Context.StageNum)));
    // Past the last stage GetStageTotalProgress starts over at 1, so a finished pass gets a full
    // bar without numbers instead.
    if (!isComplete) return progressBar->SetValue(points, MonthlyPassManager::GetStageTotalProgress(stage));
    progressBar->SetValue(1.f, false);
    progressBar->SetText("");
}

// What is in a box.
void MonthlyPassPopup::Click(MonthlyPassItem& item, bool show) {
    Node& tip = *rewardInstructionContainer;
    tip.SetActive(show);
    if (!show) return;
    rewardInstruction->Initial(item.RewardDic());
    Node& bubble = rewardInstruction->RectT();
    // Half the free width, which keeps the bubble inside the container: with widths of 1000 and
    // 400 room is 300, and a cell at 420 puts the bubble at 300. The bubble must not be the wider
    // one, as std::clamp needs its lower bound first.
    const float room = (tip.Size().x - bubble.Size().x) / 2;
    const Vec2 cell = tip.WorldToLocal(item.RectT().LocalToWorld({}));
    bubble.SetAnchoredPosition({std::clamp(cell.x, -room, room), cell.y + 190});
}

}  // namespace Game
