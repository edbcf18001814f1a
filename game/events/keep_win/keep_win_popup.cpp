/*
 * Draws the winning run as a path and moves the flower along it. Finished levels are counted by
 * the handler from LoadData, apart from the page, which reads the stored progress when it opens.
 * _LasStage remembers where the flower was last shown, so a normal opening can walk from there to
 * the present stop. With a question the present stop is laid out at once, and giving up walks the
 * flower back to the start before the page closes.
 */
#include "game/events/keep_win/keep_win_popup.h"

#include <algorithm>

#include "framework/ui/pages/screen_manager.h"
#include "game/data/comm_helper.h"
#include "game/data/page_id.h"
#include "game/data/services/activities.h"
#include "game/data/tables/res_path.h"
#include "game/events/keep_win/keep_win.h"
#include "game/modes/level_results.h"

namespace Game {

COMPONENT(KeepWinItem)
COMPONENT(KeepWinPopup)

// ---- a stop

void KeepWinItem::SetActive(bool isLock, bool isSelected) {
    // A locked stop is grey and shows its reward, the selected one is lit with its reward and an
    // empty bridge, and a passed one has a full bridge and no reward.
    SetLock(isLock);
    FillBridge(isLock || isSelected ? 0 : 1, 0);
    rewardImage->GetNode().SetActive(isLock || isSelected);
}

void KeepWinItem::SetLock(bool isLock, float animTime) {
    lockContainer->SetActive(isLock);
    const Color colour = isLock ? Color{0.5f, 0.5f, 0.5f, 1} : Color{1, 1, 1, 1};
    for (const auto& image : {bkg, rewardImage}) Tweens::Colour(image->GetNode(), colour, animTime);
}

void KeepWinItem::SetRewardFade(bool show, float animTime) {
    Node& reward = rewardImage->GetNode();
    // The node must be active before a fade in can be seen; for a fade out it stays active until
    // the tween ends.
    if (show) reward.SetActive(true);
    Tweens::FadeGraphic(reward, show ? 1 : 0, animTime).OnComplete([&reward, show] {
        reward.SetActive(show);
    });
}

void KeepWinItem::FillBridge(float to, float animTime) {
    if (!bridge) return;
    Image& way = *bridge;
    if (animTime <= 0) return way.SetFillAmount(to);
    Tweens::Float(
        way.GetNode(), [&way] { return way.FillAmount(); }, [&way](float value) { way.SetFillAmount(value); },
        to, animTime);
}

// ---- the path

std::string KeepWinPopup::Id() const {
    return PageId::KeepWinPopup;
}

void KeepWinPopup::LoadData() {
    // Captures nothing of the popup, so counting doesn't depend on the page being open.
    LevelResults::OnOver += [](const LevelCompletedData& level) {
        if (const CollectReward gift = KeepWin::Count(level))
            ScreenManager::Instance().AttachPopup(PageId::HomePage,
                                                  {PageId::CollectRewardPopup, nullptr, gift});
    };
}

void KeepWinPopup::BeforeFirstOpen() {
    for (int i = 0; i < KeepWin::NStops; ++i) items.at(i)->SetReward(KeepWin::GiftPicture(i));
    giveUpButton->AddListener([this] { StartCoroutine(GiveUp()); });
    continueButton->AddListener([this] { Close(false); });
}

void KeepWinPopup::BeforeOpen(const std::optional<KeepWinQuestion>& question) {
    normalContainer->SetActive(!question);
    questionContainer->SetActive(question.has_value());
    giveUpButton->SetInteractable(true);
    continueButton->SetInteractable(true);
    const int progress = Progress();
    if (!question) {
        StartCoroutine(NormalShow(progress), true);
        return;
    }
    LayOut(progress);
}

int KeepWinPopup::Progress() const {
    const ActivityParameter* wins =
        IGameActivities::Current().GetActivity(GameActivityCategory::KeepWinActivity);
    return wins ? KeepWin::StopAt(wins->Progress) : 0;
}

void KeepWinPopup::LayOut(int stage) {
    _LasStage = stage;
    for (int i = 0; i < static_cast<int>(items.size()); ++i) items[i]->SetActive(i > stage, i == stage);
    flower->SetLocalPosition(items[stage]->GetNode().LocalPosition());
}

Routine KeepWinPopup::NormalShow(int progress) {
    // Picks the stop to start from. On the first opening, or after the run fell back, that is one
    // before the goal: progress 3 lays out 2 and walks one step, progress 0 stays put. Otherwise
    // the flower starts where it was last shown.
    LayOut(_LasStage < 0 || progress < _LasStage ? std::max(0, progress - 1) : _LasStage);
    if (_LasStage == progress) co_return;
    co_await Seconds(0.5f);
    co_await Jump(_LasStage, progress);
}

// The flower walks from stop to stop, forward or back.
Routine KeepWinPopup::Jump(int from, int to) {
    constexpr float step = 0.5f, fadeIn = 0.3f;
    // IsActive is asked before each step, so a page that has closed begins no further jump.
    while (from != to && IsActive) {
        const int next = from < to ? from + 1 : from - 1;
        if (next > from) {
            items[from]->FillBridge(1, step);
            items[from]->SetRewardFade(false, step);
            items[next]->SetLock(false, step);
        } else {
            items[from]->SetLock(true, step);
            items[next]->FillBridge(0, step);
            items[next]->SetRewardFade(true, fadeIn);
        }
        Tweens::JumpLocal(*flower, items[next]->GetNode().LocalPosition(), 50, 1, step);
        CommHelper::PlayAudio(ResPath::Jump);
        co_await Seconds(step);
        // Moved on after each step, so a walk cut short can go on from the last stop reached.
        _LasStage = from = next;
    }
}

Routine KeepWinPopup::GiveUp() {
    // Both buttons stay off during the walk, so neither can answer twice. The stored progress
    // isn't touched here; KeepWin::Count clears it when the level is lost.
    giveUpButton->SetInteractable(false);
    continueButton->SetInteractable(false);
    co_await Jump(_LasStage, 0);
    Close(true);
}

}  // namespace Game
