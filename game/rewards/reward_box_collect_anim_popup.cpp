/*
 * Plays a treasure box that drops in, opens and throws out up to three reward cards, then lets the
 * player claim them or multiply them by an ad. Display resets the scene and starts BoxAnim, which
 * shows the buttons when it is through; HurryOnTouch runs beside it meanwhile. BeforeClose stops
 * what still runs and passes the context to the popup that flies the icons. An ad may end later
 * than the popup, so AfterAd compares its context with _Data before touching the cards.
 */
#include "game/rewards/reward_box_collect_anim_popup.h"

#include "engine/scene/game_time.h"
#include "framework/core/platform/game_context.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/reports/log.h"
#include "framework/core/storage/save_manager.h"
#include "framework/ui/pages/popup_manager.h"
#include "game/cards/comm_sprite.h"
#include "game/data/comm_ads.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/hurry.h"
#include "game/data/page_id.h"
#include "game/data/tables/res_path.h"
#include "game/rewards/reward_collect_anim_popup.h"

namespace Game {

COMPONENT(RewardBoxCollectAnimPopup)

namespace {

constexpr Color Unseen{1, 1, 1, 0};

void Report(const std::string& sub, const std::string& title, const std::string& remark) {
    EventLog::Instance().Info(CommHelper::CreateEventEntity(RewardBoxCollectAnimPopup::TypeName,
                                                            EventCategory::Feedback, sub, title, remark));
}

}  // namespace

std::string RewardBoxCollectAnimPopup::Id() const {
    return PageId::RewardBoxCollectAnimPopup;
}

// It waits for its turn.
void RewardBoxCollectAnimPopup::WhenOpenFailed(const PageData& data) {
    PopupManager::Instance().Enqueue(Id(), data);
}

void RewardBoxCollectAnimPopup::BeforeFirstOpen() {
    // The box comes to rest at zero, so it starts one game area height above that.
    _BoxContainerAnimBeginPos = {0, GameContext::GameAreaHeight};
    const Vec2 middle = rewardCardItems.at(1)->RectT().AnchoredPosition();
    for (const auto& card : rewardCardItems) card->Initial(middle);
    claimButton->AddListener([this] { Close(false); });
    directClaimButton->AddListener([this] { Close(false); });
    doubleButton->AddListener([this] { WatchAd(); });
}

void RewardBoxCollectAnimPopup::BeforeOpen(const CollectReward& reward) {
    _Data = reward;
    SaveManager::Instance().SaveInBackground();  // it is owed from now on
    const TreasureBoxImage& box = CommSprite::TreasureBox(_Data->BoxStyle);
    boxClosed->SetSprite(box.boxClosed);
    boxOpened->SetSprite(box.boxOpened);
    // BeforeClose brings them back with RecoveryAllPopup.
    PopupManager::Instance().HideAllPopup(Id());
    Display();
}

void RewardBoxCollectAnimPopup::Display() {
    DealCards();
    boxOpened->SetColor(Unseen);
    boxClosed->SetColor({});
    boxLight->SetColor(Unseen);
    openBoxPtcl->SetActive(false);
    // A tween still running from the last opening would overwrite the scale and place set below.
    Tweens::Kill(*boxContainer);
    boxContainer->SetLocalScale(1);
    boxContainer->SetAnchoredPosition(_BoxContainerAnimBeginPos);
    boxContainer->SetLocalEuler({0, 0, -8});
    ShowButton(false);
    boxAnim = StartCoroutine(BoxAnim(), true);
    hurry = StartCoroutine(HurryOnTouch(), true);
}

// One lies in the middle, two beside each other. A fourth would have no place, but comes along.
void RewardBoxCollectAnimPopup::DealCards() {
    for (const auto& card : rewardCardItems) card->SetValue(0, RewardType::Coin, false);
    const size_t count = std::min(_Data->Rewards.size(), rewardCardItems.size());
    dealt.clear();
    for (auto& [type, line] : _Data->Rewards) {
        if (dealt.size() == count) break;
        // One reward takes card 1, two take 0 and 2 (2 * 0 and 2 * 1), three take 0, 1 and 2.
        RewardCardItem& card = *rewardCardItems[count == 1   ? 1
                                                : count == 2 ? 2 * dealt.size()
                                                             : dealt.size()];
        card.SetValue(line.RewardQuantity, type, count == 2);
        // Replaces a source set by the caller: here the icons fly from the card.
        line.AnimFromTran = card.Icon();
        dealt.push_back(&card);
    }
}

// ---- the box

void RewardBoxCollectAnimPopup::Squeeze(float x, float y, float seconds) {
    // Only starts the scaling; the caller waits for as long as it needs.
    Tweens::Scale(*boxContainer, {x, y, 1}, seconds);
}

void RewardBoxCollectAnimPopup::Hop(float height, float seconds) {
    Tweens::JumpLocal(*boxContainer, {}, height, 1, seconds).SetEase(Ease::Linear);
}

// After the drop, each card takes 0.9 seconds: 0.1 crouching, 0.1 until the card leaves, 0.2 until
// the box lands, then 0.1 and 0.4 to settle.
Routine RewardBoxCollectAnimPopup::BoxAnim() {
    co_await DropIn();
    bool isOpen = false;
    for (RewardCardItem* card : dealt) {
        Squeeze(1.1f, 0.9f, 0.1f);
        co_await Seconds(0.1f);
        // Only the first card's round opens the box.
        if (!std::exchange(isOpen, true)) OpenBox();
        Hop(200, 0.3f);
        Squeeze(0.9f, 1.05f, 0.15f);
        co_await Seconds(0.1f);
        openBoxPtcl->SetActive(true);
        // They bow towards the middle.
        const float bias = card == rewardCardItems[0].Get() ? 80 : card == rewardCardItems[2].Get() ? -80 : 0;
        StartCoroutine(card->AnimCard(bias, 0));
        co_await Seconds(0.2f);
        Squeeze(1.03f, 0.97f, 0.1f);
        co_await Seconds(0.1f);
        Squeeze(1, 1, 0.08f);
        co_await Seconds(0.4f);
        openBoxPtcl->SetActive(false);
    }
    co_await Seconds(0.1f);
    // Comes before the buttons, so that time is back at scale 1 when they and their delay start.
    StopHurry();
    ShowButton(true);
}

void RewardBoxCollectAnimPopup::StopHurry() {
    hurry.Stop();
    // The scale outlives this popup, so it is set back whatever the routine left; closing halfway
    // could otherwise leave it changed.
    GameTime::SetScale(1);
}

// It bumps on the ground and bounces, lower each time.
Routine RewardBoxCollectAnimPopup::DropIn() {
    // flat and tall are the x and y scale after landing, squeeze is the seconds for either
    // scaling. The first bounce goes 100 high in 0.2 seconds, stretches to 0.9 by 1.1 in the air,
    // then flattens to 1.07 by 0.92 within 0.1. The last one ends upright at scale 1.
    struct Bounce {
        float height, tilt, seconds, flat, tall, squeeze;
    };
    Node& box = *boxContainer;
    co_await NextFrame();
    co_await Tweens::MoveAnchored(box, {}, 0.15f).SetEase(Ease::InSine);
    CommHelper::PlayAudio(ResPath::BoxBump);
    Squeeze(1.1f, 0.9f, 0.1f);
    co_await Seconds(0.1f);
    for (const Bounce& bounce : {Bounce{100, 6, 0.2f, 1.07f, 0.92f, 0.1f},
                                 {60, -3, 0.15f, 1.05f, 0.95f, 0.08f},
                                 {30, 0, 0.1f, 1, 1, 0.05f}}) {
        // Hop, turn and stretch run together; only the wait below makes the landing follow them.
        Hop(bounce.height, bounce.seconds);
        Tweens::Rotate(box, {0, 0, bounce.tilt}, bounce.seconds);
        Squeeze(0.9f, 1.1f, bounce.squeeze);
        co_await Seconds(bounce.seconds);
        Squeeze(bounce.flat, bounce.tall, bounce.squeeze);
        co_await Seconds(bounce.squeeze);
    }
    co_await Seconds(0.15f);
}

void RewardBoxCollectAnimPopup::OpenBox() {
    CommHelper::PlayAudio(ResPath::CardBoxOpen);
    boxClosed->SetColor(Unseen);
    boxOpened->SetColor({});
    lightAnim = StartCoroutine(AnimBoxLight(), true);
}

// Doesn't end by itself, so BeforeClose has to stop it. Once faded in, the light goes to 0.6 and
// back to 1, each after a pause of 0.5 seconds, so a round takes 3 seconds.
Routine RewardBoxCollectAnimPopup::AnimBoxLight() {
    Node& light = boxLight->GetNode();
    co_await Tweens::FadeGraphic(light, 1, 0.1f);
    for (;;)
        for (const float alpha : {0.6f, 1.f}) {
            co_await Seconds(0.5f);
            co_await Tweens::FadeGraphic(light, alpha, 1).SetEase(Ease::Linear);
        }
}

void RewardBoxCollectAnimPopup::BeforeClose() {
    // A second close finds no context and has nothing left to undo.
    if (!_Data) return;
    // Stopped before _Data is emptied, as BoxAnim ends in ShowButton, which reads it.
    boxAnim.Stop();
    StopHurry();
    lightAnim.Stop();
    laterButton.Kill();
    openBoxPtcl->SetActive(false);
    for (const auto& card : rewardCardItems) card->AnimCardPtcl(false);
    PopupManager& popups = PopupManager::Instance();
    popups.RecoveryAllPopup(Id());
    popups.Insert(PageId::RewardCollectAnimPopup, std::exchange(_Data, nullptr));
    Log::Debug(Id(), "收集奖励完成");
}

// ---- the buttons

void RewardBoxCollectAnimPopup::ShowButton(bool show) {
    // The ad button and the plain claim exclude each other. Beside the ad, the direct claim
    // appears only after 1.5 seconds.
    const bool offersAd = show && _Data->EnableWatchAd() && CommHelper::EnabledShowRewardAd();
    laterButton.Kill();
    claimButton->SetActive(show && !offersAd, false);
    doubleButton->SetActive(offersAd, false);
    directClaimButton->SetActive(false, false);
    if (!offersAd) return;
    laterButton = Tweens::Call(GetNode(), 1.5f, [this] { directClaimButton->SetActive(true, true); });
    Report("ShowWatchAdButton", _Data->Title, "展示激励视频入口");
}

void RewardBoxCollectAnimPopup::WatchAd() {
    const RewardEntity& first = _Data->Rewards.begin()->second;
    const auto closed = [this, watched = _Data](const std::optional<RewardInfo>& reward) {
        AfterAd(watched, reward);
    };
    // When no ad starts, the buttons stay as they are.
    if (!CommHelper::WatchRewardAd(Id(), first.RewardType, first.RewardQuantity, closed)) return;
    // Otherwise the direct claim could appear while the ad runs.
    laterButton.Kill();
    doubleButton->SetActive(false, false);
    directClaimButton->SetActive(false, false);
}

// As many times more of everything as there is more of the first.
void RewardBoxCollectAnimPopup::AfterAd(const CollectReward& watched,
                                        const std::optional<RewardInfo>& reward) {
    if (_Data != watched) {
        // Pays just what the ad itself earned; the watched context has already been passed on.
        if (reward) RewardCollectAnimPopup::PayLate(*reward, "Watching in " + watched->Title);
        return;
    }
    if (!reward) {
        // After an ad without a reward both buttons return at once, without the delay.
        doubleButton->SetActive(true, false);
        directClaimButton->SetActive(true, false);
        return;
    }
    // Read before the loop, which changes this line too.
    const int64_t before = _Data->Rewards.begin()->second.RewardQuantity;
    // 10 with 10 more gives 20 / 10 = 2, so 3 of another thing become 6. The division rounds down:
    // 25 more gives 35 / 10 = 3. A first quantity below 1 leaves everything as it is and avoids
    // dividing by zero.
    const int64_t multiple = before < 1 ? 1 : (before + reward->RewardQuantity) / before;
    size_t card = 0;
    for (auto& [type, line] : _Data->Rewards) {
        line.RewardQuantity = ClampToInt(line.RewardQuantity * multiple);
        // dealt follows the order of Rewards. A line without a card is multiplied all the same.
        if (card < dealt.size()) dealt[card++]->SetNumber(line.RewardQuantity);
    }
    Report("DoubleRewardByWatchAd", _Data->Title, "增加奖励");
    // Leaves half a second to see the new numbers; WatchAd has already hidden the ad and direct
    // claim buttons.
    Tweens::Call(GetNode(), 0.5f, [this] { Close(false); });
}

}  // namespace Game
