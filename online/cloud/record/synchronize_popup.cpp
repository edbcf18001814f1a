/*
 * Lets the player choose between the cloud's copy of his record and the local one, in two steps on
 * one popup. BeforeOpen stores both copies and starts Compare, which shows them together. A click
 * on either side sets UseCloud and starts Confirm, which shows the chosen copy and a way back.
 * Only the confirm button has an effect outside the popup: it closes it and hands the choice to
 * CloudCopy.
 */
#include "online/cloud/record/synchronize_popup.h"

#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/ui/anim_helper.h"
#include "game/data/comm_events.h"
#include "game/data/page_id.h"
#include "online/cloud/record/cloud_copy.h"

namespace Game {

COMPONENT(SynchronizeItem)
COMPONENT(SynchronizePopup)

namespace {

constexpr Color Better{1, 0.812f, 0.145f};

std::string Summary(const FirebaseEntity& copy) {
    return Fmt("Level:{0}|Score:{1}|Coin:{2}|Diamond:{3}", copy.Level, copy.Score, copy.Coins, copy.Diamond);
}

}  // namespace

void SynchronizeItem::Initial(const FirebaseEntity& data, const FirebaseEntity& compare) {
    const auto show = [](Text& text, const std::string& content, bool better) {
        text.SetText(content);
        text.SetColor(better ? Better : Color{});
    };
    // The comparisons are strict, so equal values shine on neither side: of levels 12 and 9 the 12
    // is highlighted, of 9 and 9 none.
    show(*levelNum, TextOf(data.Level), data.Level > compare.Level);
    show(*coinNum, LocalizedNumber(data.Coins), data.Coins > compare.Coins);
    show(*diamondNum, LocalizedNumber(data.Diamond), data.Diamond > compare.Diamond);
    // The record holds universal time, and the kind must say so before ToLocal turns it into the
    // player's own day. The highlight compares full times, so it can appear even when both sides
    // show the same date.
    const DateTime saved = data.LastOpenTime.WithKind(DateTimeKind::Utc);
    show(*saveTimeText, saved.ToLocal().ToString("dd/MM/yyyy"), data.LastOpenTime > compare.LastOpenTime);
}

std::string SynchronizePopup::Id() const {
    return PageId::SynchronizePopup;
}

void SynchronizePopup::BeforeFirstOpen() {
    const auto choose = [this](bool useCloud) {
        Log::Info(_LogTag(), useCloud ? "点击云端按钮" : "点击本地按钮");
        UseCloud = useCloud;
        // A routine still under way would otherwise go on filling the page and bring up its
        // buttons after the new one has begun.
        turning.Stop();
        turning = StartCoroutine(Confirm(useCloud));
    };
    cloudButton->AddListener([choose] { choose(true); });
    localButton->AddListener([choose] { choose(false); });
    // Going back only swaps the containers, as the compare page still holds what Compare filled
    // in.
    chooseButton->AddListener([this] {
        compareContainer->SetActive(true);
        confirmContainer->SetActive(false);
    });
    confirmButton->AddListener([this] {
        Close(false);
        CloudCopy::Instance().SynchronizeCloudData(UseCloud, Info());
    });
}

void SynchronizePopup::BeforeOpen(const std::optional<CopiesToCompare>& given) {
    // Opened without copies, the popup keeps those it had and starts no routine.
    if (!given) return;
    copies = *given;
    turning = StartCoroutine(Compare());
    EventEntity event =
        CommHelper::CreateEventEntity("SynchronizePopup", EventCategory::Feedback, "TipSynchronizedData",
                                      TextOf(copies.Local.Level), "提示数据同步");
    event.AddParameter("Cloud", Summary(copies.Cloud));
    event.AddParameter("Local", Summary(copies.Local));
    EventLog::Instance().Info(event);
}

Routine SynchronizePopup::Compare() {
    confirmContainer->SetActive(false);
    // Hidden until both items are filled, so that no side can be chosen before its numbers are
    // there.
    for (YQButton* button : {&*cloudButton, &*localButton}) button->GetNode().SetActive(false);
    compareContainer->SetActive(true);
    co_await NextFrame();
    cloudItem->Initial(copies.Cloud, copies.Local);
    localItem->Initial(copies.Local, copies.Cloud);
    for (YQButton* button : {&*cloudButton, &*localButton}) AnimHelper::AnimShowByZoom(button->GetNode());
}

Routine SynchronizePopup::Confirm(bool useCloud) {
    compareContainer->SetActive(false);
    for (YQButton* button : {&*confirmButton, &*chooseButton}) button->GetNode().SetActive(false);
    confirmContainer->SetActive(true);
    co_await NextFrame();
    // Info() follows UseCloud, which was set before this routine started. The other copy is the
    // measure, so the highlights show where the chosen one is ahead.
    item->Initial(Info(), useCloud ? copies.Local : copies.Cloud);
    const std::string side = LocalizedText(useCloud ? "txtSyncCloud" : "txtSyncLocal");
    sourceText->SetText(LocalizedText(sourceText->LocalizationTag(), "<color=#FFCF25>" + side + "</color>"));
    co_await Seconds(0.1f);
    for (YQButton* button : {&*confirmButton, &*chooseButton}) AnimHelper::AnimShowByZoom(button->GetNode());
}

}  // namespace Game
