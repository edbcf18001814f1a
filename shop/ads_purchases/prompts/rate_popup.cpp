/*
 * Lets the player choose stars and sends him on by their number: a full row leads to the store,
 * fewer lead to an email. `startNum` holds the current choice, set by a press, by the saved rating
 * or by the end of the opening show, and GoToRate reads it. The show runs when no rating is saved,
 * and a press on a star or closing the popup stops it.
 */
#include "shop/ads_purchases/prompts/rate_popup.h"

#include "engine/motion/tween.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "game/data/comm_events.h"
#include "game/data/comm_outside.h"
#include "game/data/player/user_info.h"
#include "game/data/tables/config_helper.h"

namespace Game {

COMPONENT(RatePopup)

void RatePopup::BeforeFirstOpen() {
    rateButton->AddListener([this] { GoToRate(); });
    for (int i = 0; i < static_cast<int>(starList.size()); ++i)
        starList[i]->AddListener([this, i] {
            // Left running, FillStars would later replace his choice with the full row.
            showing.Stop();  // he needs no hint
            ShowStars(i + 1);
        });
}

void RatePopup::BeforeOpen(const RateRequest& request) {
    HasClickRate = false;
    InApp = request.InApp;
    const int rated = UserInfo::Instance().RateStar;
    Log::Info(_LogTag(), "我的当前评分:{0}", rated);
    // A show stopped halfway leaves the hand visible and the container blocked, so both are reset
    // at each opening.
    handlImage->GetNode().SetActive(false);
    SetAnimContainerInterable(true);
    ShowStars(rated);
    if (rated == 0) showing = StartCoroutine(FirstTime(), true);
}

void RatePopup::BeforeClose() {
    showing.Stop();
    // A choice that was not sent in is dropped; the saved RateStar is untouched.
    if (!HasClickRate) startNum = 0;
}

// ---- stars

void RatePopup::ShowStars(int num) {
    startNum = num;
    for (int i = 0; i < static_cast<int>(starList.size()); ++i)
        starList[i]->Bkg()->SetSprite(i < num ? selectedSprite : unSelectedSprite);
    UpdateButton(num);
}

void RatePopup::UpdateButton(int star) {
    // Must agree with GoToRate, which compares with the size of starList: with five stars, 4 gives
    // the email text and sends an email, 5 gives the rating text and opens the store.
    rateButton->Text()->SetLocalizationText(star < 5 ? "txtEmail" : "txtRate");
    Node& button = rateButton->GetNode();
    button.SetActive(star > 0);
    if (star == 0) return;
    Tweens::Scale(button, 1.1f, 0.2f).SetEase(Ease::Linear).OnComplete([&button] {
        Tweens::Scale(button, 1, 0.1f).SetEase(Ease::Linear);
    });
}

Routine RatePopup::FillStars(int num) {
    for (int i = 0; i < num; ++i) {
        starList[i]->Bkg()->SetSprite(selectedSprite);
        co_await Seconds(0.1f);
    }
    co_await Seconds(0.1f);
    // Set after the last star, so the choice counts only when the row is full; five stars take 5 ×
    // 0.1 + 0.1 = 0.6 seconds.
    startNum = num;
    UpdateButton(num);
}

Routine RatePopup::FirstTime() {
    Node& last = starList.back()->GetNode();
    Node& hand = handlImage->GetNode();
    co_await Seconds(0.5f);
    SetAnimContainerInterable(false);
    // Made transparent before it is activated, so that the hand fades in instead of flashing up.
    hand.GetOrAdd<Engine::CanvasGroup>().alpha = 0;
    hand.SetActive(true);
    co_await Tweens::Fade(hand, 1, 0.5f);
    co_await Tweens::Scale(last, 1.3f, 0.5f);
    co_await Tweens::Scale(last, 1, 0.3f);
    hand.SetActive(false);
    co_await FillStars(static_cast<int>(starList.size()));
    SetAnimContainerInterable(true);
}

// ---- the answer

void RatePopup::GoToRate() {
    HasClickRate = true;
    Log::Info(_LogTag(), "评分");
    if (startNum <= 0) return;
    // Saved before the player is sent elsewhere; from then on the popup opens with these stars and
    // without the show.
    UserInfo::Instance().RateStar = startNum;
    SaveManager::Instance().Save();
    EventLog::Instance().Info(CommHelper::CreateEventEntity(TypeName, EventCategory::Rate,
                                                            std::to_string(startNum), "", "用户评分"));
    // The popup stays open after the email. In-app rating closes it from the callback, the store
    // page at once.
    if (startNum < static_cast<int>(starList.size())) return CommHelper::SendEmail();
    if (InApp && ConfigHelper::Instance().EnableInAppRate)
        return CommHelper::GotoAppMarket(true, [this] { Close(false); });
    CommHelper::GotoAppMarket(false, nullptr);
    Close(false);
}

}  // namespace Game
