/*
 * Controls the extras beside a start button: the ad for a discount and the row of wins. Show picks
 * the container by category and, for the wins, hands the stop reached to ShowWins, which chooses
 * the earlier picture that AnimWinIcon slides away. _LasStage carries the stop from one call to
 * the next, so that an unchanged stop does not slide again.
 */
#include "game/events/activities/activity_widget.h"

#include <algorithm>

#include "framework/ui/pages/popup_manager.h"
#include "game/data/page_id.h"
#include "game/data/tables/config_helper.h"
#include "game/events/keep_win/keep_win.h"

namespace Game {

COMPONENT(ActivityWidget)

void ActivityWidget::Init() {
    watchAdDiscount->SetText(Fmt("-{0}%", ConfigHelper::TicketDiscountRatio * 100));
    watchAdButton->AddListener([] {
        PopupManager& popups = PopupManager::Instance();
        // However the ad page ends, the start page is queued again, since it is closed here.
        popups.Insert(PageId::WatchAdForDiscountPopup, [](bool, const PageData&) {
            PopupManager::Instance().Enqueue(PageId::StartGamePopup);
        });
        popups.Close(PageId::StartGamePopup);
    });
    keepWinButton->AddListener([] { PopupManager::Instance().Open(PageId::KeepWinPopup); });
}

void ActivityWidget::Show(GameActivityCategory category, bool show) {
    GetNode().SetActive(true);
    if (category == GameActivityCategory::None) return watchAdContainer->SetActive(show);
    if (category != GameActivityCategory::KeepWinActivity) return;
    keepWinContainer->SetActive(show);
    if (!show) return;
    // Show may be true only when the category has a record; the pointer is not checked.
    const ActivityParameter& wins = *IGameActivities::Current().GetActivity(category);
    ShowWins(KeepWin::StopAt(wins.Progress));
    countdown->SetValue("StartGamePage_" + EnumName(category), wins.EndTime,
                        [this] { keepWinContainer->SetActive(false); });
}

void ActivityWidget::ShowWins(int progress) {
    // On the first call, or after a fall, the stop just below stands in as the old one: 3 slides
    // in from 2, while 0 gives 0 and stays put. Otherwise the last stop shown is used.
    const int pre = _LasStage < 0 || progress < _LasStage ? std::max(0, progress - 1) : _LasStage;
    _LasStage = progress;
    AnimWinIcon(progress, pre);
}

// The stop that was reached makes way for the next.
void ActivityWidget::AnimWinIcon(int current, int pre) {
    constexpr float delay = 0.6f, slide = 0.3f;
    Node &icon = winIcon->GetNode(), &old = winIconPre->GetNode();
    // With no change the way is 0: the old picture is hidden, and the shine still plays once the
    // tween ends.
    const float way = current == pre ? 0 : icon.Size().x;
    for (Node* moving : {&icon, &old}) Tweens::Kill(*moving);
    shiny->Stop();
    shiny->SetFactor(0);
    winIcon->SetSprite(KeepWin::GiftPicture(current));
    winIconPre->SetSprite(KeepWin::GiftPicture(pre));
    icon.SetAnchoredPosition({way, 0});
    old.SetAnchoredPosition({});
    old.SetActive(way > 0);
    Tweens::MoveAnchoredX(old, -way, slide).SetEase(Ease::Linear).SetDelay(delay);
    Tweens::MoveAnchoredX(icon, 0, slide).SetEase(Ease::Linear).SetDelay(delay).OnComplete([this, &old] {
        old.SetActive(false);
        shiny->Play();
    });
}

void ActivityWidget::Hide() {
    for (const auto& part : {watchAdContainer, keepWinContainer}) part->SetActive(false);
    GetNode().SetActive(false);
}

}  // namespace Game
